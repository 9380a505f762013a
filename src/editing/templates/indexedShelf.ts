import type { Shelf } from './templateStore';

const table = 'Templates';
const order = 'lcTemplateName';

/** Keeps records in a database of the browser, with ids from 1. */
export class IndexedShelf<Record extends { [order]: string }> implements Shelf<Record> {
  readonly firstId = 1;
  readonly #name: string;
  #database: Promise<IDBDatabase> | undefined;

  constructor(name: string) {
    this.#name = name;
  }

  /** The database knows no order of letters beyond A to Z. */
  async list(): Promise<(Record & { id: number })[]> {
    const list: (Record & { id: number })[] = await this.#ask('readonly', (records) => records.getAll());
    const { compare } = new Intl.Collator(undefined, { numeric: true });
    return list.sort((a, b) => compare(a[order], b[order]));
  }
  get(id: number): Promise<(Record & { id: number }) | undefined> {
    return this.#ask('readonly', (records) => records.get(id));
  }
  async add(record: Record): Promise<number> {
    return Number(await this.#ask('readwrite', (records) => records.add(record)));
  }
  async put(record: Record & { id: number }): Promise<void> {
    await this.#ask('readwrite', (records) => records.put(record));
  }
  async remove(id: number): Promise<void> {
    await this.#ask('readwrite', (records) => records.delete(id));
  }

  async #ask<Answer>(
    mode: IDBTransactionMode,
    ask: (records: IDBObjectStore) => IDBRequest<Answer>,
  ): Promise<Answer> {
    const transaction = (await this.#open()).transaction(table, mode);
    const request = ask(transaction.objectStore(table));
    return new Promise((resolve, reject) => {
      // Only then it is on the disk.
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error ?? request.error);
    });
  }

  /** One that failed or was closed is opened again with the next question. */
  #open(): Promise<IDBDatabase> {
    const forget = () => {
      this.#database = undefined;
    };
    this.#database ??= new Promise((resolve, reject) => {
      const opening = indexedDB.open(this.#name, 1);
      opening.onupgradeneeded = () => {
        const records = opening.result.createObjectStore(table, { keyPath: 'id', autoIncrement: true });
        records.createIndex(order, order);
      };
      opening.onsuccess = () => {
        const database = opening.result;
        database.onclose = forget;
        database.onversionchange = () => {
          database.close();
          forget();
        };
        resolve(database);
      };
      opening.onerror = () => {
        forget();
        reject(opening.error);
      };
    });
    return this.#database;
  }
}
