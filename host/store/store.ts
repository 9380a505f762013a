import { randomUUID } from 'node:crypto';
import { accessSync, constants, readFileSync } from 'node:fs';
import Database from 'better-sqlite3';
import { Authors } from './authors';
import { firstProperties } from './firstProperties';
import { hasJournal, nextMark, setForeignJournalAside } from './journal';
import { checkNumbers } from './numbers';
import { Runs } from './runs';
import {
  checkSchema,
  type OutdatedParts,
  renewParts,
  schema,
  schemaVersion,
  type TrackedTable,
} from './schema';

type Value = string | number | null | Buffer;
type Values = Record<string, Value | undefined>;

function isProtected(file: string): boolean {
  try {
    accessSync(file, constants.W_OK);
    return false;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code !== 'ENOENT';
  }
}

/**
 * Opens a file as it is. One that is write-protected is read into memory: SQLite would leave a journal beside it
 * that is protected, too, and would be in the way later.
 */
function openFile(file: string, options: Database.Options): Database.Database {
  if (hasJournal(file) || !isProtected(file)) return new Database(file, { ...options, fileMustExist: true });
  const content = readFileSync(file);
  // Says that the content has no journal.
  content.subarray(18, 20).fill(1);
  return new Database(content, { readonly: true });
}

/**
 * Opens a file for reading alone and looks at what it consists of before anything else is read: whoever made it may
 * have put anything into it.
 */
export function openToRead(
  file: string,
  options: Database.Options = {},
): { db: Database.Database; outdated: OutdatedParts; isLeftOver: boolean } {
  setForeignJournalAside(file);
  const isLeftOver = hasJournal(file);
  const db = openFile(file, options);
  try {
    // No other program may write the file while its pages are kept here.
    db.pragma('locking_mode = EXCLUSIVE');
    db.pragma('trusted_schema = OFF');
    db.pragma('query_only = ON');
    return { db, outdated: checkSchema(db), isLeftOver };
  } catch (error) {
    db.close();
    throw error;
  }
}

/** One open knowledge base. Statements are prepared once and found again by their text. */
export class Store {
  readonly db: Database.Database;
  readonly authors = new Authors();
  readonly runs = new Runs(this);
  readonly #statements = new Map<string, Database.Statement<Value[]>>();
  /** Statements that answer only the first column, or rows as tuples. */
  readonly #columns = new Map<string, Database.Statement<Value[]>>();
  readonly #tuples = new Map<string, Database.Statement<Value[]>>();

  /** Number of changes that the file has; -1 when an earlier journal may hold others. */
  #settled = 0;
  /** Whether the journal has its mark. */
  #isMarked = false;

  /** Made once: every change needs one. */
  readonly #transaction: Database.Transaction<(work: () => unknown) => unknown>;

  constructor(db: Database.Database) {
    this.db = db;
    this.#transaction = db.transaction((work: () => unknown) => work());
    db.pragma('cache_size = -65536');
    db.pragma('temp_store = MEMORY');
  }

  /** Opens the file of a knowledge base. */
  static open(file: string): Store {
    const { db, outdated, isLeftOver } = openToRead(file);
    try {
      const store = new Store(db);
      if (isLeftOver) {
        store.#isMarked = true;
        store.#settled = -1;
      }
      db.pragma('query_only = OFF');
      renewParts(db, outdated);
      checkNumbers(store);
      if (db.readonly) return store;
      db.pragma('journal_mode = WAL');
      db.pragma('synchronous = FULL');
      // `settle` moves the changes into the file.
      db.pragma('wal_autocheckpoint = 0');
      return store;
    } catch (error) {
      db.close();
      throw error;
    }
  }

  /** Makes the file of an empty knowledge base. */
  static make(file: string): Store {
    const store = new Store(new Database(file));
    const meta = { version: schemaVersion, dbid: randomUUID(), counter: 0, nextpos: 0, rec: 0 };
    try {
      store.write(() => {
        store.db.exec(schema);
        // Before changes are recorded: undo never takes it away.
        store.run("INSERT INTO prop(name, value) VALUES('dp', ?)", JSON.stringify(firstProperties));
        for (const [key, value] of Object.entries(meta))
          store.run('INSERT INTO meta(k, v) VALUES(?, ?)', key, value);
      });
      return store;
    } catch (error) {
      store.close();
      throw error;
    }
  }

  close(): void {
    this.db.close();
  }

  /** Grows with every change, also with those that are taken back. */
  countChanges(): number {
    return this.value('SELECT total_changes()')!;
  }

