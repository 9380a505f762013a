import type { StringTable } from './table';

export const shellStrings = {} satisfies StringTable;
