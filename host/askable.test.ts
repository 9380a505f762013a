/*
 * Checks that learning progress is listed only for cards that can still be asked, and that undoing
 * a change brings the hidden ones back. The setup stores Mars, Phobos and the relation between
 * them with seven progress rows, and the tests compare the keys that the host still returns. All
 * tests share one host, so each case of the first test relies on the undo at the end of the case
 * before it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Client } from './testing/client';
import { openTestHost, type TestHost } from './testing/client';
import { growth } from './testing/growth';

let open: TestHost;
let client: Client;
beforeAll(async () => {
  open = await openTestHost();
  ({ client } = open);
  const mark = (text: string) => `<mark>${text}</mark>`;
  const items = [
    { itemname: 'Mars', itemdescription: `<html>${mark('Red')} and ${mark('cold')}.</html>` },
    { itemname: 'Phobos', itemdescription: 'A moon.', itemproperties: '{"ud":{"start":"1877"}}' },
  ];
  // Mars is made without a parent and Phobos below it, which gives the items 1 and 2 and the
  // relation 1 that the keys count on.
  let parent = -1;
  for (const item of items)
    parent = (await client.send('newitem', { id: parent, ...item, relationname: 'has' })).i;
  // A key starts with 0 for an item or 1 for a relation, followed by its id. The last two numbers
  // tell the cards of one element apart.
  const keys = ['0:1:0:0', '0:1:6:0', '0:1:6:1', '0:2:0:0', '0:2:5:0', '1:1:1:0', '1:1:3:0'];
  const rows = keys.map((key) => [...key.split(':').map(Number), 2, 1, 5, 1000, 900, 1, 0, 1]);
  await client.send('setlearnprogress', { progress: JSON.stringify(rows) });
});
afterAll(() => open.close());

const change = (id: number, fields: object) =>
  client.send('updateitem', { id, itemtemplateid: -1, ...fields });
/**
 * Cuts each row back to the four numbers of its key and sorts, so that the order of the reply
 * doesn't matter.
 */
const left = async () =>
  (await client.send('getlearnprogress')).p.map((row) => row.slice(0, 4).join(':')).sort();

// Each case has a name, the change to make and the keys that must vanish. Taking the mark off the
// second highlight hides only 0:1:6:1, as highlights count from 0. Excluding or deleting Phobos
// also hides the cards of relation 1, which has Phobos as an end.
test.each([
  [
    'an empty description',
    () => change(1, { itemdescription: '<html><br></html>' }),
    ['0:1:0:0', '0:1:6:0', '0:1:6:1'],
  ],
  [
    'one highlight less',
    () => change(1, { itemdescription: '<html><mark>Red</mark> and cold.</html>' }),
    ['0:1:6:1'],
  ],
  ['a name that tells the date', () => change(2, { itemname: 'Phobos, 1877' }), ['0:2:5:0']],
  ['no date', () => change(2, { itemproperties: '{"ud":{}}' }), ['0:2:5:0']],
  [
    'a tag that says not to learn it',
    () => change(2, { itemtags: '["#NoLearn"]' }),
    ['0:2:0:0', '0:2:5:0', '1:1:1:0', '1:1:3:0'],
  ],
  ['a deletion', () => client.send('deleteitem', { id: 2 }), ['0:2:0:0', '0:2:5:0', '1:1:1:0', '1:1:3:0']],
])('cards that can not be asked are left out until it is undone: %s', async (_, work, gone) => {
  const all = await left();
  expect(all).toHaveLength(7);
  await work();
  expect(await left()).toEqual(all.filter((key) => !gone.includes(key)));
  // Takes back the one step that the case made, so the next case finds all seven rows again.
  await client.send('undoredo', { undo: 1, steps: 1, undoproperties: '' });
  expect(await left()).toEqual(all);
});

// The text repeats the start of a tag that isn't closed, a form on which a pattern that searches
// ahead from every start would take quadratic time. The second ending closes the last tag and
// opens a highlight.
test('takes time in line with the length of a description that names backgrounds without an end', async () => {
  const { i: item } = await client.send('newitem', { id: 1, itemname: 'Deimos', relationname: 'has' });
  const rows = [
    [0, item],
    [1, 1],
  ].map((target) => [...target, 6, 0, 2, 1, 5, 1000, 900, 1, 0, 1]);
  await client.send('setlearnprogress', { progress: JSON.stringify(rows) });
  for (const end of ['', '><mark>']) {
    // Reading the progress belongs to the work, because that is where the host decides which cards
    // of the new description can be asked.
    const read = async (text: string) => {
      await client.send('updateitem', {
        id: item,
        itemtemplateid: -1,
        itemdescription: `<html>${text}${end}`,
      });
      return left();
    };
    expect(await growth(read, (times) => '<a background'.repeat(times), 10_000)).toBeLessThan(2.5);
  }
});
