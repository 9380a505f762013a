/** Blanks and tabs that lay out a line, written so that they show outside of code too. */
export const showBlanks = (line: string, isWholeLine = true): string =>
  line
    .replaceAll('\t', '    ')
    .replace(/ (?= )/g, '\u00a0')
    .replace(isWholeLine ? /^ / : /^$/, '\u00a0');
