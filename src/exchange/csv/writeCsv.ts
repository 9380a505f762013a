import Papa from 'papaparse';
import { inPieces } from '../../core';
import { isFormula } from '../text/cellText';

export type Separator = ',' | ';' | '\t';

/** Whoever reads the file may guess the separator: cells with any of them are quoted. */
const needsQuotes = (cell: unknown): boolean => /[,;\t|]/.test(String(cell));

/** Behind a blank spreadsheets leave it as it is. Whoever reads the file trims its cells. */
const keepText = (cell: string): string => (isFormula(cell) ? ` ${cell}` : cell);

const rowsInPiece = 500;

export async function writeCsv(rows: readonly string[][], delimiter: Separator): Promise<string> {
  const lines: string[] = [];
  const starts = Array.from({ length: Math.ceil(rows.length / rowsInPiece) }, (_, n) => n * rowsInPiece);
  await inPieces(starts, (start) => {
    const piece = rows.slice(start, start + rowsInPiece).map((row) => row.map(keepText));
    lines.push(Papa.unparse(piece, { delimiter, newline: '\r\n', quotes: needsQuotes }));
  });
  return lines.join('\r\n');
}
