import { randomUUID } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { storeActions } from '../host/actions';
import { Fields } from '../host/fields';
import { startHost } from '../host/server';
import { Store } from '../host/store/store';
import { Client } from '../host/testing/client';
import type { ActionName, ImportDataReply, ImportedData, MapResponse } from '../protocol';
import { size } from './diagram/size';

const itemCount = size(100_000, 1000);
const chunk = size(25_000, 1000);
const extraCount = size(50_000, 1000);
const words = [
  'river',
  'stone',
  'north',
  'copper',
  'garden',
  'signal',
  'winter',
  'paper',
  'bridge',
  'engine',
];

let state = 7;
function roll(sides: number): number {
  state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
  return Math.floor((state / 2 ** 32) * sides);
}

const phrase = (length: number) => Array.from({ length }, () => words[roll(words.length)]).join(' ');

/** Items with notes on every tenth, and twice as many relations: a tree and links across it. */
function records(first: number, count: number): ImportedData {
  const ids = Array.from({ length: count }, (_, index) => first + index);
  return {
    it: words.map((tn, ti) => ({ ti: 1e9 + ti, tn })),
    i: ids.map((i) => ({
      i,
      n: `${phrase(2)} ${i}`,
      d: phrase(8),
      ti: 1e9 + roll(words.length),
      o: i % 5 ? '' : JSON.stringify({ ud: { day: `20${10 + roll(15)}-0${1 + roll(9)}` } }),
      ...(i % 10 ? {} : { a: `<p>${phrase(60)}</p>` }),
    })),
    r: ids.flatMap((i) =>
      [0, 1].map((half) => ({ r: i * 2 + half, f: 1 + roll(Math.max(1, i - 1)), t: i, n: phrase(1) })),
    ),
  };
}

function run<Reply>(store: Store, action: ActionName, fields: Record<string, unknown>): Reply {
  const form = new URLSearchParams(Object.entries(fields).map(([key, value]) => [key, String(value)]));
  return storeActions[action as keyof typeof storeActions](store, new Fields(form.toString())) as Reply;
}

async function median(times: number, work: (index: number) => unknown): Promise<number> {
  const taken: number[] = [];
  for (let index = 0; index < times; index++) {
    const start = performance.now();
    await work(index);
    taken.push(performance.now() - start);
  }
  return taken.sort((one, two) => one - two)[Math.floor(times / 2)]!;
}

const map = (id: number, maxitems: number) => ({
  id,
  maxitems,
  maxlevel: 1000,
  maxchildslevel1: maxitems,
  maxchildslevel2: maxitems,
  maxchildslevel3: maxitems,
  maxchildslevel4: maxitems,
  crosslinks: 1,
  tablerelations: 0,
});

/** Reads the rows of a reply with the plainest statements: lists of the parents, items, relations, counts. */
function readBare(store: Store, { i: items, r: relations }: MapResponse): void {
  const parents = items.filter((item) => item.c > 0);
  for (const { i } of parents) {
    store.tuples(
      'SELECT id, t, fpos pos FROM relation WHERE f=? UNION ALL SELECT id, f, tpos FROM relation WHERE t=? ORDER BY pos, id',
      i,
      i,
    );
  }
  const ids = JSON.stringify(items.map((item) => item.i));
  const some = 'IN (SELECT value FROM json_each(?))';
  store.tuples(`SELECT id, name, url, props, cat, tags FROM item WHERE id ${some}`, ids);
  store.tuples(`SELECT item, id FROM note WHERE item ${some}`, ids);
  store.tuples(`SELECT f, count(*) FROM relation WHERE f ${some} GROUP BY f`, ids);
  store.tuples(`SELECT t, count(*) FROM relation WHERE t ${some} GROUP BY t`, ids);
  store.tuples(
    `SELECT id, f, t, name, back, cat, tags, level, props FROM relation WHERE id ${some}`,
    JSON.stringify(relations.map((relation) => relation.r)),
  );
}

interface Row {
  name: string;
  action: ActionName;
  times: number;
  fields(index: number): Record<string, unknown>;
  bare(index: number): unknown;
}

