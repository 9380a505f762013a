/*
 * Holds the English, German and Spanish texts for the knowledge bases on the web host: its panel,
 * its dialogs and its notices. The code there asks for them by key through translate, and a text
 * with {{name}} takes the name that the caller passes along. The keys example1 to example5 differ
 * from the rest: their values are not shown but sent to the host, to say which example a new
 * knowledge base is made from.
 */
import type { StringTable } from '../core';

/**
 * Each example needs its two keys under the same number, because WebFiles builds both from it. In
 * English, number 2 shows example_name2, “Foxglove Cottage”, and a click sends that text as the
 * name and example2_en as the example. A changed title therefore changes the name that is asked
 * for, too. The check with satisfies tests the table against StringTable but keeps the exact keys
 * in its type.
 */
export const strings = {
  kb_file: { en: 'File', de: 'Datei', es: 'Archivo' },
  kb_new: { en: 'New', de: 'Neu', es: 'Nueva' },
  kb_open: { en: 'Open File', de: 'Datei öffnen', es: 'Abrir archivo' },
  kb_copy: { en: 'Save as Copy', de: 'Als Kopie speichern', es: 'Guardar una copia' },
  kb_save_image: { en: 'Save as Image', de: 'Als Bild speichern', es: 'Guardar como imagen' },
  kb_last_opened: { en: 'Last Opened', de: 'Zuletzt geöffnet', es: 'Abiertas recientemente' },
  kb_examples: { en: 'Examples', de: 'Beispiele', es: 'Ejemplos' },
  kb_new_title: { en: 'New Knowledge Base', de: 'Neue Wissensdatenbank', es: 'Nueva base de conocimiento' },
  kb_copy_title: { en: 'Save as Copy', de: 'Als Kopie speichern', es: 'Guardar una copia' },
  kb_name: { en: 'Name', de: 'Name', es: 'Nombre' },
  kb_not_opened: {
    en: '“{{name}}” could not be opened.',
    de: '„{{name}}“ konnte nicht geöffnet werden.',
    es: 'No se ha podido abrir «{{name}}».',
  },
  kb_open_another: {
    en: 'Open Another Knowledge Base',
    de: 'Andere Wissensdatenbank öffnen',
    es: 'Abrir otra base de conocimiento',
  },
  kb_open_another_question: {
    en: 'The last time this page opened “{{name}}”, it stopped working. Do you want to open another knowledge base?',
    de: 'Als diese Seite zuletzt „{{name}}“ geöffnet hat, ist sie stehen geblieben. Möchtest du eine andere Wissensdatenbank öffnen?',
    es: 'La última vez que esta página abrió «{{name}}», dejó de funcionar. ¿Quieres abrir otra base de conocimiento?',
  },
  kb_other_opened: {
    en: 'The knowledge base you had open cannot be read any more. This is “{{name}}”.',
    de: 'Die Wissensdatenbank, die du geöffnet hattest, ist nicht mehr lesbar. Dies ist „{{name}}“.',
    es: 'La base de conocimiento que tenías abierta ya no se puede leer. Esta es «{{name}}».',
  },
  example_name1: {
    en: 'A Tour of the Solar System',
    de: 'Reise durch das Sonnensystem',
    es: 'Viaje por el sistema solar',
  },
  example1: { en: 'example1_en', de: 'example1_de', es: 'example1_es' },
  example_name2: {
    en: 'Foxglove Cottage',
    de: 'Das Fachwerkhaus am Bach',
    es: 'La casa de la higuera',
  },
  example2: { en: 'example2_en', de: 'example2_de', es: 'example2_es' },
  example_name3: { en: 'The Living Cell', de: 'Die lebende Zelle', es: 'La célula por dentro' },
  example3: { en: 'example3_en', de: 'example3_de', es: 'example3_es' },
  example_name4: {
    en: 'From Loom to Laptop',
    de: 'Vom Webstuhl zum Chatbot',
    es: 'Del telar al teléfono',
  },
  example4: { en: 'example4_en', de: 'example4_de', es: 'example4_es' },
  example_name5: {
    en: 'The Baskerville Case',
    de: 'Der Juwelenmörder von Paris',
    es: 'Por los caminos de don Quijote',
  },
  example5: { en: 'example5_en', de: 'example5_de', es: 'example5_es' },
} satisfies StringTable;
