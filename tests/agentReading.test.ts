import { afterAll, beforeAll, expect, it } from 'vitest';
import type { AgentTool } from '../protocol';
import { askAgent, sendCommand } from './agentCommands';
import { settled } from './diagramPlaces';
import { openPage, openQuestion, type Session } from './driver';

let session: Session;
const ports = 150;

const dated = (ud: object) => JSON.stringify({ ud });
const voyages = {
  it: [
    { ti: 1, tn: 'Ship' },
    { ti: 2, tn: 'Person', o: '{"udtype":"person"}' },
    { ti: 3, tn: 'Port' },
  ],
  rt: [{ tr: 1, tn: 'Command' }],
  i: [
    { i: 1, n: 'Voyages', d: 'x'.repeat(200) },
    {
      i: 2,
      n: '<html><b>HMS</b> Beagle</html>',
      d: 'y'.repeat(201),
      ti: 1,
      tg: ['Port'],
      u: 'https://ships.example/',
      a: '<p>Ten guns</p>',
      at: 'Ten guns',
      o: dated({ start: '1831-12-27', end: '1836-10-02' }),
    },
    { i: 3, n: 'Charles Darwin', ti: 2, o: dated({ birth: '1809-02-12' }) },
    { i: 4, n: 'Endeavour', ti: 1, o: dated({ start: '1768-08-26' }) },
    ...Array.from({ length: ports }, (_, index) => ({ i: 5 + index, n: `Port ${index}`, ti: 3 })),
  ],
  r: [
    { r: 1, f: 1, t: 2, n: 'ship' },
    { r: 2, f: 2, t: 3, n: 'carries', tr: 1 },
    { r: 3, f: 1, t: 4, n: 'ship' },
    ...Array.from({ length: ports }, (_, index) => ({ r: 4 + index, f: 4, t: 5 + index })),
  ],
};

beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  const { page } = session;
  await page.waitForFunction(() => window.app?.diagram.view.reply);
  await page.evaluate(async (data) => {
    const { diagram, knowledge } = window.app!;
    await knowledge.import(data, 'Voyages');
    await diagram.load({ root: 1, scroll: true });
  }, voyages);
  await settled(page);
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

it.each<[tool: AgentTool, args: object, result: object]>([
  ['tvl_search_nodes', { query: 'BEAGLE ' }, { hits: [{ id: 2, name: 'HMS Beagle' }], count: 1 }],
  ['tvl_search_nodes', { query: 'port', limit: 3 }, { count: 3, truncated: true }],
  [
    'tvl_search_nodes',
    { query: 'beagle hms' },
    { hits: [], count: 0, hint: expect.stringMatching(/"beagle hms".*ersatzweise 1 unpassende/) },
  ],
  ['tvl_search_nodes', { query: 'béagle' }, { hits: [{ id: 2, name: 'HMS Beagle' }], count: 1 }],
  ['tvl_search_nodes', { query: 'Titanic' }, { hits: [], count: 0 }],
  [
    'tvl_get_node',
    { itemId: '2' },
    {
      id: 2,
      name: '<html><b>HMS</b> Beagle</html>',
      description: 'y'.repeat(201),
      url: 'https://ships.example/',
      category: 'Ship',
      itemTemplateId: 1,
      tags: ['Port'],
      note: '<p>Ten guns</p>',
    },
  ],
  [
    'tvl_get_neighborhood',
    { itemId: 'root', depth: 2, maxItems: 4 },
    {
      nodes: [
        { id: 1, level: 0, childCount: 2, description: 'x'.repeat(200) },
        { id: 2, name: 'HMS Beagle', category: 'Ship', hasNote: true, description: `${'y'.repeat(200)}…` },
        { id: 4, childCount: 10, moreRelations: 140, hasNote: false, hasDescription: false },
        { id: 3, level: 2 },
      ],
      relations: [
        { id: 1, from: 1, to: 2, label: 'ship' },
        { id: 3, from: 1, to: 4 },
        { id: 2, from: 2, to: 3, label: 'carries', category: 'Command' },
      ],
      truncated: true,
      totalItems: 14,
    },
  ],
  [
    'tvl_get_dates',
    { itemIds: [2, -1, 'x', 99_999, '3'] },
    {
      nodes: [
        { itemId: 2, name: 'HMS Beagle', userData: { start: '1831-12-27', end: '1836-10-02' } },
        { itemId: 3, userData: { birth: '1809-02-12' } },
      ],
    },
  ],
  [
    'tvl_find_by_date',
    { from: 1768, to: '1831-12-27' },
    {
      field: 'start',
      nodes: [{ itemId: 4, categoryId: 1, userData: { start: '1768-08-26' } }],
      truncated: false,
    },
  ],
  [
    'tvl_find_by_date',
    { filter: { k: 'end', op: 'ge', v: '1800' }, descending: true, maxResults: 1 },
    { nodes: [{ itemId: 2 }], truncated: false },
  ],
  ['tvl_find_by_date', { field: 'begin' }, { nodes: [], hint: expect.stringContaining('begin') }],
  [
    'tvl_find_by_date',
    { groupBy: 'month' },
    {
      groupBy: 'month',
      buckets: [
        { period: '1768-08', count: 1 },
        { period: '1831-12', count: 1 },
      ],
    },
  ],
  [
    'tvl_get_category_items',
    { categoryName: ' ship', categoryId: 3 },
    { categoryId: 1, items: [{ itemId: 2, name: 'HMS Beagle' }, { itemId: 4 }] },
  ],
  [
    'tvl_get_category_items',
    { categoryId: 3, limit: 2 },
    { items: [{}, {}], truncated: true, totalItems: 151 },
  ],
  ['tvl_get_category_items', {}, { categoryId: -1, items: [{ itemId: 1, name: 'Voyages' }] }],
])('%s answers %j', async (tool, args, result) => {
  expect(await askAgent(session.page, tool, args)).toMatchObject(result);
});

