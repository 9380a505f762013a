/*
 * Drives the import dialogs for Wikipedia, Wikidata and web pages in a browser page, while the
 * tests themselves play the remote services. A test sets `answer`, opens a dialog, confirms it
 * with `ok`, waits with `idle` and then reads the result back through `stored`. The tests share
 * one page and one knowledge base and must run in order: the second confirms the dialog that the
 * first has left open, and later ones work on the items it made. The undo labels show whether an
 * import counts as one step.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { ImportedItem } from '../protocol';
import { undoBackTo } from './diagramPlaces';
import { openPage, type Session } from './driver';
import type {} from './pages/component';
import {
  answerRemote,
  makeWiki,
  picture,
  type QueryCell,
  queryAnswer,
  type RemoteReply,
  silence,
  tooManyRequests,
} from './remoteReplies';

let session: Session;
let answer: (address: URL) => RemoteReply | Promise<RemoteReply>;
let asked: URL[];
beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  // The page of the tests lies deeper than the application, whose picture stands in for those from the web.
  await session.page.route('**/tests/pages/images/*', (route) =>
    route.continue({ url: route.request().url().replace('/tests/pages', '') }),
  );
  // The arrow looks `answer` up at each request, so a test can replace it later. Handing over
  // `answer` itself would pass on undefined, since no test has set it yet.
  asked = await answerRemote(session.page, (address) => answer(address));
  await session.page.waitForFunction(() => window.app?.diagram.view.reply);
});
afterAll(async () => {
  // An error that a test provokes on purpose must be taken out of `session.errors` by that test,
  // or the whole run fails here.
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(() => {
  // Emptied in place, because this is the very array that `answerRemote` goes on filling. A new
  // array would stay empty.
  asked.length = 0;
});

const ok = () => session.page.click('.ui-dialog .ui-button-primary');
/**
 * A dialog that stays open, for example because an import failed, makes this wait run into its
 * timeout.
 */
const idle = () =>
  session.page.waitForFunction(() => !document.querySelector('.waitanim, .overlay, .ui-dialog'));
/**
 * The newest step comes first, which is why tests compare with a new label followed by
 * `...before`.
 */
const undoSteps = () => session.page.evaluate(() => [...window.app!.session.undoLabels]);
const undo = () => session.page.evaluate(() => window.app!.editing.undo.undoRedo(true));

/** Everything stored, by plain name. */
async function stored() {
  return session.page.evaluate(async () => {
    const jsonfilter = JSON.stringify({ id: 1, in: 1, iu: 1, io: 1, rn: 1, rd: 1 });
    const { i, r } = await window.requestAction({ action: 'getalldata', jsonfilter });
    // Parsing as HTML drops tags and resolves entities: `<html><b>Fennec fox</b></html>` becomes
    // `Fennec fox`. A missing text counts as empty.
    const plain = (html = '') => new DOMParser().parseFromString(html, 'text/html').body.textContent!.trim();
    const names = new Map(i.map((item) => [item.i, plain(item.n)]));
    // Items are keyed by plain name, so of two with the same name only the last is seen. A
    // relation reads like `Fox -> Fennec fox: A small fox`: its name stands between the dash and
    // the arrowhead, and the part from the colon on is there only if it has a description.
    return {
      items: Object.fromEntries(i.map((item) => [names.get(item.i)!, { ...item, text: plain(item.d) }])),
      relations: r.map(({ f, t, n, d }) => `${names.get(f)} -${n}> ${names.get(t)}${d ? `: ${d}` : ''}`),
    };
  });
}

/**
 * Fox brings what an import has to sort out: files of several kinds, markup in the snippet, a
 * missing space after `mammals.` and a heading between paragraphs. The film also matches `fox`,
 * yet the search is expected to list only the other two.
 */
const articles = [
  {
    title: 'Fox',
    images: ['File:Fox in snow.jpg', 'File:Icon.png', 'File:Fox bark.ogg', 'File:Map.svg'],
    snippet: 'The <span class="searchmatch">fox</span> &amp; the <b onclick="alert(1)">grapes</b> <html>',
    extract: 'Foxes are mammals.They live <everywhere>.\n\n\n== Biology ==\nFoxes dig dens.',
  },
  { title: 'Fennec fox', snippet: 'A small fox', extract: 'The fennec fox lives in the desert.' },
  { title: 'Fox (film)', kind: 'Q11341', extract: 'A fox film.' },
  { title: 'Berlin', extract: 'Berlin is the capital of Germany.' },
];

