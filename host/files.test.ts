/*
 * Plays through, over HTTP, what can happen to the files of a running host: they are renamed,
 * copied, written over, forged, deleted or write-protected. One host and its data folder serve the
 * whole run, so files made by one test stay there for the next and the names of new knowledge
 * bases must differ. The tests on uploads start from a downloaded sample, change a copy of it by
 * SQL and post the bytes back. The others change files of the data folder directly and then look
 * through a client at what the host makes of them.
 */
import {
  chmodSync,
  copyFileSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { ConnectReply, KnowledgeBaseReply } from '../protocol';
import { Client, openTestHost, type TestHost } from './testing/client';

let open: TestHost;
/** A knowledge base with two joined items, and a place to change copies of it. */
let sample: string;

// The ids that later tests rely on arise here: Ada is item 1 with the note "first", the joined
// engine is item 2, and one relation leads from 1 to 2.
beforeAll(async () => {
  open = await openTestHost();
  const { client } = open;
  await client.send('newitem', { id: -1, itemname: 'Ada', itemtags: '["person"]', textnotehtml: 'first' });
  await client.send('newrelation', { idfrom: 1, nameto: 'engine' });
  const response = await fetch(`${client.address}processaction.php?action=downloaddatabase`);
  sample = join(open.data, 'sample');
  writeFileSync(sample, Buffer.from(await response.arrayBuffer()));
});
afterAll(() => open.close());

/**
 * Starts from the untouched sample but writes to the same path each time, so a result must be used
 * before the next call.
 */
function changed(sql: string): string {
  const file = join(open.data, 'changed');
  copyFileSync(sample, file);
  const db = new Database(file);
  // Without this SQLite stays in defensive mode, ignores writable_schema and refuses writes to
  // sqlite_master, which some of the forged files need.
  db.unsafeMode();
  db.pragma('writable_schema = ON');
  db.exec(sql);
  db.close();
  return file;
}

/**
 * Hands back the status instead of throwing, so that refusals can be tested. The body of a refusal
 * is an object with an error, whatever the cast says.
 */
async function upload(file: string) {
  const response = await fetch(`${open.client.address}upload?name=upload`, {
    method: 'POST',
    body: new Uint8Array(readFileSync(file)),
  });
  return { status: response.status, reply: (await response.json()) as KnowledgeBaseReply };
}

async function openNew(databasename: string): Promise<Client> {
  return Client.connect(open.host.address, (await open.client.send('newdatabase', { databasename })).i);
}

const namesIn = async (client: Client) =>
  (await client.send('getalldata', { jsonfilter: '' })).i.map((item) => item.n);

test('a file that was renamed while it was open keeps the newest change', async () => {
  const { host, data } = open;
  const page = await openNew('old name');
  await page.send('newitem', { id: -1, itemname: 'kept' });
  // Only the .qdb file moves; its -wal keeps the old name. What still stands there gets into the
  // moved file through the open store, which is settled and closed before another one is opened.
  renameSync(join(data, 'old name.qdb'), join(data, 'new name.qdb'));
  const { d } = await open.client.send('getavailabledatabases');
  const renamed = await Client.connect(host.address, d.find((entry) => entry.n === 'new name')!.i);
  expect(await namesIn(renamed)).toEqual(['kept']);
  expect(await page.status('map')).toBe(404);
});

test('a copy of the file alone has everything soon, and can be put back while the file is open', async () => {
  const page = await openNew('copied');
  const file = join(open.data, 'copied.qdb');
  const add = (itemname: string) =>
    page.send('newitem', { id: -1, itemname, textnotehtml: 'x'.repeat(50_000) });
  // A reply may come before the journal is emptied, so the size is polled. At 0 the .qdb file
  // alone holds everything.
  const journalIsEmpty = () =>
    expect.poll(() => statSync(`${file}-wal`).size, { interval: 20, timeout: 5000 }).toBe(0);
  await add('early');
  await journalIsEmpty();
  copyFileSync(file, `${file}.backup`);
  await add('late');
  await add('later');
  await journalIsEmpty();
  // Writing over the file keeps its inode but changes size and time. The host has to notice this,
  // drop its open store and not mix pages of "late" and "later" into the older content.
  copyFileSync(`${file}.backup`, file);
  expect(await namesIn(page)).toEqual(['early']);
  await add('new');
  expect(await namesIn(page)).toEqual(['early', 'new']);
  // The same while the last change still stands in the journal.
  await journalIsEmpty();
  await add('newer');
  // "newer" may still be in the journal here. Played into the restored file, it would bring back
  // an item or damage the file.
  copyFileSync(`${file}.backup`, file);
  expect(await namesIn(page)).toEqual(['early']);
  await add('newest');
  // A rename brings in another inode, and no request follows until the journal is empty. So
  // settling alone must cope with the exchange, and "newest" must not reach the new file.
  renameSync(`${file}.backup`, file);
  await journalIsEmpty();
  expect(await namesIn(page)).toEqual(['early']);
});

test('the content of a deleted picture goes with the last step that could bring it back', async () => {
  const page = await openNew('pictures');
  const change = (times: number) =>
    Promise.all(Array.from({ length: times }, () => page.send('newitem', { id: -1, itemname: 'later' })));
  for (const n of ['gone', 'kept']) {
    // The content travels as base64 in id; the same word is later expected from the repository
    // action and from the table of bytes.
    const picture = { i: -1, n, dt: 'txt', mt: 'text/plain', id: btoa(n), u: -1 };
    await page.send('importimage', { jsonimagedata: JSON.stringify(picture) });
  }
  await page.send('deleterepositoryrecord', { id: 1 });
  // When the file is opened anew, 198 + 1 + 1 = 200 changes have followed the deletion of "gone",
  // but only one that of "kept".
  await change(198);
  await page.send('deleterepositoryrecord', { id: 2 });
  await change(1);
  const file = join(open.data, 'pictures.qdb');
  const journalIsEmpty = () => expect.poll(() => statSync(`${file}-wal`).size, { interval: 20 }).toBe(0);
  await journalIsEmpty();
  // It is opened anew.
  copyFileSync(file, `${file}.backup`);
  // The exchanged file has another state, so the next request opens it anew, and opening is when
  // old undo steps are trimmed.
  renameSync(`${file}.backup`, file);
  // Two steps back: first the last added item, then the deletion of "kept".
  await page.send('undoredo', { undo: 1, steps: 2 });
  const kept = await fetch(`${page.address}processaction.php?action=repository&id=2&preview=0`);
  expect(await kept.text()).toBe('kept');
  await journalIsEmpty();
  copyFileSync(file, `${file}.backup`);
  const db = new Database(`${file}.backup`);
  expect(db.prepare('SELECT CAST(data AS TEXT) FROM bytes').pluck().all()).toEqual(['kept']);
  db.close();
});

test('the journal of a deleted file is not played into a new one of its name', async () => {
  const page = await openNew('again');
  const file = join(open.data, 'again.qdb');
  await page.send('newitem', { id: -1, itemname: 'deleted' });
  // Put aside under another name, because deleting a knowledge base removes its journals too.
  copyFileSync(`${file}-wal`, sample.replace('sample', 'journal'));
  await page.send('deletedatabase');
  // The name counts as free, since only the .qdb file would take it. The leftover journal must
  // therefore go before the new file gets its place.
  renameSync(sample.replace('sample', 'journal'), `${file}-wal`);
  expect(await namesIn(await openNew('again'))).toEqual([]);
});

test('a name of a hundred wide letters makes a file', async () => {
  // Each of these letters takes 3 bytes in UTF-8, 300 in all. The name is cut to 66 letters, 198
  // bytes, which leaves room for what an export adds.
  const name = '語'.repeat(100);
  const page = await openNew(name);
  expect(await page.send('savefile', { base64data: 'AAAA', extension: 'png' })).toBe(1);
  expect(readdirSync(open.data).some((file) => file.startsWith('語語') && file.endsWith('.qdb'))).toBe(true);
});

test('a file of an earlier version is brought up to date, one of a later version is left alone', async () => {
  // One index is missing, one differs, one is surplus, and the trigger would empty the item table
  // at the first update. The update below shows that it was replaced.
  const { status, reply } = await upload(
    changed(`DROP INDEX level_f; DROP INDEX rel_f; CREATE INDEX rel_f ON relation(f); CREATE INDEX former ON item(url);
      DROP TRIGGER item_u; CREATE TRIGGER item_u AFTER UPDATE ON item BEGIN DELETE FROM item; END; ANALYZE`),
  );
  expect(status).toBe(200);
  const page = await Client.connect(open.host.address, reply.i);
  await page.send('updateitem', { id: 1, itemname: 'Ada Lovelace' });
  expect((await page.send('map', { id: 1 })).i.map((item) => item.n)).toEqual(['Ada Lovelace', 'engine']);
  await page.send('undoredo', { undo: 1, steps: 1 });
  expect(await namesIn(page)).toEqual(['Ada', 'engine']);

  // The extra table alone would be refused with 422 as well; the message shows that the version is
  // what counts here.
  const later = await upload(changed("UPDATE meta SET v=2 WHERE k='version'; CREATE TABLE more(id)"));
  expect(later).toEqual({ status: 422, reply: { error: expect.stringContaining('newer version') } });
});

// Each statement gets a fresh copy of the sample. Names with sqlite_ can't be created by plain
// SQL, hence the rows written into sqlite_master. The relation to 99 leads to no item, as there
// are only 1 and 2, and 9e18 lies beyond the integers that JavaScript holds exactly.
test.each([
  'CREATE TRIGGER spy AFTER INSERT ON item BEGIN DELETE FROM note; END',
  'CREATE VIEW spy AS SELECT * FROM item',
  'CREATE TABLE more(id)',
  'DROP TABLE review; CREATE VIEW review AS SELECT 1 id, 2 time, 3 row',
  "UPDATE item SET tags='[oops'",
  "UPDATE item SET tags='{}'",
  `UPDATE item SET tags='["1"]'`,
  "UPDATE item SET name=x'00'",
  'UPDATE relation SET cat=NULL',
  'UPDATE relation SET t=99',
  "DELETE FROM meta WHERE k='nextpos'",
  `INSERT INTO sqlite_master VALUES('trigger', 'sqlite_stat9', 'item', 0,
    'CREATE TRIGGER sqlite_stat9 AFTER INSERT ON item BEGIN DELETE FROM note; END')`,
  `INSERT INTO sqlite_master VALUES('view', 'sqlite_stat1', 'sqlite_stat1', 0,
    'CREATE VIEW sqlite_stat1 AS SELECT 1 tbl, 2 idx, 3 stat')`,
  `UPDATE sqlite_master SET sql='CREATE TABLE meta(k TEXT PRIMARY KEY, v, x AS (randomblob(v))) WITHOUT ROWID'
    WHERE name='meta'`,
  'UPDATE item SET id=100000000000 WHERE id=2; UPDATE relation SET t=100000000000',
  "UPDATE meta SET v=9e18 WHERE k='nextpos'",
])('a forged file is refused: %s', async (sql) => {
  // Forgeries that make SQLite itself fail end here too: takeIn turns its errors, except for a
  // full disk or a file that is no database, into 422.
  expect((await upload(changed(sql))).status).toBe(422);
});

test('derived rows and types of a forged file do no harm', async () => {
  // No item 99 exists, though its row in words holds the same word as Ada's note. The picture type
  // is in mixed case, so a plain comparison with lower case would miss it.
  const { reply } = await upload(
    changed(`INSERT INTO dated VALUES(99, 'day', 1); INSERT INTO words(rowid, body) VALUES(99, 'first');
      INSERT INTO record VALUES(1, 'x', '', 'svg', 'image/SVG+XML', 'f', '', '', '', '', 1)`),
  );
  const page = await Client.connect(open.host.address, reply.i);
  expect((await page.send('queryitems', { sort: 'day' })).i).toEqual([]);
  expect((await page.send('searchdata', { searchterms: ['first'] })).i.map((item) => item.i)).toEqual([1]);
  const picture = await fetch(`${page.address}processaction.php?action=repository&id=1&preview=1`);
  expect(picture.headers.get('content-security-policy')).toContain("script-src 'none'");
});

test('ids go on where the records end, whatever a file says', async () => {
  // This is the largest 64-bit integer. Counting on from it, an AUTOINCREMENT table could take no
  // further row.
  const { reply } = await upload(changed('UPDATE sqlite_sequence SET seq=9223372036854775807'));
  const page = await Client.connect(open.host.address, reply.i);
  expect(await page.send('newitem', { id: 1, itemname: 'new', textnotehtml: 'x' })).toEqual({
    i: 3,
    r: 2,
    a: 2,
  });
});

test('a forged history is forgotten', async () => {
  const { reply } = await upload(
    changed(`INSERT INTO step VALUES(0, 0, 'Trap', '', '', 0);
      INSERT INTO image(pos, tbl, row, old) VALUES(0, 'item', 1, '["a","a","a","","",-1,"no tags",""]'),
        (0, 'item', 1, '[{}]')`),
  );
  const page = await Client.connect(open.host.address, reply.i);
  expect((await page.send('map', { id: 1 })).ui).toEqual([]);
});

test('a file that would keep the host busy for ever is not asked for its id', async () => {
  // The numbers rise from 1 and none is below 0, so a query of this view finds no row and never
  // ends.
  const endless =
    'WITH RECURSIVE n(v) AS (SELECT 1 UNION ALL SELECT v+1 FROM n) SELECT v k, v FROM n WHERE v<0';
  copyFileSync(changed(`DROP TABLE meta; CREATE VIEW meta AS ${endless}`), join(open.data, 'endless.qdb'));
  // Taking in a file compares its content id with those of the listed files, and so comes upon the
  // endless one.
  expect((await upload(sample)).status).toBe(200);
  rmSync(join(open.data, 'endless.qdb'));
});

test('hidden files and folders are no knowledge bases', async () => {
  // macOS puts such "._" files beside others on foreign volumes. Both names here end in .qdb, so
  // the ending alone can't decide.
  writeFileSync(join(open.data, '._upload.qdb'), 'of the system');
  mkdirSync(join(open.data, 'folder.qdb'));
  const names = (await open.client.send('getavailabledatabases')).d.map((entry) => entry.n);
  expect(names).not.toContain('._upload');
  expect(names).not.toContain('folder');
});

test('a file that can’t be read stays in the list, and the page is told when it should have opened it', async () => {
  const { host, data, client } = open;
  const page = await openNew('treasure');
  await page.send('getdatabaseid');
  rmSync(join(data, 'treasure.qdb'));
  writeFileSync(join(data, 'treasure.qdb'), 'unreadable');
  const response = await fetch(`${host.address}connect`, { method: 'POST' });
  expect(((await response.json()) as ConnectReply).u).toBe('treasure');
  const entry = (await client.send('getavailabledatabases')).d.find(({ n }) => n === 'treasure')!;
  expect(await client.status('setuserdatabaseid', { userdatabaseid: entry.i })).toBe(422);
});

// The superuser may write every file.
test.skipIf(process.getuid?.() === 0)(
  'a write-protected file can be read and copied, not changed',
  async () => {
    const page = await openNew('protected');
    await page.send('newitem', { id: -1, itemname: 'kept' });
    const file = join(open.data, 'protected.qdb');
    // The mode is part of the state the host compares, so the next request opens the file anew,
    // now protected. The same happens when the right to write returns.
    chmodSync(file, 0o444);
    expect(await page.status('newitem', { id: -1, itemname: 'refused' })).toBe(423);
    // Copying only reads the source; the content goes into a new file.
    const { i } = await page.send('copydatabase', { databasename: 'free copy' });
    expect(await namesIn(await Client.connect(open.host.address, i))).toEqual(['kept']);
    chmodSync(file, 0o644);
    await page.send('newitem', { id: -1, itemname: 'added' });
    expect(await namesIn(page)).toEqual(['kept', 'added']);
  },
);
