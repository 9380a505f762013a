import { randomUUID } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { Catalog, type CatalogEntry, extension } from './catalog';
import { Failure } from './failure';
import { clearHistory, trimHistory } from './store/history';
import { Store } from './store/store';

interface OpenBase {
  store: Store;
  /** The file behind the store, to notice when another takes its place. */
  inode: number;
}

const temporary = /^\.tavrel-/;

/** The knowledge bases of the data folder. */
export class KnowledgeBases {
  readonly folder: string;
  readonly catalog: Catalog;
  readonly #examples: string;
  readonly #lock: Database.Database;
  readonly #open = new Map<number, OpenBase>();

  constructor(folder: string, examples: string) {
    mkdirSync(folder, { recursive: true });
    this.folder = folder;
    this.#examples = examples;
    this.#lock = lockFolder(folder);
    for (const name of readdirSync(folder))
      if (temporary.test(name)) rmSync(join(folder, name), { force: true });
    this.catalog = new Catalog(folder);
  }

  close(): void {
    for (const id of [...this.#open.keys()]) this.#close(id);
    this.#lock.close();
  }

  /** Moves what was changed from the journals into the files. */
  settle(): void {
    for (const { store } of this.#open.values()) store.settle();
  }

  #close(id: number): void {
    this.#open.get(id)?.store.close();
    this.#open.delete(id);
  }

  fileOf(entry: CatalogEntry): string {
    return join(this.folder, entry.name + extension);
  }

  /** A file that is removed when the host starts, should it be left over. */
  temporaryFile(): string {
    return join(this.folder, `.tavrel-${randomUUID()}`);
  }

  /** The open knowledge base of a list id; 404 when its file is gone. */
  store(id: number): Store {
    const entry = this.catalog.entry(id);
    const file = entry && this.fileOf(entry);
    const inode = file ? statSync(file, { throwIfNoEntry: false })?.ino : undefined;
    const open = this.#open.get(id);
    if (open && open.inode === inode) return open.store;
    this.#close(id);
    if (!file || inode === undefined) throw new Failure(404, 'The file of this knowledge base is gone.');
    const store = Store.open(file);
    this.#open.set(id, { store, inode });
    trimHistory(store);
    return store;
  }

  /** Makes an empty knowledge base under this name, or the next free one. */
  make(name: string): CatalogEntry {
    const draft = this.temporaryFile();
    Store.make(draft).close();
    return this.adopt(draft, name);
  }

  /** Copies a shipped sample, or finds it under the name from last time. */
  makeExample(example: string, name: string): CatalogEntry {
    const wanted = safeName(name || example);
    const existing = this.catalog.list().find((entry) => entry.name === wanted);
    if (existing) return existing;
    const source = join(this.#examples, example + extension);
    if (!/^\w+$/.test(example) || !existsSync(source)) {
      throw new Failure(404, `There is no sample "${example}".`);
    }
    const draft = this.temporaryFile();
    copyFileSync(source, draft);
    this.#separate(draft);
    return this.adopt(draft, wanted);
  }

  /** Takes in a file from outside, after looking at it closely. */
  takeIn(draft: string, name: string): CatalogEntry {
    const damaged = new Failure(422, 'This knowledge base is damaged.');
    try {
      const store = Store.open(draft);
      try {
        if (store.value<string>('PRAGMA quick_check(1)') !== 'ok') throw damaged;
      } finally {
        store.close();
      }
      this.#separate(draft);
    } catch (error) {
      const code = (error as { code?: string }).code ?? '';
      throw /^SQLITE_(?!FULL|NOTADB)/.test(code) ? damaged : error;
    }
    return this.adopt(draft, name);
  }

  /** Gives a file a content id of its own when another knowledge base has the same one. */
  #separate(draft: string): void {
    const store = Store.open(draft);
    const id = store.meta<string>('dbid');
    if (this.catalog.list().some((entry) => this.#contentId(entry) === id))
      store.setMeta('dbid', randomUUID());
    store.close();
  }

  #contentId(entry: CatalogEntry): string | undefined {
    const open = this.#open.get(entry.id);
    if (open) return open.store.meta<string>('dbid');
    try {
      const db = new Database(this.fileOf(entry), { readonly: true, fileMustExist: true });
      try {
        return db.prepare("SELECT v FROM meta WHERE k='dbid'").pluck().get() as string;
      } finally {
        db.close();
      }
    } catch {
      return undefined;
    }
  }

  /** Moves a finished file to its place in the folder. */
  adopt(draft: string, name: string): CatalogEntry {
    const free = this.#freeName(safeName(name));
    renameSync(draft, join(this.folder, free + extension));
    return this.catalog.add(free);
  }

  #freeName(name: string): string {
    const taken = new Set(readdirSync(this.folder).map((file) => file.toLowerCase()));
    for (let number = 1; ; number++) {
      const free = number === 1 ? name : `${name} ${number}`;
      if (!taken.has((free + extension).toLowerCase())) return free;
    }
  }

  remove(id: number): void {
    const entry = this.catalog.entry(id);
    this.#close(id);
    if (!entry) return;
    for (const ending of ['', '-wal', '-shm']) rmSync(this.fileOf(entry) + ending, { force: true });
    this.catalog.remove(id);
  }

  /** Writes the content of a knowledge base, without its undo history, to a new file. */
  copyContent(store: Store, file: string, options: { newId?: boolean } = {}): void {
    store.db.prepare('VACUUM INTO ?').run(file);
    const copy = Store.open(file);
    try {
      clearHistory(copy);
      if (options.newId) copy.setMeta('dbid', randomUUID());
      // Words of deleted texts stay in the index until its parts are joined.
      copy.db.exec("INSERT INTO words(words) VALUES('optimize')");
      copy.db.exec('VACUUM');
      copy.db.pragma('journal_mode = DELETE');
    } finally {
      copy.close();
    }
  }
}

/** Holds the folder for this process; the system lets go when the process ends in whatever way. */
function lockFolder(folder: string): Database.Database {
  const lock = new Database(join(folder, 'host.lock'), { timeout: 0 });
  try {
    lock.pragma('journal_mode = MEMORY');
    lock.exec('BEGIN EXCLUSIVE');
    return lock;
  } catch {
    lock.close();
    throw new Failure(409, `Tavrel is already running with the data folder ${folder}.`);
  }
}

/** A file name that every system takes. */
export function safeName(name: string): string {
  const safe = name
    // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must go
    .replace(/[\u0000-\u001f\u007f/\\:*?"<>|]/g, '-')
    .trim()
    .replace(/^[.\s]+/, '');
  return Array.from(safe).slice(0, 100).join('').trim() || 'Knowledge base';
}
