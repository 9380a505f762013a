import { getStoredString, storeValue } from '../../core';
import { itemSymbols } from './itemSymbols';

const recentSymbolsKey = 'tvlRecentSymbols';
const recentSymbolsKept = 12;

/** The symbols chosen last, newest first. */
export function getRecentSymbols(): number[] {
  return readRecentList(recentSymbolsKey, recentSymbolsKept, (entry): entry is number => {
    return typeof entry === 'number' && itemSymbols[entry] !== undefined;
  });
}

export function rememberSymbol(index: number): void {
  const others = getRecentSymbols().filter((other) => other !== index);
  storeValue(recentSymbolsKey, JSON.stringify([index, ...others].slice(0, recentSymbolsKept)));
}

/** A stored list without repeats and without entries that are not valid; empty when it cannot be read. */
export function readRecentList<T>(key: string, kept: number, isValid: (entry: unknown) => entry is T): T[] {
  try {
    const stored: unknown = JSON.parse(getStoredString(key, '[]'));
    return Array.isArray(stored) ? [...new Set(stored.filter(isValid))].slice(0, kept) : [];
  } catch {
    return [];
  }
}
