import { once } from 'node:events';
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { KnowledgeBaseReply, OtherTabsStep } from '../protocol';
import { isPrivateAddress } from './remoteFile';
import { Client, openTestHost, type TestHost } from './testing/client';

let open: TestHost;

beforeAll(async () => {
  open = await openTestHost();
  mkdirSync(join(open.data, 'page'));
  writeFileSync(join(open.data, 'page', 'index.html'), 'the page');
});
afterAll(() => open.close());

/** The status of a request with headers that `fetch` would not send. */
function statusOf(path: string, headers: Record<string, string>): Promise<number> {
  return new Promise((resolve, reject) => {
    request({ port: open.host.port, host: '127.0.0.1', path, headers }, (response) => {
      response.resume();
      resolve(response.statusCode!);
    })
      .on('error', reject)
      .end();
  });
}

describe('senders', () => {
  const own = () => `127.0.0.1:${open.host.port}`;
  const table: [string, () => Record<string, string>, number][] = [
    [
      'its own page',
      () => ({ Host: own(), Origin: `http://${own()}`, 'Sec-Fetch-Site': 'same-origin' }),
      200,
    ],
    ['an address typed in', () => ({ Host: `localhost:${open.host.port}`, 'Sec-Fetch-Site': 'none' }), 200],
    ['another name for this machine', () => ({ Host: `evil.example:${open.host.port}` }), 403],
    ['another port', () => ({ Host: '127.0.0.1:1' }), 403],
    ['another page', () => ({ Host: own(), Origin: 'http://evil.example' }), 403],
    ['a frame without origin', () => ({ Host: own(), Origin: 'null' }), 403],
    ['another site', () => ({ Host: own(), 'Sec-Fetch-Site': 'cross-site' }), 403],
  ];
  test.each(table)('%s', async (_, headers, status) => {
    expect(await statusOf('/', headers())).toBe(status);
  });

  test('a link on another page leads to the start page, and nowhere else', async () => {
    const link = {
      Host: own(),
      'Sec-Fetch-Site': 'cross-site',
      'Sec-Fetch-Mode': 'navigate',
      'Sec-Fetch-Dest': 'document',
    };
    const file = `${new URL(open.client.address).pathname}processaction.php?action=downloaddatabase`;
    for (const [path, headers, status] of [
      ['/?kb=1', link, 200],
      ['/?kb=1', { ...link, 'Sec-Fetch-Dest': 'iframe' }, 403],
      ['/?kb=1', { ...link, Origin: 'http://evil.example' }, 403],
      ['/?kb=1', { ...link, Host: `evil.example:${open.host.port}` }, 403],
      ['/index.html', link, 403],
      ['//connect', link, 403],
      [file, link, 403],
    ] as const) {
      expect(await statusOf(path, headers), `${path} ${JSON.stringify(headers)}`).toBe(status);
    }
  });
});

test('the page’s folder is the only one that is served', async () => {
  const headers = { Host: `127.0.0.1:${open.host.port}` };
  for (const path of [
    '/../catalog.json',
    '/%2e%2e/catalog.json',
    '/..%2fcatalog.json',
    '/catalog.json',
    '/%00',
  ]) {
    expect(await statusOf(path, headers), path).toBe(404);
  }
  expect(await statusOf('/%E0%A4%A', headers)).toBe(400);
});

