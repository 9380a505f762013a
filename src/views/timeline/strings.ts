/*
 * Holds the texts of the timeline in English, German and Spanish, each under the key by which code
 * asks for it.
 */
import type { StringTable } from '../../core';

/**
 * Each key needs its text in all three languages here, so a new one is added as a set. The check
 * with satisfies compares the table with StringTable but keeps the exact keys in its type, which
 * an annotation would widen. Texts that end in a colon, such as timeline_hidden, are meant to be
 * followed by something, and timeline_item and timeline_items are the singular and plural of one
 * text, so they should change together.
 */
export const strings = {
  timeline: { en: 'Timeline', de: 'Zeitleiste', es: 'Línea de tiempo' },
  tt_timeline: {
    en: 'Show or hide the timeline',
    de: 'Zeitleiste ein- oder ausblenden',
    es: 'Mostrar u ocultar la línea de tiempo',
  },
  timeline_no_dates: {
    en: 'No items with a date in this database',
    de: 'In dieser Wissensdatenbank hat kein Element ein Datum',
    es: 'Ningún elemento de esta base de conocimiento tiene fecha',
  },
  timeline_loading: {
    en: 'Loading timeline...',
    de: 'Zeitleiste wird geladen ...',
    es: 'Cargando la línea de tiempo...',
  },
  timeline_goto_today: { en: 'Jump to today', de: 'Zum heutigen Tag springen', es: 'Ir al día de hoy' },
  timeline_hidden: { en: 'Not enough room for:', de: 'Kein Platz für:', es: 'No hay sitio para:' },
  timeline_hidden_hint: {
    en: 'Click to enlarge the timeline',
    de: 'Zum Vergrößern der Zeitleiste klicken',
    es: 'Haz clic para ampliar la línea de tiempo',
  },
  timeline_close: { en: 'Close the timeline', de: 'Zeitleiste schließen', es: 'Cerrar la línea de tiempo' },
  timeline_resize: {
    en: 'Drag to change the height',
    de: 'Ziehen, um die Höhe zu ändern',
    es: 'Arrastra para cambiar la altura',
  },
  timeline_zoom_in: { en: 'Zoom in', de: 'Vergrößern', es: 'Acercar' },
  timeline_zoom_out: { en: 'Zoom out', de: 'Verkleinern', es: 'Alejar' },
  timeline_item: { en: 'item with a date', de: 'Element mit Datum', es: 'elemento con fecha' },
  timeline_items: { en: 'items with a date', de: 'Elemente mit Datum', es: 'elementos con fecha' },
  timeline_drop_hint: {
    en: 'Drop here to set a date',
    de: 'Hier ablegen, um ein Datum zu setzen',
    es: 'Suelta aquí para asignar una fecha',
  },
  change_dates: { en: 'Change Dates', de: 'Termine ändern', es: 'Cambiar fechas' },
} satisfies StringTable;
