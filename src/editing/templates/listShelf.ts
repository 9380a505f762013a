import { getStoredInt, getStoredString, parseProperties, storeValue, tryToStore } from '../../core';
import type { Shelf } from './templateStore';

/** Keeps records in numbered slots of the local storage, for browsers without a database. */
export class ListShelf<Record extends object> implements Shelf<Record> {
  readonly firstId = 0;
  readonly #name: string;

  constructor(name: string) {
    this.#name = `template_${name}_Templates`;
  }

  async list(): Promise<(Record & { id: number })[]> {
    return Array.from({ length: this.#slots }, (_, id) => this.#read(id)).filter((record) => record !== null);
  }
  async get(id: number): Promise<(Record & { id: number }) | undefined> {
    return this.#read(id) ?? undefined;
  }
  async add(record: Record): Promise<number> {
    const slots = this.#slots;
    const used = Array.from({ length: slots }, (_, slot) => getStoredString(this.#key(slot), '') !== '');
    const free = used.indexOf(false);
    const id = free < 0 ? slots : free;
    await this.put({ ...record, id });
    if (id === slots) storeValue(this.#counter, slots + 1);
    return id;
  }
  async put(record: Record & { id: number }): Promise<void> {
    if (!tryToStore(this.#key(record.id), JSON.stringify(record))) throw new Error('The storage is full.');
  }
  async remove(id: number): Promise<void> {
    localStorage.removeItem(this.#key(id));
  }

  #read(id: number): (Record & { id: number }) | null {
    return parseProperties(getStoredString(this.#key(id), ''));
  }
  #key(id: number): string {
    return `${this.#name}_list_${id}`;
  }
  get #counter(): string {
    return `${this.#name}_maxindex`;
  }
  /** How many were ever used. */
  get #slots(): number {
    return getStoredInt(this.#counter, 0, 0);
  }
}
