/*
 * Feeds hand-made laid-out replies to a diagram and checks what the model makes of them: geometry,
 * formats, colours and bend points, without drawing a frame. Small builders fill in plain items,
 * relations and replies. `buildFromMap` sets up the state that disappears and `updateFromMap` the
 * one that appears; where no transition matters, the tests call just the second on an empty
 * diagram. Some groups share one diagram that is built while the tests are collected, so their
 * tests may read it but not change it.
 */
import { describe, expect, it } from 'vitest';
import type { ItemProperties, RelationProperties } from '../../../protocol';
import { defaultOptions, type Rgb, Session } from '../../core';
import { DiagramView } from '../diagramView';
import type { LaidOutItem, LaidOutRelation, LaidOutReply } from '../records';
import { cardGradientColors, contrastOf } from './cardColors';
import { Diagram } from './diagram';
import { getImageSizeFromBase64 } from './imageSize';

type Settings = Record<string, unknown>;

/**
 * The size has to be set before a reply is read, for the centre is taken from it: 1000 by 600
 * gives 500, 300, on which the expected places rest.
 */
function newDiagram(settings: Settings = {}, view: Partial<DiagramView> = {}): Diagram {
  const diagramView = Object.assign(
    new DiagramView(defaultOptions),
    { layout: 0, lightCards: 0, maxLevels: 2 },
    view,
  );
  const session = new Session('');
  session.readDiagramProperties(JSON.stringify(settings));
  const diagram = new Diagram(diagramView, session);
  diagram.width = 1000;
  diagram.height = 600;
  return diagram;
}

/**
 * `p` is the parent's place in the reply's list, not its id: 0 means the first item, which is the
 * root, and -1 no parent.
 */
const item = (i: number, x: number, y: number, more: Partial<LaidOutItem> = {}) =>
  ({
    ...{ i, n: `Item ${i}`, ti: -1, p: i === 1 ? -1 : 0, l: i === 1 ? 0 : 1, k: '', properties: null },
    ...{ x, y, z: 0, radius: 10, textSize: 100, labelWidth: 200 },
    ...more,
  }) as LaidOutItem;
const relation = (r: number, f: number, t: number, more: Partial<LaidOutRelation> = {}) =>
  ({ r, f, t, l: '', s: '', tr: -1, n: 0, c: 1, properties: null, ...more }) as LaidOutRelation;
const reply = (i: LaidOutItem[], r: LaidOutRelation[] = [], more: Partial<LaidOutReply> = {}) =>
  ({ i, r, it: [], rt: [], ...more }) as LaidOutReply;

describe('from one reply to the next', () => {
  const diagram = newDiagram();
  diagram.buildFromMap(
    reply([item(1, 500, 300), item(2, 900, 300), item(3, 520, 310)], [relation(7, 1, 2), relation(8, 1, 3)]),
  );
  // Item 2 comes first and so becomes the root. It needs `l: 0` spelled out, since the builder
  // gives level 0 to id 1 alone and the draw order goes by level.
  diagram.updateFromMap(reply([item(2, 400, 200, { l: 0 }), item(4, 100, 500)], [relation(9, 2, 4)]));
  const ends = (id: number) => {
    const { before, after } = diagram.getItem(id)!;
    return [before, after].map(({ x, y, radius }) => [x, y, radius]);
  };

  // The newcomer starts at 900, 300 because that is where the new root was before, not at the
  // centre of the surface. What leaves ends at y 900, below the 600 high surface.
  it.each([
    ['what stays moves to its new place', 2, [900, 300, 10], [400, 200, 10]],
    ['a newcomer grows out of the new root', 4, [900, 300, 0], [100, 500, 10]],
    ['what leaves around the centre goes below it', 3, [520, 310, 10], [750, 900, 0]],
  ])('%s', (_, id, before, after) => {
    expect(ends(id)).toEqual([before, after]);
  });

  // A quarter of the way from 0 to 1000, relation 7, missing from the second reply, has lost a
  // quarter; relation 9 has gained one.
  it('fades relations in and out', () => {
    expect([7, 9].map((id) => diagram.getRelation(id)!.visibilityAt(250))).toEqual([0.75, 0.25]);
  });

  // The root has the smallest y, 200, and would come first if its level did not outrank the
  // height.
  it('draws from top to bottom, the root last', () => {
    const newest = diagram.drawOrder.map((index) => diagram.items[index].id);
    expect(newest.at(-1)).toBe(2);
    expect(newest.indexOf(4)).toBeLessThan(newest.indexOf(3));
  });
});

