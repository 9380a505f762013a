/*
 * Checks which items and relations a host brings for 'map', where each item hangs, and how it
 * counts the rest. One test host serves all tests. Each test first lets `draw` store a small graph
 * in a new database and turn the client to it, then asks for the map and compares the reply, often
 * shortened by `summary`. Drawing comes first because the expected ids count from 1 in that fresh
 * database.
 */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { Actions, MapResponse } from '../protocol';
import { openTestHost, type TestHost } from './testing/client';

let open: TestHost;

beforeAll(async () => {
  open = await openTestHost();
});
afterAll(() => open.close());

/**
 * Makes a knowledge base from relations like "a>b". "a>b@1" is shown up to level 1, "a>b:T" is a table
 * relation. The items get their ids in alphabetical order, a = 1.
 */
async function draw(
  graph: string,
  categories: Record<string, string> = {},
  tags: Record<string, string> = {},
) {
  const { client } = open;
  const { i } = await client.send('newdatabase', { databasename: 'graph' });
  await client.send('setuserdatabaseid', { userdatabaseid: i });
  // Names are single characters. "b>c@1" gives "b", "c", no table mark and "1". The order of the
  // text fixes the relation ids: in "b>c a>b", b>c is relation 1.
  const relations = [...graph.matchAll(/(\w)>(\w)(:T)?(?:@(\d))?/g)];
  const names = [...new Set(relations.flatMap(([, f, t]) => [f!, t!]))].sort();
  const grouping = [...new Set([...Object.values(categories), ...Object.values(tags)])].sort();
  // Numbers inside the import are positions from 0, so a is 0 here and 1 once stored. An undefined
  // v drops out of the JSON, and the relation then has no limit.
  await client.send('importdata', {
    jsondata: JSON.stringify({
      it: grouping.map((tn, ti) => ({ ti, tn })),
      i: names.map((n, index) => ({
        i: index,
        n,
        ...(categories[n] ? { ti: grouping.indexOf(categories[n]) } : {}),
        tg: tags[n] ? [tags[n]] : [],
      })),
      r: relations.map(([, f, t, table, v], r) => ({
        r,
        f: names.indexOf(f!),
        t: names.indexOf(t!),
        n: table ? 'T:row' : 'to',
        v,
      })),
    }),
  });
  const all = await client.send('getalldata', { jsonfilter: '{}' });
  const category = (name: string) => all.it.find((each) => each.tn === name)!.ti;
  return { category };
}

/** A reply in short: each item with parent and order number, relations, and counters that are not 0. */
function summary(reply: MapResponse) {
  // Relations name their ends by id, while `p` is a position in `reply.i`, negative for an item
  // without parent. An end missing from the items makes this throw and fails the test.
  const nameOf = (id: number) => reply.i.find((item) => item.i === id)!.n;
  return {
    items: reply.i
      .map((item) => (item.p < 0 ? item.n : `${item.n}<${reply.i[item.p]!.n}${item.sn}`))
      .join(' '),
    relations: reply.r.map((relation) => `${nameOf(relation.f)}>${nameOf(relation.t)}`).join(' '),
    out: reply.i
      .filter((item) => item.mr || item.hr)
      .map((item) => `${item.n}+${item.mr}-${item.hr}`)
      .join(' '),
  };
}

interface Case {
  name: string;
  graph: string;
  request?: Actions['map']['request'];
  items: string;
  relations: string;
  out?: string;
}

/**
 * Order numbers go up by 10 along the parent's relations, in both directions and by id, and
 * relations passed over keep theirs: in "a>b b>c", c is "c<b20", because a>b has place 10 at b. In
 * `out`, "a+1-0" is one relation cut off by a limit and none hidden. Relations that brought an
 * item come first and the rest follow by id, so "b>c a>b a>c a>b" gives "a>b a>c b>c a>b".
 */
