/*
 * Turns table rows into item and relation records, matching them against what is already stored.
 * Reading first indexes the stored data, then gives the header's columns their meaning, then
 * collects the numbered names, and only then walks the rows; each step relies on what the earlier
 * ones left in the maps. The maps hold an item or relation together with its record, and the same
 * object sits in the public records, so later cells and rows change it in place.
 */
import type { AllDataReply } from '../../../protocol';
import { escapeHtml, isRichLabel } from '../../core';
import { noteFields } from '../transfer/noteFields';
import { parseHtml, textOfLabel, tidy } from '../transfer/plainText';
import { inPieces } from '../transfer/progress';
import {
  type ImportedItemRecord,
  type ImportedRelationRecord,
  type ImportRecords,
  noRecords,
  temporaryIds,
} from '../transfer/records';
import { fromHeader, type ItemField, itemFields, type RelationField, relationFields } from './columns';
import { NameNumbers, splitNumber } from './duplicateNames';

export interface RowOptions {
  /** The first row names the category of each column, or marks it as a column of fields. */
  withHeader?: boolean;
  /** Names are matched as they stand: letter case, blanks and markup count. */
  exactNames?: boolean;
  /** A relation without a category takes the name of its target's. */
  relationCategoriesFromItems?: boolean;
}

/**
 * The alternate is a second category in which an item is looked up when the column's own category
 * does not hold it.
 */
type Column =
  | { kind: 'item'; category: number; alternate: number | undefined }
  | { kind: 'itemField'; field: ItemField }
  | { kind: 'relationField'; field: RelationField };

interface KnownItem {
  id: number;
  name: string;
  /** What this import says of it. */
  record?: ImportedItemRecord;
}

/**
 * For stored relations b starts empty, as only their n is read; an empty name agrees with any
 * wanted one.
 */
interface KnownRelation {
  id: number;
  n: string;
  b: string;
  /** A row of this table has named it. */
  isUsed: boolean;
  record?: ImportedRelationRecord;
}

type RelationTexts = Partial<Record<RelationField, string>>;

/**
 * Takes the place of an id where a category name is blank, and goes into records and lookup keys
 * like one.
 */
const noCategory = -1;

const categoryKey = (name: string): string => name.trim().toLowerCase();

/** How names are compared: one line of text in small letters. */
export const nameKey = (name: string): string => tidy(textOfLabel(name.trim())).toLowerCase();

/** Cells that hold no markup become notes with their lines. */
function toNote(cell: string): string {
  // An invented tag, such as a person's name in angle brackets, parses as an unknown element and
  // still counts as text. A single known tag makes the whole cell pass through as HTML.
  const isText = [...parseHtml(cell).querySelectorAll('*')].every(
    (element) => element instanceof HTMLUnknownElement,
  );
  return isText ? escapeHtml(cell).replaceAll('\n', '<br>') : cell;
}

/**
 * Turns the rows of a table into the records of an import. The first item of a row is joined to all others; what
 * is there already is found by its name and category, and updated.
 */
export class RowRecords {
  readonly records: ImportRecords = noRecords();
  readonly #options: RowOptions;
  readonly #itemCategories = new Map<string, number>();
  readonly #relationCategories = new Map<string, number>();
  readonly #categoryNames = new Map<number, string>();
  readonly #items = new Map<string, KnownItem>();
  readonly #relations = new Map<string, KnownRelation[]>();
  readonly #numbers = new Map<number, NameNumbers>();
  readonly #nextItemCategory = temporaryIds();
  readonly #nextRelationCategory = temporaryIds();
  readonly #nextItem = temporaryIds();
  readonly #nextRelation = temporaryIds();
  #columns: Column[] = [];

  constructor(options: RowOptions) {
    this.#options = options;
  }

