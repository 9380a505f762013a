/*
 * Supplies an empty string table that the compiler checks against `StringTable`.
 */
import type { StringTable } from './table';

export const widgetsStrings = {} satisfies StringTable;
