import type { StringTable } from './table';

export const editingStrings = {} satisfies StringTable;
