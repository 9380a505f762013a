/*
 * Runs agent commands for categories and attachments against an example opened in a page, and
 * checks both the replies and what the app holds afterwards. The tests share one session and the
 * id of one item, both set before the first test, and what one test stores stays for the next
 * unless it is undone or deleted. Commands that have to work go through askAgent, which throws on
 * a refusal, while expected failures go through sendCommand so that their error can be compared.
 * The last test sends a table of bad arguments and then some dry runs, and checks that neither
 * adds a step.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { AgentTool } from '../protocol';
import { askAgent, sendCommand } from './agentCommands';
import { idsOf } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
/**
 * Has no value until beforeAll has run, so code at the top level may use it only inside functions
 * that are called later.
 */
let sun: number;
/** Categories of drawn and of new members. */
const categories = { drawn: -1, relation: -1 };
beforeAll(async () => {
  session = await openExample();
  [sun] = (await idsOf(session.page, 'The Sun')) as [number];
  // Fills the shared object in place, so the tests have to read its fields when they run, not
  // while the file loads.
  Object.assign(
    categories,
    await session.page.evaluate(() => {
      // The callback runs in the page and can hand back only plain data, hence bare category ids.
      // An item with a known category has to be drawn, or this throws; without such a relation the
      // id stays -1.
      const { items, itemCategories, relations, relationCategories } = window.app!.diagram.view.drawn!;
      return {
        drawn: items.find(({ category }) => itemCategories.has(category))!.category,
        relation: relations.find(({ category }) => relationCategories.has(category))?.category ?? -1,
      };
    }),
  );
});
afterAll(async () => {
  // Errors that mention 404 are tolerated; any other error the session collected fails the run
  // here, after the tests themselves.
  expect(session.errors.filter((error) => !error.includes('404'))).toEqual([]);
  await session.close();
});

/**
 * The page can't see variables of the test, so kind and id travel as one argument; "as const"
 * keeps them a typed pair.
 */
const stored = (kind: 'items' | 'relations', id: number) =>
  session.page.evaluate(([kind, id]) => window.app!.knowledge.categories.get(kind, id), [kind, id] as const);
const lastStep = () => session.page.evaluate(() => window.app!.session.undoLabels[0]);
const textFile = `data:text/plain;base64,${btoa('Rings')}`;

it('makes and changes categories with their formats, each as one step', async () => {
  const { page } = session;
  const made = await askAgent<{ categoryId: number }>(page, 'tvl_create_category', {
    name: ' Project ',
    type: 'relation',
    color: [200, 0, 0],
  });
  expect(made).toEqual({ categoryId: expect.any(Number), name: 'Project', type: 'relation' });
  // The name is stored trimmed, and the colour as the only key of the style, which is kept as JSON
  // text.
  expect(await stored('relations', made.categoryId)).toMatchObject({ tn: 'Project', o: '{"rc":[200,0,0]}' });
  // Names are compared without regard to case: "project" finds "Project", so the reply carries the
  // existing id and a warning instead of a second category.
  const again = await askAgent(page, 'tvl_create_category', { name: 'project', type: 'relation', icon: 3 });
  expect(again).toMatchObject({ categoryId: made.categoryId, warning: expect.any(String) });

  const before = JSON.parse((await stored('items', categories.drawn)).o || '{}');
  // The icon 3 is given twice on purpose: the stored list has to be [3, 'e:🪐'].
  const style = { textColor: '#123', icon: [3, 'e:🪐', 3], shape: 'circle' };
  const changed = await askAgent(page, 'tvl_update_category', {
    categoryId: categories.drawn,
    name: 'Bodies',
    ...style,
  });
  const keys = { tc: '#123', sym: [3, 'e:🪐'], is: 'circle' };
  expect(changed).toEqual({ categoryId: categories.drawn, name: 'Bodies', style: keys });
  const after = await stored('items', categories.drawn);
  // A change merges into the stored style: keys that were there before and aren't named in the
  // command have to survive.
  expect([after.tn, JSON.parse(after.o)]).toEqual(['Bodies', { ...before, ...keys }]);
  await askAgent(page, 'tvl_get_undo_history');
  expect(await lastStep()).toBe('AI: Change category');
  await page.evaluate(() => window.app!.knowledge.steps.travel({ undo: true }));
  expect((await stored('items', categories.drawn)).tn).not.toBe('Bodies');
});

