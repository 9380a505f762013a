/*
 * Checks that content from other machines is loaded only after a click, and that addresses are
 * stored as they were written. Routes in the browser answer for the site and for the getremotefile
 * action, and what is asked lands in one set, which the tests compare and clear. Client talks to
 * the host directly to make items and read them back. The first three tests share a page and
 * depend on their order: the click in the second permits what the third relies on. The last two
 * open a note page and a browser of their own.
 */
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { Client } from '../host/testing/client';
import { findBrowser } from './browser';
import { calm } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { type Kit, openNotePage } from './noteDriver';

const site = 'https://pictures.invalid';
const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="80" height="50"/>';
const markup =
  `<b>Trap</b><img src="${site}/a.png" alt="A">` +
  `<span style="background: url(&quot;${site}/b.png&quot;) red;">text</span>` +
  `<iframe src="${site}/c" width="50" height="40" sandbox=""></iframe>`;

let session: Session;
let client: Client;
/** What the browser asked of other machines, and what the host was asked to fetch for it. */
const asked = new Set<string>();
/** What can't be had from there at the moment. */
let gone = `${site}/gone.png`;
const allAsked = () => [...asked].sort();
/**
 * The host fetches the pictures, the browser loads the frame itself. The list is in sorted order
 * to match allAsked, and the set holds an address once though two items contain it.
 */
const fetched = [`host: ${site}/a.png`, `host: ${site}/b.png`, `${site}/c`];