test('a refused request says so and changes nothing', async () => {
  const { client } = open;
  await client.send('newitem', { id: -1, itemname: 'one' });
  await client.send('newrelation', { idfrom: 1, nameto: 'two' });
  const before = await client.send('getalldata', { jsonfilter: '{"io":1}' });
  const refusals: [string, object, number][] = [
    ['nothing', {}, 400],
    ['constructor', {}, 400],
    ['loadfile', {}, 400],
    ['newitem', { id: 1, itemname: 'x', itemtags: '[broken' }, 400],
    ['importdata', { jsondata: '[]' }, 400],
    ['importdata', { jsondata: '{"i":[{"i":1,"n":"x"},null]}' }, 400],
    ['importimage', { jsonimagedata: '{"id":[1]}' }, 400],
    ['setdiagramproperty', { name: 'version', value: '1' }, 400],
    ['setlearnprogress', { progress: '[[1,2]]' }, 400],
    ['updateitem', { id: 99, itemname: 'x' }, 404],
    ['updaterelation', { id: 1, idto: 99 }, 404],
    ['updaterelation', { id: 1, idto: 1 }, 409],
    ['updateitemtemplate', { id: 99, itemtemplatename: 'x' }, 404],
    ['newdatabase', { example: '../catalog' }, 404],
    ['savefile', { extension: '../x', base64data: 'AA==' }, 400],
  ];
  for (const [action, fields, status] of refusals) {
    expect([action, await client.status(action, fields)]).toEqual([action, status]);
  }
  expect(await client.send('getalldata', { jsonfilter: '{"io":1}' })).toEqual(before);
  expect((await client.send('map')).d).toBe(2);
  const stranger = await fetch(`${open.host.address}c/unknown/processaction.php`, { method: 'POST' });
  expect(stranger.status).toBe(404);
  expect(await stranger.json()).toEqual({ error: expect.stringContaining('connection') });
  const large = await new Promise((resolve, reject) => {
    const headers = { 'Content-Length': 200 * 2 ** 20 + 1 };
    request(`${client.address}processaction.php`, { method: 'POST', headers }, (response) => {
      resolve(response.statusCode);
      response.destroy();
    })
      .on('error', reject)
      .flushHeaders();
  });
  expect(large).toBe(413);
});

test('a request that comes in byte by byte holds up nobody for long, one that stops is given up', async () => {
  const { client } = open;
  const address = `${client.address}processaction.php`;
  const slow = request(address, { method: 'POST', headers: { 'Content-Length': 100 } });
  let isOver = false;
  const ended = new Promise<void>((resolve) => slow.on('error', () => resolve())).then(() => {
    isOver = true;
  });
  slow.write('action=newitem');
  const dripping = setInterval(() => slow.write('x'), 500);
  await new Promise((resolve) => setTimeout(resolve, 100));
  await client.send('map');
  expect(isOver).toBe(false);
  clearInterval(dripping);
  await ended;
});

test('a page is told before it undoes or repeats what another one did', async () => {
  const { client: own, host } = open;
  const add = (page: Client, itemname: string) =>
    page.send('newitem', { id: -1, itemname, undotext: itemname, undoproperties: `view of ${itemname}` });
  const undo = (page: Client, fields = {}) =>
    page.send('undoredo', { undo: 1, steps: 1, seen: 0, ...fields });
  const redo = (page: Client, fields = {}) => undo(page, { undo: 0, ...fields });
  await add(own, 'before');
  const other = await Client.connect(host.address, own.base);
  await other.send('map');
  for (const name of ['one', 'two', 'three']) await add(own, name);
  expect(await undo(own)).toBe('view of three');

  const told = { n: 'two', v: 'view of two' };
  const answer = await undo(other);
  expect(answer).toMatchObject(told);
  expect(await redo(other)).toMatchObject({ n: 'three' });
  expect(await undo(other, { seen: (answer as OtherTabsStep).o })).toBe('view of two');
  // Now it is the other page's undo.
  expect(await undo(own, { steps: 1 })).toBe('view of one');
  expect(await redo(own, { steps: 2 })).toMatchObject(told);
  // What was there when the page came is known to it, and who doesn't ask is not told.
  expect(await undo(other, { seen: undefined })).toBe('view of before');
});

test('nothing is undone that lies before the position that a page names', async () => {
  const { client } = open;
  const add = (itemname: string) =>
    client.send('newitem', { id: -1, itemname, undotext: itemname, undoproperties: itemname });
  await add('own');
  const from = await client.send('getnextundopos');
  for (const name of ['first try', 'second try']) await add(name);
  expect(await client.send('undoredo', { undo: 1, steps: 9, from })).toBe('first try');
  expect(await client.send('undoredo', { undo: 1, steps: 1, seen: 0, from })).toBe('');
  expect((await client.send('map')).ui[0]).toBe('own');
});

