import type { StringTable } from '../../core';

/** The help panel, its pages, and the names of keys and what they do. */
export const strings = {
  help_button_btn: { en: 'Help', de: 'Hilfe', es: 'Ayuda' },
  help_header: { en: 'Help', de: 'Hilfe', es: 'Ayuda' },
  close_help: { en: 'Close', de: 'Schließen', es: 'Cerrar' },
  pin_help: {
    en: 'Keep open beside the diagram',
    de: 'Neben dem Diagramm geöffnet lassen',
    es: 'Mantener abierto junto al diagrama',
  },
  shortcuts: { en: 'Keyboard Shortcuts', de: 'Tastenkürzel', es: 'Atajos de teclado' },
  help_about: { en: 'About Tavrel', de: 'Über Tavrel', es: 'Acerca de Tavrel' },
  about_knowledge_base: { en: 'About Tavrel', de: 'Über Tavrel', es: 'Acerca de Tavrel' },
  about_url: { en: 'about_en.html', de: 'about_de.html', es: 'about_es.html' },
  shortcuts_url: { en: 'shortcuts_en.html', de: 'shortcuts_de.html', es: 'shortcuts_es.html' },

  help_assistant: { en: 'Help Assistant', de: 'Hilfe-Assistent', es: 'Asistente de ayuda' },
  help_intro: { en: 'Intro', de: 'Einstieg', es: 'Introducción' },
  ha_tour_basics: {
    en: 'Basics: Mindmap & Hierarchy',
    de: 'Grundlagen: Mindmap und Hierarchie',
    es: 'Lo básico: mapa mental y jerarquía',
  },
  ha_tour_relations: {
    en: 'Relations & Cross-Links',
    de: 'Beziehungen und Querverbindungen',
    es: 'Relaciones y conexiones cruzadas',
  },
  ha_tour_categories: {
    en: 'Categories & Smart Filtering',
    de: 'Kategorien und kluges Filtern',
    es: 'Categorías y filtros a tu medida',
  },
  ha_tour_notes: {
    en: 'Notes & Zettelkasten Linking',
    de: 'Notizen wie im Zettelkasten',
    es: 'Notas enlazadas como fichas',
  },
  ha_tour_timeline: {
    en: 'Dates & Timeline',
    de: 'Termine und Zeitleiste',
    es: 'Fechas y línea de tiempo',
  },
  ha_tour_kanban: {
    en: 'Agile Workflow with Kanban',
    de: 'Agil arbeiten mit Kanban',
    es: 'Trabajo ágil con kanban',
  },
  ha_tour_whiteboard: {
    en: 'Creative Freedom with Whiteboards',
    de: 'Freier Raum für Ideen: Whiteboards',
    es: 'Pizarras: libertad para tus ideas',
  },
  ha_tour_view3d: {
    en: 'Spatial 3D Exploration',
    de: 'Wissen räumlich erkunden in 3D',
    es: 'Explora tus ideas en 3D',
  },
  ha_tour_flowchart: {
    en: 'Process Modeling & Flowcharts',
    de: 'Abläufe und Flussdiagramme',
    es: 'Procesos y diagramas de flujo',
  },
  ha_tour_import: {
    en: 'Research & Knowledge Import',
    de: 'Recherche und Import',
    es: 'Investigar e importar',
  },

  keys_writing: { en: 'Write and change', de: 'Schreiben und ändern', es: 'Escribir y cambiar' },
  keys_new_below: {
    en: 'New item below the selected one',
    de: 'Neues Element unter dem ausgewählten',
    es: 'Nuevo elemento debajo del seleccionado',
  },
  keys_new_beside: {
    en: 'New item beside the selected one',
    de: 'Neues Element neben dem ausgewählten',
    es: 'Nuevo elemento junto al seleccionado',
  },
  keys_open: {
    en: 'Open the selected item; while browsing, put it in the center',
    de: 'Ausgewähltes Element öffnen, beim Lesen in die Mitte holen',
    es: 'Abrir el elemento seleccionado; al explorar, ponerlo en el centro',
  },
  select_all: { en: 'Select all', de: 'Alles auswählen', es: 'Seleccionar todo' },

  keys_moving: { en: 'Find your way', de: 'Sich zurechtfinden', es: 'Orientarse' },
  keys_move: {
    en: 'Select the next item in that direction',
    de: 'Nächstes Element in dieser Richtung auswählen',
    es: 'Seleccionar el siguiente elemento en esa dirección',
  },
  keys_select_more: {
    en: 'Add it to the selection',
    de: 'Zur Auswahl hinzufügen',
    es: 'Añadirlo a la selección',
  },
  keys_follow_branches: {
    en: 'Follow the branches up, down and sideways',
    de: 'Den Ästen nach oben, unten und zur Seite folgen',
    es: 'Seguir las ramas hacia arriba, abajo y los lados',
  },
  keys_select_root: {
    en: 'Select the root item',
    de: 'Wurzelelement auswählen',
    es: 'Seleccionar el elemento raíz',
  },
  keys_show_as_root: {
    en: 'Put the selected item in the center',
    de: 'Ausgewähltes Element in die Mitte holen',
    es: 'Poner en el centro el elemento seleccionado',
  },
  keys_search_all: {
    en: 'Search names, notes and attachments',
    de: 'Namen, Notizen und Anhänge durchsuchen',
    es: 'Buscar en nombres, notas y adjuntos',
  },
  keys_leave_note: {
    en: 'Leave the text of a note',
    de: 'Den Text einer Notiz verlassen',
    es: 'Salir del texto de una nota',
  },

  keys_viewing: { en: 'View', de: 'Ansicht', es: 'Vista' },
  keys_edit_mode: {
    en: 'Change between editing and browsing',
    de: 'Zwischen Bearbeiten und Lesen wechseln',
    es: 'Cambiar entre editar y explorar',
  },
  keys_zoom_in: { en: 'Zoom in', de: 'Vergrößern', es: 'Acercar' },
  keys_zoom_out: { en: 'Zoom out', de: 'Verkleinern', es: 'Alejar' },
  keys_reset_zoom: { en: 'Original size', de: 'Originalgröße', es: 'Tamaño original' },
  keys_leave: {
    en: 'Close what is open, or stop what is running',
    de: 'Schließen, was offen ist, oder abbrechen, was läuft',
    es: 'Cerrar lo que está abierto o detener lo que está en marcha',
  },
  keys_show_shortcuts: {
    en: 'Show these shortcuts',
    de: 'Diese Tastenkürzel zeigen',
    es: 'Mostrar estos atajos',
  },

  keys_files: { en: 'Files', de: 'Dateien', es: 'Archivos' },
  keys_new_file: { en: 'New knowledge base', de: 'Neue Wissensdatenbank', es: 'Nueva base de conocimiento' },
  keys_open_file: {
    en: 'Open a knowledge base',
    de: 'Wissensdatenbank öffnen',
    es: 'Abrir una base de conocimiento',
  },
  keys_save_file: {
    en: 'Save the knowledge base',
    de: 'Wissensdatenbank speichern',
    es: 'Guardar la base de conocimiento',
  },
  keys_print: { en: 'Print the diagram', de: 'Diagramm drucken', es: 'Imprimir el diagrama' },

  keys_presenting: { en: 'During a presentation', de: 'Beim Präsentieren', es: 'Durante una presentación' },

  key_command: { en: 'Ctrl', de: 'Strg', es: 'Ctrl' },
  key_shift: { en: 'Shift', de: 'Umschalt', es: 'Mayús' },
  key_alt: { en: 'Alt', de: 'Alt', es: 'Alt' },
  key_backspace: { en: 'Backspace', de: 'Rücktaste', es: 'Retroceso' },
  key_tab: { en: 'Tab', de: 'Tab', es: 'Tab' },
  key_enter: { en: 'Enter', de: 'Eingabe', es: 'Intro' },
  key_escape: { en: 'Esc', de: 'Esc', es: 'Esc' },
  key_space: { en: 'Space', de: 'Leertaste', es: 'Espacio' },
  key_page_up: { en: 'Page Up', de: 'Bild auf', es: 'Re Pág' },
  key_page_down: { en: 'Page Down', de: 'Bild ab', es: 'Av Pág' },
  key_home: { en: 'Home', de: 'Pos1', es: 'Inicio' },
  key_insert: { en: 'Insert', de: 'Einfg', es: 'Insert' },
  key_delete: { en: 'Delete', de: 'Entf', es: 'Supr' },

  about_version: { en: 'Version {{version}}', de: 'Version {{version}}', es: 'Versión {{version}}' },
  about_purpose: {
    en: 'Tavrel is a place for what you know. You write down things and how they belong together, and Tavrel shows them as a living diagram: pick any item and it becomes the center, with everything that touches it around it.',
    de: 'Tavrel ist ein Ort für dein Wissen. Du schreibst auf, was es gibt und wie es zusammenhängt, und Tavrel zeigt es als lebendiges Diagramm: Wähle ein Element, und es wird zur Mitte, umgeben von allem, was es berührt.',
    es: 'Tavrel es un lugar para lo que sabes. Escribes las cosas y cómo se relacionan, y Tavrel las muestra como un diagrama vivo: elige un elemento y pasa al centro, rodeado de todo lo que lo toca.',
  },
  about_privacy_title: {
    en: 'Your knowledge stays yours',
    de: 'Dein Wissen bleibt deins',
    es: 'Lo que sabes sigue siendo tuyo',
  },
  about_privacy: {
    en: 'Everything is kept in files on this device. Nothing leaves it unless you follow a link, search the web or fetch something from there.',
    de: 'Alles liegt in Dateien auf diesem Gerät. Nichts verlässt es, außer du folgst einem Link, suchst im Web oder holst etwas von dort.',
    es: 'Todo se guarda en archivos de este dispositivo. Nada sale de él, salvo que sigas un enlace, busques en la web o traigas algo de allí.',
  },
  about_parts_title: { en: 'Made with', de: 'Gebaut mit', es: 'Hecho con' },
  about_parts: {
    en: 'Tavrel builds on free software by many people:',
    de: 'Tavrel baut auf freier Software vieler Menschen auf:',
    es: 'Tavrel se apoya en software libre de muchas personas:',
  },
} satisfies StringTable;
