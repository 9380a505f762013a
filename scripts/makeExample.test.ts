import { expect, test } from 'vitest';
import { startHost } from '../host/server';
import type { AllDataReply, MapResponse } from '../protocol';
import type { StoredBookmark } from '../src/core/session/bookmarks';
import { exampleData } from '../tests/exampleData';
import { exampleNames } from './makeExample';

/** Opens an example on a host of its own, as the page does. */
async function open(name: string) {
  const host = await startHost({ data: await exampleData(name), page: '', port: 0 });
  const ask = async (address: string, fields: Record<string, string>) =>
    (await fetch(host.address + address, { method: 'POST', body: new URLSearchParams(fields) })).json();
  const { c, n } = await ask('connect', {});
  const send = (fields: Record<string, string>) => ask(`c/${c}/processaction.php`, fields);
  const map = (fields: Record<string, string>): Promise<MapResponse> =>
    send({ action: 'map', maxlevel: '2', crosslinks: '1', ...fields });
  return { n, send, map, close: () => host.close() };
}

test.for(exampleNames)('%s names nothing that is missing', async (name) => {
  const { n, send, map, close } = await open(name);
  try {
    expect(n).toBe(name);
    const { i: items }: AllDataReply = await send({ action: 'getalldata', jsonfilter: '{}' });
    expect(items.length).toBeGreaterThanOrEqual(80);
    expect(items.length).toBeLessThanOrEqual(200);
    const { bm } = await map({ bookmarks: '1' });
    const { bookmarks } = JSON.parse(bm || '{"bookmarks": []}');
    for (const { wtr, sdrao } of bookmarks) expect([wtr, sdrao]).toEqual([1, 0]);
    const roots = bookmarks.flatMap((view: StoredBookmark) => [view.i, view.wb ?? -1].flat());
    expect([-1, ...items.map(({ i }) => i)]).toEqual(expect.arrayContaining(roots));
  } finally {
    await close();
  }
});

test('the example opens as a root with its branches, pictures and notes', async () => {
  const { map, close } = await open('example1_en');
  try {
    const start = await map({ updatetextnote: '1' });
    const branches = start.i.filter((item) => item.l === 1).map((item) => item.n);
    expect(branches).toEqual([
      'The Sun',
      'Rocky Planets',
      'Giant Planets',
      'Moons',
      'Small Worlds',
      'Spacecraft',
      'Discoverers',
      'Open Questions',
    ]);
    const saturn = start.i.find((item) => item.n === 'Saturn')!;
    expect(saturn.k).toMatch(/^iVBOR/);
    expect(start.a).toMatchObject({
      h: expect.stringContaining(`<a href="itemid://${saturn.i}">Saturn</a>`),
    });
    // Relations across the branches stay out of the first view and show around their own ends.
    expect(start.r).toHaveLength(start.i.length - 1);
    const around = await map({ id: String(saturn.i), maxlevel: '1' });
    expect(around.r.map((relation) => relation.s)).toContain('was visited by');
  } finally {
    await close();
  }
});

test('applications around the page get an empty knowledge base for new ones', async () => {
  const { n, map, close } = await open('empty');
  try {
    expect([n, (await map({})).i]).toEqual(['empty', []]);
  } finally {
    await close();
  }
});
