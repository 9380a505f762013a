import type { StringTable } from '../core';

/** Saved views, filters and lists of what there is. */
export const strings = {
  browse_back: { en: 'Browse Back', de: 'Zurück', es: 'Atrás' },
  browse_forward: { en: 'Browse Forward', de: 'Vorwärts', es: 'Adelante' },
  rotate: { en: 'Rotate', de: 'Drehen', es: 'Girar' },
  tt_rotate: { en: 'Rotate the diagram', de: 'Das Diagramm drehen', es: 'Girar el diagrama' },
  stop: { en: 'Stop', de: 'Stopp', es: 'Parar' },
  tt_stop: { en: 'Stop the rotation', de: 'Die Drehung anhalten', es: 'Detener el giro' },
  record: { en: 'Record', de: 'Aufnehmen', es: 'Grabar' },
  tt_record: {
    en: 'Record a video of the rotating diagram',
    de: 'Ein Video des sich drehenden Diagramms aufnehmen',
    es: 'Grabar un vídeo del diagrama mientras gira',
  },
  recording: { en: 'Recording...', de: 'Aufnahme läuft ...', es: 'Grabando...' },
  edit: { en: 'Edit', de: 'Bearbeiten', es: 'Editar' },
  edit_mode: { en: 'Edit Mode', de: 'Bearbeitungsmodus', es: 'Modo de edición' },
  browse: { en: 'Browse', de: 'Lesen', es: 'Explorar' },
  browse_mode: {
    en: 'Look around without changing anything',
    de: 'Umsehen, ohne etwas zu ändern',
    es: 'Explorar sin cambiar nada',
  },
  search: { en: 'Search', de: 'Suchen', es: 'Buscar' },
  nothing_found: {
    en: 'No item found for “{{text}}”.',
    de: 'Kein Element zu „{{text}}“ gefunden.',
    es: 'Ningún elemento coincide con «{{text}}».',
  },
  close_search: { en: 'Close search', de: 'Suche schließen', es: 'Cerrar la búsqueda' },
  center_diagram: {
    en: 'Center the root item',
    de: 'Wurzelelement in die Mitte',
    es: 'Centrar el elemento raíz',
  },
  end_hide_items_on_click: {
    en: 'End Hide on Click',
    de: 'Ausblenden per Klick beenden',
    es: 'Terminar de ocultar con clic',
  },

  new_item_btn: { en: 'New Item', de: 'Neues Element', es: 'Nuevo elemento' },
  edit_item_btn: { en: 'Edit Item', de: 'Element bearbeiten', es: 'Editar elemento' },
  delete_item_btn: { en: 'Delete Item', de: 'Element löschen', es: 'Eliminar elemento' },
  delete_item: { en: 'Delete item', de: 'Element löschen', es: 'Eliminar elemento' },
  new_relation_btn: { en: 'New Relation', de: 'Neue Beziehung', es: 'Nueva relación' },
  copy_item_btn: { en: 'Copy Item', de: 'Element kopieren', es: 'Copiar elemento' },
  cut_item_btn: { en: 'Cut Item', de: 'Element ausschneiden', es: 'Cortar elemento' },
  paste_item_btn: { en: 'Paste Item', de: 'Element einfügen', es: 'Pegar elemento' },
  undo_item_btn: { en: 'Undo', de: 'Rückgängig', es: 'Deshacer' },
  redo_item_btn: { en: 'Redo', de: 'Wiederherstellen', es: 'Rehacer' },
  more_commands_btn: { en: 'More Commands', de: 'Weitere Befehle', es: 'Más órdenes' },
  reset_item_shift_btn: { en: 'Reset Position', de: 'Position zurücksetzen', es: 'Restablecer posición' },
  reset_item_shifts_btn: {
    en: 'Reset all Positions',
    de: 'Alle Positionen zurücksetzen',
    es: 'Restablecer todas las posiciones',
  },
  sort_relations_btn: {
    en: 'Sort Child Items',
    de: 'Unterelemente sortieren',
    es: 'Ordenar elementos hijos',
  },
  edit_relation_btn: { en: 'Edit Relation', de: 'Beziehung bearbeiten', es: 'Editar relación' },
  delete_relation_btn: { en: 'Delete Relation', de: 'Beziehung löschen', es: 'Eliminar relación' },
  drag_to_endpoint_btn: {
    en: 'Drag to<br>Endpoint',
    de: 'Zum Ziel<br>ziehen',
    es: 'Arrastrar<br>al destino',
  },

  welcome_title: {
    en: 'Welcome to Tavrel',
    de: 'Willkommen bei Tavrel',
    es: 'Te damos la bienvenida a Tavrel',
  },
  welcome_subtitle: {
    en: 'Start directly with your first item or discover the features with our guided tours.',
    de: 'Beginne gleich mit deinem ersten Element oder lass dir in einer Tour zeigen, was alles geht.',
    es: 'Empieza directamente con tu primer elemento o descubre todo lo que hay con los recorridos guiados.',
  },
  start_introduction: {
    en: 'Start introduction',
    de: 'Einführung starten',
    es: 'Empezar la introducción',
  },
  welcome_intro_desc: {
    en: 'Basics & controls in 2 minutes',
    de: 'Das Wichtigste in 2 Minuten',
    es: 'Lo esencial en 2 minutos',
  },
  welcome_whiteboard_intro: {
    en: 'Whiteboard Tour: Free thinking',
    de: 'Whiteboard-Tour: frei denken',
    es: 'Recorrido por la pizarra: pensar sin límites',
  },
  welcome_tours_heading: {
    en: 'Guided Tours & Assistants',
    de: 'Geführte Touren',
    es: 'Recorridos guiados',
  },
  welcome_close: {
    en: 'Close welcome screen',
    de: 'Willkommensbildschirm schließen',
    es: 'Cerrar la pantalla de bienvenida',
  },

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