test('nothing is stored that builds on what another page has changed since', async () => {
  const { client: own, host } = open;
  const other = await Client.connect(host.address, own.base);
  const { d: ground } = await own.send('map');
  const change = (page: Client, value: string) =>
    page.send('setdiagramproperty', { name: 'dp', value, ground });
  expect(await change(other, 'first')).toEqual({});
  expect(await change(own, 'second')).toEqual({ g: ground + 1 });
  expect(await own.send('map')).toMatchObject({ p: 'first', d: ground + 1 });
});

describe('knowledge bases', () => {
  test('each page has its own open file, over a restart of the catalog too', async () => {
    const { client, host } = open;
    const other = await Client.connect(host.address);
    const made = await client.send('newdatabase', { databasename: ' ..a/b:c ' });
    expect(made.n).toBe('a-b-c');
    const second = await client.send('newdatabase', { databasename: 'A-B-C' });
    expect(second.n).toBe('A-B-C 2');
    expect(await other.send('setuserdatabaseid', { userdatabaseid: made.i })).toBe(1);
    expect(await other.send('setuserdatabaseid', { userdatabaseid: 999 })).toBe(0);
    await other.send('newitem', { id: -1, itemname: 'elsewhere' });
    expect((await client.send('search', { search: 'elsewhere' })).h).toEqual([]);
    const list = await other.send('getavailabledatabases');
    expect([list.i, list.d[0]]).toEqual([made.i, { i: made.i, n: 'a-b-c' }]);
    expect(readFileSync(join(open.data, 'catalog.json'), 'utf8')).not.toContain(
      other.address.split('/').at(-2),
    );

    const reset = await other.send('getdatabaseid', { resetdatabaseid: 1, updatemodifiedflag: 0 });
    expect(await other.send('getdatabaseid')).toBe(reset);
    expect(await other.send('getdatabaseid', { resetdatabaseid: 1, updatemodifiedflag: 1 })).not.toBe(reset);

    const named = { userdatabaseid: second.i };
    expect(await other.send('deletedatabase', named)).toEqual({ r: 1, i: made.i, n: 'a-b-c', c: 0 });
    expect(await other.status('deletedatabase', named)).toBe(404);
    const next = await other.send('deletedatabase');
    expect(next).toMatchObject({ r: 1, c: 0 });
    expect((await other.send('getavailabledatabases')).i).toBe(next.i);
    const again = await other.send('newdatabase', { databasename: 'a-b-c' });
    expect(again.i).toBeGreaterThan(made.i);

    await other.send('setuserdatabaseid', { userdatabaseid: again.i });
    rmSync(join(open.data, 'a-b-c.qdb'));
    expect(await other.status('map')).toBe(404);
    const left = (await other.send('getavailabledatabases')).d;
    expect(left.map((entry) => entry.i)).not.toContain(again.i);
    expect(await other.send('setuserdatabaseid', { userdatabaseid: left[0]!.i })).toBe(1);
  });

  test('a copy and a download hold the content without what was deleted', async () => {
    const { host } = open;
    const client = await Client.connect(host.address);
    const { i } = await client.send('newdatabase', { databasename: 'diary' });
    await client.send('setuserdatabaseid', { userdatabaseid: i });
    await client.send('newitem', { id: -1, itemname: 'kept', textnotehtml: '<p>evergreen</p>' });
    await client.send('newitem', { id: -1, itemname: 'regretted', textnotehtml: '<p>secretword</p>' });
    await client.send('deleteitem', { id: 2 });
    const response = await fetch(`${client.address}processaction.php?action=downloaddatabase`);
    expect(response.headers.get('content-disposition')).toBe("attachment; filename*=UTF-8''diary.qdb");
    const bytes = Buffer.from(await response.arrayBuffer());
    expect([bytes.includes('evergreen'), bytes.includes('secretword'), bytes.includes('regretted')]).toEqual([
      true,
      false,
      false,
    ]);

    const upload = async (body: Uint8Array, name: string) => {
      const reply = await fetch(`${client.address}upload?name=${name}`, {
        method: 'POST',
        body: Buffer.from(body),
      });
      return { status: reply.status, reply: (await reply.json()) as KnowledgeBaseReply };
    };
    const { status, reply } = await upload(bytes, 'diary.qdb');
    expect([status, reply.n]).toEqual([200, 'diary 2']);
    const id = await client.send('getdatabaseid');
    await client.send('setuserdatabaseid', { userdatabaseid: reply.i });
    expect(await client.send('getdatabaseid')).not.toBe(id);
    expect((await client.send('searchdata', { searchterms: ['evergreen'] })).i).toHaveLength(1);

    const foreign = new Database(':memory:');
    foreign.exec('CREATE TABLE item(id)');
    const damaged = Buffer.from(bytes);
    damaged.fill(0xff, 4096, 16384);
    const count = readdirSync(open.data).length;
    for (const file of [Buffer.from('no database'), Buffer.alloc(0), foreign.serialize(), damaged]) {
      expect((await upload(file, 'x')).status).toBe(422);
    }
    expect(readdirSync(open.data)).toHaveLength(count);
  });
});

