import type { StringTable } from '../../core';

/** Texts around the files in a knowledge base, and the view in which they are read. */
export const strings = {
  attachments: { en: 'Attachments', de: 'Anhänge', es: 'Adjuntos' },
  attachment_repository_btn: {
    en: 'Manage<br>Attachments',
    de: 'Anhänge<br>verwalten',
    es: 'Gestionar<br>adjuntos',
  },
  attachment_repository_header: {
    en: 'Attachment Repository',
    de: 'Alle Anhänge',
    es: 'Todos los adjuntos',
  },
  close_attachment_repository: { en: 'Close', de: 'Schließen', es: 'Cerrar' },
  pin_attachment_repository: {
    en: 'Keep open beside the diagram',
    de: 'Neben dem Diagramm geöffnet lassen',
    es: 'Mantener abierto junto al diagrama',
  },
  select_repository_items_btn: { en: 'Select', de: 'Auswählen', es: 'Seleccionar' },
  tt_select_repository_items: {
    en: 'Select several attachments to delete them together (or use Ctrl+click)',
    de: 'Mehrere Anhänge auswählen, um sie zusammen zu löschen (oder mit Strg+Klick)',
    es: 'Seleccionar varios adjuntos para eliminarlos juntos (o con Ctrl+clic)',
  },
  no_repository_items: {
    en: 'The database does not contain any attachments',
    de: 'Die Datenbank enthält keine Anhänge',
    es: 'La base de datos no contiene adjuntos',
  },
  repository_item_not_attached: {
    en: 'Not attached to any item',
    de: 'An kein Element angehängt',
    es: 'No está adjunto a ningún elemento',
  },
  tt_use_as_background_image: {
    en: 'Use this image as the diagram background',
    de: 'Dieses Bild als Hintergrund des Diagramms verwenden',
    es: 'Usar esta imagen como fondo del diagrama',
  },
  tt_delete_repository_item: {
    en: 'Delete the attachment completely from the repository',
    de: 'Den Anhang überall löschen',
    es: 'Eliminar el adjunto por completo',
  },
  tt_delete_attachment_only: {
    en: 'Remove the attachment from this item (the repository entry itself is kept)',
    de: 'Den Anhang von diesem Element entfernen (die Datei selbst bleibt erhalten)',
    es: 'Quitar el adjunto de este elemento (el archivo se conserva)',
  },
  delete_repository_item: { en: 'Delete Attachment', de: 'Anhang löschen', es: 'Eliminar adjunto' },
  delete_repository_items: { en: 'Delete Attachments', de: 'Anhänge löschen', es: 'Eliminar adjuntos' },
  confirm_delete_repository_item: {
    en: 'Do you want to delete the attachment "{{name}}" completely from the repository? It will be removed from all items.',
    de: 'Möchtest du den Anhang „{{name}}“ überall löschen? Er wird von allen Elementen entfernt.',
    es: '¿Quieres eliminar por completo el adjunto «{{name}}»? Se quitará de todos los elementos.',
  },
  confirm_delete_repository_items: {
    en: 'Do you want to delete the {{count}} selected attachments completely from the repository? They will be removed from all items.',
    de: 'Möchtest du die {{count}} ausgewählten Anhänge überall löschen? Sie werden von allen Elementen entfernt.',
    es: '¿Quieres eliminar por completo los {{count}} adjuntos seleccionados? Se quitarán de todos los elementos.',
  },
  background_goes_too: {
    en: 'The background of the diagram disappears with it.',
    de: 'Damit verschwindet auch der Hintergrund des Diagramms.',
    es: 'Con ello desaparece también el fondo del diagrama.',
  },
  delete_attachment: { en: 'Delete attachment', de: 'Anhang entfernen', es: 'Quitar adjunto' },
  delete_attachments: { en: 'Remove Attachment Links', de: 'Anhänge entfernen', es: 'Quitar adjuntos' },
  attach_repository_item: { en: 'Attach Repository Item', de: 'Datei anhängen', es: 'Adjuntar archivo' },
  attach_repository_items: { en: 'Attach Repository Items', de: 'Dateien anhängen', es: 'Adjuntar archivos' },
  new_item_with_attachment: {
    en: 'New Item with Attachment',
    de: 'Neues Element mit Anhang',
    es: 'Nuevo elemento con adjunto',
  },
  new_item_with_attachments: {
    en: 'New Item with Attachments',
    de: 'Neues Element mit Anhängen',
    es: 'Nuevo elemento con adjuntos',
  },
  open_attachments: { en: 'Edit Attachments', de: 'Anhänge bearbeiten', es: 'Editar adjuntos' },
  open_attachments_btn: { en: 'Edit Attachments', de: 'Anhänge bearbeiten', es: 'Editar adjuntos' },
  attachment_sequence: {
    en: 'Attachment Sequence',
    de: 'Reihenfolge der Anhänge',
    es: 'Orden de los adjuntos',
  },
  move_attachment_left_btn: { en: 'Move Left', de: 'Nach links', es: 'Mover a la izquierda' },
  move_attachment_right_btn: { en: 'Move Right', de: 'Nach rechts', es: 'Mover a la derecha' },
  delete_attachment_btn: { en: 'Delete Attachment', de: 'Anhang entfernen', es: 'Quitar adjunto' },
  open_attachment_btn: { en: 'Open Attachment', de: 'Anhang öffnen', es: 'Abrir adjunto' },
  hyperlink_new_window: {
    en: 'Open in a new window',
    de: 'In einem neuen Fenster öffnen',
    es: 'Abrir en una ventana nueva',
  },
} satisfies StringTable;
