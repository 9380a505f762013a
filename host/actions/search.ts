/*
 * Answers three kinds of search: item names, category names and the full text of items. The two
 * name searches get ranked or filtered ids from findNames and then read the text for each id,
 * while searchdata queries the full-text table itself and pages through the matches from the
 * highest item id down.
 */
import type { SearchHit } from '../../protocol';
import type { Fields } from '../fields';
import { plainText } from '../store/plainText';
import type { Store } from '../store/store';
import type { Action } from './action';
import { categoryNames, findNames, itemNames } from './nameSearch';

function limitOf(fields: Fields): number {
  // No limit, or one below 1, means 100 hits.
  const limit = fields.int('maxsearchresults');
  return limit < 1 ? 100 : Math.min(limit, 100_000);
}

export const findItems = (store: Store, text: string, limit: number): { id: number; plain: string }[] =>
  findNames(store, itemNames, text, limit).map((id) => ({
    id,
    plain: store.value<string>('SELECT plain FROM item WHERE id=?', id)!,
  }));

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/**
 * The same name goes out twice: v as plain text, n with its special characters escaped for HTML.
 * For R&D only n has the ampersand written as an entity.
 */
const search: Action<'search'> = (store, fields) => ({
  n: 0,
  h: findItems(store, fields.text('search') ?? '', limitOf(fields)).map(({ id, plain }) => ({
    i: id,
    n: plain.replace(/[&<>"]/g, (character) => escapes[character]!),
    v: plain,
  })),
});

const searchtemplate: Action<'searchtemplate'> = (store, fields) => {
  const names = categoryNames[fields.int('templatetype') === 1 ? 1 : 0];
  const ids = findNames(store, names, fields.text('search') ?? '', limitOf(fields));
  const hits = ids.map((id): SearchHit => {
    const name = plainText(store.value<string>('SELECT name FROM category WHERE id=?', id)!);
    return { i: id, n: name, v: name };
  });
  return { n: 0, h: hits };
};

const searchdata: Action<'searchdata'> = (store, fields) => {
  // A term without a letter or digit, such as two dashes, gives the index nothing to look for and
  // is dropped. If no term is left, the answer is empty without a query.
  const words = fields.list('searchterms').filter((word) => /[\p{L}\p{N}]/u.test(word));
  if (!words.length) return { n: 0, li: 0, i: [] };
  const count = fields.int('itemcount') < 1 ? 100 : Math.min(fields.int('itemcount'), 1000);
  const start = fields.int('startitemid');
  // Each term becomes a quoted prefix, with inner quotes doubled so that they can't end it, and
  // terms side by side must all match. One row more than wanted is fetched to learn whether others
  // follow: with itemcount 2 and matches 9, 7 and 4, the reply shows 9 and 7, n is 1 and li is 7.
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