it.each<[tool: AgentTool, args: object, code: string, message: string]>([
  ['tvl_search_nodes', { query: ' ' }, 'INVALID_ARGS', 'query darf nicht leer sein.'],
  ['tvl_get_node', { itemId: -1 }, 'INVALID_ARGS', 'itemId fehlt oder ist ungültig.'],
  ['tvl_get_node', { itemId: 99_999 }, 'ITEM_NOT_FOUND', 'Kein Element mit ID 99999.'],
  ['tvl_get_attachments', { itemId: 99_999 }, 'ITEM_NOT_FOUND', 'Kein Element mit ID 99999.'],
  ['tvl_get_neighborhood', { itemId: 99_999 }, 'ITEM_NOT_FOUND', 'Keine Daten für ID 99999.'],
  ['tvl_get_dates', { itemIds: [] }, 'INVALID_ARGS', 'itemIds fehlt oder ist leer.'],
  ['tvl_find_by_date', { field: 'due date' }, 'INVALID_ARGS', 'Ungültiger Feldname: due date'],
  ['tvl_find_by_date', { from: '31' }, 'INVALID_ARGS', 'from ist kein gültiges Datum: 31'],
  ['tvl_find_by_date', { groupBy: 'year' }, 'INVALID_ARGS', 'Die Abfrage wurde abgewiesen, Rückgabecode 1.'],
  ['tvl_get_category_items', { categoryName: 'Fish' }, 'ITEM_NOT_FOUND', 'Kategorie nicht gefunden: Fish'],
  ['tvl_get_category_items', { categoryId: 99 }, 'ITEM_NOT_FOUND', 'Kategorie nicht gefunden: 99'],
  ['tvl_timeline', { field: 'a b' }, 'INVALID_ARGS', 'Ungültiger Feldname: a b'],
])('%s refuses %j', async (tool, args, code, message) => {
  expect(await sendCommand(session.page, tool, args)).toMatchObject({ error: { code, message } });
});

it('leaves no child of a large item out', async () => {
  const { nodes } = await askAgent<{ nodes: object[] }>(session.page, 'tvl_get_neighborhood', {
    itemId: 4,
    maxItems: 500,
  });
  expect(nodes).toHaveLength(ports + 2);
});

it('does not pass off what it could not read as nothing', async () => {
  const { page } = session;
  await page.route('**/processaction.php', (route) => {
    const isLost = /updatetextnote=1|action=getitem&id=3/.test(route.request().postData() ?? '');
    return isLost ? route.fulfill({ status: 500, body: '{}' }) : route.continue();
  });
  for (const [tool, args] of [
    ['tvl_get_node', { itemId: 2 }],
    ['tvl_get_dates', { itemIds: [3] }],
  ] as const) {
    expect(await sendCommand(page, tool, args)).toMatchObject({ error: { code: 'ACTION_FAILED' } });
  }
  await page.unroute('**/processaction.php');
  session.errors.length = 0;
});

