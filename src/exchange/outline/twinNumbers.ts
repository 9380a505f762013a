interface Numbered<Entry> {
  name: string;
  category: string;
  parent: Entry | undefined;
}

/**
 * Names such as "Paris #1" and "Paris #2" tell several items of one name apart. Gives the names without their
 * numbers. "Issue #12" stays whole, and so do the steps of one list: the numbers must run from 1 on, and after a
 * blank each must stand under another parent.
 */
export function cutNumbersOfTwins<Entry extends Numbered<Entry>>(
  entries: readonly Entry[],
): Map<Entry, string> {
  const groups = new Map<string, { entry: Entry; name: string; number: number }[]>();
  for (const entry of entries) {
    const [, name, blank, number] = /^(.*?\S)(\s*)#\s*(\d+)$/.exec(entry.name) ?? [];
    if (!name) continue;
    const key = JSON.stringify([entry.category.toLowerCase(), name.toLowerCase(), Boolean(blank)]);
    const group = groups.get(key) ?? [];
    groups.set(key, group);
    group.push({ entry, name, number: Number(number) });
  }
  const cut = new Map<Entry, string>();
  for (const [key, group] of groups) {
    const numbers = new Set(group.map(({ number }) => number));
    const runs = numbers.size > 1 && [...numbers].every((number) => number >= 1 && number <= numbers.size);
    const afterBlank = JSON.parse(key)[2] as boolean;
    const parents = new Map(group.map(({ entry, number }) => [entry.parent, number]));
    const apart = group.every(({ entry, number }) => parents.get(entry.parent) === number);
    if (!runs || (afterBlank && !apart)) continue;
    for (const { entry, name } of group) cut.set(entry, name);
  }
  return cut;
}