const cases: Case[] = [
  {
    name: 'goes level by level in both directions',
    graph: 'b>d a>b c>a',
    items: 'a b<a10 c<a20 d<b10',
    relations: 'a>b c>a b>d',
  },
  {
    name: 'stops at the number of items and counts what is left',
    graph: 'a>b a>c b>d',
    request: { maxitems: 2 },
    items: 'a b<a10',
    relations: 'a>b',
    out: 'a+1-0 b+1-0',
  },
  {
    name: 'stops at the number of levels',
    graph: 'a>b b>c c>d',
    request: { maxlevel: 2 },
    items: 'a b<a10 c<b20',
    relations: 'a>b b>c',
    out: 'c+1-0',
  },
  {
    name: 'limits children by their own level',
    graph: 'a>b a>c a>d b>e b>f b>g',
    request: { maxchildslevel1: 2, maxchildslevel2: 1 },
    items: 'a b<a10 c<a20 e<b20',
    relations: 'a>b a>c b>e',
    out: 'a+1-0 b+2-0',
  },
  {
    name: 'leaves out cross links unless they are asked for',
    graph: 'a>b a>c b>c a>b',
    items: 'a b<a10 c<a20',
    relations: 'a>b a>c a>b',
  },
  {
    name: 'adds cross links by id',
    graph: 'b>c a>b a>c a>b',
    request: { crosslinks: 1 },
    items: 'a b<a10 c<a20',
    relations: 'a>b a>c b>c a>b',
  },
  {
    name: 'passes over table relations, which keep their place',
    graph: 'a>b:T a>c a>c:T',
    request: { crosslinks: 1 },
    items: 'a c<a20',
    relations: 'a>c',
  },
  {
    name: 'follows table relations on request',
    graph: 'a>b:T a>c',
    request: { tablerelations: 1 },
    items: 'a b<a10 c<a20',
    relations: 'a>b a>c',
  },
  {
    name: 'brings the neighbours alone for the table view',
    graph: 'a>b b>a b>c',
    request: { displaymode: 1 },
    items: 'a b<a10',
    relations: 'a>b',
    out: 'b+1-0',
  },
  {
    name: 'does not pass through an excluded item',
    graph: 'a>b b>c a>d d>e',
    request: { excludeitemids: '[2]' },
    items: 'a d<a20 e<d20',
    relations: 'a>d d>e',
    out: 'a+0-1',
  },
  {
    name: 'leaves out excluded relations',
    graph: 'a>b a>c b>c',
    request: { excluderelationids: '[2]', crosslinks: 1 },
    items: 'a b<a10 c<b20',
    relations: 'a>b b>c',
  },
  {
    name: 'adds on request what is not connected or only hidden, but nothing excluded',
    graph: 'a>c b>d d>e@0 f>g g>h@1 f>h',
    request: { everything: 1, crosslinks: 1, excludeitemids: '[2]', maxitems: 7 },
    items: 'a c<a10 d e<d20 f g<f10 h<f20',
    relations: 'a>c d>e f>g f>h g>h',
    out: 'd+0-1',
  },
  {
    name: 'hides relations below their level',
    graph: 'a>b b>c@1 a>d@1',
    items: 'a b<a10 d<a20',
    relations: 'a>b a>d',
    out: 'b+0-1',
  },
];

test.each(cases)('map $name', async ({ graph, request, items, relations, out = '' }) => {
  await draw(graph);
  expect(summary(await open.client.send('map', { id: 1, ...request }))).toEqual({ items, relations, out });
});

test('map tells only what hangs together on request', async () => {
  // The limit 0 of c>a and the missing one of a>b both come back as 999999999, so c hangs on a at
  // level 1. That makes b>c a cross link, listed after the two relations that brought items.
  await draw('a>b b>c@2 c>a@0 d>e');
  const { i, r } = await open.client.send('map', { id: 1, crosslinks: 1, bare: 1 });
  expect({ i, r }).toEqual({
    i: [
      { i: 1, p: -1, l: 0, o: '' },
      { i: 2, p: 0, l: 1, o: '' },
      { i: 3, p: 0, l: 1, o: '' },
    ],
    r: [
      { r: 1, f: 1, t: 2, v: 999999999 },
      { r: 3, f: 3, t: 1, v: 999999999 },
      { r: 2, f: 2, t: 3, v: 2 },
    ],
  });
});

