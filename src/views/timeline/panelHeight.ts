import { getStoredInt, storeValue } from '../../core';

/** Pixels that the panel has at least, and that it leaves to the diagram. */
export const leastHeight = 120;
const setting = 'tvl_timeline_height';
const firstHeight = 180;

/** The height that the panel was given last in this browser. It holds where a knowledge base has none. */
export const lastHeight = (): number => getStoredInt(setting, firstHeight, leastHeight, 2000);

export const keepHeight = (height: number): number => storeValue(setting, height);
