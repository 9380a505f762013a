import type { StringTable } from './table';

export const diagramStrings = {} satisfies StringTable;
