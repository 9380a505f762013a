/** A value that holds others under names. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Sets the key, or removes it when there is no value. */
export function setOrDeleteField<T extends object, K extends keyof T>(
  record: T,
  key: K,
  value: T[K] | null | undefined,
): void {
  if (value === null || value === undefined) delete record[key];
  else record[key] = value;
}

/** Each value once, in order of first occurrence; 7 and "7" count as one. */
export function uniqueValues<T>(list: readonly T[]): T[] {
  const seen = new Set<string>();
  return list.filter((value) => !seen.has(String(value)) && seen.add(String(value)));
}

const atOnce = 20;

/** Asks for something about every value of a list, some at a time: one after the other would take long. */
export async function askForEach<T, Answer>(
  list: readonly T[],
  ask: (value: T) => Promise<Answer>,
): Promise<Answer[]> {
  const answers: Answer[] = [];
  while (answers.length < list.length) {
    const next = list.slice(answers.length, answers.length + atOnce);
    answers.push(...(await Promise.all(next.map(ask))));
  }
  return answers;
}

export function utf8Length(text: string): number {
  if (/\p{Surrogate}/u.test(text)) throw new URIError('The text holds half a character.');
  return new TextEncoder().encode(text).length;
}

/** A random identifier; not a secret. */
export const newGuid = (): string =>
  '00000000-0000-0000-0000-000000000000'.replace(/0/g, () => Math.floor(Math.random() * 16).toString(16));

/** The page's elements that the selectors match, without those selectors that are left out. */
export function selectAllExcept(selectors: string, leftOut = ''): Element[] {
  const split = (list: string) => list.split(',').map((part) => part.trim());
  const unwanted = new Set(split(leftOut));
  const wanted = split(selectors).filter((selector) => selector && !unwanted.has(selector));
  // Browsers find one class in a large page much faster than any of several.
  return [...new Set(wanted.flatMap((selector) => [...document.querySelectorAll(selector)]))];
}
