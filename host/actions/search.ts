import type { SearchHit } from '../../protocol';
import type { Fields } from '../fields';
import { plainText, searchKey } from '../store/plainText';
import type { Store } from '../store/store';
import type { Action } from './action';

const mostWords = 100;

function limitOf(fields: Fields): number {
  const limit = fields.int('maxsearchresults');
  return limit < 1 ? 100 : Math.min(limit, 100_000);
}

/**
 * Condition and order of a search in a `key` column: every word must occur; names that equal the text, begin
 * with it or contain it come first, then the shorter ones.
 */
function keySearch(text: string): { where: string; order: string; values: string[] } {
  // Whoever pastes a whole text is answered by its beginning.
  const words = searchKey(text).split(/\s+/).filter(Boolean).slice(0, mostWords);
  const key = words.join(' ');
  return {
    where: words.map(() => 'instr(key, ?)>0').join(' AND ') || '1',
    order: words.length
      ? 'CASE instr(key, ?) WHEN 0 THEN 3 WHEN 1 THEN CASE WHEN key=? THEN 0 ELSE 1 END ELSE 2 END, length(key), key, id'
      : 'key, id',
    values: words.length ? [...words, key, key] : [],
  };
}

export function findItems(store: Store, text: string, limit: number): { id: number; plain: string }[] {
  const { where, order, values } = keySearch(text);
  const ids = store.column(
    `SELECT id FROM item INDEXED BY item_key WHERE ${where} ORDER BY ${order} LIMIT ?`,
    ...values,
    limit,
  );
  return ids.map((id) => ({ id, plain: store.value<string>('SELECT plain FROM item WHERE id=?', id)! }));
}

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

const search: Action<'search'> = (store, fields) => ({
  n: 0,
  h: findItems(store, fields.text('search') ?? '', limitOf(fields)).map(({ id, plain }) => ({
    i: id,
    n: plain.replace(/[&<>"]/g, (character) => escapes[character]!),
    v: plain,
  })),
});

const searchtemplate: Action<'searchtemplate'> = (store, fields) => {
  const { where, order, values } = keySearch(fields.text('search') ?? '');
  const rows = store.all<{ id: number; name: string }>(
    `SELECT id, name FROM category WHERE kind=? AND ${where} ORDER BY ${order} LIMIT ?`,
    fields.int('templatetype') === 1 ? 1 : 0,
    ...values,
    limitOf(fields),
  );
  const hits: SearchHit[] = rows.map(({ id, name }) => ({ i: id, n: plainText(name), v: plainText(name) }));
  return { n: 0, h: hits };
};

const searchdata: Action<'searchdata'> = (store, fields) => {
  const words = fields.list('searchterms').filter((word) => /[\p{L}\p{N}]/u.test(word));
  if (!words.length) return { n: 0, li: 0, i: [] };
  const count = fields.int('itemcount') < 1 ? 100 : Math.min(fields.int('itemcount'), 1000);
  const start = fields.int('startitemid');
  const ids = store.column(
    'SELECT rowid FROM words WHERE words MATCH ? AND rowid<=? ORDER BY rowid DESC LIMIT ?',
    // A query ends at its first NUL.
    words.map((word) => `"${word.replaceAll('"', '""').replaceAll('\0', ' ')}"*`).join(' '),
    start < 0 ? Number.MAX_SAFE_INTEGER : start,
    count + 1,
  );
  const shown = ids.slice(0, count);
  return {
    n: ids.length > count ? 1 : 0,
    li: shown.at(-1) ?? 0,
    i: shown.map((id) => ({
      i: id,
      n: store.value<string>('SELECT plain FROM item WHERE id=?', id)!,
      t: store.value<string>('SELECT plain FROM note WHERE item=?', id) ?? '',
      a: store.all<{ c: string }>(
        `SELECT r.body c FROM link l JOIN record r ON r.id=l.record
         WHERE l.isrel=0 AND l.owner=? AND r.body<>'' ORDER BY l.pos, l.id`,
        id,
      ),
    })),
  };
};

export const searchActions = { search, searchtemplate, searchdata };
