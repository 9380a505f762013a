/** What is about to change among the relations. */
export interface Change {
  /** Relations that go. */
  relations?: readonly number[];
  /** Items that go. */
  items?: readonly number[];
  /** Two items that will be joined, and the level down to which that is shown; left out, on all. */
  link?: readonly [from: number, to: number, shownTo?: number];
  /** Of the items that hang together without the board, the first of these represents them, else the oldest one. */
  preferred?: readonly number[];
}

interface Graph {
  /** The board's item first. */
  i: readonly { i: number }[];
  /** Id, ends, and the level down to which it is shown. */
  r: readonly { r: number; f: number; t: number; v: number }[];
}

/** One item for each part of the diagram that would no longer be connected with the board. */
export function findDetached(
  { i: items, r: relations }: Graph,
  { relations: excluded = [], items: leaving = [], link, preferred = [] }: Change,
): number[] {
  const neighbours = new Map<number, { id: number; shownTo: number }[]>(items.map(({ i }) => [i, []]));
  const join = (one: number, other: number, shownTo: number) => {
    neighbours.get(one)?.push({ id: other, shownTo });
    neighbours.get(other)?.push({ id: one, shownTo });
  };
  const unseen = new Set(excluded);
  for (const { r, f, t, v } of relations) if (!unseen.has(r)) join(f, t, v);
  if (link) join(link[0], link[1], link[2] ?? Number.POSITIVE_INFINITY);

  const reached = new Set(leaving);
  /** Goes on from an item as a board does: level by level, and over no relation that is hidden there. */
  const reach = (start: number, startLevel: number) => {
    const found = [{ id: start, level: startLevel }];
    reached.add(start);
    for (const { id, level } of found) {
      for (const next of neighbours.get(id) ?? []) {
        if (reached.has(next.id) || next.shownTo <= level) continue;
        reached.add(next.id);
        found.push({ id: next.id, level: level + 1 });
      }
    }
  };
  const [whiteboard, ...cards] = items.map(({ i }) => i);
  if (whiteboard !== undefined) reach(whiteboard, 0);
  const detached: number[] = [];
  for (const id of [...preferred, ...cards.sort((one, other) => one - other)]) {
    if (reached.has(id) || !neighbours.has(id)) continue;
    detached.push(id);
    reach(id, 1);
  }
  return detached;
}
