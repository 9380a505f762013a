import { parseProperties } from '../data/properties';
import { getStoredString, storeValue } from '../storage/browserStorage';

type ExcludedKind = 'excludeitems' | 'excludeitemtemplates' | 'excluderelations' | 'excluderelationtemplates';

/** Ids are the keys; the values carry no meaning. */
type StoredSet = Record<string, unknown>;

const readSet = (stored: unknown): Set<number> =>
  new Set(
    typeof stored === 'object' && stored ? Object.keys(stored).map(Number).filter(Number.isInteger) : [],
  );
const writeSet = (ids: Set<number>): StoredSet => Object.fromEntries([...ids].map((id) => [id, '']));

/** The sets of single elements and of categories that belong together. */
const setsOf = {
  items: ['excludeitems', 'excludeitemtemplates'],
  relations: ['excluderelations', 'excluderelationtemplates'],
} as const;

/** What the diagram leaves out. */
export class DiagramFilter {
  excludeitems = new Set<number>();
  excludeitemtemplates = new Set<number>();
  excluderelations = new Set<number>();
  excluderelationtemplates = new Set<number>();
  /** 1: only the excluded categories are shown. */
  filtermode = 0;
  readonly databaseid: string;

  /** Items and relations that were hidden one by one come back when the knowledge base is opened again. */
  constructor(databaseid: string) {
    this.databaseid = databaseid;
    if (databaseid) this.takeCategories(getStoredString(`db_${databaseid}_filter`, ''));
  }

  /** Takes over the categories and the mode of a stored filter. */
  takeCategories(text: string): void {
    const stored = parseProperties<Record<string, unknown>>(text);
    this.excludeitemtemplates = readSet(stored?.excludeitemtemplates);
    this.excluderelationtemplates = readSet(stored?.excluderelationtemplates);
    this.filtermode = Number(stored?.filtermode) === 1 ? 1 : 0;
  }

  /** Takes over all that a saved view left out; the filter stays that of this knowledge base. */
  takeAll(text: string): void {
    const stored = parseProperties<Record<string, unknown>>(text);
    this.takeCategories(text);
    this.excludeitems = readSet(stored?.excludeitems);
    this.excluderelations = readSet(stored?.excluderelations);
    this.store();
  }

  isCategoryShown(kind: keyof typeof setsOf, id: number): boolean {
    return !this[setsOf[kind][1]].has(id);
  }

  showCategory(kind: keyof typeof setsOf, id: number, shown: boolean): void {
    const excluded = this[setsOf[kind][1]];
    if (shown) excluded.delete(id);
    else excluded.add(id);
    this.store();
  }

  /** Shows everything of a kind, or, when nothing is left out, nothing. Tells which. */
  toggleAll(kind: keyof typeof setsOf, categories: Iterable<number>): boolean {
    const [single, category] = setsOf[kind];
    const shows = this[single].size + this[category].size > 0;
    this[single] = new Set();
    this[category] = new Set(shows ? [] : categories);
    this.store();
    return shows;
  }

  /** Only what is left out is shown, or everything else. */
  isolate(on: boolean): void {
    this.filtermode = on ? 1 : 0;
    this.store();
  }

  /** JSON text of the excluded ids of one kind, as `map` takes them. */
  getExcludedIDsJSON(kind: ExcludedKind, extra: Iterable<number> = []): string {
    return JSON.stringify([...new Set([...this[kind], ...extra])]);
  }

  /** What a `map` request says of it, with items that are left out for another reason. */
  toRequest(extraItems: Iterable<number> = []) {
    return {
      excludeitemids: this.getExcludedIDsJSON('excludeitems', extraItems),
      excludeitemtemplateids: this.getExcludedIDsJSON('excludeitemtemplates'),
      excluderelationids: this.getExcludedIDsJSON('excluderelations'),
      excluderelationtemplateids: this.getExcludedIDsJSON('excluderelationtemplates'),
      filtermode: this.filtermode,
    };
  }

  /** The stored form, with all six keys. */
  toText(): string {
    return JSON.stringify({
      excludeitems: writeSet(this.excludeitems),
      excludeitemtemplates: writeSet(this.excludeitemtemplates),
      excluderelations: writeSet(this.excluderelations),
      excluderelationtemplates: writeSet(this.excluderelationtemplates),
      filtermode: this.filtermode,
      databaseid: this.databaseid,
    });
  }

  store(): void {
    if (this.databaseid) storeValue(`db_${this.databaseid}_filter`, this.toText());
  }
}
