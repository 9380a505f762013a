/*
 * Holds interface texts in English, German and Spanish, one entry per key, together with small
 * locale values such as date patterns, the clock format and separators. The table does nothing by
 * itself: its entries can be found only after it has been passed to addStrings, which files them
 * by key in one shared map, where a later table with the same key replaces the earlier entry. From
 * there translate picks the current language, falls back to English when that text is empty, and
 * returns the key itself when there is no entry.
 */
import type { StringTable } from './translate';

/**
 * With satisfies, an entry that lacks one of the three languages does not compile, while the exact
 * keys stay known to the type system. Numbers are kept as strings too, and this matters for
 * first_day: the lookup skips falsy values, and "0" as a string is truthy, so English gets its "0"
 * and not null. formatTime writes AM or PM only if time_format is exactly "12". What time_am and
 * time_pm hold should stay readable for parseTimeInput, which accepts "AM" as well as "a. m.". A
 * change to decimal_separator does not reach formatNumber, which takes its separator from
 * toLocaleString.
 */
export const strings = {
  import_or: { en: 'or', de: 'oder', es: 'o' },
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
  change_not_answered: {
    en: 'Your knowledge base did not answer, so this change was probably not saved. Please check that Tavrel is still running.',
    de: 'Deine Wissensdatenbank hat nicht geantwortet, deshalb wurde diese Änderung wahrscheinlich nicht gespeichert. Bitte prüfe, ob Tavrel noch läuft.',
    es: 'Tu base de conocimiento no ha respondido y es probable que este cambio no se haya guardado. Comprueba que Tavrel siga en marcha.',
  },
  storage_full: {
    en: 'The storage is full, so this change could not be saved. Please free some space and try again.',
    de: 'Der Speicher ist voll, deshalb konnte diese Änderung nicht gespeichert werden. Bitte schaffe Platz und versuch es noch einmal.',
    es: 'El almacenamiento está lleno, por eso no se ha podido guardar este cambio. Libera espacio e inténtalo de nuevo.',
  },
  no_longer_there: {
    en: 'What you wanted to change is no longer there, so this was not saved.',
    de: 'Was du ändern wolltest, gibt es nicht mehr. Deshalb wurde nichts gespeichert.',
    es: 'Lo que querías cambiar ya no existe, por eso no se ha guardado.',
  },
  too_large: {
    en: 'This is too large to be saved in one piece.',
    de: 'Das ist zu groß, um in einem Stück gespeichert zu werden.',
    es: 'Es demasiado grande para guardarlo de una vez.',
  },
  write_protected: {
    en: 'This knowledge base is write-protected: to change something, save it as a copy first.',
    de: 'Diese Wissensdatenbank ist schreibgeschützt: Speichere sie als Kopie, um etwas zu ändern.',
    es: 'Esta base de conocimiento está protegida contra escritura: guarda una copia para poder cambiar algo.',
  },
  knowledge_base_gone: {
    en: 'This knowledge base can no longer be found. Has its file been moved or deleted?',
    de: 'Diese Wissensdatenbank ist nicht mehr zu finden. Wurde ihre Datei verschoben oder gelöscht?',
    es: 'Ya no se encuentra esta base de conocimiento. ¿Se ha movido o eliminado su archivo?',
  },
  request_failed: {
    en: 'That did not work. Please try again.',
    de: 'Das hat nicht geklappt. Bitte versuch es noch einmal.',
    es: 'No ha funcionado. Inténtalo de nuevo.',
  },
  part_not_loaded: {
    en: 'A part of the page could not be loaded, perhaps because Tavrel was updated.',
    de: 'Ein Teil der Seite konnte nicht geladen werden, vielleicht weil Tavrel aktualisiert wurde.',
    es: 'No se ha podido cargar una parte de la página, quizá porque Tavrel se ha actualizado.',
  },
  load_page_again: { en: 'Load page again', de: 'Seite neu laden', es: 'Volver a cargar la página' },
  web_content_load: {
    en: 'Load what this knowledge base shows from the web',
    de: 'Laden, was diese Wissensdatenbank aus dem Web zeigt',
    es: 'Cargar lo que esta base de conocimiento muestra de la web',
  },
  web_content_allowed: {
    en: 'From now on this knowledge base loads its pictures from the web by itself.',
    de: 'Diese Wissensdatenbank lädt ihre Bilder aus dem Web ab jetzt von selbst.',
    es: 'A partir de ahora, esta base de conocimiento carga sus imágenes de la web por sí sola.',
  },
  web_content_setting: {
    en: 'Load pictures from the web',
    de: 'Bilder aus dem Web laden',
    es: 'Cargar imágenes de la web',
  },
  web_picture_retry: {
    en: 'This picture could not be loaded. Click to try again',
    de: 'Dieses Bild konnte nicht geladen werden. Klick, um es noch einmal zu versuchen',
    es: 'No se pudo cargar esta imagen. Haz clic para reintentarlo',
  },
  web_picture_missing: {
    en: 'The picture still can’t be loaded. It may be gone from the web, or there is no connection.',
    de: 'Das Bild lässt sich noch immer nicht laden. Vielleicht gibt es das Bild im Web nicht mehr, oder die Verbindung fehlt.',
    es: 'La imagen sigue sin poder cargarse. Puede que ya no esté en la web o que no haya conexión.',
  },
  web_content_forbid: { en: 'Don’t load them', de: 'Nicht laden', es: 'No cargarlas' },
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
} satisfies StringTable;
