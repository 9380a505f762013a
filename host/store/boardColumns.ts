import type { Store } from './store';

type Parsed = Record<string, unknown>;

const isRecord = (value: unknown): value is Parsed => typeof value === 'object' && value !== null;

function parse(text: unknown): unknown {
  if (typeof text !== 'string') return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/**
 * The columns and lanes of boards name their categories: they follow one that gets another name, in the settings and in
 * saved views.
 */
export function renameOnBoards(store: Store, before: string, after: string): void {
  const key = before.trim().toLowerCase();
  const isMeant = (name: unknown) => typeof name === 'string' && name.trim().toLowerCase() === key;
  let isFound = false;
  const rename = (value: unknown) => {
    const isRenamed = isMeant(isRecord(value) ? value.n : value);
    isFound ||= isRenamed;
    if (!isRenamed) return value;
    return isRecord(value) ? { ...value, n: after } : after;
  };
  const renameIn = (lists: unknown, axes: readonly string[]) => {
    for (const axis of isRecord(lists) ? axes : []) {
      const values = parse((lists as Parsed)[axis]);
      if (Array.isArray(values)) (lists as Parsed)[axis] = JSON.stringify(values.map(rename));
    }
  };
  for (const { id, value } of store.all<{ id: number; value: string }>('SELECT id, value FROM prop')) {
    const content = parse(value);
    if (!isRecord(content)) continue;
    isFound = false;
    renameIn(content, ['kbcv', 'kblv']);
    const views = Array.isArray(content.bookmarks) ? content.bookmarks : [];
    for (const view of views) if (isRecord(view)) renameIn(view.kb, ['cv', 'lv']);
    if (isFound) store.update('prop', id, { value: JSON.stringify(content) });
  }
}