it('searches a wiki as one types, and drops what comes too late', async () => {
  const { page } = session;
  const wiki = makeWiki(articles);
  // Does nothing until the search for `berlin` arrives and puts its own `resolve` here.
  let release = () => {};
  answer = async (address) => {
    if (address.searchParams.get('srsearch') === 'berlin') {
      await new Promise<void>((resolve) => {
        release = resolve;
      });
    }
    return wiki(address);
  };
  await page.evaluate(() => window.app!.exchange.showWikipediaImportDialog(-1, 'berlin'));
  // The slow search must be on its way before the next one is typed, or there would be nothing to
  // overtake.
  await expect.poll(() => asked.length).toBe(1);
  await page.fill('.tvl-search-text', 'fox');
  await page.keyboard.press('Enter');
  const titles = page.locator('.tvl-title');
  await titles.nth(1).waitFor();
  release();
  // The titles are read only after a second request for `pageprops`. Read right after the release,
  // they could look right merely because the late answer had not come in yet.
  await expect.poll(() => asked.filter(({ search }) => search.includes('pageprops')).length).toBe(2);
  expect(await titles.allTextContents()).toEqual(['1) Fox', '2) Fennec fox']);
  // Of the markup only the search match is kept, turned into `<mark>`. The `<b>` with its handler
  // and the stray `<html>` go, while the word inside stays and the ampersand remains escaped.
  expect(await page.locator('.tvl-snippet').first().innerHTML()).toBe(
    'The <mark>fox</mark> &amp; the grapes',
  );
});