/** What is measured, on a knowledge base with all items. */
function rowsFor(store: Store): Row[] {
  const step = itemCount / 100;
  const extra = records(itemCount + 1, extraCount / 3);
  const undo = { undo: 1, steps: 1 };
  const filtered = (index: number) => ({
    ...map(1 + index * step, 100),
    excludeitemtemplateids: '[1,2,3,4,5]',
  });
  const replies = Array.from({ length: 50 }, (_, index) =>
    run<MapResponse>(store, 'map', map(1 + index * step, 100)),
  );
  const filteredReplies = replies.map((_, index) => run<MapResponse>(store, 'map', filtered(index)));
  const whole = run<MapResponse>(store, 'map', map(1, itemCount));
  return [
    {
      name: 'map, 100 items',
      action: 'map',
      times: 50,
      fields: (index) => map(1 + index * step, 100),
      bare: (index) => readBare(store, replies[index]!),
    },
    {
      name: 'map, half filtered out',
      action: 'map',
      times: 50,
      fields: filtered,
      bare: (index) => readBare(store, filteredReplies[index]!),
    },
    {
      name: `map, ${whole.i.length} items`,
      action: 'map',
      times: 3,
      fields: () => map(1, itemCount),
      bare: () => readBare(store, whole),
    },
    {
      name: 'search',
      action: 'search',
      times: 20,
      fields: (index) => ({ search: `${words[index % 10]} ${index}`, maxsearchresults: 100 }),
      bare: (index) =>
        store.tuples(
          'SELECT id, key FROM item WHERE instr(key, ?)>0 LIMIT 100000',
          `${words[index % 10]} ${index}`,
        ),
    },
    {
      name: 'searchdata',
      action: 'searchdata',
      times: 20,
      fields: (index) => ({ 'searchterms[]': words[index % 10], itemcount: 100 }),
      bare: (index) =>
        store.tuples(
          `SELECT w.rowid, i.plain, n.plain FROM words w JOIN item i ON i.id=w.rowid LEFT JOIN note n ON n.item=i.id
         WHERE words MATCH ? ORDER BY w.rowid DESC LIMIT 100`,
          `"${words[index % 10]}"*`,
        ),
    },
    {
      name: 'one small change',
      action: 'updateitem',
      times: 50,
      fields: (index) => ({ id: 1 + index, itemname: `changed ${performance.now()}` }),
      bare: (index) =>
        store.write(() =>
          store.run('UPDATE item SET name=? WHERE id=?', `bare ${performance.now()}`, 1 + index),
        ),
    },
    {
      name: `importdata, ${extraCount} records`,
      action: 'importdata',
      times: 1,
      fields: () => ({ jsondata: JSON.stringify(extra) }),
      bare: () =>
        store.write(() => {
          store.setMeta('rec', null);
          for (const item of extra.i!) store.insert('item', { name: item.n, descr: item.d, props: item.o });
          for (const { f, t, n } of extra.r!)
            store.insert('relation', { f: 1e9 + f!, fpos: 1, t: 1e9 + t!, tpos: 1, name: n });
        }),
    },
    {
      name: 'undo of that import',
      action: 'undoredo',
      times: 1,
      fields: () => undo,
      bare: () =>
        store.write(() => {
          store.run('DELETE FROM item WHERE plain IS NULL');
          store.run('DELETE FROM relation WHERE back IS NULL');
          store.setMeta('rec', store.meta('nextpos'));
        }),
    },
  ];
}

/** The host's actions: over HTTP, alone, and beside the plainest statements that do the same. */
export async function bench(): Promise<void> {
  const data = mkdtempSync(join(tmpdir(), 'tavrel-bench-'));
  const file = join(data, 'bench.qdb');
  Store.make(file).close();
  const store = Store.open(file);
  const begun = performance.now();
  for (let first = 1; first <= itemCount; first += chunk) {
    run(store, 'importdata', { jsondata: JSON.stringify(records(first, chunk)) });
  }
  console.log(
    `${itemCount} items and ${store.value('SELECT count(*) FROM relation')} relations, made in ${Math.round(performance.now() - begun)} ms\n`,
  );
  const rows = rowsFor(store);
  const figures = new Map<string, number[]>();
  for (const row of rows) {
    const alone = await median(row.times, (index) =>
      run<ImportDataReply>(store, row.action, row.fields(index)),
    );
    figures.set(row.name, [alone]);
  }
  for (const row of rows) figures.get(row.name)!.push(await median(row.times, row.bare));
  store.close();

  const host = await startHost({ data, page: data, port: 0 });
  const client = await Client.connect(host.address);
  for (const row of rows) {
    const time = await median(row.times, async (index) => {
      const form = new URLSearchParams({ action: row.action });
      for (const [key, value] of Object.entries(row.fields(index))) form.append(key, String(value));
      // By it the host knows a change again whose answer got lost.
      if (!/^(?:map|search)/.test(row.action)) form.append('once', randomUUID());
      const response = await fetch(`${client.address}processaction.php`, { method: 'POST', body: form });
      await response.arrayBuffer();
      if (!response.ok) throw new Error(`${row.name}: ${response.status}`);
    });
    figures.get(row.name)!.push(time);
  }
  await host.close();
  rmSync(data, { recursive: true, force: true });

  const shown = (time: number) => `${time.toFixed(time < 10 ? 2 : 0)} ms`.padStart(12);
  console.log(
    `${'median'.padEnd(28)}${['over HTTP', 'action', 'bare SQL', 'ratio'].map((name) => name.padStart(12)).join('')}`,
  );
  for (const [name, [alone, bare, served]] of figures) {
    console.log(
      `${name.padEnd(28)}${shown(served!)}${shown(alone!)}${shown(bare!)}${(alone! / bare!).toFixed(1).padStart(12)}`,
    );
  }
}
