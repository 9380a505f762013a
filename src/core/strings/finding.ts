import type { StringTable } from './table';

/** Saved views, filters and lists of what there is. */
export const findingStrings = {
  save_view: { en: 'Save View', de: 'Ansicht speichern', es: 'Guardar vista' },
  update_view: { en: 'Update View', de: 'Ansicht aktualisieren', es: 'Actualizar vista' },
  delete_view: { en: 'Delete View', de: 'Ansicht löschen', es: 'Eliminar vista' },
  bookmarks: { en: 'Saved Views', de: 'Gespeicherte Ansichten', es: 'Vistas guardadas' },
  bookmark_save_root_item: {
    en: 'Save root item',
    de: 'Wurzelelement mitspeichern',
    es: 'Guardar el elemento raíz',
  },
  bookmark_set_as_initial_view: {
    en: 'Set as initial view',
    de: 'Beim Öffnen zeigen',
    es: 'Mostrar al abrir',
  },
  show_user_data: { en: 'Show Data Fields', de: 'Datenfelder zeigen', es: 'Mostrar campos de datos' },
  show_diagram_view: { en: 'Show 2D View', de: '2D-Ansicht zeigen', es: 'Mostrar vista 2D' },

  item_category_filter: {
    en: 'Item Category Filter',
    de: 'Filter für Elementkategorien',
    es: 'Filtro de categorías de elementos',
  },
  relation_category_filter: {
    en: 'Relation Category Filter',
    de: 'Filter für Beziehungskategorien',
    es: 'Filtro de categorías de relaciones',
  },
  hide_items_on_click: { en: 'Hide on Click', de: 'Per Klick ausblenden', es: 'Ocultar con clic' },
  filter_mode_isolate: {
    en: 'Show Only Selected',
    de: 'Nur Ausgewähltes zeigen',
    es: 'Mostrar solo lo elegido',
  },
  show_all_items: {
    en: 'Show/Hide all Items',
    de: 'Alle Elemente ein-/ausblenden',
    es: 'Mostrar/ocultar todos los elementos',
  },
  show_all_relations: {
    en: 'Show/Hide all Relations',
    de: 'Alle Beziehungen ein-/ausblenden',
    es: 'Mostrar/ocultar todas las relaciones',
  },
} satisfies StringTable;
