/** Breaks a text at its blanks into lines that fit the width; what does not fit ends with an ellipsis. */
export function wrapLabelLines(
  context: Pick<CanvasRenderingContext2D, 'measureText'>,
  text: string,
  width: number,
  mostLines: number,
): string[] {
  const fits = (line: string) => context.measureText(line).width <= width;
  const shorten = (line: string) => {
    let [end, tooFar] = [1, line.length + 1];
    while (tooFar - end > 1) {
      const middle = (end + tooFar) >> 1;
      if (fits(`${line.slice(0, middle)}…`)) end = middle;
      else tooFar = middle;
    }
    return `${line.slice(0, end).trimEnd()}…`;
  };
  const words = text.trim().split(/\s+/);
  const lines: string[] = [];
  for (let line = words.shift(); line !== undefined; ) {
    while (words.length && fits(`${line} ${words[0]}`)) line += ` ${words.shift()}`;
    if (lines.length === mostLines - 1 && words.length)
      return [...lines, shorten(`${line} ${words.join(' ')}`)];
    lines.push(fits(line) ? line : shorten(line));
    line = words.shift();
  }
  return lines;
}
