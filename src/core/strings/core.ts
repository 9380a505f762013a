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
  date_format: { en: 'mm/dd/yy', de: 'dd.mm.yy', es: 'dd/mm/yy' },
  date_month_day: { en: 'M d', de: 'd. M', es: 'd M' },
  date_month_year: { en: 'M yy', de: 'M yy', es: 'M yy' },
  first_day: { en: '0', de: '1', es: '1' },
  time_format: { en: '12', de: '24', es: '24' },
  time_am: { en: 'AM', de: 'AM', es: 'a. m.' },
  time_pm: { en: 'PM', de: 'PM', es: 'p. m.' },
  calendar_lc: { en: 'en', de: 'de', es: 'es' },
  weekend_days: { en: '6,0', de: '6,0', es: '6,0' },
  decimal_separator: { en: '.', de: ',', es: ',' },
  wikipedia_lc: { en: 'en', de: 'de', es: 'es' },
  at_lc: { en: 'en', de: 'de', es: 'es' },
  settings_unreadable: {
    en: 'The stored settings of this knowledge base cannot be read. They stay as they are, and this change was not saved.',
    de: 'Die gespeicherten Einstellungen dieser Wissensdatenbank sind nicht lesbar. Sie bleiben, wie sie sind; diese Änderung wurde nicht gespeichert.',
    es: 'No se pueden leer los ajustes guardados de esta base de conocimiento. Quedan como están y este cambio no se ha guardado.',
  },
  undo_conflict_title: {
    en: 'Undo not possible',
    de: 'Rückgängig nicht möglich',
    es: 'No se puede deshacer',
  },
  redo_conflict_title: {
    en: 'Redo not possible',
    de: 'Wiederherstellen nicht möglich',
    es: 'No se puede rehacer',
  },
  undo_conflict_item: {
    en: 'This step can no longer be applied because someone else has changed “{{name}}” in the meantime. It has been removed from the history so that their work is not overwritten.',
    de: 'Dieser Schritt lässt sich nicht mehr anwenden, weil inzwischen jemand anderes „{{name}}“ geändert hat. Er wurde aus dem Verlauf entfernt, damit diese Arbeit nicht überschrieben wird.',
    es: 'Este paso ya no se puede aplicar porque otra persona ha cambiado «{{name}}» entretanto. Se ha quitado del historial para no sobrescribir su trabajo.',
  },
  undo_conflict: {
    en: 'This step can no longer be applied because someone else has changed the same data in the meantime. It has been removed from the history so that their work is not overwritten.',
    de: 'Dieser Schritt lässt sich nicht mehr anwenden, weil inzwischen jemand anderes dieselben Daten geändert hat. Er wurde aus dem Verlauf entfernt, damit diese Arbeit nicht überschrieben wird.',
    es: 'Este paso ya no se puede aplicar porque otra persona ha cambiado los mismos datos entretanto. Se ha quitado del historial para no sobrescribir su trabajo.',
  },
  close_notice: { en: 'Close', de: 'Schließen', es: 'Cerrar' },
} satisfies StringTable;