// Mode 0 drops an item with any excluded category. Mode 1 drops it when all its categories are
// excluded, and having none counts as that. "#hidden" drops its items in both modes but is no
// category in this sense: alone in mode 1 it leaves e in, while "Bird" beside it drops e and keeps
// c. The root a has no category and stays.
describe('the category filter', () => {
  const graph = 'a>b a>c a>d a>e';
  const categories = { b: 'Bird', c: 'Cat', d: 'Cat' };
  const tags = { d: '#hidden' };
  const table = [
    { excluded: ['Bird'], filtermode: 0, shown: 'a c d e' },
    { excluded: ['#hidden'], filtermode: 0, shown: 'a b c e' },
    { excluded: ['Cat'], filtermode: 1, shown: 'a b' },
    { excluded: ['#hidden'], filtermode: 1, shown: 'a b c e' },
    { excluded: ['#hidden', 'Bird'], filtermode: 1, shown: 'a c' },
  ];
  test.each(table)(
    'mode $filtermode with $excluded shows $shown',
    async ({ excluded, filtermode, shown }) => {
      const { category } = await draw(graph, categories, tags);
      const excludeitemtemplateids = JSON.stringify(excluded.map(category));
      const reply = await open.client.send('map', { id: 1, excludeitemtemplateids, filtermode });
      expect(reply.i.map((item) => item.n).join(' ')).toBe(shown);
      // Filtered items count as hidden, not as cut off: without "Cat" in mode 1 two of five
      // remain, so a has 0 and 3.
      expect([reply.i[0]!.mr, reply.i[0]!.hr]).toEqual([0, 5 - reply.i.length]);
    },
  );
});

test.each([
  { filtermode: 0, items: 'a c<a20 b<c20', out: '' },
  { filtermode: 1, items: 'a c<a20', out: 'a+0-1 c+0-1' },
])('excluded relation categories in mode $filtermode', async ({ filtermode, items, out }) => {
  const { client } = open;
  // Mode 0 bars just a>b, so b is reached through c. Mode 1 bars b>c too, which has no category,
  // and a and c count one hidden relation each.
  await draw('a>b a>c b>c');
  await client.send('updaterelation', { id: 1, relationtemplatename: 'Road' });
  await client.send('updaterelation', { id: 2, relationtemplatename: 'Rail' });
  const reply = await client.send('map', { id: 1, excluderelationtemplateids: '[1]', filtermode });
  expect(summary(reply)).toMatchObject({ items, out });
});

test('the oldest relation that leads to an item is told also where it comes from out of the reply', async () => {
  // Oldest goes by relation id: b>c is before a>c, so c tells of b>c even with b excluded. Nothing
  // leads to a, hence -1.
  await draw('a>b b>c a>c');
  const oldest = async (request: object) =>
    (await open.client.send('map', request)).i.map(({ n, fr }) => [n, fr]);
  expect(await oldest({ id: 2, maxitems: 2 })).toEqual([
    ['b', 1],
    ['a', -1],
  ]);
  expect(await oldest({ id: 3, excludeitemids: '[2]' })).toEqual([
    ['c', 2],
    ['a', -1],
  ]);
});

test('relations that only their level hides are listed, cross links or not', async () => {
  // c is on level 2 through b>c, beyond the limit 1 of d>c. So relation 4 is listed, though cross
  // links are not asked for.
  await draw('a>b b>c a>d d>c@1');
  expect((await open.client.send('map', { id: 1 })).hl).toEqual([4]);
});

