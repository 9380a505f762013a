import type { LearnItem, LearnItems, LearnRelationRecord } from '../items';
import { readingKey } from '../texts/answerTexts';
import { readLabel } from '../texts/markup';

/** A relation as it is read: "reader label other". */
export interface Reading {
  readonly record: LearnRelationRecord;
  readonly ends: readonly [reader: LearnItem, other: LearnItem];
  /** "" for none. */
  readonly label: string;
  readonly key: string;
}

function file<Key>(index: Map<Key, Reading[]>, key: Key, reading: Reading): void {
  const readings = index.get(key);
  if (readings) readings.push(reading);
  else index.set(key, [reading]);
}

/** A number that counts steps, on the arrows of a way, say, is no name to learn; a year is one. */
const onlyCounts = (key: string): boolean => /^\d{1,2}$/.test(key);

/** How the items are related. */
export class Relations {
  /** Each relation in the direction of its name; those that say the same once. */
  readonly readings: Reading[] = [];
  /** The different names that can be learned, by what they read like. */
  readonly labels = new Map<string, string>();
  readonly #ofItem = new Map<LearnItem, Reading[]>();
  readonly #ofLabel = new Map<string, Reading[]>();
  readonly #keys = new Map<string, string>();

  /** Reads the relations one by one, so that others can work in between. */
  *read(records: readonly LearnRelationRecord[], items: LearnItems): Generator<void> {
    const said = new Set<string>();
    for (const record of records) {
      yield;
      const [reader, other] = [items.get(record.f), items.get(record.t)];
      if (!reader || !other || reader === other) continue;
      const reading = this.#add(record, [reader, other], record.l);
      // Read backwards it says something, too, which may be true of others.
      if (record.s) this.#add(record, [other, reader], record.s);
      const sentence = `${reader.id} ${other.id} ${reading.key}`;
      if (!said.has(sentence)) this.readings.push(reading);
      said.add(sentence);
    }
  }

  #add(record: LearnRelationRecord, ends: Reading['ends'], name: string): Reading {
    const label = name ? readLabel(name).text : '';
    const key = this.#keys.get(label) ?? readingKey(label);
    this.#keys.set(label, key);
    const reading = { record, ends, label, key };
    if (key && !this.labels.has(key) && !onlyCounts(key)) this.labels.set(key, label);
    for (const end of ends) file(this.#ofItem, end, reading);
    file(this.#ofLabel, key, reading);
    return reading;
  }

  /** All readings that name an item. */
  of(item: LearnItem): readonly Reading[] {
    return this.#ofItem.get(item) ?? [];
  }

  /** All readings with a name. */
  withLabel(key: string): readonly Reading[] {
    return this.#ofLabel.get(key) ?? [];
  }

  neighboursOf(item: LearnItem): LearnItem[] {
    return this.of(item).map(({ ends: [reader, other] }) => (reader === item ? other : reader));
  }

  /**
   * What stands further along a chain of relations of one name, in their direction or, with 1, against it: when A led to
   * B and B to C, A led to C. In a ring, where everything would follow from everything, only the next one does.
   */
  alongChain(item: LearnItem, key: string, direction: number): LearnItem[] {
    if (!key) return [];
    const before = this.#follow(item, key, 1 - direction);
    return [...this.#follow(item, key, direction)].filter((each) => !before.has(each));
  }

  #follow(start: LearnItem, key: string, direction: number): Set<LearnItem> {
    const reached = new Set<LearnItem>();
    const left = [start];
    while (left.length) {
      const item = left.pop()!;
      for (const reading of this.of(item)) {
        const next = reading.ends[1 - direction]!;
        if (reading.key !== key || next === item || reached.has(next)) continue;
        reached.add(next);
        left.push(next);
      }
    }
    return reached;
  }

  /** All names that are said of two items. */
  keysBetween([reader, other]: Reading['ends']): string[] {
    const [one, two] = [this.of(reader), this.of(other)];
    const isShorter = one.length < two.length;
    const between = (isShorter ? one : two).filter(({ ends }) => ends.includes(isShorter ? other : reader));
    return between.map(({ key }) => key).filter((key) => this.labels.has(key));
  }
}
