import { afterAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/component';

let session: Session;
afterAll(() => session.close());

it('loses no key of a fast writer, however slowly the host answers', async () => {
  session = await openPage('tests/pages/component.html');
  const { page, errors } = session;
  await page.locator('.tvl_newfirstitembtn').waitFor();
  await page.route(/processaction/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 80));
    await route.continue();
  });
  for (const [keys, name] of [
    ['Enter', 'Root'],
    ['Tab', 'Parent'],
    ['Tab', 'Child 1'],
    ['Shift+Enter', 'Child 2'],
    ['Control+ArrowUp', ''],
    ['Shift+Enter', 'Aunt'],
    ['F2', 'Great-'],
  ] as const) {
    await page.keyboard.press(keys);
    if (!name) continue;
    await page.keyboard.type(name);
    await page.keyboard.press('Control+Enter');
  }
  const tree = () =>
    page.evaluate(() => {
      const { diagram } = window.app!.diagram.view;
      return diagram?.items.map(({ text, parentId }) => `${diagram.getItem(parentId)?.text} > ${text}`);
    });
  await expect
    .poll(tree, { timeout: 10_000 })
    .toEqual(['undefined > Root', 'Root > Parent', 'Root > Great-Aunt', 'Parent > Child 1', 'Parent > Child 2']);
  expect(errors).toEqual([]);
});
