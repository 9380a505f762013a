/** Blanks and tabs that lay out a line, written so that they show outside of code too. */
export function showBlanks(line: string, isWholeLine = true): string {
  const shown = line.replaceAll('\t', '    ').replace(/ (?= )/g, '\u00a0');
  return isWholeLine ? shown.replace(/^ /, '\u00a0') : shown;
}
