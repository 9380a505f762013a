/*
 * Checks how knowledge bases are created, deleted, exported and imported through agent commands,
 * on one page opened with the example. Commands go through askAgent, which hands back the answer,
 * or sendCommand, whose reply also carries the error code of a refusal. The tests share the page
 * and run in order: the first ends by deleting the example, and those that really import first
 * create a database of their own, so their item counts start from zero. Results are judged by
 * exporting again and by counting undo steps.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { AgentTool } from '../protocol';
import { askAgent, sendCommand } from './agentCommands';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(async () => {
  // Failed lookups (404) are tolerated, but any other error collected during the tests fails the
  // run here, even if each test passed.
  expect(session.errors.filter((error) => !error.includes('404'))).toEqual([]);
  await session.close();
});

interface Exported {
  databaseId: number;
  itemCount: number;
  data: {
    i: { i: number; n: string; d: string; a: string; o: string }[];
    r: { r: number; f: number; t: number }[];
  };
}
const exportAll = () => askAgent<Exported>(session.page, 'tvl_export_database');
const open = (databaseId: number) => askAgent(session.page, 'tvl_open_database', { databaseId });
/**
 * Read before and after a command, this count shows whether it added exactly one undo step or
 * none.
 */
const steps = async () =>
  (await askAgent<{ undoCount: number }>(session.page, 'tvl_get_undo_history')).undoCount;

describe('knowledge bases', () => {
  const list = async () =>
    (await askAgent<{ databases: { name: string }[] }>(session.page, 'tvl_list_databases')).databases.map(
      ({ name }) => name,
    );

  it('are made, and deleted without touching another one', async () => {
    const { page } = session;
    const first = (await exportAll()).databaseId;
    const kept = { name: 'Garden', switchTo: false };
    const garden = await askAgent(page, 'tvl_create_database', kept);
    expect(garden).toEqual({ databaseId: expect.any(Number), name: 'Garden', switchedTo: false });
    // With switchTo false the new database exists but the example stays open, so the export still
    // comes from the example.
    expect((await exportAll()).databaseId).toBe(first);
    await page.evaluate(() => {
      const { callouts } = window.app!.presentation;
      // One callout hangs on an item and the other on a point of the page. Switching databases
      // must drop the first and keep the second.
      callouts.screenplayShowCallout({ id: 'item', target: { itemId: 1 } });
      callouts.screenplayShowCallout({ id: 'page', target: { x: 300, y: 300 } });
    });
    const attic = await askAgent(page, 'tvl_create_database', { name: 'Attic' });
    // Another item has that id here.
    const callouts = () => page.evaluate(() => window.app!.presentation.callouts.screenplayGetCallouts());
    expect(await callouts()).toMatchObject([{ id: 'page' }]);
    expect(await exportAll()).toMatchObject({ databaseId: attic.databaseId, itemCount: 0 });
    const deletion = { name: 'Garden' };
    const preview = await askAgent(page, 'tvl_delete_database', deletion, { dryRun: true });
    expect(preview).toEqual({ wouldDeleteDatabase: 'Garden', databaseId: garden.databaseId, dryRun: true });
    // Garden is not the open one, so Attic stays open and nothing new is made. That the name is
    // still found also shows that the dry run deleted nothing.
    expect(await askAgent(page, 'tvl_delete_database', deletion)).toEqual({
      deletedDatabaseId: garden.databaseId,
      deletedName: 'Garden',
      nowOpen: { databaseId: attic.databaseId, name: 'Attic', created: false },
    });
    // The open one makes room for the one before.
    expect(await askAgent(page, 'tvl_delete_database', { databaseId: attic.databaseId })).toMatchObject({
      nowOpen: { databaseId: first },
    });
    // Attic was empty, so more than ten items prove that the example came back with its content.
    expect((await exportAll()).itemCount).toBeGreaterThan(10);
    expect(await list()).toHaveLength(1);
    // Deleting the last database makes a fresh one, so that one is still open afterwards. The flag
    // created tells this case from a return to an existing one.
    expect(await askAgent(page, 'tvl_delete_database', { databaseId: first })).toMatchObject({
      deletedDatabaseId: first,
      nowOpen: { name: 'knowledgebase', created: true },
    });
    expect(await list()).toEqual(['knowledgebase']);
  });
});