test('a sample is copied once under its name, with a content id of its own', async () => {
  const { client, data } = open;
  const { i } = await client.send('newdatabase', { databasename: 'source' });
  const author = await Client.connect(open.host.address, i);
  await author.send('newitem', { id: -1, itemname: 'sample' });
  const bytes = await (
    await fetch(`${author.address}processaction.php?action=downloaddatabase`)
  ).arrayBuffer();
  mkdirSync(join(data, 'examples'));
  writeFileSync(join(data, 'examples', 'example1_en.qdb'), Buffer.from(bytes));
  const sample = { databasename: 'Example', example: 'example1_en' };
  const copy = await client.send('newdatabase', sample);
  expect(await client.send('newdatabase', sample)).toEqual(copy);
  const reader = await Client.connect(open.host.address, copy.i);
  expect((await reader.send('search', { search: 'sample' })).h).toHaveLength(1);
  expect(await reader.send('getdatabaseid')).not.toBe(await author.send('getdatabaseid'));
});

test('the files of one import are one undo step, and a file can be replaced', async () => {
  const { client } = open;
  const { i } = await client.send('newdatabase', { databasename: 'files' });
  await client.send('setuserdatabaseid', { userdatabaseid: i });
  await client.send('newitem', { id: -1, itemname: 'album', undotext: 'first' });
  const add = async (file: object) => {
    const request = { jsonimagedata: JSON.stringify({ i: 1, ...file }), undotext: 'Import' };
    return (await client.send('importimage', request)) as number;
  };
  const png = Buffer.from([0x89, 0x50, 0x4e, 0x47, 1]).toString('base64');
  let u = -1;
  for (const n of ['one', 'two', 'three']) u = await add({ n, id: png, uri: `file-${n}`, u });
  expect((await client.send('map')).ui).toEqual(['Import', 'first']);

  await add({ n: 'two', dt: 'png', id: png, sid: 'AAAA', uri: 'file-2', up: 1 });
  await add({ n: 'renamed', id: png, sid: 'AAAA', uri: 'file-2', up: 1 });
  const { e } = await client.send('listrepository');
  expect(e.map((record) => [record.id, record.n, record.t, record.f, record.p, record.a.length])).toEqual([
    [1, 'one', 'png', 'f', png, 1],
    [2, 'two', 'png', 'f', 'AAAA', 1],
    [3, 'three', 'png', 'f', png, 1],
    [4, 'renamed', 'png', 'f', 'AAAA', 1],
  ]);
  expect(await client.send('tooltip', { id: 1 })).toMatchObject({
    r: 0,
    n: 'album',
    a: [{ r: 1, i: png }, { r: 2 }, { r: 3 }, { r: 4 }],
  });
  expect(await client.send('savefile', { base64data: png, extension: 'png' })).toBe(1);
  const [saved] = readdirSync(join(open.data, 'exports'));
  expect(saved).toMatch(/^files \d{4}-\d\d-\d\d \d\d-\d\d-\d\d\.png$/);
});