  /** Moves what was changed from the journal into the file and empties the journal; false when nothing was. */
  settle(): boolean {
    const changes = this.countChanges();
    if (changes === this.#settled) return false;
    this.db.pragma('wal_checkpoint(TRUNCATE)');
    this.#settled = changes;
    this.#isMarked = false;
    return true;
  }

  /** Writes the file anew without its empty pages. */
  compact(): void {
    // The journal holds the whole content meanwhile: nothing else should be in it.
    this.settle();
    // So does a temporary file, which may be larger than the memory.
    this.db.pragma('temp_store = FILE');
    try {
      this.db.exec('VACUUM');
    } finally {
      this.db.pragma('temp_store = MEMORY');
    }
    // SQLite doesn't count this as changes.
    this.#settled = -1;
    this.settle();
  }

  #prepare(kept: Map<string, Database.Statement<Value[]>>, sql: string): Database.Statement<Value[]> {
    let statement = kept.get(sql);
    if (!statement) {
      statement = this.db.prepare<Value[]>(sql);
      if (kept === this.#columns) statement.pluck();
      if (kept === this.#tuples) statement.raw();
      kept.set(sql, statement);
    }
    return statement;
  }

  get<Row>(sql: string, ...values: Value[]): Row | undefined {
    return this.#prepare(this.#statements, sql).get(...values) as Row | undefined;
  }

  all<Row>(sql: string, ...values: Value[]): Row[] {
    return this.#prepare(this.#statements, sql).all(...values) as Row[];
  }

  run(sql: string, ...values: Value[]): Database.RunResult {
    return this.#prepare(this.#statements, sql).run(...values);
  }

  /** The first column of the first row. */
  value<Type = number>(sql: string, ...values: Value[]): Type | undefined {
    return this.#prepare(this.#columns, sql).get(...values) as Type | undefined;
  }

  /** The first column of all rows. */
  column<Type = number>(sql: string, ...values: Value[]): Type[] {
    return this.#prepare(this.#columns, sql).all(...values) as Type[];
  }

  /** Rows as tuples, for many rows the quickest way. */
  tuples<Row>(sql: string, ...values: Value[]): Row[] {
    return this.#prepare(this.#tuples, sql).all(...values) as Row[];
  }

  exists(table: TrackedTable, id: number): boolean {
    return id >= 0 && this.value(`SELECT 1 FROM ${table} WHERE id=?`, id) !== undefined;
  }

  insert(table: TrackedTable, row: Values): number {
    const columns = Object.keys(row);
    const marks = columns.map(() => '?').join(',');
    const result = this.run(
      `INSERT INTO ${table}(${columns.join(',')}) VALUES(${marks})`,
      ...columns.map((column) => row[column] ?? null),
    );
    return Number(result.lastInsertRowid);
  }

  /** Writes the given columns (undefined: kept) when one of them differs, so that nothing changed means no step. */
  update(table: TrackedTable, id: number, row: Values): boolean {
    const columns = Object.keys(row).filter((column) => row[column] !== undefined);
    if (!columns.length) return false;
    const values = columns.map((column) => row[column]!);
    const result = this.run(
      `UPDATE ${table} SET ${columns.map((column) => `${column}=?`).join(',')} WHERE id=? AND (${columns
        .map((column) => `${column} IS NOT ?`)
        .join(' OR ')})`,
      ...values,
      id,
      ...values,
    );
    return result.changes > 0;
  }

  meta<Type = number>(key: string): Type {
    return this.value<Type>('SELECT v FROM meta WHERE k=?', key)!;
  }

  setMeta(key: string, value: Value): void {
    this.run('UPDATE meta SET v=? WHERE k=?', value, key);
  }

  /** Does all of it or, when it fails, nothing. What is written within it belongs to it: only the outermost undoes. */
  write<Result>(work: () => Result): Result {
    // A savepoint would make every later statement slower the more was changed since.
    if (this.db.inTransaction) return work();
    if (this.#isMarked) return this.#transaction.immediate(work) as Result;
    let isMarked = false;
    const result = this.#transaction.immediate(() => {
      const result = work();
      isMarked = this.#markJournal();
      return result;
    });
    this.#isMarked = isMarked;
    return result as Result;
  }

  /** Lets the journal tell for which file it was begun, unless nothing was changed. */
  #markJournal(): boolean {
    if (this.countChanges() === this.#settled) return false;
    const mark = this.db.pragma('user_version', { simple: true }) as number;
    this.db.pragma(`user_version = ${nextMark(mark)}`);
    return true;
  }
}