// The distance from the centre is tripled: 400 becomes 1200, so x ends at 1700, beyond the width
// of 1000. The target is known before a second reply is merged.
it('sends a removed item outwards', () => {
  const diagram = newDiagram();
  diagram.buildFromMap(reply([item(1, 900, 300)]));
  expect(diagram.items[0].after).toMatchObject({ x: 500 + 3 * 400, y: 300, radius: 0 });
});

describe('formats', () => {
  const it100 = [{ ti: 100, tn: 'River', o: '{"fn":"Georgia","sym":[3,"4"]}' }];
  const rt50 = [{ tr: 50, tn: 'flow', o: '{"lw":4,"ls":0}' }];
  const properties: ItemProperties = { fn: 'Arial', ic: '#010203', sym: ['3', 75, 'e:🌊'] };
  const line: RelationProperties = { lw: 2, ls: 2 };
  const diagram = newDiagram();
  // Item 2 names category 101, which the table lacks, so its own formats count. Item 1 has the
  // loaded category 100.
  diagram.updateFromMap(
    reply(
      [item(1, 0, 0, { properties, ti: 100 }), item(2, 0, 0, { properties, ti: 101, ar: 2 })],
      [relation(1, 1, 2, { properties: line, tr: 50, s: 'back' }), relation(2, 1, 2, { properties: line })],
      { it: it100, rt: rt50 },
    ),
  );
  const [categorized, free] = diagram.items;

  // Category 100 sets no `ic`, and the item's own colour does not fill the gap.
  it('come from the loaded category alone', () => {
    expect([categorized, free].map((one) => one.getFontName())).toEqual(['Georgia', 'Arial']);
    expect(free.computeItemColor('ici')).toEqual([[1, 2, 3], false]);
    expect(categorized.computeItemColor('ici')[1]).toBe(true);
    expect(diagram.relations.map((one) => one.getLineWidth())).toEqual([4, 2]);
  });

  it('leave invisibility to the relation itself', () => {
    expect(diagram.relations.map((one) => one.isInvisible())).toEqual([true, true]);
  });

  // The text "3" and the number 3 count as one symbol, and 75 is dropped.
  it('join the symbols of category and item and drop unknown ones', () => {
    expect(categorized.getValidSymbols()).toEqual([3, 4, 'e:🌊']);
    expect(free.getValidSymbols(true)).toEqual([3, 'e:🌊']);
  });

  // A mask of 2 satisfies a request for `1 | 2`: one matching bit is enough.
  it('know missing rights masks as all rights', () => {
    expect([categorized, free].map((one) => [one.hasRight(1 | 2), one.hasRight(16)])).toEqual([
      [true, true],
      [true, false],
    ]);
  });

  it('show the back name of a relation without a name', () => {
    expect(diagram.relations[0].label).toBe('back');
  });
});

describe('automatic colours', () => {
  const colors = (settings: Settings) => {
    const diagram = newDiagram({ ics: 'Blues', ...settings });
    const items = [item(1, 0, 0), item(2, 0, 0), item(3, 0, 0), item(4, 0, 0, { p: 1, l: 2 })];
    diagram.updateFromMap(reply(items));
    return diagram.items.map((one) => one.computeItemColor('ici')[0].join());
  };

  // By default the parent decides. In a palette of nine colours the root takes place 1 + 6 = 7,
  // its children place 1 and the grandchild place 2.
  it('are the same for siblings, and not those of the parent', () => {
    const [root, first, second, grandchild] = colors({});
    expect(first).toBe(second);
    expect(new Set([root, first, grandchild]).size).toBe(3);
  });
  it('follow branches', () => {
    const [, first, second, grandchild] = colors({ col: 4 });
    expect(grandchild).toBe(first);
    expect(first).not.toBe(second);
  });
  it('follow the branches of the new root while the old one leaves, and of what stays', () => {
    const colorsOf = (diagram: Diagram, ...ids: number[]) =>
      ids.map((id) => diagram.getItem(id)!.computeItemColor('ici')[0].join());
    const fresh = newDiagram({ ics: 'Blues', col: 4 });
    const after = reply([item(2, 0, 0, { p: -1, l: 0 }), item(5, 0, 0), item(6, 0, 0)]);
    fresh.updateFromMap(after);
    const moved = newDiagram({ ics: 'Blues', col: 4 });
    moved.buildFromMap(reply([item(1, 0, 0), item(2, 0, 0), item(4, 0, 0, { p: 1, l: 2 })]));
    // The result is dropped on purpose: asking for colours fills the cached branches, so the
    // comparison would show if they outlived the change of root.
    colorsOf(moved, 1, 2, 4);
    moved.updateFromMap(after);
    expect(colorsOf(moved, 2, 5, 6)).toEqual(colorsOf(fresh, 2, 5, 6));
    expect(new Set(colorsOf(moved, 2, 5, 6)).size).toBe(3);
  });
  // With `maxLevels` 2 the palette has three colours, one for each level from 0 to 2.
  it('follow levels', () => {
    expect(colors({ col: 1 })).toEqual(['222,235,247', '158,202,225', '158,202,225', '49,130,189']);
  });
});