  async read(stored: AllDataReply, rows: readonly string[][]): Promise<void> {
    // Stored data comes first: without it the header would create categories, and the rows items,
    // that exist already.
    await this.#readStored(stored);
    const [header, ...others] = rows;
    const isHeader = this.#options.withHeader === true && header !== undefined;
    if (isHeader) this.#columns = this.#readHeader(header);
    const table = isHeader ? others : rows;
    // The whole table is scanned before the first row is read, because a number may turn up
    // further down. With exactNames nothing is collected, so every name is taken whole.
    if (!this.#options.exactNames) await inPieces(table, (row) => this.#collectNumbers(row));
    await inPieces(table, (row) => this.#readRow(row));
  }

  async #readStored({ it, rt, i, r }: AllDataReply): Promise<void> {
    for (const { ti, tn } of it) {
      this.#categoryNames.set(ti, tn);
      const key = categoryKey(tn);
      // Of several categories with the same key the first one wins.
      if (key && !this.#itemCategories.has(key)) this.#itemCategories.set(key, ti);
    }
    for (const { tr, tn } of rt) {
      const key = categoryKey(tn);
      if (!this.#relationCategories.has(key)) this.#relationCategories.set(key, tr);
    }
    const counts = new Map<string, number>();
    await inPieces(i, ({ i: id, ti, n: name }) => {
      const key = this.#keyOf(name);
      if (!key) return;
      const place = placeOf(ti, key);
      // Namesakes in one category are counted in stored order. Of three items called Ann in
      // category 4, the first gets the place "4:ann", the others the same with 2 or 3 on a second
      // line.
      const number = (counts.get(place) ?? 0) + 1;
      counts.set(place, number);
      this.#items.set(placeOf(ti, key, number), { id, name });
    });
    await inPieces(r, ({ r: id, tr, f, t, n = '' }) => {
      this.#relationsBetween(tr, f, t).push({ id, n, b: '', isUsed: false });
    });
  }

  #keyOf(cell: string): string {
    return this.#options.exactNames ? cell : nameKey(cell);
  }

  #readHeader(header: readonly string[]): Column[] {
    const columns = header.map((cell): Column => {
      const text = cell.trim();
      const keyword = text.toLowerCase();
      // Only own keys count, or a category called "constructor" would be taken for a field.
      if (Object.hasOwn(itemFields, keyword)) {
        return { kind: 'itemField', field: itemFields[keyword as keyof typeof itemFields] };
      }
      if (Object.hasOwn(relationFields, keyword)) {
        return { kind: 'relationField', field: relationFields[keyword as keyof typeof relationFields] };
      }
      return { kind: 'item', category: this.#findItemCategory(fromHeader(text)), alternate: undefined };
    });
    // This needs a second pass: the first may still add categories, and a column further left has
    // to find those, too. A column "Person" gets the category "#person" as its alternate, if there
    // is one.
    for (const [index, column] of columns.entries()) {
      if (column.kind !== 'item') continue;
      column.alternate = this.#itemCategories.get(`#${categoryKey(fromHeader(header[index]!.trim()))}`);
    }
    return columns;
  }

  #findItemCategory(name: string): number {
    const key = categoryKey(name);
    if (!key) return noCategory;
    let id = this.#itemCategories.get(key);
    if (id === undefined) {
      // The new id is entered at once, so a later column of that name shares it and the record is
      // pushed only once.
      id = this.#nextItemCategory();
      this.#itemCategories.set(key, id);
      this.#categoryNames.set(id, name);
      this.records.it.push({ ti: id, tn: name });
    }
    return id;
  }

  #findRelationCategory(name: string): number {
    const key = categoryKey(name);
    if (!key) return noCategory;
    let id = this.#relationCategories.get(key);
    if (id === undefined) {
      id = this.#nextRelationCategory();
      this.#relationCategories.set(key, id);
      this.records.rt.push({ tr: id, tn: name });
    }
    return id;
  }