test('a relation tells its place in the list of its start, also where its end came first', async () => {
  // d is reached from f, against the direction of d>f, and hangs at place 10 of f's list. The
  // relation itself tells its place at d: after c>d and d>e that is 30. With two levels d is on
  // the last one, and the place comes as 0.
  await draw('a>b b>c c>d d>e d>f d>g a>f');
  const placeOf = async (maxlevel: number) => {
    const { i, r } = await open.client.send('map', { id: 1, maxlevel });
    expect(summary({ i, r } as MapResponse).items).toContain('d<f10');
    return r.find(({ f, t }) => f === 4 && t === 6)!.sn;
  };
  expect([await placeOf(9), await placeOf(2)]).toEqual([30, 0]);
});

test('the root is the search hit, the item, or for the diagram alone the first item', async () => {
  const { client } = open;
  await draw('a>b b>c');
  // An empty reply shows as undefined. The unknown id 77 gives one, unless `hiddenrelations` is
  // sent: then the first item stands in. A search hit goes before the id, and without a hit the id
  // counts.
  const rootOf = async (request: Actions['map']['request']) => (await client.send('map', request)).i[0]?.n;
  expect(await rootOf({ id: 1, search: 'C' })).toBe('c');
  expect(await rootOf({ id: 2, search: 'nowhere' })).toBe('b');
  expect(await rootOf({ id: -1 })).toBe('a');
  expect(await rootOf({ id: 77 })).toBeUndefined();
  expect(await rootOf({ id: 77, hiddenrelations: '[]' })).toBe('a');
});

test('an item shows its table, picture, note and categories', async () => {
  const { client } = open;
  await draw('a>b:T a>c:T');
  const jpeg = Buffer.from([0xff, 0xd8, 0xff, 0xe0, 1]).toString('base64');
  await client.send('importimage', {
    jsonimagedata: JSON.stringify({ i: 1, n: 'note', dt: 'txt', id: 'QQ==' }),
  });
  await client.send('importimage', { jsonimagedata: JSON.stringify({ i: 1, n: 'photo', id: jpeg }) });
  await client.send('updateitem', {
    id: 1,
    itemdescription: 'first',
    itemtemplatename: 'Letter',
    itemtags: '["vowel"]',
    textnotehtml: '<p>A</p>',
  });
  const reply = await client.send('map', { id: 1, updatetextnote: 1, imagecache: '[]' });
  expect(reply.i[0]).toMatchObject({
    tb: [
      { n: 'row', v: 'b' },
      { n: 'row', v: 'c' },
    ],
    k: jpeg,
    s: 1,
    f: 1,
    d: 1,
    dt: '',
    a: 1,
  });
  expect(reply.a).toEqual({ r: 1, h: '<p>A</p>' });
  expect(reply.it.map((category) => category.tn)).toEqual(['Letter', 'vowel']);
  // With 1 in `imagecache` the picture is not sent again: k is empty while f stays 1. The
  // description text comes with `expanded`; in the reply before, d was 1 and dt empty.
  const again = await client.send('map', { id: 1, imagecache: '[1]', expanded: 1 });
  expect(again.i[0]).toMatchObject({ k: '', f: 1, dt: 'first' });
});

test('the relations of an item with thousands of them are counted by the same rules', async () => {
  const { client } = open;
  await draw('a>b');
  const others = Array.from({ length: 6000 }, (_, index) => index + 1);
  await client.send('importdata', {
    jsondata: JSON.stringify({
      it: [{ ti: 900, tn: 'Third' }],
      i: others.map((i) => ({ i: i + 10_000, n: '', ti: i % 3 ? -1 : 900 })),
      r: others.map((r) => ({ r, f: 2, t: r + 10_000, n: r < 4 ? 'T:row' : '', v: r % 1000 ? -1 : 1 })),
    }),
  });
  // The two places go to a and b, so b's 6000 relations appear in its counters. Items behind b
  // would be on level 2, beyond a limit of 1. Table rows are not counted: 2000 + 4 - 1 = 2003 are
  // hidden, and 6000 - 3 - 2003 = 3994 are cut off.
  const reply = await client.send('map', { id: 1, maxitems: 2, excludeitemtemplateids: '[1]' });
  // 2000 in the category and 4 others of level 1; three are table rows, one of them in the category.
  expect(reply.i.map((item) => [item.mr, item.hr])).toEqual([
    [0, 0],
    [3994, 2003],
  ]);
});

