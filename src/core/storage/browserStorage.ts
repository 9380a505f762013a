/** Settings in the browser's local storage. Without one, reads give the default and nothing is written. */
function storage(): Storage | undefined {
  try {
    return globalThis.localStorage;
  } catch {
    return undefined;
  }
}

export function getStoredString(key: string, fallback: string): string {
  return storage()?.getItem(key) || fallback;
}

export function getStoredInt(key: string, fallback: number, min = -Infinity, max = Infinity): number {
  const text = storage()?.getItem(key) ?? '';
  const value = text.trim() === '' ? Number.NaN : Number(text);
  return Number.isFinite(value) ? Math.min(max, Math.max(min, Math.trunc(value))) : fallback;
}

export function getStoredBool(key: string, fallback: boolean): boolean {
  return getStoredInt(key, fallback ? 1 : 0) !== 0;
}

/** Stores a value and returns it. What the browser refuses (storage full) is only lost on reload. */
export function storeValue<T extends string | number | boolean>(key: string, value: T): T {
  tryToStore(key, String(typeof value === 'boolean' ? Number(value) : value));
  return value;
}

/** Writes an entry and says whether it was kept, for callers who must tell the user. */
export function tryToStore(key: string, text: string): boolean {
  try {
    const target = storage();
    target?.setItem(key, text);
    return target !== undefined;
  } catch {
    return false;
  }
}

/** Entries by their keys; null for those that aren't there. */
export type StoredEntries = Record<string, string | null>;

export const readEntries = (keys: readonly string[]): StoredEntries =>
  Object.fromEntries(keys.map((key) => [key, storage()?.getItem(key) ?? null]));

/** Brings entries to what they were; what was not there goes. */
export function putBackEntries(entries: StoredEntries): void {
  for (const [key, text] of Object.entries(entries)) {
    if (text !== null) tryToStore(key, text);
    else storage()?.removeItem(key);
  }
}