it('lists files and what they are attached to', async () => {
  const { page } = session;
  const record = await page.evaluate(async () => {
    const { attachments } = window.app!.knowledge;
    const file = { n: 'Log', d: 'Of the captain', dt: 'txt', mt: 'text/plain', id: btoa('Rain'), i: 2 };
    return (await attachments.import(file, 'Log')).record;
  });
  const log = { recordId: record, name: 'Log', type: 'txt', description: 'Of the captain' };
  const { attachments } = await askAgent<{ attachments: object[] }>(page, 'tvl_get_attachments', {
    itemId: 2,
  });
  expect(attachments).toMatchObject([log]);
  expect(await askAgent(page, 'tvl_get_attachments', { itemId: 2, isRelation: true })).toMatchObject({
    isRelation: true,
    attachments: [],
  });
  expect(await askAgent(page, 'tvl_get_attachments', { itemId: -1 })).toMatchObject({
    repository: [{ ...log, isTextNote: false, attachedTo: [{ id: 2, isRelation: false }] }],
  });
});

it('tells which data fields there are', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { views } = window.app!;
    const udf = [{ key: 'tons', type: 'number', label: 'Tons', decimals: 1 }];
    await views.storeDiagramProperties({ udf } as never, 'Fields');
    window.app!.core.changes.stored.announce();
  });
  const schema = await askAgent<Record<string, object[]>>(page, 'tvl_get_userdata_schema');
  expect(schema.fields).toContainEqual({
    key: 'tons',
    type: 'number',
    label: 'Tons',
    decimals: 1,
    source: 'database',
  });
  expect(schema.fields[0]).toEqual({
    key: 'start',
    type: 'date',
    label: 'Start',
    time: true,
    source: 'builtin',
  });
  expect(schema.types).toContainEqual(
    expect.objectContaining({ key: 'milestone', timeline: [{ start: 'due', shape: 'milestone' }] }),
  );
  expect(schema.categories).toEqual([{ categoryId: 2, name: 'Person', type: 'person' }]);
  expect(schema.sortFields).toEqual(['start', 'due', 'birth']);
});

it('shows the timeline as it is wanted', async () => {
  const { page } = session;
  const timeline = (args: object) => askAgent(page, 'tvl_timeline', args);
  const closed = { open: false, autoFields: true, field: null, endField: null };
  expect(await timeline({ action: 'range', from: 1700, to: 1600 })).toMatchObject(closed);
  const fit = await timeline({ action: 'show', height: 300 });
  expect(fit).toMatchObject({
    open: true,
    height: 300,
    from: expect.stringMatching(/^17\d\d-\d\d-\d\dT\d\d:\d\d$/),
  });
  const range = { action: 'range', from: '1831', to: '1836-11' };
  const chosen = { open: true, autoFields: false, field: 'birth', fields: ['birth'] };
  expect(await timeline({ ...range, field: 'birth' })).toMatchObject({
    ...chosen,
    from: '1831-01-01T00:00',
    to: '1836-11-01T00:00',
  });
  for (const [args, message] of [
    [{ from: '1831' }, 'Für "range" werden from und to gebraucht.'],
    [{ from: '1831', to: '1831-01' }, 'to muss nach from liegen.'],
    [{ from: '1831', to: '18' }, 'to ist kein gültiges Datum: 18'],
  ] as const) {
    const reply = await sendCommand(page, 'tvl_timeline', { action: 'range', ...args });
    expect(reply).toMatchObject({ error: { code: 'INVALID_ARGS', message } });
  }
  expect(await timeline({ action: 'fit' })).toMatchObject({ from: expect.stringMatching(/^1809-01/) });
  expect(await timeline({ action: 'toggle', field: null })).toMatchObject(closed);
});

it('tells what the user sees, also while it is still being loaded', async () => {
  const { page } = session;
  await askAgent(page, 'tvl_focus_node', { itemId: 2 });
  expect(await askAgent(page, 'tvl_get_ui_state')).toMatchObject({
    rootItemId: 2,
    displayMode: 0,
    is3D: false,
    whiteboardId: -1,
    panels: { sidebar: true, search: false },
    openDialogs: 0,
  });
  await page.evaluate(() => {
    window.app!.shell.galleries.open('id-search-items');
  });
  await openQuestion(page);
  expect(await askAgent(page, 'tvl_get_ui_state')).toMatchObject({
    panels: { search: true },
    openDialogs: 1,
  });
  await page.keyboard.press('Enter');
});
