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

interface KnownRelation {
  id: number;
  n: string;
  b: string;
  d: string;
  /** Name of its category as it is compared. */
  category: string;
  /** A row means it. */
  isUsed: boolean;
  /** What this import says of it. */
  record?: ImportedRelationRecord;
}

/** A relation as a row names it. */
interface ToldRelation {
  source: ImportedItemRecord;
  target: ImportedItemRecord;
  texts: RelationTexts;
  /** What it has where its row says nothing, if it is new. */
  defaults: RelationTexts;
  known?: KnownRelation | undefined;
}

const categoryKey = (name: string): string => name.trim().toLowerCase();

/** A table has texts without formatting, on one line. */
const saysSame = (stored: string, told: string): boolean =>
  stored === told || tidy(textOfLabel(stored)) === tidy(textOfLabel(told));

/** Where a row says nothing the relation may have what a new one gets; without a column it may have anything. */
const agrees = (stored: string, told: string | undefined, byDefault = ''): boolean =>
  told === undefined || saysSame(stored, told) || (!told && saysSame(stored, byDefault));

const isIn = ({ category }: KnownRelation, { texts, defaults }: ToldRelation): boolean =>
  agrees(category, texts.category?.toLowerCase(), defaults.category?.toLowerCase());

/** Whether a relation is all that a row says. */
const isAsTold = (relation: KnownRelation, told: ToldRelation): boolean =>
  isIn(relation, told) &&
  (['n', 'b', 'd'] as const).every((key) => agrees(relation[key], told.texts[key], told.defaults[key]));

const withoutEmpty = (texts: RelationTexts): RelationTexts =>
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
      this.#join(f, t).push({ id, n, b, d, category: names.get(tr) ?? '', isUsed: false });
    });
  }

  #join(from: number, to: number): KnownRelation[] {
    const ends = `${from}:${to}`;
    const relations = this.#between.get(ends) ?? [];
    if (relations.length === 0) this.#between.set(ends, relations);
    return relations;
  }

  add(relation: ToldRelation): void {
    this.#told.push(relation);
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
  #find(told: ToldRelation): KnownRelation | undefined {
    const { source, target, texts } = told;
    const between = this.#join(source.i, target.i);
    const alike = between.filter((one) => isIn(one, told) && areNamedAlike(one, texts));
    const tellsMore = Boolean(texts.n || texts.b || texts.d);
    const isRepeated = ({ n, d }: KnownRelation) =>
      !tellsMore || (saysSame(n, texts.n ?? n) && (!d || !texts.d || saysSame(d, texts.d)));
    return (
      between.find((one) => isAsTold(one, told)) ??
      alike.find(({ isUsed }) => !isUsed) ??
      alike.find(isRepeated)
    );
  }

  #write(told: ToldRelation): void {
    const { source, target, texts, defaults } = told;
    const known = told.known ?? this.#find(told);
    if (!known) {
      const { category, ...given } = { ...defaults, ...withoutEmpty(texts) };
      const record = { r: this.#next(), tr: this.#category(category), f: source.i, t: target.i, ...given };
      const { n = '', b = '', d = '' } = given;
      const key = categoryKey(category ?? '');
      this.#join(source.i, target.i).push({ id: record.r, n, b, d, category: key, isUsed: true, record });
      this.#records.r.push(record);
      return;
    }
    known.isUsed = true;
    const { category: _, v, d, ...names } = withoutEmpty(texts);
    const changes: Partial<ImportedRelationRecord> = v === undefined ? {} : { v };
    for (const key of ['n', 'b'] as const) {
      const name = names[key];
      if (name && !saysSame(known[key], name)) changes[key] = known[key] = name;
    }
    if (d && this.#texts.isReplaced(`relation ${known.id}`, known.d, d)) changes.d = known.d = d;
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