  #columnAt(index: number): Column {
    // Covers tables without a header, where no columns are set, and cells beyond the end of the
    // header.
    return this.#columns[index] ?? { kind: 'item', category: noCategory, alternate: undefined };
  }

  #collectNumbers(row: readonly string[]): void {
    for (const [index, cell] of row.entries()) {
      const column = this.#columnAt(index);
      if (column.kind !== 'item' || !cell.includes('#')) continue;
      const numbers = this.#numbers.get(column.category) ?? new NameNumbers();
      this.#numbers.set(column.category, numbers);
      // This must be the key that rows are read with, as the name split from it is looked up here
      // later.
      numbers.add(nameKey(cell));
    }
  }

  /**
   * Take the cells Ann, knows, Bob, Carl, with "knows" in a column for n. Ann becomes the source,
   * "knows" waits in texts, Bob is joined to Ann with it, and Carl to Ann without it. Empty cells
   * are skipped and change none of this.
   */
  #readRow(row: readonly string[]): void {
    let source: ImportedItemRecord | undefined;
    let current: ImportedItemRecord | undefined;
    let texts: RelationTexts = {};
    for (const [index, cell] of row.entries()) {
      const key = cell && this.#keyOf(cell);
      if (!key) continue;
      const column = this.#columnAt(index);
      if (column.kind === 'relationField') {
        // Item fields behind a relation field belong to no item until the next item cell.
        current = undefined;
        texts[column.field] = cell.trim();
      } else if (column.kind === 'itemField') {
        // Relation fields must stand directly before their item; an item field in between discards
        // them.
        texts = {};
        if (column.field === 'a') Object.assign(current ?? {}, noteFields(toNote(cell)));
        else if (current && cell.trim()) current[column.field] = cell.trim();
      } else {
        current = this.#readItem(cell, key, column.category, column.alternate);
        if (source) this.#relate(source, current, texts);
        else source = current;
        texts = {};
      }
    }
  }

  #readItem(cell: string, key: string, category: number, alternate: number | undefined): ImportedItemRecord {
    // Numbers count only if the category has collected some and the bare name is among the
    // numbered ones. Then "Ann#2" is looked up as the second Ann and loses its ending; otherwise
    // "#2" remains part of the name.
    const split = this.#numbers.get(category) && splitNumber(key);
    const isNumbered = split !== undefined && this.#numbers.get(category)!.isNumbered(split.name);
    const name = isNumbered ? cell.trim().replace(/#\d+$/, '') : cell.trim();
    const find = (place: number) =>
      isNumbered ? placeOf(place, split.name, split.number) : placeOf(place, key);
    const place = find(category);
    // An item found only in the alternate category keeps its id, and if it has no record yet, its
    // new one moves it to the column's category.
    const known =
      this.#items.get(place) ?? (alternate === undefined ? undefined : this.#items.get(find(alternate)));
    if (!known) {
      const record = { i: this.#nextItem(), ti: category, n: name };
      this.#items.set(place, { id: record.i, name, record });
      this.records.i.push(record);
      return record;
    }
    // A rich name with the same text stays as it is.
    const isSame = !isRichLabel(name) && tidy(textOfLabel(known.name)) === tidy(name);
    // The first mention of a stored item may change its name, even if only in letter case. After
    // that, or for an item made by this import, only a longer name replaces it.
    if (!known.record) {
      known.record = { i: known.id, ti: category };
      this.records.i.push(known.record);
      if (!isSame) known.name = known.record.n = name;
    } else if (!isSame && name.length > known.name.length) {
      known.name = known.record.n = name;
    }
    return known.record;
  }

  #relationsBetween(category: number, from: number, to: number): KnownRelation[] {
    // Direction and category are part of the key: a relation from 5 to 7 is not found from 7 to 5.
    const ends = `${category}:${from}:${to}`;
    const relations = this.#relations.get(ends) ?? [];
    // Callers push into the returned list, so a new one has to be in the map already.
    if (relations.length === 0) this.#relations.set(ends, relations);
    return relations;
  }

  #relate(source: ImportedItemRecord, target: ImportedItemRecord, texts: RelationTexts): void {
    if (source.i === target.i) return;
    const { category: ownCategory, v: level, ...fields } = texts;
    const targetCategory = this.#categoryNames.get(target.ti!) ?? '';
    const [name, backName] = this.#propertyNames(this.#categoryNames.get(source.ti!) ?? '', targetCategory);
    let category = ownCategory || (this.#options.relationCategoriesFromItems ? targetCategory : '');
    // Applies unless the row itself gives both names of a relation with a value.
    if (!category && ((name && !fields.n) || (backName && !fields.b))) category = 'Property';
    const tr = this.#findRelationCategory(category);

    const told: Partial<ImportedRelationRecord> = { ...fields };
    // Leading digits are enough, so "3 stars" gives 3; a text without a number leaves the level
    // unset.
    const number = Number.parseInt(level ?? '', 10);
    if (Number.isFinite(number)) told.v = number;
    const relations = this.#relationsBetween(tr, source.i, target.i);
    const known = findRelation(relations, fields);
    if (!known) {
      // What the row tells comes last and so overrides the derived names.
      const record: ImportedRelationRecord = {
        r: this.#nextRelation(),
        tr,
        f: source.i,
        t: target.i,
        ...(name && { n: name }),
        ...(backName && { b: backName }),
        ...told,
      };
      relations.push({ id: record.r, n: record.n ?? '', b: record.b ?? '', isUsed: true, record });
      this.records.r.push(record);
      return;
    }
    known.isUsed = true;
    // A relation that is merely mentioned again needs no record; otherwise the record holds its id
    // and only what the row tells.
    if (Object.keys(told).length === 0) return;
    if (!known.record) {
      known.record = { r: known.id };
      this.records.r.push(known.record);
    }
    Object.assign(known.record, told);
    known.n = told.n ?? known.n;
    known.b = told.b ?? known.b;
  }

  /**
   * Items of a category "P:Colour" are values: they stand in the table of the other item, under "Colour". Gives
   * the names of the relation that does so.
   */
  #propertyNames(source: string, target: string): [name: string, backName: string] {
    const [, from] = /^P:([\s\S]*)$/.exec(source) ?? [];
    const [, to] = /^P:([\s\S]*)$/.exec(target) ?? [];
    // From "P:Colour" to "Person" the names are "T:" and "T:Colour". Both are filled as soon as
    // one side is a value.
    return from === undefined && to === undefined ? ['', ''] : [`T:${to ?? ''}`, `T:${from ?? ''}`];
  }
}

/**
 * Number 1 gives the plain place, so "Ann#1" and an unnumbered Ann can meet.
 */
const placeOf = (category: number, key: string, number = 1): string =>
  number > 1 ? `${category}:${key}\n${number}` : `${category}:${key}`;

/**
 * Several relations may join the same items. A row means the one with its name, else the next that no row has
 * named yet; two rows with different names never mean the same one.
 */
function findRelation(relations: KnownRelation[], { n, b }: RelationTexts): KnownRelation | undefined {
  const agrees = (own: string, wanted: string | undefined) => !own || !wanted || own === wanted;
  // If only "knows" is stored, a row with "likes" takes it over and renames it; a further row with
  // "hates" finds it used under another name and gets a new relation.
  return (
    (n ? relations.find((relation) => relation.n === n && agrees(relation.b, b)) : undefined) ??
    relations.find((relation) => !relation.isUsed || (agrees(relation.n, n) && agrees(relation.b, b)))
  );
}
