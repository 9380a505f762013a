/** Numbers come first, then dates, then all other names. */
interface OrderKey {
  rank: number;
  value: number;
  name: string;
}

const number = /^[+-]?(\d+(?:\.\d*)?|\.\d+)(e[+-]?\d+)?$/i;
/** Day, month and year, or year, month and day: nothing else is a date ("Chapter 1" is a name). */
const date = /^(\d{1,4})([./-])(\d{1,2})\2(\d{1,4})(?:[ T,]+(\d{1,2}):(\d{2})(?::(\d{2}))?)?$/;

function readDate(name: string): number | undefined {
  const parts = date.exec(name);
  if (!parts) return undefined;
  const [first, month, last] = [parts[1], parts[3], parts[4]].map(Number) as [number, number, number];
  const [year, day] = parts[1]!.length === 4 ? [first, last] : [last, first];
  const [hour, minute, second] = [parts[5], parts[6], parts[7]].map((part) => Number(part ?? 0));
  const time = new Date(Date.UTC(2000, month - 1, day, hour, minute, second));
  time.setUTCFullYear(year);
  return time.getUTCMonth() === month - 1 && time.getUTCDate() === day ? time.getTime() : undefined;
}

function keyOf(text: string): OrderKey {
  const name = text.trim();
  if (number.test(name)) return { rank: 0, value: Number(name), name };
  const time = readDate(name);
  return time === undefined ? { rank: 2, value: 0, name } : { rank: 1, value: time, name };
}

/** The elements in the order that one expects of their names; equal ones keep theirs. */
export function inNaturalOrder<T>(elements: readonly T[], nameOf: (element: T) => string): T[] {
  const { compare } = new Intl.Collator(undefined, { numeric: true });
  return elements
    .map((element) => ({ element, key: keyOf(nameOf(element)) }))
    .sort(
      ({ key: a }, { key: b }) =>
        a.rank - b.rank || a.value - b.value || (a.rank === 2 ? compare(a.name, b.name) : 0),
    )
    .map(({ element }) => element);
}
