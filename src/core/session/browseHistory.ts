import { getStoredString } from '../storage/browserStorage';
import { HistoryList, readHistory } from './historyList';

/** An item that was visited, with its name as one line of plain text. */
interface HistoryEntry {
  i: number;
  n: string;
}

const isEntry = (value: unknown): value is HistoryEntry =>
  typeof value === 'object' && value !== null && typeof (value as HistoryEntry).i === 'number';

/** The items that were root of the diagram. */
export class BrowseHistory extends HistoryList<HistoryEntry> {
  constructor(databaseid: string) {
    super(databaseid);
    if (!databaseid) return;
    [this.entries, this.curpos] = readHistory(getStoredString(this.storageKey, ''), 'history', isEntry);
  }

  get history(): readonly HistoryEntry[] {
    return this.entries;
  }

  add(i: number, n: string): void {
    this.clamp();
    if (this.entries[this.curpos]?.i !== i) this.insert({ i, n });
    for (const entry of this.entries) if (entry.i === i) entry.n = n;
    this.store();
  }

  /** The item is gone: the one visited before it takes its place. False when it was not in the list. */
  forget(id: number): boolean {
    const { entries, curpos } = this;
    let last = -1;
    this.curpos = 0;
    this.entries = entries.filter(({ i }, place) => {
      // Nobody goes from an item to the same one.
      if (i === id || i === last) return false;
      last = i;
      if (place < curpos) this.curpos++;
      return true;
    });
    this.clamp();
    this.store();
    return entries.some(({ i }) => i === id);
  }

  /** Id of the current entry, -1 for none. */
  getCurrentHistoryRoot(): number {
    return this.entries[this.curpos]?.i ?? -1;
  }

  protected get storageKey(): string {
    return `db_${this.databaseid}_history`;
  }
  protected toRecord(): object {
    return { history: this.entries, curpos: this.curpos, databaseid: this.databaseid };
  }
}
