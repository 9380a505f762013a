/*
 * Takes nine random steps through a diagram, choosing and making items, saving and undoing, and
 * types a numbered word into the open note after each. A record of which word went to which item
 * is kept on the side. At the end all notes are saved and read back through the knowledge base,
 * and have to match that record exactly.
 */
import { expect, it } from 'vitest';
import { calm, placeOf, settled } from './diagramPlaces';
import { openPage } from './driver';
import { dice } from './noteFuzz';
import type {} from './pages/component';

/**
 * Choosing and making are listed twice so that they come up more often.
 */
const steps = ['choose', 'choose', 'make', 'make', 'save', 'undo and redo'] as const;

it.each([1, 5])('keeps each word at the item that one has come to, on random walk %i', async (seed) => {
  const { page, errors, close } = await openPage('tests/pages/component.html');
  const { keyboard } = page;
  const names = ['Sun', 'Moon', 'Mars'];
  await page.waitForFunction(() => window.app?.diagram.view.reply);
  await page.evaluate(async (names) => {
    // The first item is made with -1 as its parent, and the other two go below it.
    let parent = -1;
    for (const name of names) {
      const { itemId } = (await window.app!.editing.creation.createItem({ name, parent }))!;
      if (parent < 0) parent = itemId;
    }
  }, names);
  await page.click('.id-sidebar .id-textnote');
  await page.click('.id-textnote-gallery .id-edit');
  await page.getByText('Save automatically').click();
  await page.click('.tvl-textnote-pin');
  await page.route('**/processaction.php', async (route) => {
    // Each answer of the host is held back, so that typing and the next steps can overtake it.
    await new Promise((resolve) => setTimeout(resolve, 60));
    await route.continue();
  });
  const roll = dice(seed);
  const choose = async () => {
    const name = names[roll(names.length)]!;
    await page.waitForFunction(
      (name) => window.app!.diagram.view.drawn!.items.some(({ text }) => text === name),
      name,
    );
    await settled(page);
    // The diagram moves to its new middle a moment after the notes have opened.
    await calm(page);
    const { card } = await placeOf(page, name);
    await page.mouse.click(card.x, card.y);
    return name;
  };
  const arrived = () => page.waitForFunction(() => !window.app!.notes.pane!.coming.isExpected);
  await arrived();
  // Mars was created last, and the walk counts on its note being the open one.
  let item = 'Mars';
  const written: Record<string, string[]> = {};
  for (let count = 0; count < 9; count++) {
    const step = steps[roll(steps.length)];
    if (step === 'choose') item = await choose();
    if (step === 'make') {
      // The new item goes below one chosen at random, and can itself be chosen in later steps.
      await choose();
      await keyboard.press('Tab');
      item = `Item ${count}`;
      names.push(item);
      await keyboard.type(item);
      await keyboard.press('Control+Enter');
      await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
    }
    if (step === 'save') await keyboard.press('Control+s');
    if (step === 'undo and redo') {
      await page.evaluate(async () => {
        const { undo } = window.app!.editing;
        await undo.undoRedo(true);
        await undo.undoRedo(false);
      });
      // That may lead to the root.
      await arrived();
      // Undo and redo may leave another item open than before, so the pane is asked whose note it
      // shows.
      item = await page.evaluate(() => window.app!.notes.pane!.itemName);
    }
    await page.frameLocator('.textnote iframe').locator('body').click();
    await keyboard.press('Control+End');
    await keyboard.type(`word${count} `, { delay: 10 });
    written[item] = [...(written[item] ?? []), `word${count}`];
  }
  const stored = () =>
    page.evaluate(async () => {
      const { knowledge, notes } = window.app!;
      await notes.pane!.saveAll();
      const found: Record<string, string[]> = {};
      for (const { i, n } of (await knowledge.readAll({})).i) {
        // Nine steps give the numbers 0 to 8, so one digit is enough and sorting restores the
        // order of typing.
        const words = (await knowledge.notes.read(i)).html.match(/word\d/g);
        if (words) found[n] = words.sort();
      }
      return found;
    });
  await expect.poll(stored).toEqual(written);
  expect(errors).toEqual([]);
  await close();
});
