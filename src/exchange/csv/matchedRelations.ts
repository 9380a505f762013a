import type { AllDataReply } from '../../../protocol';
import { inPieces } from '../../core';
import { textOfLabel, tidy } from '../text/plainText';
import type { StoredTexts } from '../text/storedTexts';
import { areNamedAlike } from '../transfer/knownRelations';
import {
  type ImportedItemRecord,
  type ImportedRelationRecord,
  type ImportRecords,
  temporaryIds,
} from '../transfer/records';

/** What a row says of a relation: "" where its cell is empty, undefined where the table has no such column. */
export interface RelationTexts {
  n?: string | undefined;
  b?: string | undefined;
  d?: string | undefined;
  /** Name of its category. */
  category?: string | undefined;
  /** Visible up to this level. */
  v?: number;
}

/** Texts as they are compared: a table has them without formatting, on one line. */
type ComparedTexts = Record<'n' | 'b' | 'd' | 'category', string>;

interface KnownRelation {
  id: number;
  texts: ComparedTexts;
  /** Its description as it is stored. */
  d: string;
  /** A row means it. */
  isUsed: boolean;
  /** What this import says of it. */
  record?: ImportedRelationRecord;
}

/** A relation as a row names it. */
interface NamedRelation {
  source: ImportedItemRecord;
  target: ImportedItemRecord;
  texts: RelationTexts;
  /** What it has where its row says nothing, if it is new. */
  defaults: RelationTexts;
}

interface ToldRelation extends NamedRelation {
  /** The same texts as they are compared. */
  told: Partial<ComparedTexts>;
  byDefault: Partial<ComparedTexts>;
  known?: KnownRelation | undefined;
}

/** Categories are the same whose names differ in nothing but letter case. */
export const categoryKey = (name: string): string => name.trim().toLowerCase();

const plain = (text: string): string => tidy(textOfLabel(text));

const toCompare = ({ n, b, d, category }: RelationTexts): Partial<ComparedTexts> => ({
  ...(n !== undefined && { n: plain(n) }),
  ...(b !== undefined && { b: plain(b) }),
  ...(d !== undefined && { d: plain(d) }),
  ...(category !== undefined && { category: plain(categoryKey(category)) }),
});

/** Where a row says nothing the relation may have what a new one gets; without a column it may have anything. */
const agrees = (
  key: keyof ComparedTexts,
  { texts }: KnownRelation,
  { told, byDefault }: ToldRelation,
): boolean =>
  told[key] === undefined || texts[key] === told[key] || (!told[key] && texts[key] === byDefault[key]);

/** Whether a relation is all that a row says. */
const isAsTold = (relation: KnownRelation, row: ToldRelation): boolean =>
  (['category', 'n', 'b', 'd'] as const).every((key) => agrees(key, relation, row));

export const withoutEmpty = (texts: RelationTexts): RelationTexts =>
  Object.fromEntries(Object.entries(texts).filter(([, text]) => text !== '' && text !== undefined));

/** Finds the relations that the rows of a table mean; the others are new. */
export class MatchedRelations {
  readonly #records: ImportRecords;
  readonly #texts: StoredTexts;
  readonly #between = new Map<string, KnownRelation[]>();
  readonly #categories = new Map<string, number>();
  readonly #told: ToldRelation[] = [];
  readonly #nextCategory = temporaryIds();
  readonly #next = temporaryIds();

  constructor(records: ImportRecords, texts: StoredTexts) {
    this.#records = records;
    this.#texts = texts;
  }

  async readStored({ rt, r }: AllDataReply): Promise<void> {
    const names = new Map(rt.map(({ tr, tn }) => [tr, categoryKey(tn)]));
    for (const [id, key] of names) if (!this.#categories.has(key)) this.#categories.set(key, id);
    await inPieces(r, ({ r: id, tr, f, t, n = '', b = '', d = '' }) => {
      const texts = { n: plain(n), b: plain(b), d: plain(d), category: plain(names.get(tr) ?? '') };
      this.#join(f, t).push({ id, texts, d, isUsed: false });
    });
  }

  #join(from: number, to: number): KnownRelation[] {
    const ends = `${from}:${to}`;
    const relations = this.#between.get(ends) ?? [];
    if (relations.length === 0) this.#between.set(ends, relations);
    return relations;
  }

  add(relation: NamedRelation): void {
    const { texts, defaults } = relation;
    this.#told.push({ ...relation, told: toCompare(texts), byDefault: toCompare(defaults) });
  }

  /** Writes the records, once all rows are read: who says what is stored means that, whichever row comes first. */
  async write(): Promise<void> {
    await inPieces(this.#told, (told) => {
      const between = this.#join(told.source.i, told.target.i);
      told.known = between.find((one) => !one.isUsed && isAsTold(one, told));
      if (told.known) told.known.isUsed = true;
    });
    await inPieces(this.#told, (told) => this.#write(told));
  }

  /** The relation that a row changes or names again. */
  #find(row: ToldRelation): KnownRelation | undefined {
    const { source, target, texts, told } = row;
    const between = this.#join(source.i, target.i);
    const isAlike = (one: KnownRelation) => agrees('category', one, row) && areNamedAlike(one.texts, told);
    const tellsMore = Boolean(texts.n || texts.b || texts.d);
    const isRepeated = ({ d, texts: own }: KnownRelation) =>
      !tellsMore || (own.n === (told.n ?? own.n) && (!d || !texts.d || own.d === told.d));
    return (
      between.find((one) => isAsTold(one, row)) ??
      between.find((one) => !one.isUsed && isAlike(one)) ??
      between.find((one) => isRepeated(one) && isAlike(one))
    );
  }

  #write(row: ToldRelation): void {
    const { source, target, texts, defaults, told } = row;
    const known = row.known ?? this.#find(row);
    if (!known) {
      const { category, ...given } = { ...defaults, ...withoutEmpty(texts) };
      const record = { r: this.#next(), tr: this.#category(category), f: source.i, t: target.i, ...given };
      const own = { n: '', b: '', d: '', category: '', ...toCompare({ ...given, category }) };
      const { d = '' } = given;
      this.#join(source.i, target.i).push({ id: record.r, texts: own, d, isUsed: true, record });
      this.#records.r.push(record);
      return;
    }
    known.isUsed = true;
    const { category: _, v, d, ...names } = withoutEmpty(texts);
    const changes: Partial<ImportedRelationRecord> = v === undefined ? {} : { v };
    for (const key of ['n', 'b'] as const) {
      const name = names[key];
      if (name && known.texts[key] !== told[key]) changes[key] = name;
    }
    if (d && this.#texts.isReplaced(`relation ${known.id}`, known.d, d)) changes.d = known.d = d;
    Object.assign(known.texts, toCompare(changes));
    if (Object.keys(changes).length === 0) return;
    if (!known.record) {
      known.record = { r: known.id };
      this.#records.r.push(known.record);
    }
    Object.assign(known.record, changes);
  }

  #category(name = ''): number {
    const key = categoryKey(name);
    if (!key) return -1;
    let id = this.#categories.get(key);
    if (id === undefined) {
      id = this.#nextCategory();
      this.#categories.set(key, id);
      this.#records.rt.push({ tr: id, tn: name.trim() });
    }
    return id;
  }
}
