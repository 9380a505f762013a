import type { Ends } from './places';

interface Entry {
  /** Which relation. */
  index: number;
  pos: number;
  leads: boolean;
}

/**
 * Puts relations, given by id, into an order in which making them one after the other gives every item its list as
 * it is now. Lists can contradict each other; then those to which an item leads keep their order at least.
 */
export function inListOrder<Relation extends Ends>(relations: Relation[]): Relation[] {
  if (isInOrder(relations)) return relations;
  const lists = new Map<number, Entry[]>();
  const add = (item: number, entry: Entry) => {
    const list = lists.get(item);
    if (list) list.push(entry);
    else lists.set(item, [entry]);
  };
  for (const [index, { f, fpos, t, tpos }] of relations.entries()) {
    add(f, { index, pos: fpos, leads: true });
    add(t, { index, pos: tpos, leads: false });
  }
  /** For each relation those that come next in a list, and how many still have to come before it. */
  const next = relations.map((): number[] => []);
  const waiting = relations.map(() => 0);
  /** The next one that leads away from the same item: these make no circles. */
  const nextLeading = new Map<number, number>();
  const first: number[] = [];
  for (const list of lists.values()) {
    list.sort((a, b) => a.pos - b.pos);
    for (const [place, { index }] of list.entries()) {
      const follower = list[place + 1]?.index;
      if (follower === undefined) continue;
      next[index]!.push(follower);
      waiting[follower]!++;
    }
    const leading = list.filter(({ leads }) => leads);
    if (leading[0]) first.push(leading[0].index);
    for (const [place, { index }] of leading.entries()) {
      const follower = leading[place + 1];
      if (follower) nextLeading.set(index, follower.index);
    }
  }

  const ordered: Relation[] = [];
  const taken = relations.map(() => false);
  const take = (start: number) => {
    const ready = [start];
    for (let index = ready.pop(); index !== undefined; index = ready.pop()) {
      if (taken[index]) continue;
      taken[index] = true;
      ordered.push(relations[index]!);
      for (const follower of next[index]!) if (--waiting[follower]! === 0) ready.push(follower);
    }
  };
  for (const index of relations.keys()) if (waiting[index] === 0) take(index);
  // What is left waits for itself in a circle.
  for (const start of first) {
    for (let index: number | undefined = start; index !== undefined; index = nextLeading.get(index))
      take(index);
  }
  return ordered;
}

function isInOrder(relations: readonly Ends[]): boolean {
  const last = new Map<number, number>();
  return relations.every(({ f, fpos, t, tpos }) => {
    const follows = fpos > (last.get(f) ?? -Infinity) && tpos > (last.get(t) ?? -Infinity);
    last.set(f, fpos);
    last.set(t, tpos);
    return follows;
  });
}