it('makes items of the articles that are ticked off, as one step', async () => {
  const { page } = session;
  answer = makeWiki(articles);
  // The dialog is still open from the test before, with Fox and Fennec fox listed, so this test
  // cannot run alone.
  await ok();
  await idle();
  const { items, relations } = await stored();
  expect(Object.keys(items).sort()).toEqual(['Fennec fox', 'Fox']);
  const fox = items.Fox!;
  expect(fox.n).toMatch(/^<html>.*<img .*src="data:image\/svg\+xml;base64,/);
  // The heading is left out of the description, and `mammals.They` has got its space. The note
  // checked below keeps the heading as `<h2>`.
  expect(fox.text).toBe('Foxes are mammals. They live <everywhere>. Foxes dig dens.');
  expect(fox.u).toBe('https://en.wikipedia.org/wiki/Fox§if');
  expect(fox.a).toMatch(
    /<img.*<p>Foxes are mammals\. They live &lt;everywhere&gt;\.<\/p>.*<h2>Biology<\/h2>/s,
  );
  // One picture out of the four files that the article lists.
  expect(fox.a!.match(/<img/g)).toHaveLength(1);
  // The second article hangs on the first, and its search snippet describes the relation.
  expect(relations).toEqual(['Fox -> Fennec fox: A small fox']);
  expect(await undoSteps()).toEqual(['Import Wikipedia articles']);

  // Imported again they are joined as they were.
  for (const description of ['', 'Its cousin']) {
    // Relation 1 is the one just imported. An emptied description is filled from the snippet
    // again, whereas `Its cousin` outlasts the import. The list compared below has one entry both
    // times, so no second relation is added either.
    await page.evaluate(
      (relationdescription) =>
        window.app!.editing.relations.updateRelation(1, { relationdescription }, 'Describe'),
      description,
    );
    await page.evaluate(() => window.app!.exchange.showWikipediaImportDialog(-1, 'fox'));
    await page.locator('.tvl-title').nth(1).waitFor();
    await ok();
    await idle();
    expect((await stored()).relations).toEqual([`Fox -> Fennec fox: ${description || 'A small fox'}`]);
  }
  await undoBackTo(page, 1);
  // The value is not used: reading it throws if nothing has been drawn after the undoing.
  await page.evaluate(() => window.app!.diagram.view.drawn!.items.length);
});

/** Stores texts of an item that is there. */
const write = (id: number, texts: Partial<ImportedItem>) =>
  session.page.evaluate((data) => window.app!.exchange.importRecords(data, 'Write'), {
    i: [{ i: id, ...texts }],
    uei: 1,
  });

/**
 * Has a value for each text that an import could fill, so that anything overwritten shows up. The
 * note is the exception, as imported text is expected to follow it.
 */
const own = {
  d: 'My own words',
  u: 'https://example.org/mine',
  a: '<p>Seen in the <a href="itemid://1">garden</a></p>',
  at: 'Seen in the garden',
};

it('completes items: what one has written stays, gaps are filled and notes grow', async () => {
  const { page } = session;
  const properties = JSON.stringify({ ic: '#ff0000', ud: { start: '2020' }, shift1: { 2: { x: 1, y: 2 } } });
  // The article is found in spite of the number in front: `2.1 Berlin` is completed from `Berlin`
  // and keeps its name. Its properties must come through as the same string, since `o` is compared
  // as a whole.
  await page.evaluate(
    ([properties]) =>
      window.app!.editing.creation.createItem({
        parent: 1,
        name: '2.1 Berlin',
        properties,
        category: { id: -1, name: 'City' },
      }),
    [properties] as const,
  );
  const { items: before } = await stored();
  const rich = '<html><b>Fennec fox</b></html>';
  await write(before.Fox!.i, { n: 'fox', ...own });
  await write(before['Fennec fox']!.i, { n: rich, d: '' });
  // The texts were written straight to the store, so the diagram is loaded by force before the
  // dialog works on its items.
  await page.evaluate(() => window.app!.diagram.load({ force: true }));
  // With `true` as the third argument the dialog completes the items that are there, so no search
  // has to be typed before confirming.
  const complete = async () => {
    await page.evaluate(() => window.app!.exchange.showWikipediaImportDialog(1, '', true));
    await ok();
    await idle();
    return (await stored()).items;
  };
  const items = await complete();
  const { i, ti } = before['2.1 Berlin']!;
  expect(items['2.1 Berlin']).toMatchObject({
    i,
    ti,
    o: properties,
    text: 'Berlin is the capital of Germany.',
  });
  // The plain name gets a picture in front but keeps its small `f`, although the article is called
  // `Fox`. The description and address that were filled in stay untouched.
  expect(items.fox).toMatchObject({
    n: expect.stringMatching(/^<html>.*<img .*>fox<\/span>/),
    d: own.d,
    u: own.u,
  });
  expect(items.fox!.a).toMatch(new RegExp(`^${own.a}<div><br></div><div>.*<p>Foxes are mammals`, 's'));
  // A name that is already formatted gets no picture; only the emptied description is filled.
  expect(items['Fennec fox']).toMatchObject({ n: rich, text: 'The fennec fox lives in the desert.' });
  // The second time everything is there.
  expect(await complete()).toEqual(items);
  await undo();
  await undo();
  expect((await stored()).items['2.1 Berlin']!.text).toBe('');
});

it('attaches pictures in place of drawing them, in the same step', async () => {
  const { page } = session;
  // Gives the item a plain name again, so that an unchanged `n` after the import proves that no
  // picture was drawn into it.
  await write((await stored()).items.fox!.i, { n: 'fox', ...own });
  const before = await undoSteps();
  answer = makeWiki(articles);
  await page.evaluate(() => window.app!.exchange.showWikipediaImportDialog(-1, 'snow fox mammals'));
  await page.fill('.tvl-search-text', 'mammals');
  await page.locator('.tvl-title', { hasText: '1) Fox' }).waitFor();
  await page.check('.tvl-import-images-as-attachments');
  await page.uncheck('.tvl-download-images');
  await ok();
  await idle();
  expect((await stored()).items.fox).toMatchObject({ n: 'fox', d: own.d, u: own.u });
  const { e: records } = await page.evaluate(() => window.requestAction({ action: 'listrepository' }));
  expect(records).toMatchObject([{ n: 'Fox in snow', f: 'f', a: [{ n: 'fox' }] }]);
  expect(asked.at(-1)!.pathname).toMatch(/\/1280px-Fox_in_snow\.jpg$/);
  expect(await undoSteps()).toEqual(['Import Wikipedia articles', ...before]);

  // The page resolves an attachment through a global function with a callback, hence the promise
  // around it.
  const address = await page.evaluate(
    (record) =>
      new Promise<string>((resolve) => {
        (window as unknown as Record<string, (id: number, done: typeof resolve) => void>)
          .__tvlMediaResolveRecord!(record, resolve);
      }),
    records[0]!.id,
  );
  // The address is relative to the application, so everything from `tests` on is cut off the
  // page's own address before the two are joined.
  expect((await page.request.get(new URL(address, page.url().replace(/tests.*/, '')).href)).status()).toBe(
    200,
  );
  await undo();
});

it('shows the new items also when their pictures are refused, and names those', async () => {
  const { page } = session;
  answer = makeWiki(articles);
  // Only the upload of pictures is refused. Other requests fall through to the routes set up
  // earlier, so the items themselves can still be stored.
  await page.route('**/processaction*', (route) =>
    route.request().postData()?.includes('action=importimage')
      ? route.fulfill({ status: 413 })
      : route.fallback(),
  );
  await page.evaluate(() => window.app!.exchange.showWikipediaImportDialog(-1, 'mammals'));
  await page.locator('.tvl-title', { hasText: '1) Fox' }).waitFor();
  await ok();
  await page.getByText('These pictures could not be attached: Fox in snow.jpg').waitFor();
  await idle();
  await expect
    .poll(() => page.evaluate(() => window.app!.diagram.view.drawn!.items.map(({ text }) => text)))
    .toContain('fox');
  // Takes the expected errors out, so that the check in `afterAll` still holds, and makes sure no
  // other kind hides among them.
  expect(session.errors.splice(0).every((error) => error.includes('413'))).toBe(true);
  await undo();
});

const entity = (id: string) => `http://www.wikidata.org/entity/${id}`;
/**
 * Both rows are about Q1 and must end up in one item. The first date is stored as `1950-03`, the
 * one of the year -0043 is only reported, and the place, being an entity, does not get into the
 * stored values.
 */
const rows: Record<string, QueryCell>[] = [
  {
    i_item: entity('Q1'),
    i_itemLabel: 'Ann <b>',
    i_itemDescription: 'Theirs',
    ii_pic: 'http://commons.wikimedia.org/wiki/Special:FilePath/Ann%20B.jpg',
    ud_birth: { value: '1950-03-12T00:00:00Z', datatype: 'dateTime' },
    udp_birth: { value: '10', datatype: 'integer' },
    ud_height: { value: '1.7', datatype: 'decimal' },
    ud_place: entity('Q9'),
    rn_child: 'child',
    ic_Person: entity('Q2'),
    ic_PersonLabel: 'Bob #12',
  },
  {
    i_item: entity('Q1'),
    i_itemLabel: 'Ann <b>',
    ud_birth: { value: '-0043-03-15T00:00:00Z', datatype: 'dateTime' },
    rn_child: 'met',
    i_day: { value: '1950-01-01T00:00:00Z', datatype: 'dateTime' },
  },
];
/**
 * A row leaves out the cells it has no value for, so the columns are gathered from all rows, each
 * once: `i_day` comes from the second row alone.
 */
const columns = [...new Set(rows.flatMap((row) => Object.keys(row)))];

/**
 * Returns without waiting for the end, because a failing query leaves its dialog open.
 */
async function runQuery(text: string): Promise<void> {
  await session.page.evaluate(() => window.app!.exchange.showWikidataImportDialog());
  await session.page.fill('.tvl-import-wikidata-dialog textarea', text);
  await ok();
}

it('keeps a query that gives no result, and changes nothing', async () => {
  const { page } = session;
  const before = await undoSteps();
  answer = () => null;
  await runQuery('SELECT nothing');
  await page.locator('.tvl-exchange-message', { hasText: 'Wikidata gave no result' }).waitFor();
  expect(await page.inputValue('.tvl-import-wikidata-dialog textarea')).toBe('SELECT nothing');
  await page.click('.ui-dialog-buttonpane .ui-button:last-child');
  await idle();
  expect(await undoSteps()).toEqual(before);
});

it('imports what queries find up to the one that fails, as one step', async () => {
  const { page } = session;
  // An item with the same name and a description of its own is there beforehand. The import has to
  // join it and keep `Mine` over `Theirs`.
  await page.evaluate(async () => {
    const { knowledge, diagram } = window.app!;
    const { itemId } = await knowledge.items.create({ name: 'Ann <b>' }, 'New');
    await knowledge.items.update(itemId, { itemdescription: 'Mine' }, 'Describe');
    await diagram.load({ force: true });
  });
  const before = await undoSteps();
  let queries = 0;
  // The thumbnail is refused, so the picture has to come from another address of the same host.
  // The first query gives rows, any later one fails.
  answer = ({ hostname, pathname }) => {
    if (hostname === 'commons.wikimedia.org')
      return pathname === '/w/thumb.php' ? null : picture('gold', 101, 202);
    return ++queries === 1 ? queryAnswer(columns, rows) : null;
  };
  // Queries are divided by lines beginning with `#query` in either case. The third consists of a
  // comment only and is not counted, hence `Query 2 of 2`.
  await runQuery('#query one\nSELECT a\n#Query two\nSELECT b\n#query\n# nothing');
  await page.locator('.tvl-notice', { hasText: 'Query 2 of 2' }).waitFor();
  await page.locator('.ui-dialog', { hasText: '1 date(s) before Christ' }).waitFor();
  expect(await page.locator('.ui-dialog p').allTextContents()).toHaveLength(2);
  await page.click('.ui-dialog .ui-button');
  const { items, relations } = await stored();
  const ann = items['Ann <b>']!;
  expect(ann.d).toBe('Mine');
  // The picture of 101 by 202 pixels is shown at a twentieth of that in em: 5.05 by 10.1.
  expect(ann.n).toMatch(/<img src="data:image\/svg\+xml;base64,[^"]*" style="width:5.05em;height:10.1em/);
  expect(JSON.parse(ann.o!)).toEqual({ ud: { birth: '1950-03', height: 1.7 } });
  expect(relations).toEqual(expect.arrayContaining(['Ann <b> -child> Bob #12', 'Ann <b> -> 1.1.1950']));
  const settings = await page.evaluate(() => window.app!.session.diagramProperties);
  // The lists must have the same length here, so `height` is the only field that gets a
  // definition.
  expect(settings).toMatchObject({ wtr: 0, udf: [{ key: 'height', type: 'number', label: 'height' }] });
  expect(await undoSteps()).toEqual(['Wikidata Import', ...before]);
});

