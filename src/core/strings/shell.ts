import type { StringTable } from './table';

export const shellStrings = {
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
} satisfies StringTable;
