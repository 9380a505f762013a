/*
 * Holds the texts that the diagram shows to its user, such as messages, hints and names of
 * commands, each in English, German and Spanish under one key. It is plain data without logic or
 * placeholders, so a text is complete as it stands here.
 */
import type { StringTable } from '../core';

/**
 * `satisfies` checks the entries against `StringTable` at compile time but keeps the inferred
 * type, so the exact keys stay known and a misspelt one can be reported where it is used. German
 * and Spanish address the user informally ("versuch", "Inténtalo"), which new texts have to match.
 * The two `out_of_sight` messages differ in their cause: `items_out_of_sight` speaks of something
 * deleted, `items_led_out_of_sight` of a relation.
 */
export const strings = {
  diagram_not_loaded: {
    en: 'The diagram could not be loaded.',
    de: 'Das Diagramm konnte nicht geladen werden.',
    es: 'No se ha podido cargar el diagrama.',
  },
  try_again: { en: 'Try again', de: 'Noch einmal versuchen', es: 'Reintentar' },

  note: { en: 'Note', de: 'Notiz', es: 'Nota' },
  no_picture: {
    en: 'The picture could not be drawn. Please try again.',
    de: 'Das Bild konnte nicht gezeichnet werden. Bitte versuch es noch einmal.',
    es: 'No se ha podido dibujar la imagen. Inténtalo de nuevo.',
  },

  move_item: { en: 'Move Item', de: 'Element verschieben', es: 'Mover elemento' },
  move_start_point: { en: 'Move Start Point', de: 'Startpunkt verschieben', es: 'Mover el punto inicial' },
  move_end_point: { en: 'Move End Point', de: 'Endpunkt verschieben', es: 'Mover el punto final' },
  new_relation: { en: 'New relation', de: 'Neue Beziehung', es: 'Nueva relación' },
  select_related_item_hint: {
    en: 'Select Related Item',
    de: 'Element wählen',
    es: 'Elegir elemento',
  },
  items_out_of_sight: {
    en: 'Items that were connected only through what you deleted are out of sight now. You can find them by searching.',
    de: 'Elemente, die nur über das Gelöschte verbunden waren, sind jetzt nicht mehr zu sehen. Über die Suche findest du sie.',
    es: 'Los elementos que solo estaban conectados a través de lo eliminado ya no se ven. Puedes encontrarlos con la búsqueda.',
  },
  items_led_out_of_sight: {
    en: 'Items that were connected only through this relation are out of sight now. You can find them by searching.',
    de: 'Elemente, die nur über diese Beziehung verbunden waren, sind jetzt nicht mehr zu sehen. Über die Suche findest du sie.',
    es: 'Los elementos que solo estaban conectados a través de esta relación ya no se ven. Puedes encontrarlos con la búsqueda.',
  },
  cut_item: { en: 'Cut item', de: 'Element ausschneiden', es: 'Cortar elemento' },
  paste_item: { en: 'Paste item', de: 'Element einfügen', es: 'Pegar elemento' },
} satisfies StringTable;
