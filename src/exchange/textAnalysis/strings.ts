import type { StringTable } from '../../core';

export const strings = {
  textanalysis: { en: 'Textanalysis', de: 'Textanalyse', es: 'Análisis de texto' },

  analyze_text: { en: 'Analyze Text', de: 'Text analysieren', es: 'Analizar texto' },
  at_open_file: {
    en: 'Open text file for analysis',
    de: 'Textdatei zur Analyse öffnen',
    es: 'Abrir un archivo de texto para analizarlo',
  },
  at_drop_file_here: {
    en: 'Drop text file for analysis here',
    de: 'Textdatei zur Analyse hier ablegen',
    es: 'Suelta aquí un archivo de texto para analizarlo',
  },
  at_enter_data_direct: {
    en: 'or enter text for analysis directly',
    de: 'oder den Text direkt eingeben',
    es: 'o escribe el texto directamente',
  },
  at_insert_notes: { en: 'Insert Item Notes', de: 'Notizen der Elemente einfügen', es: 'Insertar las notas' },
  at_select_language: {
    en: 'Language in which the text is written',
    de: 'Sprache, in der der Text geschrieben ist',
    es: 'Idioma en que está escrito el texto',
  },
  at_stop_words: {
    en: 'Additional stop words (separated by blanks)',
    de: 'Weitere Stoppwörter (durch Leerzeichen getrennt)',
    es: 'Otras palabras vacías (separadas por espacios)',
  },
  at_word_endings: {
    en: 'Additional word endings (separated by blanks)',
    de: 'Weitere Wortendungen (durch Leerzeichen getrennt)',
    es: 'Otras terminaciones (separadas por espacios)',
  },
  at_abbreviations: {
    en: 'Additional abbreviations (separated by blanks)',
    de: 'Weitere Abkürzungen (durch Leerzeichen getrennt)',
    es: 'Otras abreviaturas (separadas por espacios)',
  },
  at_analyzing: {
    en: 'Analyzing the text, please wait',
    de: 'Der Text wird analysiert, bitte warten',
    es: 'Analizando el texto, espera un momento',
  },
  at_nothing_found: {
    en: 'No terms that belong together were found. Longer texts with whole sentences work best.',
    de: 'Es wurden keine zusammengehörigen Begriffe gefunden. Am besten gehen längere Texte mit ganzen Sätzen.',
    es: 'No se han encontrado términos relacionados. Los textos largos con frases completas dan mejor resultado.',
  },
  at_list_missing: {
    en: 'The word list of this language could not be loaded. Please try again.',
    de: 'Die Wortliste dieser Sprache konnte nicht geladen werden. Bitte versuche es noch einmal.',
    es: 'No se ha podido cargar la lista de palabras de este idioma. Inténtalo de nuevo.',
  },
  german: { en: 'German', de: 'Deutsch', es: 'Alemán' },
  english: { en: 'English', de: 'Englisch', es: 'Inglés' },
  french: { en: 'French', de: 'Französisch', es: 'Francés' },
  spanish: { en: 'Spanish', de: 'Spanisch', es: 'Español' },
  italian: { en: 'Italian', de: 'Italienisch', es: 'Italiano' },
  user_defined: { en: 'User defined', de: 'Benutzerdefiniert', es: 'Definido por el usuario' },
} satisfies StringTable;