describe('data', () => {
  it('comes back as new items whose links lead to each other, as one step', async () => {
    const { page } = session;
    const { databaseId } = await askAgent<{ databaseId: number }>(page, 'tvl_create_database', {
      name: 'Old',
    });
    const [from] = await page.evaluate(async () => {
      const { items } = window.app!.knowledge;
      const from = (await items.create({ name: 'From' }, 'New')).itemId;
      const to = (await items.create({ parent: from, name: 'To' }, 'New')).itemId;
      await items.update(to, { itemdescription: `<html>See <a href="itemid://${from}">it</a>` }, 'Link');
      return [from, to];
    });
    const exported = await exportAll();
    const before = await steps();
    const reply = await askAgent<{ ti: Record<string, number> }>(page, 'tvl_import_database', {
      data: exported,
    });
    expect(await steps()).toBe(before + 1);
    const { data } = await exportAll();
    // The export went back into the database it came from, without updateExisting, so everything
    // is there twice: 2 + 2 items and 1 + 1 relations.
    expect([data.i.length, data.r.length]).toEqual([4, 2]);
    // The link must lead to the new copy, whose id the reply gives under the old one as a text
    // key. The closing quote makes the match exact: without it, id 5 would also be found in 57.
    expect(data.i.at(-1)!.d).toContain(`itemid://${reply.ti[String(from)]}"`);

    await askAgent(page, 'tvl_create_database', { name: 'New' });
    // This time the data is JSON text, which is accepted like an object. Updating existing items
    // relies on their ids, which mean something else in another database, hence the refusal while
    // New is open.
    const back = { data: JSON.stringify(exported), updateExisting: true };
    expect(await sendCommand(page, 'tvl_import_database', back)).toMatchObject({
      error: { code: 'DB_CHANGED' },
    });
    await open(databaseId);
    await askAgent(page, 'tvl_import_database', back);
    // Back in the right database the same data finds its items by id and updates them, so the
    // count stays at 4 instead of growing to 6.
    expect((await exportAll()).itemCount).toBe(4);
  });

  it('comes as a graph, too, cleaned, and adds to items of the same name', async () => {
    const { page } = session;
    await askAgent(page, 'tvl_create_database', { name: 'Graph' });
    const note = '<p>Rings<img src="x" onerror="alert(1)"></p>';
    const graph = {
      nodes: [
        { id: 1, name: 'Saturn', note },
        { id: 2, label: 'Titan' },
      ],
      edges: [{ from: 1, to: 2 }],
    };
    const imported = { imported: true, nodeCount: 2, edgeCount: 1 };
    expect(await askAgent(page, 'tvl_import_database', { data: graph })).toEqual(imported);
    const more = { nodes: [{ name: 'saturn', description: 'A planet' }] };
    await askAgent(page, 'tvl_import_database', { data: more });
    const { data } = await exportAll();
    expect(data.r).toHaveLength(1);
    expect(data.i).toHaveLength(2);
    // The name matched although it was written in lower case, and the description was added to the
    // item. In the pattern no letter o may stand inside the img tag, so src can remain but onerror
    // cannot.
    expect(data.i[0]).toMatchObject({ d: 'A planet', a: expect.stringMatching(/^<p>Rings<img[^o]*><\/p>$/) });
    // What is there stays, links to items included: the graph has others with their ids.
    const linked = '<p>See <a href="itemid://2">its moon</a></p>';
    const own = { i: data.i[0]!.i, ti: -2, d: 'My planet', o: '{"ud":{"start":"2020"}}', a: linked };
    const categories = { it: [{ ti: -2, tn: 'Planet' }], rt: [{ tr: -2, tn: 'Orbit' }] };
    const changes = { ...categories, i: [own], r: [{ r: data.r[0]!.r, tr: -2 }] };
    // With updateExisting the given values replace what the items have. The import after this one
    // leaves it out, and so may only fill gaps and append.
    await askAgent(page, 'tvl_import_database', { data: changes, updateExisting: true });
    const late = {
      nodes: [
        {
          id: 1,
          name: 'SATURN',
          description: 'Theirs',
          note: 'Gas',
          properties: { ud: { start: '1', end: '2' } },
        },
        { id: 2, name: 'Rhea' },
        { id: 3, name: 'Titan' },
      ],
      edges: [{ from: 1, to: 3 }],
    };
    await askAgent(page, 'tvl_import_database', { data: late });
    const { i, r } = (await exportAll()).data;
    // Saturn and Titan are found by name, so Rhea is the one new item: 2 + 1 = 3. The edge from 1
    // to 3 joins Saturn and Titan again and adds no second relation, although Titan had the id 2
    // in the first graph.
    expect([i.length, r.length]).toEqual([3, 1]);
    const [saturn] = i;
    expect({ ...saturn, o: JSON.parse(saturn!.o) }).toMatchObject({
      n: 'Saturn',
      d: own.d,
      a: `${linked}<div><br></div><div>Gas</div>`,
      o: { ud: { start: '2020', end: '2' } },
    });
    const drawn = () => page.evaluate(() => window.app!.diagram.view.drawn!.items.map(({ text }) => text));
    expect(await drawn()).toContain('Titan');
  });
});

