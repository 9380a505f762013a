import type { StringTable } from './table';

export const viewsStrings = {} satisfies StringTable;
