import { expect, test } from 'vitest';
import { noteHtml } from './exampleNote';
import { readExample, withIds } from './exampleSource';

test('reads items, relations, data and formats', () => {
  const example = readExample(`
# A comment
@settings {"dl": 0}
@field {"key": "height", "type": "number"}
@category Tree {"ic": "#102030"}
- Forest
  - Oak [Tree] #Old #Tall
    A tree
    of many years.
    parent: is home to / grows in
    height: 30
    since: 1800
    | ## Wood
    > shades / grows under: Fern; Moss
    >> [Food] feeds: Moss
  - Fern
    - Moss
`);
  expect(example.settings).toEqual({ dl: 0, udf: [{ key: 'height', type: 'number' }] });
  expect(example.categories).toEqual([{ name: 'Tree', properties: { ic: [16, 32, 48] } }]);
  expect(example.items.map(({ name }) => name)).toEqual(['Forest', 'Oak', 'Fern', 'Moss']);
  expect(example.items[1]).toMatchObject({
    category: 'Tree',
    tags: ['Old', 'Tall'],
    description: 'A tree of many years.',
    data: { height: 30, since: '1800' },
    note: ['## Wood'],
  });
  expect(example.relations.map(({ from, to, name, back }) => [from, to, name, back])).toEqual([
    [0, 1, 'is home to', 'grows in'],
    [0, 2, '', ''],
    [2, 3, '', ''],
    [1, 2, 'shades', 'grows under'],
    [1, 3, 'shades', 'grows under'],
    [1, 3, 'feeds', ''],
  ]);
  expect(example.relations.filter(({ everywhere }) => everywhere)).toMatchObject([{ category: 'Food' }]);
});

test.each([
  ['2027-06-30', '2026-11-30', '2027-03-01'],
  ['2027-07-01', '2027-11-30', '2028-03-01'],
  ['2031-01-01', '2030-11-30', '2031-03-01'],
])('a plan read on %s is under way or comes next', (now, start, end) => {
  const text = '@plan {"year": 2026}\n- Roof\n  start: 2026-11-30\n  end: 2027-03-01\n  built: 1890';
  const [roof] = readExample(text, new Date(`${now}T12:00`)).items;
  expect(roof!.data).toEqual({ start, end, built: '1890' });
});

test.each([
  ['- A\n    - B', 'Line 2'],
  ['- A\n  > likes / is liked by: C', 'Line 2: there is no item "C"'],
  ['text', 'Line 1'],
])('names the line of a mistake in %j', (text, message) => {
  expect(() => readExample(text)).toThrow(message);
});

test('whiteboards hold what lies on them', () => {
  const example = readExample(`
- Pond
  - Board ##board
    - Frog
      place: Board -40 20
  - Newt
    place: Board 0 120
    - Egg
      place: Board 80 120
`);
  expect(example.items[1].tags).toEqual(['#board']);
  expect(example.items[3].places).toEqual(new Map([['Board', { x: 0, y: 120 }]]));
  const pins = example.relations.filter(({ across }) => across).map(({ from, to }) => [from, to]);
  expect(pins, 'only what hangs on no other card').toEqual([[1, 3]]);
});

test('names stand for ids in properties', () => {
  const idOf = (name: string) => ({ Oak: 7, '#Tree': 3 })[name]!;
  expect(withIds({ i: '[[Oak]]', f: { '[[#Tree]]': '' }, kb: ['Oak', null] }, idOf)).toEqual({
    i: 7,
    f: { 3: '' },
    kb: ['Oak', null],
  });
});

test('notes become HTML', () => {
  const sources = { addressOf: () => 'itemid://2', pictureOf: (file: string) => `data:${file}` };
  const html = (...lines: string[]) => noteHtml(lines, sources);
  expect(html('## A & B', '* **one**', '* [[Two]]', '_so_ it [is](https://x.org)')).toBe(
    '<h2>A &amp; B</h2><ul><li><b>one</b></li><li><a href="itemid://2">Two</a></li></ul>' +
      '<p><i>so</i> it <a href="https://x.org">is</a></p>',
  );
  expect(html('1. a', '2. b', '[x] c', '[ ] d')).toBe(
    '<ol><li>a</li><li>b</li></ol><ul class="tvl-checklist"><li class="tvl-checked">c</li><li>d</li></ul>',
  );
  expect(html('![Leaf](leaf.svg) \\(a_1 **b** < _c_\\)')).toBe(
    '<p><img src="data:leaf.svg" alt="Leaf" style="max-width:100%"> \\(a_1 **b** &lt; _c_\\)</p>',
  );
  const table = html('| Part | Size |', '| | _2_ |').replace(/ style="[^"]*"/g, '');
  expect(table).toBe(
    '<table><tbody><tr><td><b>Part</b></td><td><b>Size</b></td></tr>' +
      '<tr><td></td><td><i>2</i></td></tr></tbody></table>',
  );
});
