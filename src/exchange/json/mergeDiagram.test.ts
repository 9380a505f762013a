/*
 * Checks how views and data fields of a graph join those already stored, both with and without
 * replacing. Views are written in a two-character shorthand that is expanded into bookmarks before
 * merging and condensed again for comparison, so a whole list and its order fit in one string.
 */
import { expect, it } from 'vitest';
import { BookmarkList, type StoredBookmark } from '../../core';
import { mergeDefinitions, mergeViews } from './mergeDiagram';

/** "A1" is the first state of a view called "A". */
const view = (text: string): StoredBookmark => ({ n: text[0]!, z: Number(text[1]), f: '{}', tw: '' });
/**
 * Splitting an empty string gives one empty text; the filter drops it, so '' stands for no views.
 */
const listOf = (texts: string, initialviewindex = -1) =>
  new BookmarkList(
    JSON.stringify({ bookmarks: texts.split(' ').filter(Boolean).map(view), initialviewindex }),
  );
const read = ({ bookmarks, initialviewindex }: BookmarkList) => [
  bookmarks.map(({ n, z }) => `${n}${z}`).join(' '),
  initialviewindex,
];

// In the third row B1 is a repeat. Adding puts C1 and A2 at places 2 and 3, so initial view 2 of
// the graph becomes 3; replacing puts A2 at place 0, so it becomes 0.
it.each<
  [
    stored: string,
    own: number,
    given: string,
    initial: number,
    added: [string, number],
    replaced: [string, number],
  ]
>([
  ['', -1, 'A1 B1 A1', 1, ['A1 B1 A1', 1], ['A1 B1 A1', 1]],
  ['A1 B1', -1, 'C1 B1 A2', 2, ['A1 B1 C1 A2', 3], ['A2 B1 C1', 0]],
  ['A1 B1', 1, 'C1 A1', 0, ['A1 B1 C1', 1], ['A1 B1 C1', 1]],
  ['A1 B1', -1, 'B1', 0, ['A1 B1', 1], ['A1 B1', 1]],
  // Each of two with one name is restored by its own.
  ['A1 A2', -1, 'A3 A1', -1, ['A1 A2 A3', -1], ['A1 A3', -1]],
])('to the views %j (%i) come %j (%i)', (stored, own, given, initial, added, replaced) => {
  for (const [replaces, expected] of [
    [false, added],
    [true, replaced],
  ] as const) {
    // Merging changes the list itself, so each mode needs a fresh one.
    const list = listOf(stored, own);
    // An export has the filter at the end.
    const views = given.split(' ').map((text) => {
      const { f, ...rest } = view(text);
      return { ...rest, f: f! };
    });
    expect(mergeViews(list, views, initial, replaces)).toBe(0);
    expect(read(list)).toEqual(expected);
  }
});

// With 49 stored, "New" takes the last place and "Late" finds none, yet "View 3" still gets in
// because it takes over place 3.
it('views for which there is no room are left out and counted, but may take the place of others', () => {
  const names = Array.from({ length: 49 }, (_, index) => ({ n: `View ${index}` }));
  const list = new BookmarkList(JSON.stringify({ bookmarks: names }));
  const given = [{ n: 'New' }, { n: 'Late' }, { n: 'View 3', z: 2 }];
  expect(mergeViews(list, given, 1, true)).toBe(1);
  expect(list.bookmarks).toEqual([...names.with(3, given[2]! as { n: string }), given[0]]);
  // The graph's initial view is "Late", which got no place, so none is set.
  expect(list.initialviewindex).toBe(-1);
});

// Without replacing, the stored "cost" stays without its label; with it, the given one takes over
// the same position. Unknown keys go to the end.
it.each([
  [undefined, false, [{ key: 'cost', label: 'Price' }, { key: 'due' }]],
  ['unreadable', false, [{ key: 'cost', label: 'Price' }, { key: 'due' }]],
  [[{ key: 'size' }, { key: 'cost' }], false, [{ key: 'size' }, { key: 'cost' }, { key: 'due' }]],
  [
    [{ key: 'cost' }, { key: 'size' }],
    true,
    [{ key: 'cost', label: 'Price' }, { key: 'size' }, { key: 'due' }],
  ],
])('to the data fields %j come others (replacing: %j)', (stored, replaces, expected) => {
  expect(mergeDefinitions(stored, [{ key: 'cost', label: 'Price' }, { key: 'due' }], replaces)).toEqual(
    expected,
  );
});
