/*
 * Keeps the texts searched for in a knowledge base, loading them from local storage when built and
 * storing them after each add.
 */
import { getStoredString } from '../storage/browserStorage';
import { HistoryList, readHistory } from './historyList';

const isText = (value: unknown): value is string => typeof value === 'string';

/** The texts that were searched for, each once. */
export class SearchHistory extends HistoryList<string> {
  constructor(databaseid: string) {
    super(databaseid);
    if (!databaseid) return;
    [this.entries, this.curpos] = readHistory(getStoredString(this.storageKey, ''), 'searchhistory', isText);
  }

  /** The text at the current place; undefined when there is none. */
  get current(): string | undefined {
    return this.entries[this.curpos];
  }

  add(text: string): void {
    this.clamp();
    if (this.current !== text) {
      // Entries before the place stay, because insert cuts them by count: with c, b, a and place
      // 1, adding c would lose b if the first c were filtered out here.
      this.entries = this.entries.filter((other, index) => index < this.curpos || other !== text);
      this.insert(text);
    }
    this.store();
  }

  protected get storageKey(): string {
    return `db_${this.databaseid}_searchhistory`;
  }
  protected toRecord(): object {
    return { searchhistory: this.entries, curpos: this.curpos, databaseid: this.databaseid };
  }
}