it('makes a tree of indented lines', async () => {
  const { page } = session;
  await askAgent(page, 'tvl_create_database', { name: 'Tree' });
  // Indents are 0, 8, 4, a tab and 0, with both kinds of line end. C is shallower than B, so it
  // goes back up to A. D must not count as deeper than C, or it would hang below it. E starts a
  // tree of its own.
  const pseudocode = 'A\r\n        B\n\n    C\n\tD\nE';
  const { ids } = await askAgent<{ ids: Record<string, number> }>(page, 'tvl_import_pseudocode', {
    pseudocode,
  });
  const { data } = await exportAll();
  const names = new Map(data.i.map(({ i, n }) => [i, n]));
  // The number in each key is that of the line, and the blank line is counted too, which is why
  // pnode_2 is missing.
  expect(Object.entries(ids).map(([line, id]) => `${line} ${names.get(id)}`)).toEqual([
    'pnode_0 A',
    'pnode_1 B',
    'pnode_3 C',
    'pnode_4 D',
    'pnode_5 E',
  ]);
  const joined = data.r.map(({ f, t }) => `${names.get(f)}${names.get(t)}`);
  expect(joined.sort()).toEqual(['AB', 'AC', 'AD']);
  const { undo } = await askAgent<{ undo: { label: string }[] }>(page, 'tvl_get_undo_history');
  // The newest undo step comes first in the list.
  expect(undo[0]!.label).toBe('AI: Import indented text');
});

const refusals: [cmd: AgentTool, args: object, code: string, message: RegExp][] = [
  ['tvl_create_database', { name: '' }, 'INVALID_ARGS', /^name erforderlich/],
  ['tvl_delete_database', {}, 'INVALID_ARGS', /^name oder databaseId/],
  ['tvl_delete_database', { name: 'Nowhere' }, 'ITEM_NOT_FOUND', /Nowhere/],
  ['tvl_import_database', {}, 'INVALID_ARGS', /^data darf nicht leer/],
  ['tvl_import_database', { data: '{broken}' }, 'INVALID_ARGS', /^data ist kein gültiges JSON: ./],
  ['tvl_import_database', { data: [1] }, 'INVALID_ARGS', /^data enthält kein Objekt/],
  ['tvl_import_database', { data: { i: 5 } }, 'INVALID_ARGS', /Listen/],
  ['tvl_import_database', { data: { nodes: [], edges: {} } }, 'INVALID_ARGS', /^edges muss eine Liste/],
  ['tvl_import_pseudocode', { pseudocode: ' \n' }, 'INVALID_ARGS', /^pseudocode/],
];
it('says what is wrong, and changes nothing then or when it only looks ahead', async () => {
  const { page } = session;
  const before = await steps();
  for (const [cmd, args, code, message] of refusals) {
    const error = { code, message: expect.stringMatching(message) };
    // The command is passed along as the message, so a failure in this loop tells which one it
    // was.
    expect(await sendCommand(page, cmd, args), cmd).toMatchObject({ ok: false, error });
  }
  const previews: [AgentTool, object, object][] = [
    ['tvl_create_database', { name: 'x' }, { wouldCreateDatabase: 'x', switchTo: true }],
    ['tvl_import_database', { data: { nodes: [{}] } }, { wouldImport: true, nodeCount: 1, edgeCount: 0 }],
    ['tvl_import_database', { data: { i: [{ i: 1 }] } }, { wouldImport: true, itemCount: 1 }],
  ];
  for (const [cmd, args, would] of previews)
    expect(await askAgent(page, cmd, args, { dryRun: true }), cmd).toMatchObject({ ...would, dryRun: true });
  // One comparison covers both loops: neither a refusal nor a dry run may leave an undo step.
  expect(await steps()).toBe(before);
});
