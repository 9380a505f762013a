import { expect, test } from 'vitest';
import { noteHtml, readExample } from './exampleSource';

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
  ]);
});

test.each([
  ['- A\n    - B', 'Line 2'],
  ['- A\n  > likes / is liked by: C', 'Line 2: there is no item "C"'],
  ['text', 'Line 1'],
])('names the line of a mistake in %j', (text, message) => {
  expect(() => readExample(text)).toThrow(message);
});

test('notes become HTML', () => {
  expect(
    noteHtml(['## A & B', '* **one**', '* [[Two]]', '_so_ it [is](https://x.org)'], () => 'itemid://2'),
  ).toBe(
    '<h2>A &amp; B</h2><ul><li><b>one</b></li><li><a href="itemid://2">Two</a></li></ul>' +
      '<p><i>so</i> it <a href="https://x.org">is</a></p>',
  );
});
