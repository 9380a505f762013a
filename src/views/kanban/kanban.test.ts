/*
 * Checks the board's pure rules without drawing anything: how stored axis entries become bands,
 * which cell an item falls into, what a move changes in its category and tags, and how colours,
 * hidden cards and edits from two windows are settled. The axis, cell and move cases share one
 * small set of categories, so that one id can stand for a column, a lane or a tag. Expected values
 * are written out by hand, and the order of tags and bands counts in them.
 */
import { describe, expect, it } from 'vitest';
import {
  type CategoryNames,
  type KanbanBand,
  normalizeName,
  readAxisValues,
  resolveAxis,
  toAxisValue,
} from './axes/axisValues';
import { mergeAxis } from './axes/mergeAxis';
import { chooseColors, idOf } from './bandColors';
import {
  type Classified,
  getAxisRoles,
  getCategoryAxis,
  getItemCell,
  getMovedCardChanges,
} from './cardCells';
import { getReachableItems } from './shownCards';

const names = (list: [number, string][]): CategoryNames => ({
  byId: new Map(list),
  byName: new Map(list.map(([id, name]) => [normalizeName(name), id])),
});
const known = names([
  [1, 'To do'],
  [2, 'Done'],
  [3, 'Team A'],
  [4, 'Team B'],
  [12, 'Ideas'],
]);
/**
 * The id must be one of the known categories, since the name is taken from there without a check.
 * Without a role the key is left out altogether, as on a band whose entry doesn't say whether it
 * means category or tag.
 */
const band = (id: number, role?: 'c' | 't'): KanbanBand => ({
  name: known.byId.get(id)!,
  id,
  ...(role && { role }),
});
const collecting: KanbanBand = { name: '(none)', id: -1, none: true };

describe('stored columns and lanes', () => {
  // Of the long list, 12 is found by id and "Done" by name. Then "done" and the second null are
  // dropped as duplicates, 99 as an unknown id, and "#x", the empty text, 7.5 and true as no
  // usable values. The name " New " belongs to no category yet, but stays, trimmed and with its
  // role.
  it.each([
    [
      '[12,"Done",null,"done","#x",99,{"n":" New ","r":"t"},"",null,7.5,true]',
      ['Ideas', 'Done', null, { n: 'New', r: 't' }],
    ],
    ['["#x"]', []],
    ['[]', []],
  ])('%s', (text, expected) => {
    const bands = resolveAxis(readAxisValues(text)!, known, '(none)');
    expect(bands.map(toAxisValue)).toEqual(expected);
  });

  // Broken JSON and JSON that is no list give undefined, not an empty list. The board treats these
  // differently: only without a stored list does it set columns of its own.
  it.each([null, '', '{', '5', '"To do"'])('%s is none', (text) => {
    expect(readAxisValues(text)).toBeUndefined();
  });
});

describe('the cell of an item', () => {
  // The numbers are the item, the ids of columns and lanes, and the expected column and lane,
  // where -1 means that no band fits. In the third case tag 3 is on both axes: category 2 takes
  // column 1, so the tag is left to give lane 0.
  it.each<[string, Classified, number[], number[], number, number]>([
    ['category and tag', { ti: 2, tg: [4] }, [1, 2], [3, 4], 1, 1],
    ['no value', { ti: -1 }, [1, 2], [3], -1, -1],
    ['a tag on both axes leaves the column to the category', { ti: 2, tg: [3] }, [3, 2], [3, 4], 1, 0],
    ['a category on both axes leaves the lane to a tag', { ti: 1, tg: [4] }, [1, 2], [1, 4], 0, 1],
  ])('%s', (_, item, columns, lanes, column, lane) => {
    const cell = getItemCell(
      item,
      columns.map((id) => band(id)),
      lanes.map((id) => band(id)),
    );
    expect(cell).toEqual({ column, lane });
  });
});

