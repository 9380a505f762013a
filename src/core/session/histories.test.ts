/*
 * Checks what a knowledge base keeps in the browser, with a Map behind a fake local storage that
 * starts empty for each test. Some tests change one object and then build a second from the same
 * id, or parse the raw text, to see what was really stored. The last two work on saved views and
 * need no storage.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { BookmarkList, completeBookmark } from './bookmarks';
import { BrowseHistory } from './browseHistory';
import { DiagramFilter } from './diagramFilter';
import { SearchHistory } from './searchHistory';

let stored: Map<string, string>;
beforeEach(() => {
  stored = new Map();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
});

it('forgets the way forward when another item is visited', () => {
  const history = new BrowseHistory('kb');
  for (const [id, name] of [
    [1, 'A'],
    [2, 'B'],
    [3, 'C'],
  ] as const)
    history.add(id, name);
  // The list is C, B, A with the place at 0: two steps reach A, and a third would leave the list,
  // so the place stays.
  expect([history.step(1), history.step(1), history.step(1)]).toEqual([true, true, false]);
  expect(history.getCurrentHistoryRoot()).toBe(1);
  history.add(4, 'D');
  // C and B lay before the place, so D pushes them out.
  expect(history.history.map(({ n }) => n)).toEqual(['D', 'A']);
  history.add(1, 'A2');
  const again = new BrowseHistory('kb');
  // The older entry of item 1 has taken the new name too.
  expect(again.history.map(({ n }) => n)).toEqual(['A2', 'D', 'A2']);
  expect(stored.get('db_kb_history')).toMatch(
    /^\{"history":\[\{"i":1,"n":"A2"\}.*"curpos":0,"databaseid":"kb"\}$/,
  );
});

it('goes on without an item that is gone, and never from one to the same', () => {
  const history = new BrowseHistory('kb');
  for (const id of [1, 2, 3, 2, 4]) history.add(id, `${id}`);
  // From 4, 2, 3, 2, 1 the place goes to 3. Without 3 the two entries of 2 would touch, so one
  // goes as well.
  history.step(2);
  expect([history.forget(3), history.forget(3)]).toEqual([true, false]);
  expect([history.history.map(({ i }) => i), history.getCurrentHistoryRoot()]).toEqual([[4, 2, 1], 1]);
  history.forget(1);
  expect(history.getCurrentHistoryRoot()).toBe(2);
});

it('keeps fifty entries, and every search text once', () => {
  const searches = new SearchHistory('kb');
  for (let i = 0; i < 60; i++) searches.add(`text ${i}`);
  // Texts 59 to 10 are left; the old 58 goes before the new one comes, so 50 remain.
  searches.add('text 58');
  const { searchhistory } = JSON.parse(stored.get('db_kb_searchhistory')!);
  expect(searchhistory.length).toBe(50);
  expect(searchhistory.slice(0, 3)).toEqual(['text 58', 'text 59', 'text 57']);
});

it('starts empty where the stored record is damaged, and stores nothing without a knowledge base', () => {
  stored.set('db_kb_history', '{"history":{"0":1},"curpos":7}');
  stored.set('db_kb_searchhistory', 'null');
  expect(new BrowseHistory('kb').getCurrentHistoryRoot()).toBe(-1);
  expect(new SearchHistory('kb').current).toBeUndefined();
  stored.clear();
  new BrowseHistory('').add(1, 'A');
  expect(stored.size).toBe(0);
});

it('brings hidden categories back, but not single hidden items', () => {
  const filter = new DiagramFilter('kb');
  filter.excludeitems.add(7);
  filter.excludeitemtemplates.add(3);
  filter.filtermode = 1;
  filter.store();
  const again = new DiagramFilter('kb');
  // The stored text holds 7 too, but the constructor takes only categories and mode; 9 is this
  // call's extra id.
  expect(again.getExcludedIDsJSON('excludeitems', [9])).toBe('[9]');
  expect(again.getExcludedIDsJSON('excludeitemtemplates')).toBe('[3]');
  expect(again.filtermode).toBe(1);
});

it('follows the initial view through the list of saved views', () => {
  const list = new BookmarkList('{"bookmarks":[{"n":"a"},{"n":"b"}],"initialviewindex":1}');
  // The new view comes in front, so the initial one, b, moves from 1 to 2.
  list.add(completeBookmark({ n: 'new' }));
  expect(list.initialviewindex).toBe(2);
  list.remove(0);
  expect(list.initialviewindex).toBe(1);
  list.remove(1);
  expect(list.initialviewindex).toBe(-1);
  expect(new BookmarkList('{"bookm').readable).toBe(false);
});

it('completes views of older versions', () => {
  expect(completeBookmark({ '3dm': 1 })).toMatchObject({ persp: 75, sdrao: 1, wud: 0, mi: 100 });
  expect(completeBookmark({ persp: 20, '3dm': 1 }).persp).toBe(20);
});
