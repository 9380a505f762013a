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

  resize_side_gallery_tooltip: { en: 'Change the width', de: 'Breite ändern', es: 'Cambiar el ancho' },
  search_items_btn: { en: 'Search<br>Items', de: 'Elemente<br>suchen', es: 'Buscar<br>elementos' },
  search_items_header: { en: 'Search Items', de: 'Elemente suchen', es: 'Buscar elementos' },
  close_search_items: { en: 'Close', de: 'Schließen', es: 'Cerrar' },
  pin_search_items: {
    en: 'Keep open beside the diagram',
    de: 'Neben dem Diagramm geöffnet lassen',
    es: 'Mantener abierto junto al diagrama',
  },
  searching_items: {
    en: 'Searching Items {{from}} to {{to}}',
    de: 'Durchsucht Elemente {{from}} bis {{to}}',
    es: 'Buscando elementos {{from}} a {{to}}',
  },
  start_search_tooltip: { en: 'Start search', de: 'Suche starten', es: 'Iniciar búsqueda' },
  stop_search_tooltip: { en: 'Cancel search', de: 'Suche abbrechen', es: 'Cancelar búsqueda' },
  expand_search_results_tooltip: {
    en: 'Show all search results',
    de: 'Alle Fundstellen zeigen',
    es: 'Mostrar todos los resultados',
  },
  collapse_search_results_tooltip: {
    en: 'Hide multiple search results',
    de: 'Nur die erste Fundstelle zeigen',
    es: 'Mostrar solo el primer resultado',
  },
  previous_search_tooltip: { en: 'Previous search', de: 'Vorige Suche', es: 'Búsqueda anterior' },
  next_search_tooltip: { en: 'Next search', de: 'Nächste Suche', es: 'Búsqueda siguiente' },
  search_items_more: { en: 'more...', de: 'mehr...', es: 'más...' },
  search_items_less: { en: 'less ‹‹', de: 'weniger ‹‹', es: 'menos ‹‹' },
  search_failed: {
    en: 'The search has ended early: the knowledge base did not answer.',
    de: 'Die Suche ist vorzeitig beendet: Die Wissensdatenbank hat nicht geantwortet.',
    es: 'La búsqueda terminó antes de tiempo: la base de conocimiento no respondió.',
  },

  items_in_category_btn: {
    en: 'Items in<br>Category',
    de: 'Elemente in<br>Kategorie',
    es: 'Elementos de<br>categoría',
  },
  items_in_category_header: {
    en: 'Items in Category',
    de: 'Elemente in Kategorie',
    es: 'Elementos de la categoría',
  },
  close_items_in_category: { en: 'Close', de: 'Schließen', es: 'Cerrar' },
  pin_items_in_category: {
    en: 'Keep open beside the diagram',
    de: 'Neben dem Diagramm geöffnet lassen',
    es: 'Mantener abierto junto al diagrama',
  },
  select_category_hint: { en: 'Select Category', de: 'Kategorie wählen', es: 'Elegir categoría' },
  items_without_category: {
    en: 'Items without Category',
    de: 'Elemente ohne Kategorie',
    es: 'Elementos sin categoría',
  },
  no_items_in_category: {
    en: 'There are no items in the selected category',
    de: 'In dieser Kategorie gibt es keine Elemente',
    es: 'No hay elementos en la categoría elegida',
  },
} satisfies StringTable;
