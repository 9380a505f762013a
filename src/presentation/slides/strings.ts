import type { StringTable } from '../../core';

export const strings = {
  start_presentation: {
    en: 'Start Presentation',
    de: 'Präsentation starten',
    es: 'Iniciar presentación',
  },
  pause_slideshow: {
    en: 'Pause Presentation',
    de: 'Präsentation anhalten',
    es: 'Pausar presentación',
  },
  close_slideshow: {
    en: 'Close Presentation',
    de: 'Präsentation beenden',
    es: 'Cerrar presentación',
  },
  previous_slide: { en: 'Previous', de: 'Zurück', es: 'Anterior' },
  next_slide: { en: 'Next', de: 'Weiter', es: 'Siguiente' },
  presentation_show_images: {
    en: 'Show images full screen',
    de: 'Bilder groß zeigen',
    es: 'Mostrar las imágenes a pantalla completa',
  },
  presentation_image_zoom: {
    en: 'Zoom into images',
    de: 'In Bilder hineinzoomen',
    es: 'Acercarse a las imágenes',
  },
  activate_text_to_speech: {
    en: 'Read out items',
    de: 'Elemente vorlesen',
    es: 'Leer los elementos en voz alta',
  },
  speech_output: { en: 'Read Aloud', de: 'Vorlesen', es: 'Leer en voz alta' },
  so_item_name: { en: 'Name', de: 'Name', es: 'Nombre' },
  so_item_description: { en: 'Description', de: 'Beschreibung', es: 'Descripción' },
  so_no_voices: {
    en: 'This device has no voices. You can add some in its system settings.',
    de: 'Auf diesem Gerät gibt es keine Stimmen. Du kannst welche in den Systemeinstellungen hinzufügen.',
    es: 'Este dispositivo no tiene voces. Puedes añadirlas en los ajustes del sistema.',
  },
  voice: { en: 'Voice', de: 'Stimme', es: 'Voz' },
  speech_rate: { en: 'Speed', de: 'Tempo', es: 'Velocidad' },
} satisfies StringTable;
