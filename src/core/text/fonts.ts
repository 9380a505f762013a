/** What texts that fill a page are read in. */
export const readingFont =
  '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif';

/**
 * Bare family names in alphabetical order, each listed once; unlike readingFont they carry no
 * quotes and no fallback, so a name with blanks stands here unquoted.
 */
export const fontNames: readonly string[] = [
  'Andale Mono',
  'Arial',
  'Arial Black',
  'Book Antiqua',
  'Bookman',
  'Comic Sans MS',
  'Courier New',
  'Garamond',
  'Georgia',
  'Helvetica',
  'Impact',
  'Lucida Sans Unicode',
  'Palatino',
  'Symbol',
  'Tahoma',
  'Times New Roman',
  'Trebuchet MS',
  'Verdana',
  'Webdings',
  'Wingdings',
];