test('every filter counts the relations of such an item like a plain rule', async () => {
  const { client } = open;
  await draw('a>b');
  // 3, 5, 7 and 4 share no factor, so the pattern repeats after 420 items and each mixture of
  // kind, tags and relation occurs at least 14 times.
  const all = Array.from({ length: 6000 }, (_, index) => ({
    kind: index % 3,
    tags: [...(index % 5 ? [] : ['five']), ...(index % 7 ? [] : ['#hidden'])],
    relation: index % 4,
  }));
  await client.send('importdata', {
    jsondata: JSON.stringify({
      uei: 1,
      it: [0, 1, 2].map((kind) => ({ ti: 900 + kind, tn: `kind ${kind}` })),
      rt: [0, 1, 2, 3].map((kind) => ({ tr: 900 + kind, tn: `kind ${kind}` })),
      i: [
        { i: 1, ti: 901 },
        ...all.map(({ kind, tags }, index) => ({ i: index + 10_000, n: '', ti: 900 + kind, tg: tags })),
      ],
      r: all.map(({ relation }, index) => ({ r: index, f: 1, t: index + 10_000, tr: 900 + relation })),
    }),
  });
  const stored = await client.send('getalldata', { jsonfilter: '{}' });
  const table: [items: string[], relations: number[], mode: number][] = [
    [['kind 1'], [], 0],
    [['kind 0', 'five'], [2], 0],
    [['#hidden'], [], 0],
    [['#hidden', 'kind 1', 'kind 2'], [], 1],
    [['kind 0', 'kind 1', 'five'], [0, 3], 1],
    [[], [1, 2, 3], 1],
  ];
  for (const [items, relations, filtermode] of table) {
    const reply = await client.send('map', {
      id: 1,
      maxitems: 20,
      filtermode,
      excludeitemtemplateids: JSON.stringify(
        stored.it.filter(({ tn }) => items.includes(tn)).map(({ ti }) => ti),
      ),
      excluderelationtemplateids: JSON.stringify(
        stored.rt.filter(({ tn }) => relations.includes(Number(tn.at(-1)))).map(({ tr }) => tr),
      ),
    });
    // An empty exclusion bars nothing. Otherwise `every` is true for an empty list, so in mode 1
    // something without a category is barred.
    const fails = (carried: string[], excluded: string[]) =>
      excluded.length > 0 &&
      (filtermode
        ? carried.every((name) => excluded.includes(name))
        : carried.some((name) => excluded.includes(name)));
    const barred = all.filter(
      ({ kind, tags, relation }) =>
        (items.includes('#hidden') && tags.includes('#hidden')) ||
        fails(
          [`kind ${kind}`, ...tags].filter((name) => name !== '#hidden'),
          items.filter((name) => name !== '#hidden'),
        ) ||
        fails([String(relation)], relations.map(String)),
    ).length;
    // The relation to "b" has no category: "only these" leaves it out, too.
    const others = reply.i.map((item) => [item.mr, item.hr]);
    const b = filtermode ? 1 : 0;
    // a has 6001 relations, and 19 of them bring the other items. The first row bars the 2000
    // items of kind 1, which leaves 6001 - 2000 - 0 - 19 = 3982 cut off. a is of kind 1 too and
    // still stays the root. `items` stands on both sides so that a failure names its row.
    expect([items, others]).toEqual([
      items,
      [[6001 - barred - b - 19, barred + b], ...Array.from({ length: 19 }, () => [0, 0])],
    ]);
  }
});
