import { htmlToText, plainText, searchKey } from './plainText';
import type { Store } from './store';

interface ItemTexts {
  name?: string | undefined;
  descr?: string | undefined;
  url?: string | undefined;
  props?: string | undefined;
  cat?: number | undefined;
  tags?: string | undefined;
}

function nameColumns(name: string) {
  const plain = plainText(name);
  return { name, plain, key: searchKey(plain) };
}

/** An item gets its former id again when that is free. One that was never given would use up all before it. */
export function insertItem(store: Store, item: ItemTexts, former = -1): number {
  const isFree =
    former > 0 &&
    !store.exists('item', former) &&
    store.value("SELECT 1 FROM sqlite_sequence WHERE name='item' AND seq>=?", former) !== undefined;
  return store.insert('item', {
    ...(isFree && { id: former }),
    ...nameColumns(item.name ?? ''),
    descr: item.descr ?? '',
    url: item.url ?? '',
    cat: item.cat ?? -1,
    tags: item.tags ?? '[]',
    props: item.props ?? '',
  });
}

export function updateItem(store: Store, id: number, { name, ...rest }: ItemTexts): void {
  store.update('item', id, { ...(name === undefined ? {} : nameColumns(name)), ...rest });
}

/** Writes the one note of an item and answers its id. */
export function writeNote(store: Store, item: number, html: string, text: string | undefined): number {
  const note = { html, plain: text ?? htmlToText(html) };
  const id = store.value('SELECT id FROM note WHERE item=?', item);
  if (id === undefined) return store.insert('note', { item, ...note });
  store.update('note', id, note);
  return id;
}

/**
 * Deletes an item with its relations, its note and the attachments of all these. Gives the ends of the relations, and
 * whether they were table relations.
 */
export function deleteItem(store: Store, id: number): { f: number; t: number; tab: number }[] {
  const relations = store.all<{ id: number; f: number; t: number; tab: number }>(
    'SELECT id, f, t, tab FROM relation WHERE f=? OR t=?',
    id,
    id,
  );
  for (const relation of relations) deleteRelation(store, relation.id);
  store.run('DELETE FROM link WHERE isrel=0 AND owner=?', id);
  store.run('DELETE FROM note WHERE item=?', id);
  store.run('DELETE FROM item WHERE id=?', id);
  return relations;
}

export function deleteRelation(store: Store, id: number): void {
  store.run('DELETE FROM link WHERE isrel=1 AND owner=?', id);
  store.run('DELETE FROM relation WHERE id=?', id);
}
