import Papa from 'papaparse';
import { inPieces } from '../../core';

export type Separator = ',' | ';' | '\t';

/** Whoever reads the file may guess the separator: cells with any of them are quoted. */
const needsQuotes = (cell: unknown): boolean => /[,;\t|]/.test(String(cell));

const rowsInPiece = 500;

export async function writeCsv(rows: readonly string[][], delimiter: Separator): Promise<string> {
  const lines: string[] = [];
  const starts = Array.from({ length: Math.ceil(rows.length / rowsInPiece) }, (_, n) => n * rowsInPiece);
  await inPieces(starts, (start) => {
    const piece = rows.slice(start, start + rowsInPiece);
    lines.push(Papa.unparse(piece, { delimiter, newline: '\r\n', quotes: needsQuotes }));
  });
  return lines.join('\r\n');
}