// The bound can be met on any colour: its contrasts with white and with black multiply to 21, so
// the better one is at least 4.58. Ids follow the order of `all`, so that equal indexes belong
// together.
it('writes on every colour so that it can be read', () => {
  const diagram = newDiagram({ hrl: 1 });
  const parts = [0, 60, 100, 128, 160, 200, 255];
  const all = parts.flatMap((r) => parts.flatMap((g) => parts.map((b): Rgb => [r, g, b])));
  const items = all.map((ic, index) => item(index + 1, 0, 0, { properties: { ic } }));
  const lines = all.map((rc, index) => relation(index + 1, 1, index + 1, { properties: { rc } }));
  diagram.updateFromMap(reply(items, lines));
  const onItems = diagram.items.map((one, index) => contrastOf(all[index], one.getItemTextColor('ici')[0]));
  const onLines = diagram.relations.map((one, index) =>
    contrastOf(all[index], one.getTextColor(undefined, undefined, 'icd')[0]),
  );
  // The text colour is chosen for the card's own colour, yet has to be readable at both ends of
  // its gradient too.
  const onGradients = all.flatMap((color, index) =>
    cardGradientColors(color).map((end) => contrastOf(end, diagram.items[index].getItemTextColor('ici')[0])),
  );
  expect(Math.min(...onItems, ...onLines, ...onGradients)).toBeGreaterThan(4.5);
});

// The item has the background's colour, so a line that simply took it over would be at distance 0.
it.each(['#3366aa', '#0f141c', '#808080', '#ffffff'])('draws no line in the background colour %s', (bc) => {
  const diagram = newDiagram({ bc });
  const properties: ItemProperties = { ic: bc };
  diagram.updateFromMap(reply([item(1, 0, 0, { properties }), item(2, 0, 0)], [relation(1, 1, 2)]));
  const [color] = diagram.relations[0].getLineColor(diagram.items[0], undefined, 'icd');
  const difference = color.map((part, i) => part - diagram.backgroundColor[i]);
  expect(Math.hypot(...difference)).toBeGreaterThan(70);
});

it('moves bend points between lines of different length', () => {
  const diagram = newDiagram();
  const path = [
    { x: 0, y: 100 },
    { x: 100, y: 100 },
  ];
  diagram.buildFromMap(reply([item(1, 0, 0), item(2, 100, 0)], [relation(1, 1, 2, { path })]));
  diagram.updateFromMap(reply([item(1, 0, 0), item(2, 100, 0)], [relation(1, 1, 2)]));
  const at = (progress: number) =>
    diagram.relations[0].interpolateBendPoints({ x: 0, y: 0 }, { x: 100, y: 0 }, progress);
  expect(at(0)).toEqual(path);
  // The new line has no bend points, so both old ones head for its middle at 50, 0: halfway from
  // 0, 100 is 25, 50.
  expect(at(500)).toEqual([
    { x: 25, y: 50 },
    { x: 75, y: 50 },
  ]);
  // At the end they are gone, not left lying on one spot.
  expect(at(1000)).toEqual([]);
});

describe('getImageSizeFromBase64', () => {
  const base64 = (...bytes: number[]) =>
    Buffer.concat([Buffer.from(bytes), Buffer.alloc(40)]).toString('base64');
  // A width of 260 takes more than one byte, so a wrong byte order shows, and the different height
  // reveals swapped sides.
  it.each([
    [
      'PNG',
      base64(137, 80, 78, 71, 13, 10, 26, 10, 0, 0, 0, 13, 73, 72, 68, 82, 0, 0, 1, 4, 0, 0, 0, 9),
      [260, 9],
    ],
    ['GIF', base64(71, 73, 70, 56, 57, 97, 4, 1, 9, 0), [260, 9]],
    ['JPEG', base64(255, 216, 255, 224, 0, 4, 0, 0, 255, 192, 0, 11, 8, 0, 9, 1, 4), [260, 9]],
    ['something else', base64(1, 2, 3), undefined],
    ['no base64', '!'.repeat(40), undefined],
  ])('reads %s', (_, text, expected) => {
    // Without a size `undefined` passes through, as the last two cases expect.
    const size = getImageSizeFromBase64(text);
    expect(size && [size.width, size.height]).toEqual(expected);
  });
});
