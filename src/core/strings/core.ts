import type { StringTable } from './table';

export const coreStrings = {
  wait: { en: 'Please wait', de: 'Bitte warten', es: 'Por favor, espera' },
  change_not_saved: {
    en: 'This change could not be saved. Nothing you typed is lost: please try again.',
    de: 'Diese Änderung konnte nicht gespeichert werden. Deine Eingabe ist noch da: Bitte versuch es noch einmal.',
    es: 'No se ha podido guardar este cambio. Lo que has escrito sigue ahí: inténtalo de nuevo.',
  },
  host_not_answering: {
    en: 'Your knowledge base is not answering. Please check that Tavrel is still running.',
    de: 'Deine Wissensdatenbank antwortet nicht. Bitte prüfe, ob Tavrel noch läuft.',
    es: 'Tu base de conocimiento no responde. Comprueba que Tavrel siga en marcha.',
  },
  storage_full: {
    en: 'The storage is full, so this change could not be saved.',
    de: 'Der Speicher ist voll, deshalb konnte diese Änderung nicht gespeichert werden.',
    es: 'El almacenamiento está lleno, por eso no se ha podido guardar este cambio.',
  },
  request_failed: {
    en: 'That did not work. Please try again.',
    de: 'Das hat nicht geklappt. Bitte versuch es noch einmal.',
    es: 'No ha funcionado. Inténtalo de nuevo.',
  },
  close_notice: { en: 'Close', de: 'Schließen', es: 'Cerrar' },
} satisfies StringTable;