it('stores, attaches, detaches and deletes files', async () => {
  const { page } = session;
  // Gives the ids of the sun's text attachments only, so others that the example may have don't
  // disturb the counts.
  const links = () =>
    page.evaluate(async (id) => {
      const attached = await window.app!.knowledge.attachments.of({ id });
      return attached.filter(({ t }) => t === 'txt').map(({ a }) => a);
    }, sun);
  const first = await askAgent<{ recordId: number }>(
    page,
    'tvl_import_attachment',
    { fileName: 'Über uns.TXT', dataUri: textFile, attachToItemId: sun },
    { undoLabel: 'About us' },
  );
  // All three are derived from "Über uns.TXT": the name loses its ending, the type is in lower
  // case, and the uri spells out the umlaut and has hyphens for the space and the dot.
  const written = { name: 'Über uns', type: 'txt', uri: 'file-ueber-uns-txt' };
  expect(first).toEqual({
    recordId: expect.any(Number),
    ...written,
    attachedToId: sun,
    isRelation: false,
  });
  await askAgent(page, 'tvl_get_undo_history');
  expect(await lastStep()).toBe('About us');
  // The one that was written is attached, not the newest of its name.
  await askAgent(page, 'tvl_import_attachment', {
    fileName: 'Über uns.txt',
    dataUri: textFile,
    uri: 'other',
  });
  // Repeats the uri of the import before, now with leave to replace it. No item has the id 987654,
  // which gives a warning but doesn't stop the import.
  const replaced = await askAgent(page, 'tvl_import_attachment', {
    fileName: 'Über uns.txt',
    dataUri: textFile,
    uri: 'other',
    updateExisting: true,
    attachToItemId: 987654,
  });
  expect(replaced).toMatchObject({ warning: expect.stringContaining('987654') });
  // Three imports have left two records of this name, as the third replaced the second. The name
  // alone therefore can't decide, and the error lists both ids to choose from.
  const ambiguous = { attachToItemId: sun, name: 'Über uns' };
  expect(await sendCommand(page, 'tvl_add_attachment', ambiguous)).toMatchObject({
    error: { code: 'INVALID_ARGS', detail: { recordIds: [first.recordId, replaced.recordId] } },
  });
  await askAgent(page, 'tvl_add_attachment', { attachToItemId: sun, recordId: replaced.recordId });

  // The order matters: the link of the first import has to come first. It is detached, so the one
  // left belongs to the replaced record, and deleting that record at the end empties the list.
  const [link, other] = await links();
  const detach = { attachmentId: link };
  expect(await askAgent(page, 'tvl_detach_attachment', detach)).toEqual({ detachedAttachmentId: link });
  expect(await links()).toEqual([other]);
  expect(await sendCommand(page, 'tvl_detach_attachment', detach)).toMatchObject({
    error: { code: 'ITEM_NOT_FOUND' },
  });
  await askAgent(page, 'tvl_delete_attachment', { recordId: replaced.recordId });
  expect(await links()).toEqual([]);
});

it('makes a picture small enough for the host, with a preview for the label', async () => {
  const { page } = session;
  // Noise can't be compressed.
  const picture = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 620, height: 620 });
    const context = canvas.getContext('2d')!;
    const pixels = context.createImageData(620, 620);
    // getRandomValues takes at most 65536 bytes a call, and 620 × 620 × 4 = 1,537,600 bytes need
    // 24 of them; subarray cuts the last one short.
    for (let at = 0; at < pixels.data.length; at += 65536)
      crypto.getRandomValues(pixels.data.subarray(at, at + 65536));
    // Every fourth byte is alpha. Opaque pixels keep their random colours exactly, while a low
    // alpha would round them and make the picture easier to compress.
    for (let at = 3; at < pixels.data.length; at += 4) pixels.data[at] = 255;
    context.putImageData(pixels, 0, 0);
    return canvas.toDataURL();
  });
  // Takes 3,960,000 characters of the 5 × 2^20 = 5,242,880 allowed below, leaving 1,282,880. As
  // base64 spends four characters on three bytes, that is 962,160 bytes for the picture, less than
  // its 1,153,200 random colour bytes, so it has to shrink.
  const text = 'Noise '.repeat(660_000);
  const args = { fileName: 'Noise.png', dataUri: picture, text, attachToItemId: sun };
  // The dry run comes first, and its byte count is compared with that of the real import.
  const preview = await askAgent(page, 'tvl_import_attachment', args, { dryRun: true });
  expect(preview).toMatchObject({ wouldImport: 'Noise', wouldResize: true, attachToId: sun });
  const { resized } = await askAgent<{ resized: { fromBytes: number; toBytes: number } }>(
    page,
    'tvl_import_attachment',
    args,
  );
  expect(resized.fromBytes).toBe(preview.bytes);
  expect(resized.toBytes).toBeLessThanOrEqual(0.75 * (5 * 2 ** 20 - text.length));
  await askAgent(page, 'tvl_get_undo_history');
  const shown = () => page.evaluate((id) => window.app!.diagram.view.drawn!.getItem(id)!.image?.src, sun);
  // The label gets its image some time after the reply, so this asks again until it is there.
  await expect.poll(shown).toMatch(/^data:image\/png/);
});

