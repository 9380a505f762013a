import type { StringTable } from './table';

export const notesStrings = {} satisfies StringTable;
