import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import type { NoteEditor } from '../src/notes/editor/noteEditor';
import { openPage, type Session } from './driver';

type Kit = { editor: NoteEditor };

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/notes.html');
});
afterAll(() => session.close());
beforeEach(() => load(''));

const load = (html: string) =>
  session.page.evaluate((html) => {
    const { editor } = window as unknown as Kit;
    editor.setHtml(html);
    editor.focus();
  }, html);
const read = () => session.page.evaluate(() => (window as unknown as Kit).editor.getHtml());
const press = async (...keys: string[]) => {
  for (const key of keys) await session.page.keyboard.press(key);
};

test('undo takes back what was typed, redo brings it again, in a frame that was moved too', async () => {
  const { page } = session;
  await page.keyboard.type('One.');
  await page.evaluate(() => (window as unknown as Kit).editor.run('bold'));
  await page.keyboard.type('Two.');
  expect(await read()).toBe('One.<b>Two.</b>');
  await page.evaluate(() => {
    const { editor } = window as unknown as Kit;
    document.body.append(editor.frame.parentElement!);
  });
  await expect
    .poll(() => page.evaluate(() => (window as unknown as Kit).editor.document.hasFocus()))
    .toBe(false);
  expect(await read()).toBe('One.<b>Two.</b>');
  await page.evaluate(() => (window as unknown as Kit).editor.undo());
  expect(await read()).toBe('One.');
  await page.evaluate(() => (window as unknown as Kit).editor.redo());
  expect(await read()).toBe('One.<b>Two.</b>');
  await page.evaluate(() => (window as unknown as Kit).editor.focus());
  await press('Control+a', 'Delete');
  expect(await read()).toBe('');
});
