import { canHaveAccents, withAnyAccents, withoutAccents } from '../store/accents';
import { searchKey } from '../store/plainText';
import type { Store } from '../store/store';

const mostWords = 100;

export const itemNames = 'item INDEXED BY item_key WHERE 1';
export const categoryNames = ['category WHERE kind=0', 'category WHERE kind=1'] as const;
type Names = typeof itemNames | (typeof categoryNames)[number];

/**
 * Names in which every word occurs; those that equal the text, begin with it or contain it come first, then the
 * shorter ones.
 */
function findLiterally(
  store: Store,
  names: Names,
  words: readonly string[],
  limit: number,
): { id: number; key: string }[] {
  const text = words.join(' ');
  const order = words.length
    ? 'CASE instr(key, ?) WHEN 0 THEN 3 WHEN 1 THEN CASE WHEN key=? THEN 0 ELSE 1 END ELSE 2 END, length(key), key, id'
    : 'key, id';
  return store.all(
    `SELECT id, key FROM ${names} ${words.map(() => 'AND instr(key, ?)>0').join(' ')} ORDER BY ${order} LIMIT ?`,
    ...words,
    ...(words.length ? [text, text] : []),
    limit,
  );
}

/** What was read after so many changes of a knowledge base, and holds until the next one. */
interface Lines {
  changes: number;
  text: string;
}
const linesOfStores = new WeakMap<Store, Map<Names, Lines>>();

/** All names that may have accents, one a line. */
function readLines(store: Store, names: Names): string {
  const changes = store.countChanges();
  const kept = linesOfStores.get(store) ?? new Map<Names, Lines>();
  const lines = kept.get(names);
  if (lines?.changes === changes) return lines.text;
  const sql = `SELECT group_concat(key, char(10)) FROM ${names} AND octet_length(key)>length(key)`;
  const text = store.value<string | null>(sql) ?? '';
  linesOfStores.set(store, kept.set(names, { changes, text }));
  return text;
}

/** SQLite knows no accents, and asking for each name here would take long: one pattern runs through all of them. */
function findAccented(store: Store, names: Names, words: readonly string[]): string[] {
  const lines = readLines(store, names);
  const [longest, ...others] = words.toSorted((one, other) => other.length - one.length);
  const pattern = withAnyAccents(longest!, 'g');
  const patterns = others.map((word) => withAnyAccents(word));
  const found: string[] = [];
  for (let hit = pattern.exec(lines); hit; hit = pattern.exec(lines)) {
    const end = lines.indexOf('\n', hit.index);
    const line = lines.slice(lines.lastIndexOf('\n', hit.index) + 1, end < 0 ? undefined : end);
    if (patterns.every((other) => other.test(line))) found.push(line);
    if (end < 0) break;
    pattern.lastIndex = end;
  }
  return found;
}

/** The best of some names; where two are equally good, the one with the letters that were typed. */
function pickBest(keys: readonly string[], typed: string, text: string, limit: number): string[] {
  const pattern = withAnyAccents(text);
  const whole = new RegExp(`^${pattern.source}$`);
  const weights = new Float64Array(
    keys.map((key) => {
      const place = key.search(pattern);
      const rank = place < 0 ? 3 : place ? 2 : whole.test(key) ? 0 : 1;
      return (rank * 2 + (key.includes(typed) ? 0 : 1)) * 2 ** 32 + key.length;
    }),
  );
  // Sorting thousands of names to show fifty would take longest.
  const worst = weights.toSorted()[limit - 1] ?? Number.POSITIVE_INFINITY;
  return [...keys.keys()]
    .filter((index) => weights[index]! <= worst)
    .sort((one, other) => weights[one]! - weights[other]!)
    .slice(0, limit)
    .map((index) => keys[index]!);
}

/** Ids of the names that hold every word of a text, whatever accents these have; all for "". */
export function findNames(store: Store, names: Names, text: string, limit: number): number[] {
  // Whoever pastes a whole text is answered by its beginning.
  const words = searchKey(text).split(/\s+/).filter(Boolean).slice(0, mostWords);
  const enough = Math.max(limit, 50);
  const literal = findLiterally(store, names, words, enough);
  const plainWords = words.map(withoutAccents).filter(Boolean);
  // Where so many are written as typed, nobody would reach the others.
  if (literal.length === enough || !plainWords.some(canHaveAccents)) {
    return literal.slice(0, limit).map(({ id }) => id);
  }
  const [typed, plain] = [words.join(' '), plainWords.join(' ')];
  const unaccented = typed === plain ? [] : findLiterally(store, names, plainWords, enough);
  const keys = new Set([...literal, ...unaccented].map(({ key }) => key));
  const accented = findAccented(store, names, plainWords).filter((key) => !keys.has(key));
  return store.column(
    `WITH best(place, wanted) AS (SELECT key, value FROM json_each(?))
     SELECT id FROM best CROSS JOIN ${names} AND key=wanted ORDER BY place, id LIMIT ?`,
    JSON.stringify(pickBest([...keys, ...accented], typed, plain, limit)),
    limit,
  );
}
