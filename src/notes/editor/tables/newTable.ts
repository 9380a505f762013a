/**
 * Builds the HTML of an empty table as a string: the table element carries the actual styles,
 * while its body, rows and cells only inherit them.
 */
const maxCells = 10_000;
const inherited = ['padding', 'min-width', 'min-height', 'text-align', 'vertical-align'].map(
  (name) => `${name}:inherit`,
);
const bodyStyle = ['border-width', 'border-style', 'border-color']
  .map((name) => `${name}:inherit`)
  .concat(inherited)
  .join(';');
const cellStyle = ['border:inherit', ...inherited].join(';');
const tableStyle =
  'border-collapse:collapse;border-width:0.07em;border-style:solid;border-color:inherit;padding:0.2em 0.4em;' +
  'min-width:4em;min-height:1.5em;text-align:left;vertical-align:top';

/** An empty table whose cells take their looks from it, so that one change of its style is enough. */
export function tableMarkup(rows: number, columns: number): string {
  // A fraction is cut off, and 0 or NaN becomes 1.
  const width = Math.min(256, Math.max(1, Math.trunc(columns) || 1));
  // The width is settled first and limits the height: 256 columns leave floor(10000 / 256) = 39
  // rows.
  const height = Math.min(Math.floor(maxCells / width), Math.max(1, Math.trunc(rows) || 1));
  const row = `<tr style="${cellStyle}">${`<td style="${cellStyle}"><br></td>`.repeat(width)}</tr>`;
  return `<table style="${tableStyle}"><tbody style="${bodyStyle}">${row.repeat(height)}</tbody></table>`;
}
