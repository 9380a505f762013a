import { randomUUID } from 'node:crypto';
import {
  closeSync,
  copyFileSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  renameSync,
  rmSync,
  statSync,
} from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { Catalog, type CatalogEntry, extension } from './catalog';
import { Failure } from './failure';
import { checkContent, damaged } from './store/contentCheck';
import { clearHistory, trimHistory } from './store/history';
import { emptyForeignJournal } from './store/journal';
import { openToRead, Store } from './store/store';

interface OpenBase {
  store: Store;
  /** The file as it was last written here, to notice when another takes its place or it gets protected. */
  state: string | undefined;
  /** Whether its journal could not be emptied: said once, tried again and again. */
  isStuck?: boolean;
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

  /** Moves what was changed from the journals into the files, so that a copy of a file has everything. */
  settle(): void {
    for (const id of this.#open.keys()) this.#settle(id);
  }

  #settle(id: number): void {
    const open = this.#open.get(id);
    if (!open) return;
    const state = this.#stateOf(id);
    const isReplaced = open.state !== state;
    try {
      // A file that was renamed takes its changes along; one that was written over has no use for them.
      if (isReplaced && state && inodeOf(state) === inodeOf(open.state)) {
        emptyForeignJournal(this.fileOf(this.catalog.entry(id)!));
      }
      if (open.store.settle() && !isReplaced) open.state = this.#stateOf(id);
      open.isStuck = false;
    } catch (error) {
      // On a full disk the journal keeps the changes until there is room.
      if (!open.isStuck) console.error(`A journal can't be emptied: ${(error as Error).message}`);
      open.isStuck = true;
    }
  }

  #close(id: number): void {
    // SQLite leaves the journal of a file that was renamed as it is.
    this.#settle(id);
    this.#open.get(id)?.store.close();
    this.#open.delete(id);
  }

  fileOf(entry: CatalogEntry): string {
    return join(this.folder, entry.name + extension);
  }

  /** Undefined when the file is gone. */
  #stateOf(id: number): string | undefined {
    const entry = this.catalog.entry(id);
    const info = entry && statSync(this.fileOf(entry), { throwIfNoEntry: false });
    return info && `${info.ino} ${info.size} ${info.mtimeMs} ${info.mode}`;
  }

  /** The open knowledge base of a list id; 404 when its file is gone. */
  store(id: number): Store {
    const state = this.#stateOf(id);
    const known = this.#open.get(id);
    if (known && known.state === state) return known.store;
    // Whoever renamed a file opens it under its new name now: no file may be open twice.
    for (const each of [...this.#open.keys()]) {
      if (this.#open.get(each)!.state !== this.#stateOf(each)) this.#close(each);
    }
    if (!state) throw new Failure(404, 'The file of this knowledge base is gone.');
    const store = Store.open(this.fileOf(this.catalog.entry(id)!));
    this.#open.set(id, { store, state: this.#stateOf(id) });
    try {
      trimHistory(store);
    } catch (error) {
      console.error(`Old undo steps can't be removed: ${(error as Error).message}`);
    }
    return store;
  }

  /** A file that is removed when the host starts, should it be left over. */
  temporaryFile(): string {
    return join(this.folder, `.tavrel-${randomUUID()}`);
  }

  /** Takes a new file into the folder under this name, or the next free one; when that fails nothing is left. */
  #add(name: string, fill: (draft: string) => void, draft = this.temporaryFile()): CatalogEntry {
    try {
      fill(draft);
      const free = this.#freeName(safeName(name));
      const file = join(this.folder, free + extension);
      // What a deleted file left behind must not be played into this one.
      removeJournals(file);
      flush(draft, 'r+');
      renameSync(draft, file);
      // Windows opens no folders.
      if (process.platform !== 'win32') flush(this.folder, 'r');
      return this.catalog.add(free);
    } finally {
      removeFile(draft);
    }
  }

  /** Makes an empty knowledge base. */
  make(name: string): CatalogEntry {
    return this.#add(name, (draft) => Store.make(draft).close());
  }

  /** Makes a copy without the undo history, with a content id of its own. */
  copy(store: Store, name: string): CatalogEntry {
    return this.#add(name, (draft) => this.copyContent(store, draft, { newId: true }));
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
    return this.#add(wanted, (draft) => {
      copyFileSync(source, draft);
      this.#separate(draft);
    });
  }

  /** Takes in a file from outside, after looking at it closely. */
  takeIn(draft: string, name: string): CatalogEntry {
    return this.#add(
      name,
      () => {
        try {
          const store = Store.open(draft);
          try {
            checkContent(store);
          } finally {
            store.close();
          }
          this.#separate(draft);
        } catch (error) {
          const { code = '' } = error as { code?: string };
          throw /^SQLITE_(?!FULL|NOTADB)/.test(code) ? new Failure(422, damaged) : error;
        }
      },
      draft,
    );
  }

  /** Gives a file a content id of its own when another knowledge base has the same one. */
  #separate(draft: string): void {
    const store = Store.open(draft);
    try {
      const id = store.meta<string>('dbid');
      if (this.catalog.list().some((entry) => this.#contentId(entry) === id)) {
        store.setMeta('dbid', randomUUID());
      }
    } finally {
      store.close();
    }
  }

  #contentId(entry: CatalogEntry): string | undefined {
    const open = this.#open.get(entry.id);
    if (open) return open.store.meta<string>('dbid');
    try {
      const { db } = openToRead(this.fileOf(entry), { timeout: 0 });
      try {
        return db.prepare("SELECT v FROM meta WHERE k='dbid'").pluck().get() as string;
      } finally {
        db.close();
      }
    } catch {
      return undefined;
    }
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
    removeFile(this.fileOf(entry));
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
      copy.compact();
      copy.db.pragma('journal_mode = DELETE');
    } finally {
      copy.close();
    }
  }
}

