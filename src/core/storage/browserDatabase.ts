/** One table of a database that the browser keeps. */
export class BrowserTable {
  readonly #database: string;
  readonly #table: string;
  readonly #make: (database: IDBDatabase) => void;
  #opened: Promise<IDBDatabase> | undefined;

  /** `make` adds the table to a new database. */
  constructor(database: string, table: string, make: (database: IDBDatabase) => void) {
    this.#database = database;
    this.#table = table;
    this.#make = make;
  }

  /** Does everything that `ask` begins, or nothing. */
  async ask<Answer>(
    mode: IDBTransactionMode,
    ask: (records: IDBObjectStore) => IDBRequest<Answer>,
  ): Promise<Answer> {
    const transaction = (await this.#open()).transaction(this.#table, mode);
    const request = ask(transaction.objectStore(this.#table));
    return new Promise((resolve, reject) => {
      // Only then it is on the disk.
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error ?? request.error);
    });
  }

  /** One that failed or was closed is opened again with the next question. */
  #open(): Promise<IDBDatabase> {
    const forget = () => {
      this.#opened = undefined;
    };
    this.#opened ??= new Promise((resolve, reject) => {
      const opening = indexedDB.open(this.#database, 1);
      opening.onupgradeneeded = () => this.#make(opening.result);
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
    return this.#opened;
  }
}
