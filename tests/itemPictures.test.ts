/*
 * Imports a star of seven items into the page, has it add pictures to them and compares names and
 * undo steps. `answer` plays the remote services: it turns a name into an id, the id into a file
 * name, and the file into a picture or a failure. Both tests share one page, and the first must
 * leave the graph as it was, because the second starts from the same seven names and expects just
 * the import below its own step.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/component';
import { answerRemote, picture, type RemoteReply, tooManyRequests } from './remoteReplies';

/** What the data service knows: its things by their names, and the files that show them. */
const files: Record<string, string> = {
  fox: 'Fox & grapes, 50%.jpg',
  'beer garden': 'Beer garden?.jpg',
  broken: 'Broken.jpg',
  busy: 'Busy.jpg',
};

let session: Session;
let asked: URL[];
/**
 * How often the search for "busy" is still refused. At 1 the first try gets `tooManyRequests` and
 * the next one an answer; the second test sets it again because the first may have used it up.
 */
let busy = 1;
beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  asked = await answerRemote(session.page, answer);
  await session.page.waitForFunction(() => window.app?.diagram.view.reply);
  await session.page.evaluate(() => {
    // "Foxes" is no key of `files`, so it gets a picture only if the page goes on to search for
    // "Fox". The name that is HTML already must stay without one.
    const names = ['Foxes', 'Beer\ngarden', '<html><b>Fox</b></html>', 'Broken', 'Busy', 'Qwxyz', 'Fox <i>'];
    const nodes = names.map((label, index) => ({ id: `n${index}`, label }));
    const edges = nodes.slice(1).map(({ id }) => ({ source: 'n0', target: id }));
    return window.app!.exchange.importJsonGraph({ nodes, edges }, { undoText: 'Import' });
  });
  await session.page.waitForFunction(() => window.app!.diagram.view.drawn?.items.length === 7);
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

function answer({ pathname, searchParams }: URL): RemoteReply {
  const get = (key: string) => searchParams.get(key) ?? '';
  if (get('action') === 'wbsearchentities') {
    const name = get('search').toLowerCase();
    if (name === 'busy' && busy-- > 0) return tooManyRequests;
    const search = name in files ? [{ id: `Q${Object.keys(files).indexOf(name)}`, label: name }] : [];
    return JSON.stringify({ searchinfo: { search: name }, search, success: 1 });
  }
  if (get('action') === 'wbgetclaims') {
    // Reverses the id made by the search: "busy" is at index 3 of `files`, so it went out as Q3,
    // and Q3 leads back to "Busy.jpg".
    const value = Object.values(files)[Number(get('entity').slice(1))];
    const mainsnak = { snaktype: 'value', property: 'P18', datavalue: { value, type: 'string' } };
    return JSON.stringify({ claims: { P18: [{ mainsnak, type: 'statement', rank: 'normal' }] } });
  }
  if (pathname === '/w/thumb.php' && get('f') === files['beer garden']) return null;
  // Requests without `f` carry the file name in their path, so that is looked at instead. The body
  // is no image despite its type, and the item "Broken" has to stay plain.
  if ((get('f') || pathname).includes('Broken')) return { type: 'image/png', body: 'no picture' };
  return picture('teal', 100, 80);
}

const namesNow = () =>
  session.page.evaluate(() => window.app!.diagram.view.drawn!.items.map(({ record }) => record.n).sort());
const undoSteps = () => session.page.evaluate(() => [...window.app!.session.undoLabels]);
const idle = () => session.page.waitForFunction(() => !document.querySelector('.waitanim, .overlay'));

it('leaves everything as it was when the user stops it', async () => {
  const { page } = session;
  const before = await namesNow();
  await page.evaluate(() => (window as unknown as { addImagesToItems(): void }).addImagesToItems());
  // Six, not seven, since the HTML name is not looked up. Escape thus comes at the last image,
  // when the others have been dealt with and could wrongly be kept.
  await page.locator('.waittext', { hasText: 'Loading image 6 of 6' }).waitFor();
  await page.keyboard.press('Escape');
  await idle();
  expect([await namesNow(), await undoSteps()]).toEqual([before, ['Import']]);
});

it('puts a picture before each plain name that a service knows, as one step', async () => {
  const { page } = session;
  // Empties the array in place; a new one would not be the one that `answerRemote` returned.
  asked.length = 0;
  busy = 1;
  await page.click('.id-editmode');
  await page.click('.id-add-images-to-items');
  await page.locator('.waitanim').waitFor();
  await page.waitForFunction(() => !document.querySelector('.waitanim, .overlay'), null, { timeout: 40_000 });

  const image =
    /^<html><span style="display:inline-table"><img src="data:image\/svg\+xml;base64,[\w+/=]+" style="width:5em;height:4em;margin:0.2em 0.4em 0 0;float:left">/;
  const names = await namesNow();
  // Removes just `span` and `html` tags, so that `<b>` and `<br>` remain to be compared. The
  // result is sorted anew because `namesNow` sorted the names with their markup.
  const text = (name: string) => name.replace(image, '[picture]').replace(/<\/?(span|html)[^>]*>/g, '');
  expect(names.map(text).sort()).toEqual(
    [
      '<b>Fox</b>',
      'Broken',
      '[picture]Fox &lt;i&gt;',
      'Qwxyz',
      '[picture]Beer<br>garden',
      '[picture]Busy',
      '[picture]Foxes',
    ].sort(),
  );
  expect(await undoSteps()).toEqual(['Add Wikidata Images to Items', 'Import']);

  const searches = asked.flatMap(({ searchParams }) => searchParams.get('search') ?? []);
  // A name that finds nothing is shortened by one letter at a time, down to two letters.
  expect(searches.filter((name) => name.startsWith('Q'))).toEqual(['Qwxyz', 'Qwxy', 'Qwx', 'Qw']);
  expect(asked.map(({ searchParams }) => searchParams.get('f'))).toContain('Fox & grapes, 50%.jpg');
  expect(asked.map(({ pathname }) => pathname)).toContain('/wiki/Special:FilePath/Beer%20garden%3F.jpg');

  await page.evaluate(() => window.app!.editing.undo.undoRedo(true));
  expect(await namesNow()).toContain('Foxes');
});