const pageSource = `<!doctype html><title>Gardens in autumn. And more</title><script>alert(1)</script>
  <h1>Gardens</h1><img src="tulip.png" onerror="alert(1)"><p>Plant bulbs now.</p>`;

it('makes an item of a web page, with the page as its note', async () => {
  const { page } = session;
  // An address typed without a protocol is tried with https first. Refusing that makes the import
  // go on with http, and the picture is then looked up relative to the http page.
  answer = ({ protocol, pathname }) => {
    if (protocol === 'https:') return null;
    return pathname.endsWith('.png') ? picture('red') : { type: 'text/html', body: pageSource };
  };
  await page.evaluate(() => window.app!.exchange.showWebPageImportDialog(1));
  await page.fill('.tvl-import-url', 'example.org/garden/page.html');
  await page.fill('.tvl-import-relation-name', 'reads');
  await ok();
  await idle();
  expect(asked.map(String)).toEqual([
    'https://example.org/garden/page.html',
    'http://example.org/garden/page.html',
    'http://example.org/garden/tulip.png',
  ]);
  const { items, relations } = await stored();
  const garden = items['Gardens in autumn']!;
  expect(garden).toMatchObject({ d: 'Gardens in autumn.', u: 'http://example.org/garden/page.html' });
  // Anchored at both ends, so a leftover of the script, the title or the `onerror` handler would
  // make it fail.
  expect(garden.a).toMatch(
    /^<h1>Gardens<\/h1>\s*<img src="data:image\/svg\+xml;base64,[^"]*">\s*<p>Plant bulbs now\.<\/p>$/,
  );
  expect(relations.at(-1)).toMatch(/ -reads> Gardens in autumn$/);
});

