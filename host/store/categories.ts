import { renameOnBoards } from './boardColumns';
import { searchKey } from './plainText';
import type { Store } from './store';

export const itemKind = 0;
export const relationKind = 1;

function findCategory(store: Store, kind: number, name: string): number | undefined {
  return store.value(
    'SELECT id FROM category WHERE kind=? AND key=? ORDER BY name=? DESC, id LIMIT 1',
    kind,
    searchKey(name),
    name,
  );
}

/** The category of this name, made when there is none; -1 for an empty name. */
export function categoryByName(store: Store, kind: number, name: string, properties = ''): number {
  const trimmed = name.trim();
  if (!trimmed) return -1;
  return (
    findCategory(store, kind, trimmed) ??
    store.insert('category', { kind, name: trimmed, key: searchKey(trimmed), props: properties })
  );
}

/** Renames a category, unless the name is empty, and replaces its properties, unless they are missing. */
export function updateCategory(
  store: Store,
  id: number,
  name: string | undefined,
  properties: string | undefined,
): void {
  const trimmed = name?.trim();
  const before = store.get<{ kind: number; name: string }>('SELECT kind, name FROM category WHERE id=?', id);
  // Another one of that name is the one that boards mean.
  const isNamed = before?.kind === itemKind && findCategory(store, itemKind, before.name) === id;
  if (trimmed && isNamed && trimmed !== before.name) renameOnBoards(store, before.name, trimmed);
  store.update('category', id, {
    ...(trimmed ? { name: trimmed, key: searchKey(trimmed) } : {}),
    props: properties,
  });
}

export function hasCategory(store: Store, kind: number, id: number): boolean {
  return id >= 0 && store.value('SELECT 1 FROM category WHERE id=? AND kind=?', id, kind) !== undefined;
}

/** The category that a request means by its id, else by its name; undefined when it says nothing. */
export function chosenCategory(
  store: Store,
  kind: number,
  id: number,
  name: string | undefined,
): number | undefined {
  if (hasCategory(store, kind, id)) return id;
  return name === undefined ? undefined : categoryByName(store, kind, name);
}

/** The tags of an element as they are stored. */
export function parseTags(tags: string): number[] {
  return tags === '[]' ? [] : JSON.parse(tags);
}

/** The complete new list of tags as it is stored; a text is a name, everything else an id, -1 for none. */
export function chosenTags(
  store: Store,
  kind: number,
  tags: unknown[],
  idOf = (tag: unknown) => (typeof tag === 'number' && hasCategory(store, kind, tag) ? tag : -1),
): string {
  const ids = tags.map((tag) => (typeof tag === 'string' ? categoryByName(store, kind, tag) : idOf(tag)));
  return JSON.stringify([...new Set(ids)].filter((id) => id >= 0));
}

/** Takes a category from everything that carries it and deletes it. */
export function deleteCategory(store: Store, kind: number, id: number): void {
  if (!hasCategory(store, kind, id)) return;
  const table = kind === itemKind ? 'item' : 'relation';
  store.run(
    `UPDATE ${table} SET cat=-1 WHERE cat=? AND id IN (SELECT owner FROM member WHERE cat=? AND tag=0)`,
    id,
    id,
  );
  const tagged = store.all<{ id: number; tags: string }>(
    `SELECT id, tags FROM ${table} WHERE id IN (SELECT owner FROM member WHERE cat=? AND tag=1)`,
    id,
  );
  for (const element of tagged) {
    const tags = parseTags(element.tags).filter((tag) => tag !== id);
    store.update(table, element.id, { tags: JSON.stringify(tags) });
  }
  store.run('DELETE FROM category WHERE id=?', id);
}