function inodeOf(state: string | undefined): string | undefined {
  return state?.split(' ')[0];
}

function removeJournals(file: string): void {
  for (const ending of ['-wal', '-wal.old', '-shm', '-journal']) rmSync(file + ending, { force: true });
}

export function removeFile(file: string): void {
  rmSync(file, { force: true });
  removeJournals(file);
}

/** Waits until the disk has what was written. */
function flush(path: string, mode: string): void {
  const file = openSync(path, mode);
  try {
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
}

/** Holds the folder for this process; the system lets go when the process ends in whatever way. */
function lockFolder(folder: string): Database.Database {
  let lock: Database.Database | undefined;
  try {
    mkdirSync(folder, { recursive: true });
    lock = new Database(join(folder, 'host.lock'), { timeout: 0 });
    lock.pragma('journal_mode = MEMORY');
    lock.exec('BEGIN EXCLUSIVE');
    return lock;
  } catch (error) {
    lock?.close();
    const { code = '' } = error as { code?: string };
    if (code === 'SQLITE_BUSY') {
      throw new Failure(409, `Tavrel is already running with the data folder ${folder}.`);
    }
    if (!/^(?:SQLITE_|E[A-Z]+$)/.test(code)) throw error;
    throw new Failure(500, `Tavrel can't write to the data folder ${folder}.`);
  }
}

/** In bytes: file systems give a name 255, and exports add time and ending. */
const longestName = 200;

/** A file name that every system takes. */
function safeName(name: string): string {
  const safe = name
    // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must go
    .replace(/[\u0000-\u001f\u007f/\\:*?"<>|]/g, '-')
    .trim()
    .replace(/^[.\s]+/, '');
  const characters = Array.from(safe).slice(0, 100);
  while (Buffer.byteLength(characters.join('')) > longestName) characters.pop();
  return characters.join('').trim() || 'Knowledge base';
}