// A missing page and a file of another type lead to the same message, and the address stays in the
// field for correction.
it.each([
  ['is not there', () => null],
  ['is no page', (): RemoteReply => ({ type: 'application/pdf', body: '%PDF' })],
])('keeps the dialog when an address %s', async (_, reply) => {
  const { page } = session;
  answer = reply;
  await page.evaluate(() => window.app!.exchange.showWebPageImportDialog(1, 'https://example.org/x'));
  await ok();
  await page.locator('.tvl-import-error', { hasText: 'The requested URL was not found.' }).waitFor();
  expect(await page.inputValue('.tvl-import-url')).toBe('https://example.org/x');
  await page.click('.ui-dialog-buttonpane .ui-button:last-child');
  await idle();
});

it('asks a busy service again, and stops when the user presses Escape', async () => {
  const { page } = session;
  let attempts = 0;
  // The first request is told to come again, the second gets the page, and the picture in it is
  // left waiting for good.
  answer = ({ pathname }) => {
    if (pathname.endsWith('.png')) return new Promise(() => {});
    return ++attempts < 2
      ? { type: 'text/plain', body: tooManyRequests }
      : { type: 'text/html', body: pageSource };
  };
  const before = await undoSteps();
  await page.evaluate(() => window.app!.exchange.showWebPageImportDialog(1, 'https://example.org/busy'));
  await ok();
  await page.locator('.waittext', { hasText: 'Loading file 1 of 1' }).waitFor();
  // Three requests: the busy answer, the page and its picture. Escape is therefore pressed while
  // the import still waits for the picture.
  await expect.poll(() => asked.length, { timeout: 15_000 }).toBe(3);
  await page.keyboard.press('Escape');
  await idle();
  expect(await undoSteps()).toEqual(before);
});

