import { escapeHtml } from '../../core';

/** The text that was imported as the HTML of a note: its lines and blanks stay as they were. */
export const sourceNote = (text: string): string =>
  escapeHtml(text.replace(/\r\n?/g, '\n').replaceAll('\t', '    '))
    // Single blanks inside a line stay ordinary ones, so that long lines wrap.
    .replace(/^ | (?= )/gm, '&nbsp;')
    .replaceAll('\n', '<br>');