const dataUri = textFile;
/**
 * The arguments are functions because the table is built before beforeAll sets the sun's id. A row
 * without a pattern accepts any message that isn't empty.
 */
const refusals: [cmd: AgentTool, args: () => object, code: string, message?: RegExp][] = [
  ['tvl_create_category', () => ({ name: ' ' }), 'INVALID_ARGS', /^name ist/],
  ['tvl_create_category', () => ({ name: 'x', icon: 75 }), 'INVALID_ARGS', /^icon muss .* 0 bis 74/],
  ['tvl_create_category', () => ({ name: 'x', color: 'red' }), 'INVALID_ARGS', /^color muss/],
  ['tvl_update_category', () => ({ categoryId: 'x', name: 'y' }), 'INVALID_ARGS', /^categoryId ungültig/],
  ['tvl_update_category', () => ({ categoryId: 1 }), 'INVALID_ARGS', /^Weder name/],
  ['tvl_update_category', () => ({ categoryId: 9999, name: 'y' }), 'ITEM_NOT_FOUND', /9999/],
  ['tvl_update_category', () => ({ categoryId: 9999, color: '#000' }), 'ITEM_NOT_FOUND', /^Der Stil einer V/],
  [
    'tvl_update_category',
    () => ({ categoryId: 9999, type: 'relation', color: '#000' }),
    'ITEM_NOT_FOUND',
    /Verbindungsart/,
  ],
  ['tvl_add_attachment', () => ({ name: 'x' }), 'INVALID_ARGS', /^attachToItemId/],
  ['tvl_add_attachment', () => ({ attachToItemId: sun }), 'INVALID_ARGS', /^recordId oder name/],
  ['tvl_add_attachment', () => ({ attachToItemId: sun, name: 'none' }), 'ITEM_NOT_FOUND', /"none"/],
  ['tvl_add_attachment', () => ({ attachToItemId: sun, recordId: 9999 }), 'ITEM_NOT_FOUND'],
  ['tvl_import_attachment', () => ({ dataUri }), 'INVALID_ARGS', /^fileName/],
  ['tvl_import_attachment', () => ({ fileName: 'a.txt', dataUri: 'Rings' }), 'INVALID_ARGS', /^dataUri/],
  [
    'tvl_import_attachment',
    () => ({ fileName: 'a.txt', dataUri: 'data:text/plain;base64,%' }),
    'INVALID_ARGS',
    /^dataUri/,
  ],
  [
    'tvl_import_attachment',
    () => ({ fileName: 'a.txt', dataUri, previewDataUri: dataUri }),
    'INVALID_ARGS',
    /^previewDataUri/,
  ],
  ['tvl_detach_attachment', () => ({ attachmentId: -1 }), 'INVALID_ARGS', /^attachmentId/],
  ['tvl_delete_attachment', () => ({}), 'INVALID_ARGS', /^recordId/],
  ['tvl_delete_attachment', () => ({ recordId: 9999 }), 'ITEM_NOT_FOUND', /9999/],
];
it('says what is wrong, and changes nothing then or when it only looks ahead', async () => {
  const { page } = session;
  const steps = () => page.evaluate(async () => (await window.app!.knowledge.steps.next()).valueOf());
  const before = await steps();
  for (const [cmd, args, code, message = /./] of refusals) {
    const error = { code, message: expect.stringMatching(message) };
    // The command's name is passed along so that a failure tells which row of the table it came
    // from.
    expect(await sendCommand(page, cmd, args()), cmd).toMatchObject({ ok: false, error });
  }
  const previews: [AgentTool, object][] = [
    ['tvl_create_category', { name: 'x' }],
    ['tvl_update_category', { categoryId: 1, name: 'x' }],
    ['tvl_add_attachment', { attachToItemId: sun, recordId: 1 }],
    ['tvl_import_attachment', { fileName: 'a.txt', dataUri }],
    ['tvl_detach_attachment', { attachmentId: 1 }],
    ['tvl_delete_attachment', { recordId: 1 }],
  ];
  // askAgent throws if one of these is refused, so their arguments have to be acceptable, unlike
  // those in the table above.
  for (const [cmd, args] of previews)
    expect(await askAgent(page, cmd, args, { dryRun: true }), cmd).toMatchObject({ dryRun: true });
  // An unchanged next step shows that neither the refusals nor the dry runs have written one.
  expect(await steps()).toBe(before);
  await page.waitForFunction(() => !document.querySelector('.tvl-notice'));
});
