import type { StringTable } from '../../../core';

/** Texts of the dialogs that bring pictures and documents in. */
export const strings = {
  insert_images_btn: { en: 'Insert Images', de: 'Bilder einfügen', es: 'Insertar imágenes' },
  import_repository_items: { en: 'Import Attachments', de: 'Anhänge importieren', es: 'Importar adjuntos' },
  import_repository_items_btn: { en: 'Import', de: 'Importieren', es: 'Importar' },
  tt_import_repository_items: {
    en: 'Import new attachments into the repository without attaching them to an item',
    de: 'Neue Anhänge importieren, ohne sie an ein Element anzuhängen',
    es: 'Importar adjuntos nuevos sin adjuntarlos a ningún elemento',
  },
  open_media_library: { en: 'From photos', de: 'Aus Fotos', es: 'Desde fotos' },
  take_picture: { en: 'Take a photo', de: 'Foto aufnehmen', es: 'Hacer una foto' },
  open_attachment_file: { en: 'Open file', de: 'Datei öffnen', es: 'Abrir archivo' },
  open_image_file: { en: 'Open image file', de: 'Bilddatei öffnen', es: 'Abrir archivo de imagen' },
  drop_image_files_here: {
    en: 'Drop files here',
    de: 'Dateien hierher ziehen',
    es: 'Suelta aquí los archivos',
  },
  paste_image_here: {
    en: 'Paste image here (press Ctrl+V)',
    de: 'Bild hier einfügen (Strg+V)',
    es: 'Pega aquí la imagen (Ctrl+V)',
  },
  image_size: { en: 'Image size: ', de: 'Bildgröße: ', es: 'Tamaño de la imagen: ' },
  reduce_image_size_to: {
    en: 'Reduce image size to ',
    de: 'Bilder verkleinern auf ',
    es: 'Reducir las imágenes a ',
  },
  ii_pixel: { en: ' pixel', de: ' Pixel', es: ' píxeles' },
  update_repository_items: {
    en: 'Update existing attachments (same URI or name)',
    de: 'Vorhandene Anhänge aktualisieren (gleiche URI oder gleicher Name)',
    es: 'Actualizar los adjuntos existentes (misma URI o mismo nombre)',
  },
  ii_alignment: { en: 'Alignment', de: 'Ausrichtung', es: 'Alineación' },
  ii_left: { en: 'Left', de: 'Links', es: 'Izquierda' },
  ii_right: { en: 'Right', de: 'Rechts', es: 'Derecha' },
  ii_with_text: { en: 'With text', de: 'Im Text', es: 'Con el texto' },
  import_remove_item: { en: 'Remove from import', de: 'Nicht importieren', es: 'Quitar de la importación' },
  pasted_image: { en: 'Pasted image', de: 'Eingefügtes Bild', es: 'Imagen pegada' },
  no_picture_file: {
    en: 'These files could not be read as pictures: {{names}}',
    de: 'Diese Dateien waren nicht als Bilder lesbar: {{names}}',
    es: 'Estos archivos no se han podido leer como imágenes: {{names}}',
  },
  import_images_failed: {
    en: 'The server refused the amount of data, so these attachments could not be imported: {{names}}. Please choose a smaller image size when importing.',
    de: 'Der Server hat die Datenmenge abgelehnt, deshalb wurden diese Anhänge nicht importiert: {{names}}. Bitte wähle eine kleinere Bildgröße.',
    es: 'El servidor ha rechazado la cantidad de datos, así que no se han importado estos adjuntos: {{names}}. Elige un tamaño de imagen menor.',
  },
  pictures_not_attached: {
    en: 'These pictures could not be attached: {{names}}',
    de: 'Diese Bilder konnten nicht angehängt werden: {{names}}',
    es: 'No se pudieron adjuntar estas imágenes: {{names}}',
  },
  import_files_again: {
    en: 'Press OK to try again.',
    de: 'Mit OK versuchst du es noch einmal.',
    es: 'Pulsa Aceptar para intentarlo de nuevo.',
  },
  select_background_image: {
    en: 'Select Background Image',
    de: 'Hintergrundbild auswählen',
    es: 'Seleccionar imagen de fondo',
  },
  image_from_repository: { en: 'Select Image...', de: 'Bild auswählen …', es: 'Seleccionar imagen…' },
  no_repository_images: {
    en: 'There are no images yet. Import one to use it as the background.',
    de: 'Es gibt noch keine Bilder. Importiere eines, um es als Hintergrund zu verwenden.',
    es: 'Todavía no hay imágenes. Importa una para usarla como fondo.',
  },
} satisfies StringTable;
