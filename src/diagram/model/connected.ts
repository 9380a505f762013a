interface Relation {
  r: number;
  f: number;
  t: number;
}

/** What hangs together with an item, itself included, when some of the relations are left out. */
export function connectedWith(
  start: number,
  relations: readonly Relation[],
  without: readonly number[] = [],
): Set<number> {
  const neighbours = new Map<number, number[]>();
  const leftOut = new Set(without);
  const join = (one: number, other: number) => {
    const list = neighbours.get(one);
    if (list) list.push(other);
    else neighbours.set(one, [other]);
  };
  for (const { r, f, t } of relations) {
    if (leftOut.has(r)) continue;
    join(f, t);
    join(t, f);
  }
  const reached = new Set([start]);
  for (const id of reached) for (const next of neighbours.get(id) ?? []) reached.add(next);
  return reached;
}
