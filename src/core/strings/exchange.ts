import type { StringTable } from './table';

/** Import and export. */
export const exchangeStrings = {
  importing_data: {
    en: 'Importing dataset {{current}} of {{total}}',
    de: 'Importiere Datensatz {{current}} von {{total}}',
    es: 'Importando el registro {{current}} de {{total}}',
  },
  import_incomplete: {
    en: 'The import was interrupted: {{current}} of {{total}} datasets arrived. You can undo them in one step.',
    de: 'Der Import wurde unterbrochen: {{current}} von {{total}} Datensätzen sind angekommen. Du kannst sie in einem Schritt rückgängig machen.',
    es: 'La importación se ha interrumpido: han llegado {{current}} de {{total}} registros. Puedes deshacerlos en un solo paso.',
  },
  import_incomplete_full: {
    en: 'The storage is full: only {{current}} of {{total}} datasets arrived. You can undo them in one step.',
    de: 'Der Speicher ist voll: Nur {{current}} von {{total}} Datensätzen sind angekommen. Du kannst sie in einem Schritt rückgängig machen.',
    es: 'El almacenamiento está lleno: solo han llegado {{current}} de {{total}} registros. Puedes deshacerlos en un solo paso.',
  },
  import_failed: {
    en: 'Nothing could be imported. Please check that Tavrel is still running, and try again.',
    de: 'Es konnte nichts importiert werden. Bitte prüfe, ob Tavrel noch läuft, und versuch es noch einmal.',
    es: 'No se ha podido importar nada. Comprueba que Tavrel siga en marcha e inténtalo de nuevo.',
  },
} satisfies StringTable;
