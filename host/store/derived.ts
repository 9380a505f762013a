import { parseTags } from './categories';
import { datesOf } from './dates';
import type { Store } from './store';

interface ChangedElement {
  id: number;
  /** Category and tags of the kept state, null for an inserted row. */
  cat: number | null;
  tags: string | null;
  regrouped: number;
}

interface ChangedItem extends ChangedElement {
  renamed: number;
  reset: number;
}

/**
 * Rewrites the rows that are worked out from others (members of categories, dates, searchable words) for
 * every element with an image between two positions: after a change, an undo or a redo.
 * @param tables those with such images
 */
export function refreshDerived(
  store: Store,
  first: number,
  last: number,
  tables = store.column<string>('SELECT DISTINCT tbl FROM image WHERE pos BETWEEN ? AND ?', first, last),
): void {
  /** Most changes touch one table: the others need no look. */
  const read = <Row>(touching: string[], sql: string): Row[] =>
    touching.some((table) => tables.includes(table)) ? store.all<Row>(sql, first, last) : [];
  const items = read<ChangedItem>(
    ['item'],
    `SELECT i.row id, i.old->>5 cat, i.old->>6 tags,
       i.old->>5 IS NOT e.cat OR i.old->>6 IS NOT e.tags regrouped,
       i.old->>1 IS NOT e.plain renamed, i.old->>7 IS NOT e.props reset
     FROM image i LEFT JOIN item e ON e.id=i.row WHERE i.pos BETWEEN ? AND ? AND i.tbl='item'`,
  );
  const relations = read<ChangedElement>(
    ['relation'],
    `SELECT i.row id, i.old->>8 cat, i.old->>9 tags,
       i.old->>8 IS NOT e.cat OR i.old->>9 IS NOT e.tags regrouped
     FROM image i LEFT JOIN relation e ON e.id=i.row WHERE i.pos BETWEEN ? AND ? AND i.tbl='relation'`,
  );
  const texts = read<{ id: number }>(
    ['note', 'link', 'record'],
    `WITH i AS MATERIALIZED (SELECT tbl, row, CASE tbl WHEN 'note' THEN old->>0
         WHEN 'link' THEN CASE WHEN old->>2=0 THEN old->>1 END END item
       FROM image WHERE pos BETWEEN ? AND ? AND tbl IN ('note','link','record'))
     SELECT item id FROM i WHERE item IS NOT NULL
     UNION SELECT n.item FROM i JOIN note n ON n.id=i.row WHERE i.tbl='note'
     UNION SELECT l.owner FROM i JOIN link l ON l.id=i.row WHERE i.tbl='link' AND l.isrel=0
     UNION SELECT l.owner FROM i JOIN link l ON l.record=i.row WHERE i.tbl='record' AND l.isrel=0`,
  );
  refreshMembers(store, 'item', items);
  refreshMembers(store, 'relation', relations);
  refreshDates(store, idList(items.filter((item) => item.reset)));
  refreshWords(store, idList([...items.filter((item) => item.renamed), ...texts]));
}

/** Makes all rows anew that are worked out from others. */
export function rebuildDerived(store: Store): void {
  store.db.exec("DELETE FROM member; DELETE FROM dated; INSERT INTO words(words) VALUES('delete-all')");
  for (const table of ['item', 'relation'] as const) {
    refreshMembers(store, table, store.all(`SELECT id, NULL cat, NULL tags, 1 regrouped FROM ${table}`));
  }
  const items = idList(store.all('SELECT id FROM item'));
  refreshDates(store, items);
  refreshWords(store, items);
}

function idList(elements: { id: number }[]): string {
  return JSON.stringify([...new Set(elements.map((element) => element.id))]);
}

/** Items without category are members of -1, so that they can be listed too. */
function membershipsOf(table: 'item' | 'relation', cat: number, tags: string): [cat: number, tag: number][] {
  const own: [number, number][] = cat >= 0 || table === 'item' ? [[cat, 0]] : [];
  return [...own, ...parseTags(tags).map((tag): [number, number] => [tag, 1])];
}

function refreshMembers(store: Store, table: 'item' | 'relation', elements: ChangedElement[]): void {
  const regrouped = elements.filter((element) => element.regrouped);
  if (!regrouped.length) return;
  for (const { id, cat, tags } of regrouped) {
    if (cat === null || tags === null) continue;
    for (const [member, tag] of membershipsOf(table, cat, tags)) {
      store.run('DELETE FROM member WHERE cat=? AND tag=? AND owner=?', member, tag, id);
    }
  }
  const now = store.all<{ id: number; cat: number; tags: string }>(
    `SELECT id, cat, tags FROM ${table} WHERE id IN (SELECT value FROM json_each(?))`,
    idList(regrouped),
  );
  for (const { id, cat, tags } of now) {
    for (const [member, tag] of membershipsOf(table, cat, tags)) {
      store.run('INSERT OR IGNORE INTO member(cat, tag, owner) VALUES(?, ?, ?)', member, tag, id);
    }
  }
}

function refreshDates(store: Store, ids: string): void {
  if (ids === '[]') return;
  store.run('DELETE FROM dated WHERE item IN (SELECT value FROM json_each(?))', ids);
  const items = store.all<{ id: number; props: string }>(
    `SELECT id, props FROM item WHERE id IN (SELECT value FROM json_each(?)) AND instr(props, '"ud"')>0`,
    ids,
  );
  for (const { id, props } of items) {
    for (const [field, date] of datesOf(props)) {
      store.run('INSERT INTO dated(item, field, t) VALUES(?, ?, ?)', id, field, date);
    }
  }
}

/** The words of an item are those of its name, its note and its attachments. */
function refreshWords(store: Store, ids: string): void {
  if (ids === '[]') return;
  store.run('DELETE FROM words WHERE rowid IN (SELECT value FROM json_each(?))', ids);
  store.run(
    `INSERT INTO words(rowid, body)
     SELECT i.id, i.plain || char(10) || coalesce((SELECT plain FROM note WHERE item=i.id), '') || char(10) ||
       coalesce((SELECT group_concat(r.body, char(10)) FROM link l JOIN record r ON r.id=l.record
         WHERE l.isrel=0 AND l.owner=i.id), '')
     FROM json_each(?) j CROSS JOIN item i ON i.id=j.value`,
    ids,
  );
}
