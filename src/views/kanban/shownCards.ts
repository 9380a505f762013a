import type { LaidOutReply } from '../../diagram';

/**
 * Which items can be reached from the root without passing one with the tag. By place in the reply; an item with the
 * tag is reached, but leads no further.
 */
export function getReachableItems(
  reply: Pick<LaidOutReply, 'i' | 'r'>,
  root: number,
  tag: number,
): boolean[] {
  const places = new Map(reply.i.map(({ i }, place) => [i, place]));
  const neighbours = reply.i.map((): number[] => []);
  for (const { f, t } of reply.r) {
    const [from, to] = [places.get(f), places.get(t)];
    if (from === undefined || to === undefined) continue;
    neighbours[from].push(to);
    neighbours[to].push(from);
  }
  const reached = reply.i.map(() => false);
  const queue = [root];
  reached[root] = true;
  for (const place of queue) {
    if (place !== root && itemHasTag(reply.i[place], tag)) continue;
    for (const next of neighbours[place]) {
      if (reached[next]) continue;
      reached[next] = true;
      queue.push(next);
    }
  }
  return reached;
}

export const itemHasTag = ({ tg }: { tg?: readonly number[] }, tag: number): boolean =>
  tag >= 0 && (tg?.includes(tag) ?? false);
