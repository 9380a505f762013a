import type { StringTable } from './table';

export const diagramStrings = {
  note: { en: 'Note', de: 'Notiz', es: 'Nota' },

  save_changes: { en: 'Save changes', de: 'Änderungen speichern', es: 'Guardar cambios' },
  no_picture: {
    en: 'The picture could not be drawn. Please try again.',
    de: 'Das Bild konnte nicht gezeichnet werden. Bitte versuch es noch einmal.',
    es: 'No se ha podido dibujar la imagen. Inténtalo de nuevo.',
  },
  update_text_note_dlg: {
    en: '<p>The notes on "{{note}}" have been modified.</p><p>Do you want to save the changes?</p><hr><label><input type="checkbox" class="tvl-save-textnote-automatically"> Always save automatically and don\'t ask again</label>',
    de: '<p>Die Notizen zu „{{note}}“ wurden geändert.</p><p>Möchtest du die Änderungen speichern?</p><hr><label><input type="checkbox" class="tvl-save-textnote-automatically"> Immer automatisch speichern und nicht mehr fragen</label>',
    es: '<p>Las notas sobre «{{note}}» han cambiado.</p><p>¿Quieres guardar los cambios?</p><hr><label><input type="checkbox" class="tvl-save-textnote-automatically"> Guardar siempre automáticamente y no volver a preguntar</label>',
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
  cut_item: { en: 'Cut item', de: 'Element ausschneiden', es: 'Cortar elemento' },
  paste_item: { en: 'Paste item', de: 'Element einfügen', es: 'Pegar elemento' },
} satisfies StringTable;
