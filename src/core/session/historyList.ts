import { storeValue } from '../storage/browserStorage';

const longest = 50;

/** Entries with a place among them, the newest first; what lies before the place is forgotten by a new entry. */
export abstract class HistoryList<T> {
  curpos = -1;
  readonly databaseid: string;
  protected entries: T[] = [];

  /** @param databaseid content id; without one nothing is stored */
  constructor(databaseid: string) {
    this.databaseid = databaseid;
  }

  get canGoBack(): boolean {
    return this.curpos < this.entries.length - 1;
  }
  get canGoForward(): boolean {
    return this.curpos > 0;
  }

  /** Moves to an older entry, or with a negative number to a newer one; false when there is none. */
  step(older: number): boolean {
    this.clamp();
    const target = this.curpos + older;
    if (target < 0 || target >= this.entries.length) return false;
    this.curpos = target;
    this.store();
    return true;
  }

  /** Gives the way back to what it holds now. */
  keep(): () => void {
    const { curpos } = this;
    const entries = structuredClone(this.entries);
    return () => {
      Object.assign(this, { entries, curpos });
      this.store();
    };
  }

  protected insert(entry: T): void {
    this.entries.splice(0, Math.max(0, this.curpos), entry);
    this.entries.length = Math.min(this.entries.length, longest);
    this.curpos = 0;
  }

  protected clamp(): void {
    this.curpos = Math.max(-1, Math.min(this.curpos, this.entries.length - 1));
  }

  protected abstract readonly storageKey: string;
  /** The stored record, with its keys in their order. */
  protected abstract toRecord(): object;

  store(): void {
    if (this.databaseid) storeValue(this.storageKey, JSON.stringify(this.toRecord()));
  }
}

/** The list and the place in a stored record; both empty when the text can't be read. */
export function readHistory<T>(
  text: string,
  key: string,
  isEntry: (value: unknown) => value is T,
): [T[], number] {
  try {
    const record = JSON.parse(text) as Record<string, unknown> | null;
    const list = record?.[key];
    if (!Array.isArray(list)) return [[], -1];
    const place = Number(record?.curpos);
    return [list.filter(isEntry), Number.isInteger(place) ? place : -1];
  } catch {
    return [[], -1];
  }
}