describe('a card that was moved', () => {
  const lanes = [band(3, 't'), band(4, 't'), collecting];
  const columns = [band(1), band(2), collecting];
  const card = { ti: 1, tg: [12, 3] };
  // Takes the same steps as the board's layout, but finds the roles from this one card instead of
  // all cards. The category axis depends on the roles, so these come first.
  const change = (
    column: number,
    lane: number,
    [ofColumns, ofLanes] = [columns, lanes],
    item: Classified = card,
  ) => {
    const roles = getAxisRoles([item], [...ofColumns, ...ofLanes]);
    const categoryAxis = getCategoryAxis(ofColumns, ofLanes, roles);
    const bands = { columns: ofColumns, lanes: ofLanes, roles, categoryAxis };
    return getMovedCardChanges(item, { column, lane }, bands);
  };

  it('takes the values of its cell and keeps its other tags', () => {
    // The card leaves To do and Team A for Done and Team B: tag 3 gives way to 4, while 12 stays
    // because it is no lane.
    expect(change(1, 1)).toEqual({ category: { id: 2, name: 'Done' }, tags: [12, 4] });
    // Both bands collect cards without a value, so the category is cleared with id -1 and an empty
    // name, and tag 3 goes without a successor.
    expect(change(2, 2)).toEqual({ category: { id: -1, name: '' }, tags: [12] });
  });

  // A result without a category key leaves the category alone. In the second case the card goes
  // from lane 3 to lane 4: tag 3 is removed and 4 comes last, but 2 stays although a column has
  // that id, because the columns stand for categories here.
  it.each<[string, [number, number], Classified, ReturnType<typeof getMovedCardChanges>]>([
    ['another column', [1, 0], { ti: 1, tg: [4, 3] }, { category: { id: 2, name: 'Done' }, tags: [4, 3] }],
    ['another lane', [0, 1], { ti: 1, tg: [4, 3, 2] }, { tags: [2, 4] }],
    // Its lane is the category of the card, until the column takes that place.
    [
      'a column, from a lane',
      [1, 0],
      { ti: 3, tg: [4] },
      { category: { id: 2, name: 'Done' }, tags: [4, 3] },
    ],
    ['a lane, in a column that is its tag', [0, 1], { ti: 12, tg: [1, 3] }, { tags: [1, 4] }],
  ])('gives up values of what it leaves only: %s', (_, [column, lane], item, changes) => {
    expect(change(column, lane, [columns, lanes], item)).toEqual(changes);
  });

  it('keeps a category that stands on no axis', () => {
    const tagColumns = [band(2, 't'), collecting];
    expect(change(0, 0, [tagColumns, []], { ti: 12, tg: [] })).toEqual({ tags: [2] });
  });

  it('keeps the category of its lane in the collecting column', () => {
    const tagColumns = [band(3, 't'), collecting];
    const moved = change(1, 1, [tagColumns, [band(1, 'c'), band(2, 'c')]]);
    expect(moved).toEqual({ category: { id: 2, name: 'Done' }, tags: [12] });
  });
});

// A colour must hang on neither the position nor the id alone: Review keeps its colour when its id
// changes from -1 to 9.
it('gives columns and lanes colours that stay when others are moved or added, or when their category is made', () => {
  const colorsOf = (...bands: KanbanBand[]) => {
    const colors = chooseColors(bands, [band(3)]);
    return bands.map((one) => colors.get(idOf(one))!.join());
  };
  const missing: KanbanBand = { name: 'Review', id: -1 };
  const [todo, done, review, rest] = colorsOf(band(1), band(2), missing, collecting);
  expect(colorsOf(collecting, band(2), { ...missing, id: 9 }, band(1))).toEqual([rest, done, review, todo]);
  expect(colorsOf(band(2), band(1), band(2), collecting)).toEqual([done, todo, done, rest]);
  const many = Array.from({ length: 20 }, (_, id) => ({ name: `${id}`, id }));
  expect(new Set(colorsOf(...many, collecting)).size).toBe(21);
});

it('does not show what hangs on a hidden card only', () => {
  // Item 3 hangs on the tagged item 2 only, which is reached but leads no further. Item 4 is
  // reached against the direction of its relation, from 4 to 1.
  const i = [{ i: 1 }, { i: 2, tg: [7] }, { i: 3 }, { i: 4 }];
  const r = [
    { f: 1, t: 2 },
    { f: 2, t: 3 },
    { f: 4, t: 1 },
  ];
  expect(getReachableItems({ i, r } as never, 0, 7)).toEqual([true, true, false, true]);
});

describe('columns that were changed in two windows', () => {
  // The change from the first list to the second is applied to the third, which the other window
  // has changed meanwhile. So x, added after A, also follows A in CABy, which gives CAxBy. A band
  // that the other window removed doesn't come back by being moved here.
  it.each([
    ['added', 'ABC', 'AxBC', 'CABy', 'CAxBy'],
    ['added at the start', 'AB', 'xAB', 'yBA', 'xyBA'],
    ['removed', 'ABC', 'AC', 'CBAy', 'CAy'],
    ['removed in both', 'ABC', 'AC', 'AC', 'AC'],
    ['moved', 'ABC', 'CAB', 'AyBC', 'CAyB'],
    ['moved to the end', 'ABC', 'BCA', 'AByC', 'ByCA'],
    ['moved, but removed there', 'ABC', 'BCA', 'yBC', 'yBC'],
    ['added in both', 'AB', 'ABx', 'xAB', 'ABx'],
    ['all removed', 'AB', '', 'AyB', 'y'],
    ['not changed', 'AB', 'AB', 'BAy', 'BAy'],
  ])('%s', (_, before, after, now, merged) => {
    expect(mergeAxis([...before], [...after], [...now], (key) => key).join('')).toBe(merged);
  });
});