test('an import of which a part was undone gets no further', async () => {
  const { client, host, close } = await openTestHost();
  const other = await Client.connect(host.address, client.base);
  const items = async () => (await client.send('getalldata', { jsonfilter: '' })).i.length;
  const part = (u: number, n: string) => ({
    jsondata: JSON.stringify({ i: [{ i: -2, n }], u }),
    undotext: 'Import',
  });
  const before = await items();
  const { u } = await client.send('importdata', part(-1, 'first part'));
  await client.send('importdata', part(u, 'second part'));
  await other.send('undoredo', { undo: 1, steps: 1 });
  await other.send('newitem', { id: -1, itemname: 'mine' });
  expect(await client.status('importdata', part(u, 'third part'))).toBe(409);
  expect(await items()).toBe(before + 1);
  // The next one may start from the same position.
  await client.send('undoredo', { undo: 1, steps: 1 });
  const again = await client.send('importdata', part(-1, 'first part'));
  expect(again.u).toBe(u);
  expect(await client.status('importdata', part(again.u, 'second part'))).toBe(200);
  await close();
});

test('stored files are shown without running what they hold', async () => {
  const { client } = open;
  const add = async (file: object) => {
    await client.send('importimage', {
      jsonimagedata: JSON.stringify({ i: -1, id: btoa('<b>text</b>'), ...file }),
    });
    return (await client.send('listrepository')).e.at(-1)!.id;
  };
  const get = async (id: number, preview: number, headers = {}) => {
    const address = `${client.address}processaction.php?action=repository&id=${id}&preview=${preview}`;
    const response = await fetch(address, { headers });
    const { headers: sent } = response;
    return [
      response.status,
      sent.get('content-type'),
      sent.get('content-disposition')?.split(';')[0],
      sent.has('content-security-policy'),
      await response.text(),
    ];
  };
  const page = await add({ n: 'page', dt: 'html', mt: 'text/html' });
  const sheet = await add({ n: 'Übersicht', dt: 'xlsx', mt: 'application/vnd.ms-excel', c: 'numbers' });
  const odd = await add({ n: 'odd', dt: 'bin', mt: 'text/html\r\nX: y' });
  expect(await get(page, 1)).toEqual([200, 'text/html; charset=utf-8', 'inline', true, '<b>text</b>']);
  expect(await get(sheet, 1)).toEqual([200, 'text/plain; charset=utf-8', 'inline', false, 'numbers']);
  expect(await get(sheet, 0)).toEqual([200, 'application/vnd.ms-excel', 'attachment', true, '<b>text</b>']);
  const xml = '<?xml version="1.0" encoding="iso-8859-1"?><a b="ü"/>';
  const data = await add({
    n: 'data',
    dt: 'xml',
    mt: 'application/xml',
    id: Buffer.from(xml, 'latin1').toString('base64'),
  });
  expect(await get(data, 1)).toEqual([200, 'text/plain; charset=utf-8', 'inline', false, xml]);
  const drawing = btoa('<svg xmlns="http://www.w3.org/2000/svg"/>');
  for (const [id, headers] of [
    [await add({ n: 'drawing', dt: 'xml', mt: 'application/xml', id: drawing }), {}],
    // Who reads the file needs the bytes that it speaks of.
    [data, { 'Sec-Fetch-Dest': 'empty' }],
  ] as const) {
    expect((await get(id, 1, headers))[1]).toMatch(/^application\/xml/);
  }
  // Whether the browser shows it, and whether scripts in it could run.
  for (const [mt, shown, confined] of [
    ['text/xsl', 'inline', true],
    ['image/svg+xml', 'inline', true],
    ['image/x+xml', 'inline', true],
    ['application/atom+xml', 'inline', true],
    ['text/css', 'inline', true],
    ['application/json', 'inline', true],
    ['text/plain', 'inline', false],
    ['image/webp', 'inline', false],
    ['video/mp4', 'inline', false],
    ['application/pdf', 'inline', false],
    ['multipart/related', 'attachment', true],
    ['application/x-shockwave-flash', 'attachment', true],
  ] as const) {
    const [, , disposition, isConfined] = await get(await add({ n: 'x', dt: 'x', mt }), 0);
    expect([mt, disposition, isConfined]).toEqual([mt, shown, confined]);
  }
  // The application's own policy admits scripts from this host.
  for (const mt of ['text/javascript', 'application/x-javascript', 'text/ecmascript']) {
    expect((await get(await add({ n: 'x', dt: 'js', mt }), 0))[1]).toBe('text/plain; charset=utf-8');
  }
  await add({ n: 'photo', dt: 'jpeg', mt: 'image/jpg' });
  expect((await client.send('listrepository')).e.at(-1)!.f).toBe('f');
  expect((await get(odd, 0))[1]).toBe('text/html; charset=utf-8');
  expect((await get(page, 0, { Range: 'bytes=3-6' })).at(-1)).toBe('text');
  expect((await get(999, 1))[0]).toBe(404);
});

