/*
 * Creates a database on the host, imports a tree of the wanted size and raises the limits of its
 * diagram to that size. The benches of loading, moving and the 3D view open the id that it
 * returns.
 */
import type { Host } from '../../host/server';
import { Client } from '../../host/testing/client';

/** A tree in which early items have many children, like one that grew over years. */
export async function makeKnowledgeBase(host: Host, count: number): Promise<number> {
  const first = await Client.connect(host.address);
  const { i: id } = await first.send('newdatabase', { databasename: `${count} items` });
  const client = await Client.connect(host.address, id);
  // A fixed seed gives the same tree for the same count, so runs can be compared. The products
  // stay below 2^53 and are therefore exact.
  let seed = 7;
  const parents = Array.from({ length: count }, (_, index) => {
    seed = (seed * 48_271) % 2_147_483_647;
    // The power pulls parents towards the start: at index 100 a fraction of 0.5 gives 30, not 50.
    // The fraction is below 1, so a parent comes before its child and no circle can arise.
    return Math.floor(index * (seed / 2_147_483_647) ** 1.7);
  });
  const jsondata = JSON.stringify({
    i: parents.map((_, i) => ({ i, n: `Item number ${i}` })),
    r: parents.slice(1).map((f, r) => ({ r, f, t: r + 1, n: '' })),
  });
  await client.send('importdata', { jsondata });
  const { p } = await client.send('map', {});
  const limits = { mi: count, c1: count, c2: count, c3: count, c4: count };
  // Settings that the map already has are kept, and only the five limits are replaced.
  const value = JSON.stringify({ ...JSON.parse(p || '{}'), ...limits });
  const fields = { undotext: '', undoproperties: '', database: String(id) };
  await client.send('setdiagramproperty', { name: 'dp', value, ...fields });
  return id;
}