it('fetches few pictures at once, leaves out the rest when nothing comes, and ends what it cancels', async () => {
  const { page } = session;
  const images = Array.from({ length: 40 }, (_, n) => `<img src="${n}.png">`).join('');
  const left = new Set<string>();
  page.on('requestfailed', (request) => left.add(request.postData() ?? ''));
  let answerPictures = (_: RemoteReply) => {};
  // The pictures share this one promise, so a single call of `answerPictures` answers those
  // waiting and any asked for later.
  const pictures = new Promise<RemoteReply>((resolve) => {
    answerPictures = resolve;
  });
  answer = ({ pathname }) => {
    if (pathname.endsWith('/0.png')) return picture('red');
    if (pathname.endsWith('.png')) return pictures;
    return { type: 'text/html', body: `<html><title>Silent</title>${images}<p>Text</p></html>` };
  };
  const importPage = async () => {
    // The import runs twice within this test, and the count has to start from zero both times.
    asked.length = 0;
    await page.evaluate(() => window.app!.exchange.showWebPageImportDialog(-1, 'https://example.org/silent'));
    await ok();
    // Six are the page, `0.png`, which is answered at once, and four pictures left waiting. The
    // other 35 are not asked for until one of these is done.
    await expect.poll(() => asked.length).toBe(6);
    // The host answers other requests meanwhile.
    await stored();
  };
  await importPage();
  await page.keyboard.press('Escape');
  // Escape has to cancel the four waiting requests themselves, not just close the display.
  await expect.poll(() => left.size).toBe(4);
  await idle();

  await importPage();
  answerPictures(silence);
  await idle();
  // After the silence only a few more pictures may be tried instead of all 40. The note then keeps
  // the single one that came, `0.png`.
  expect(asked.length).toBeLessThan(12);
  const note = (await stored()).items.Silent!.a!;
  expect(note.match(/<img/g)).toHaveLength(1);
  await page.getByText('NOTES on "Silent"').waitFor();
  expect(session.errors.splice(0).every((error) => error.includes('504'))).toBe(true);
});
