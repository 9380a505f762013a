import { createHash, randomBytes } from 'node:crypto';
import { readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export const extension = '.qdb';

const connectionLife = 30 * 24 * 3600_000;

export interface CatalogEntry {
  /** List id: 1 and up, never used again. */
  id: number;
  /** File name without extension. */
  name: string;
  /** Time of the last opening, 0 for never. */
  opened: number;
}

interface StoredConnection {
  base: number;
  used: number;
}

interface Stored {
  next: number;
  bases: CatalogEntry[];
  /** By the hash of the connection: the connection itself is a secret and stands in no file. */
  connections: Record<string, StoredConnection>;
}

/** The connection asked for last: a page sends many requests in a row. */
let last = { connection: '', hash: '' };

function hashOf(connection: string): string {
  if (last.connection !== connection) {
    last = { connection, hash: createHash('sha256').update(connection).digest('hex') };
  }
  return last.hash;
}

/** What the host remembers beside the knowledge bases: their list ids and the connections of open pages. */
export class Catalog {
  readonly #folder: string;
  readonly #stored: Stored = { next: 1, bases: [], connections: {} };

  constructor(folder: string) {
    this.#folder = folder;
    try {
      const read = JSON.parse(readFileSync(this.#file, 'utf8')) as Stored;
      if (read.next > 0 && Array.isArray(read.bases) && read.connections) this.#stored = read;
    } catch {
      // The first start, or a damaged catalog: the files themselves are the list then.
    }
    const oldest = Date.now() - connectionLife;
    for (const [hash, { used }] of Object.entries(this.#stored.connections)) {
      if (used < oldest) delete this.#stored.connections[hash];
    }
  }

  get #file(): string {
    return join(this.#folder, 'catalog.json');
  }

  /** On a full disk the catalog stays as it was: what it remembers must keep nobody from reading. */
  #save(): void {
    const draft = `${this.#file}.new`;
    try {
      writeFileSync(draft, JSON.stringify(this.#stored, null, 1), { mode: 0o600, flush: true });
      renameSync(draft, this.#file);
    } catch (error) {
      rmSync(draft, { force: true });
      console.error(`The list of knowledge bases can't be stored: ${(error as Error).message}`);
    }
  }

  /** The files in the folder, last opened first; new ones get their ids here. */
  list(): CatalogEntry[] {
    const names = new Set(
      readdirSync(this.#folder, { withFileTypes: true })
        // Some systems put a hidden file of their own beside each file.
        .filter((file) => file.name.endsWith(extension) && !file.name.startsWith('.') && !file.isDirectory())
        .map((file) => file.name.slice(0, -extension.length)),
    );
    const known = new Set(this.#stored.bases.map((entry) => entry.name));
    const found = [...names].filter((name) => !known.has(name)).sort();
    for (const name of found) this.#stored.bases.push({ id: this.#stored.next++, name, opened: 0 });
    if (found.length) this.#save();
    return this.#stored.bases
      .filter((entry) => names.has(entry.name))
      .sort((one, two) => two.opened - one.opened || one.id - two.id);
  }

  entry(id: number): CatalogEntry | undefined {
    return this.#stored.bases.find((entry) => entry.id === id);
  }

  add(name: string): CatalogEntry {
    this.#stored.bases = this.#stored.bases.filter((entry) => entry.name !== name);
    const entry = { id: this.#stored.next++, name, opened: 0 };
    this.#stored.bases.push(entry);
    this.#save();
    return entry;
  }

  remove(id: number): void {
    this.#stored.bases = this.#stored.bases.filter((entry) => entry.id !== id);
    this.#save();
  }

  /** Makes a connection to a knowledge base that was just opened for it. */
  connect(base: number): string {
    const connection = randomBytes(16).toString('base64url');
    this.#stored.connections[hashOf(connection)] = { base, used: 0 };
    this.setBase(connection, base);
    return connection;
  }

  /** The list id that a connection has open, or undefined when the connection is unknown. */
  baseOf(connection: string): number | undefined {
    const stored = this.#stored.connections[hashOf(connection)];
    if (!stored) return undefined;
    // Once an hour is exact enough for a life of 30 days.
    if (Date.now() - stored.used > 3600_000) {
      stored.used = Date.now();
      this.#save();
    }
    return stored.base;
  }

  setBase(connection: string, base: number): void {
    const stored = this.#stored.connections[hashOf(connection)];
    const entry = this.entry(base);
    if (!stored || !entry) return;
    stored.base = base;
    stored.used = Date.now();
    entry.opened = Math.max(Date.now(), ...this.#stored.bases.map(({ opened }) => opened + 1));
    this.#save();
  }
}