beforeAll(async () => {
  session = await openPage();
  const { page, host } = session;
  page.on('request', (request) => {
    const address = request.url();
    if (/^(?:http|ws)/.test(address) && !address.startsWith(host.address)) asked.add(address);
  });
  await page.route(`${site}/**`, (route) => route.fulfill({ contentType: 'text/html', body: 'page' }));
  await page.route('**/processaction.php', (route) => {
    const fields = new URLSearchParams(route.request().postData() ?? '');
    // Other actions go on to the real host; for this one, null is the answer when a picture can't
    // be had.
    if (fields.get('action') !== 'getremotefile') return route.continue();
    asked.add(`host: ${fields.get('url')}`);
    if (fields.get('url') === gone) return route.fulfill({ json: null });
    return route.fulfill({ json: `data:image/svg+xml;base64,${btoa(drawing)}` });
  });
  client = await Client.connect(host.address);
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

const eventually = <T>(get: () => T) => expect.poll(get, { timeout: 10_000 });
const card = (name: string) => session.page.locator('.itemtext').filter({ hasText: name });

it('loads nothing from the web before a click, and stores the addresses as they were', async () => {
  const { page } = session;
  await client.send('newitem', { id: -1, itemname: `<html>${markup}</html>` });
  await client.send('newitem', { id: 1, itemname: 'Described', itemdescription: `<html>${markup}</html>` });
  await page.reload();
  await card('Trap').locator('img[alt=A]').waitFor();
  await calm(page);
  await card('Described').click();
  await page.locator('.tttext img[alt=A]').waitFor();

  await card('Trap').getByText('Trap').dblclick();
  const editor = page.frameLocator('.tvl-tabbed-dialog iframe').first();
  await editor.locator('img[alt=A]').waitFor();
  // The edit sends the markup through the editor and back; the one added character is taken out
  // again before comparing.
  await page.keyboard.type('!');
  await page.keyboard.press('Control+Enter');
  await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
  const { n } = await client.send('getitem', { id: 1 });
  expect(n.replace('!', '')).toBe(`<html>${markup}</html>`);
  expect(allAsked()).toEqual([]);
});

it('loads all of it after one click, from then on by itself, and in no other knowledge base', async () => {
  const { page, host } = session;
  // The frame that takes the clicks of items is there by then.
  await card('Trap').getByText('text').hover();
  await page.locator('.itemselector').waitFor();
  const { x, y } = (await card('Trap').locator('img[alt=A]').boundingBox())!;
  // Clicks by coordinates, 20 in from the corner, so the event goes to whatever lies on top. A
  // click through the locator would wait for the image itself to receive it.
  await page.mouse.click(x + 20, y + 20);
  await eventually(() => card('Trap').locator('iframe').count()).toBe(1);
  await eventually(allAsked).toEqual(fetched);
  await eventually(() => card('Trap').locator('img[alt=A]').getAttribute('width')).toBe('80');
  asked.clear();
  await page.reload();
  await eventually(allAsked).toEqual(fetched);
  // Leaves the page before clearing, so that no late request of it counts for the other knowledge
  // base.
  await page.goto('about:blank');
  asked.clear();

  // The copy has the same items but another id, so the permission given in the first must not
  // carry over.
  const { i } = await client.send('copydatabase', { databasename: 'other' });
  await page.goto(`${host.address}?kb=${i}`);
  await card('Trap').locator('img[alt=A]').waitFor();
  expect(allAsked()).toEqual([]);
});

it('says of a picture that it can not be had, and tries again with a click', async () => {
  const { page, host } = session;
  await client.send('newitem', { id: 1, itemname: `<html>Lost<img src="${gone}" alt="G"></html>` });
  await page.goto(`${host.address}?kb=${client.base}`);
  const picture = card('Lost').locator('img[alt=G]');
  await eventually(() => picture.getAttribute('src')).toContain('webPictureMissing');
  const click = async () => {
    await calm(page);
    const { x, y } = (await picture.boundingBox())!;
    await page.mouse.click(x + 20, y + 20);
  };
  // While the address is still gone, a click brings a notice and leaves the placeholder. After the
  // next click the drawing arrives, and its own width of 80 is set.
  await click();
  await page.locator('.tvl-notice').waitFor();
  await eventually(() => picture.getAttribute('src')).toContain('webPictureMissing');
  gone = '';
  await click();
  await eventually(() => picture.getAttribute('width')).toBe('80');
});

it('keeps the same addresses in a note that is written in', async () => {
  const note = await openNotePage();
  const requests: string[] = [];
  note.page.on('request', (request) => requests.push(request.url()));
  const html = await note.page.evaluate((markup) => {
    const { editor } = window as unknown as Kit;
    editor.setHtml(`<p>${markup}</p>`);
    editor.insertText('x');
    // Only the first x is taken out, so the inserted one must stand before the x of the word text
    // in the markup.
    return editor.getHtml().replace('x', '');
  }, markup);
  expect(html).toBe(`<p>${markup}</p>`);
  expect(requests.filter((address) => address.startsWith(site))).toEqual([]);
  await note.close();
});

it('lets no attached page connect to other machines unless it may', async () => {
  const xhtml = 'http://www.w3.org/1999/xhtml';
  const pages = {
    // Different ways to write a link that makes the browser connect ahead, among them an encoded
    // letter and a frame with its own srcdoc. The word End shows that the page was read to its
    // last part.
    html: (href: string, announced: string) => [
      `<link/${announced}><link rel="pre&#99;onnect" ${href}><link title="<>" ${announced}>`,
      // Browsers look ahead for links and find this one, too.
      `<svg><![CDATA[><link ${announced}>]]></svg>`,
      `<select><div><iframe ${href.replace('href', 'src')}></iframe></div></select>`,
      `<iframe srcdoc='<link ${announced}>'></iframe><p>End</p>`,
    ],
    // Entities and default attributes can yield links, too. The value of e stands in double
    // quotes, so those inside become single ones. For ATTLIST, rel="preconnect" turns into rel
    // CDATA "preconnect", which gives the empty h:link its attributes.
    svg: (_: string, announced: string) => [
      `<!DOCTYPE svg [<!ENTITY n "${xhtml}"><!ENTITY e "&#60;h:link ${announced.replaceAll('"', "'")}/>">`,
      `<!ATTLIST h:link ${announced.replace(/(\w+)=/g, '$1 CDATA ')}>]>`,
      `<svg xmlns="http://www.w3.org/2000/svg" xmlns:h="${xhtml}"><h:link ${announced}/><h:link/>&e;`,
      `<link xmlns="&n;" ${announced}/><text y="20">End</text></svg>`,
    ],
  };
  // Private windows never connect ahead.
  const profile = mkdtempSync(join(tmpdir(), 'tavrel-profile-'));
  const browser = await chromium.launchPersistentContext(profile, { executablePath: findBrowser() });
  const page = await browser.newPage();
  for (const [dt, write] of Object.entries(pages)) {
    // Each page has a stranger of its own: some connections come late.
    let connections = 0;
    // Counts connections and ends each at once. The empty error handler is needed, as an unhandled
    // socket error would end the process. Port 0 lets the system pick a free one, which is known
    // only after listening.
    const stranger = createServer((socket) => {
      connections++;
      socket.on('error', () => {}).end();
    }).listen(0, '127.0.0.1');
    await once(stranger, 'listening');
    const href = `href="http://127.0.0.1:${(stranger.address() as AddressInfo).port}/"`;
    const parts = write(href, `rel="preconnect" ${href}`);
    const mt = dt === 'svg' ? 'image/svg+xml' : 'text/html';
    const file = { i: -1, n: 'Page', dt, mt, id: btoa(parts.join('')), u: -1 };
    await client.send('importimage', { jsonimagedata: JSON.stringify(file) });
    const { id } = (await client.send('listrepository')).e.at(-1)!;
    const address = `${client.address}processaction.php?action=repository&preview=1&id=${id}`;
    await page.goto(address);
    await page.getByText('End').waitFor();
    // What the page with web content connects to comes after whatever this one does.
    const before = connections;
    await page.goto(`${address}&web=1`);
    // Shows that the same markup does connect when web=1 allows it; otherwise a count of 0 before
    // would prove nothing.
    await eventually(() => connections).toBeGreaterThan(before);
    expect(before).toBe(0);
    stranger.close();
  }
  await browser.close();
  // Removed after the browser is closed, since it uses the profile while it runs.
  rmSync(profile, { recursive: true, force: true });
});