describe('web addresses', () => {
  const site = createServer((request, response) => {
    if (request.url === '/silent') {
      response.on('close', () => site.emit('left'));
      return;
    }
    const replies: Record<string, [number, Record<string, string>, string | Buffer]> = {
      '/text': [200, { 'Content-Type': 'text/plain; charset=iso-8859-1' }, Buffer.from('gr\xfcn', 'latin1')],
      '/twice': [200, { 'Content-Type': 'text/html; charset=utf-8, text/html' }, 'x'],
      '/moved': [302, { Location: '/text' }, ''],
      '/round': [302, { Location: '/round' }, ''],
      '/busy': [429, {}, 'later'],
      '/gone': [404, {}, 'no'],
    };
    const [status, headers, body] = replies[request.url!]!;
    response.writeHead(status, headers).end(body);
  });
  let address = '';
  let reaching: TestHost;
  beforeAll(async () => {
    await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve));
    address = `http://localhost:${(site.address() as AddressInfo).port}`;
    reaching = await openTestHost({ remote: { allowPrivate: true } });
  });
  afterAll(async () => {
    await reaching.close();
    site.close();
  });

  test('are fetched as text or data', async () => {
    const fetched = (path: string, isbinary = 0) =>
      reaching.client.send('getremotefile', { url: address + path, isbinary });
    expect(await fetched('/moved')).toBe('grün');
    expect(await fetched('/text', 1)).toBe('data:text/plain; charset=iso-8859-1;base64,Z3L8bg==');
    expect(await fetched('/twice', 1)).toBe('data:text/html; charset=utf-8;base64,eA==');
    expect(await fetched('/busy', 1)).toBe(`data:text/plain;base64,${btoa('Too many requests (429)')}`);
    expect([await fetched('/gone'), await fetched('/round')]).toEqual([null, null]);
  });

  test('are given up when nothing comes, or when the page waits no longer', async () => {
    const url = `${address}/silent`;
    const hasty = await openTestHost({ remote: { allowPrivate: true, patience: 100 } });
    expect(await hasty.client.status('getremotefile', { url })).toBe(504);
    await hasty.close();
    const [left, leaving] = [once(site, 'left'), new AbortController()];
    site.once('request', () => leaving.abort());
    const body = new URLSearchParams({ action: 'getremotefile', url });
    const asked = fetch(`${reaching.client.address}processaction.php`, {
      method: 'POST',
      body,
      signal: leaving.signal,
    });
    await expect(asked).rejects.toThrow();
    await left;
  });

  test('of this machine and private networks are refused', async () => {
    for (const url of [
      `${address}/text`,
      address.replace('localhost', '127.1'),
      'file:///etc/passwd',
      'nonsense',
    ]) {
      expect(await open.client.send('getremotefile', { url }), url).toBeNull();
    }
    const table = {
      '10.1.2.3': true,
      '192.168.0.1': true,
      '169.254.169.254': true,
      '::1': true,
      'fd00::1': true,
    };
    for (const [ip, expected] of Object.entries({
      ...table,
      '::ffff:127.0.0.1': true,
      '::ffff:7f00:1': true,
      '64:ff9b::a00:1': true,
      '93.184.216.34': false,
      '2606:2800:220:1::1': false,
    })) {
      expect([ip, isPrivateAddress(ip)]).toEqual([ip, expected]);
    }
  });
});
