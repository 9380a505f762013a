/*
 * Compares item positions on one shared page before and after navigation, new items and reloads;
 * both pictures of a comparison must have the same root, because positions are relative to the
 * first item.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { calm, settled } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  session = await openExample({ reducedMotion: 'reduce' });
});
afterAll(() => session.close());

/** Where every item is, seen from the root. */
const picture = () =>
  session.page.evaluate(() => {
    const { i: items } = window.app!.diagram.view.reply!;
    // A shift of the whole picture must not count: an item at x 130 with the first one at 100
    // gives 30.
    return items.map(({ i, x, y }) => [i, x - items[0]!.x, y - items[0]!.y]);
  });
const goTo = (root: number) =>
  session.page.evaluate((root) => window.app!.diagram.load({ root, scroll: true }), root);
async function reload() {
  await session.page.reload();
  await settled(session.page);
  await calm(session.page);
}

it('shows the same picture after a way through the map, after each change, and on the next day', async () => {
  const first = await picture();
  const root = first[0]![0]!;
  const [near, far] = [first[1]![0]!, first.at(-1)![0]!];
  await goTo(near);
  const second = await picture();
  await reload();
  expect(await picture()).toEqual(second);
  await goTo(far);
  await goTo(root);
  expect(await picture()).toEqual(first);
  // The second item is listed twice, so it gets two new children in succession, and the picture
  // grows by three in all.
  for (const parent of [root, near, near]) {
    await session.page.evaluate(
      (parent) => window.app!.editing.creation.createItem({ parent, name: 'One more', atOnce: true }),
      parent,
    );
  }
  const grown = await picture();
  expect(grown).toHaveLength(first.length + 3);
  await reload();
  expect(await picture()).toEqual(grown);
});
