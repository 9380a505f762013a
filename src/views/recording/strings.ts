/*
 * Texts for recording a video, in English, German and Spanish, held as plain data under keys. The
 * dialog in videoDialog.ts passes several of these keys to translate, for its title, its warning
 * about large sizes and the labels of its fields. The progress texts carry a marker for a
 * percentage that is not known until the work runs.
 */
import type { StringTable } from '../../core';

/**
 * With satisfies the compiler checks the shape against StringTable, while the type keeps the exact
 * keys. The marker {{percent}} has to keep its spelling in the three languages, or the number
 * finds no place; German and Spanish put a space before the percent sign, English does not.
 */
export const strings = {
  record_video: {
    en: 'Save as Animated GIF video',
    de: 'Als animiertes GIF-Video speichern',
    es: 'Guardar como vídeo GIF animado',
  },
  video_recording_info: {
    en: 'Depending on the video size, recording may take a long time and consume a huge amount of memory. Please start with small sizes. Depending on how powerful your device is, big videos may crash the app or take a long time to record.',
    de: 'Je nach Größe des Videos kann die Aufnahme lange dauern und sehr viel Speicher brauchen. Bitte beginne mit kleinen Größen. Auf weniger leistungsfähigen Geräten können große Videos die Anwendung abstürzen lassen oder lange dauern.',
    es: 'Según el tamaño del vídeo, la grabación puede tardar mucho y consumir muchísima memoria. Empieza con tamaños pequeños. En dispositivos menos potentes, los vídeos grandes pueden bloquear la aplicación o tardar mucho en grabarse.',
  },
  video_width: {
    en: 'Video width in pixel',
    de: 'Breite des Videos in Pixeln',
    es: 'Anchura del vídeo en píxeles',
  },
  video_height: {
    en: 'Video height in pixel',
    de: 'Höhe des Videos in Pixeln',
    es: 'Altura del vídeo en píxeles',
  },
  video_rotation_speed: {
    en: 'Rotation speed in percent',
    de: 'Drehgeschwindigkeit in Prozent',
    es: 'Velocidad de giro en porcentaje',
  },
  video_webm_format: {
    en: 'Save as WebM video',
    de: 'Als WebM-Video speichern',
    es: 'Guardar como vídeo WebM',
  },
  capturing_video: {
    en: 'Video capturing is running: {{percent}}%',
    de: 'Das Video wird aufgenommen: {{percent}} %',
    es: 'Grabando el vídeo: {{percent}} %',
  },
  processing_video: {
    en: 'Processing video data: {{percent}}%',
    de: 'Das Video wird verarbeitet: {{percent}} %',
    es: 'Procesando el vídeo: {{percent}} %',
  },
  video_failed: {
    en: 'The video could not be recorded. A smaller size may help.',
    de: 'Das Video konnte nicht aufgenommen werden. Vielleicht hilft eine kleinere Größe.',
    es: 'No se ha podido grabar el vídeo. Prueba con un tamaño menor.',
  },
} satisfies StringTable;
