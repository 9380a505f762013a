import { newGuid } from '../data/lists';
import type { Session } from '../session/session';
import { BrowserTable } from './browserDatabase';

/** What a draft belongs to: an item's id, say. */
type Name = string | number;

interface Draft<Content> {
  /** Content id of the knowledge base, kind and name, and the page that keeps it. */
  key: [database: string, kind: string, name: Name, page: string];
  time: number;
  content: Content;
}

const table = new BrowserTable('Drafts', 'Drafts', (database) => {
  database.createObjectStore('Drafts', { keyPath: 'key' });
});

const page = newGuid();
const lockOf = (id: string): string => `tvl-page-${id}`;

let registered: Promise<void> | undefined;
/** The browser holds a lock for this page, and lets go of it when the page ends in whatever way. */
function register(): Promise<void> {
  registered ??= new Promise((resolve) => {
    const hold = () => {
      resolve();
      return new Promise(() => {});
    };
    // Without locks the page is the only one of its host.
    if (navigator.locks) navigator.locks.request(lockOf(page), hold).catch(() => resolve());
    else resolve();
  });
  return registered;
}

/** Tells of a page whether it is another one that is still open. */
async function findOpenPages(): Promise<(id: string) => boolean> {
  const { held = [] } = (await navigator.locks?.query()) ?? {};
  const names = new Set(held.map(({ name }) => name));
  return (id) => id !== page && names.has(lockOf(id));
}

/**
 * Keeps in the browser what the host doesn't have yet, so that it outlives a page that crashes, is closed or reloaded.
 * Each open page has drafts of its own; those of a page that is gone can be taken over.
 *
 *     const drafts = new Drafts<Answer[]>(grix.session, 'answers');
 *     await drafts.keep(session, answers);   // until the host has them:
 *     await drafts.drop(session);
 *     for (const name of await drafts.findLeft()) send(await drafts.takeOver(name));
 *
 * All methods are about the knowledge base that is open when they are called. Contents are copied as by
 * `structuredClone`. What the browser refuses, because its disk is full, say, rejects.
 */
export class Drafts<Content> {
  readonly #session: Session;
  readonly #kind: string;

  constructor(session: Session, kind: string) {
    this.#session = session;
    this.#kind = kind;
  }

  /** Keeps something in the place of what this page has kept under the same name. */
  async keep(name: Name, content: Content): Promise<void> {
    const draft: Draft<Content> = { key: this.#keyOf(name), time: Date.now(), content };
    await register();
    await table.ask('readwrite', (drafts) => {
      const request = drafts.put(draft);
      // Goes on although the page ends now.
      drafts.transaction.commit();
      return request;
    });
  }

  /** Forgets what this page has kept. */
  async drop(name: Name): Promise<void> {
    const key = this.#keyOf(name);
    await register();
    await table.ask('readwrite', (drafts) => drafts.delete(key));
  }

  /** Leaves what this page has kept as if the page were gone: what it keeps from now on doesn't take its place. */
  async release(name: Name): Promise<void> {
    const key = this.#keyOf(name);
    await register();
    await table.ask<Draft<Content> | undefined>('readwrite', (all) => {
      const asked = all.get(key);
      asked.onsuccess = () => {
        if (!asked.result) return;
        all.delete(key);
        all.put({ ...asked.result, key: [key[0], key[1], key[2], newGuid()] });
      };
      return asked;
    });
  }

  /** The names under which something was left: by this page, or by others that are gone. */
  async findLeft(): Promise<Name[]> {
    const [database] = this.#keyOf('');
    const range = IDBKeyRange.bound([database, this.#kind], [database, this.#kind, []]);
    const keys = (await table.ask('readonly', (drafts) =>
      drafts.getAllKeys(range),
    )) as Draft<Content>['key'][];
    const isOpen = await findOpenPages();
    return [...new Set(keys.filter(([, , , owner]) => !isOpen(owner)).map(([, , name]) => name))];
  }

  /**
   * What was left under a name: by this page, else the newest of several. From now on this page keeps it, and no other
   * is given it. Undefined when there is nothing, or the page that wrote it is still open.
   */
  async takeOver(name: Name): Promise<Content | undefined> {
    const own = this.#keyOf(name);
    const [database, kind] = own;
    const range = IDBKeyRange.bound([database, kind, name], [database, kind, name, []]);
    await register();
    const drafts: Draft<Content>[] = await table.ask('readonly', (all) => all.getAll(range));
    if (!drafts.length) return undefined;
    const isOpen = await findOpenPages();
    const mine = drafts.find(({ key }) => key[3] === page);
    if (mine) return mine.content;
    const left = drafts.filter(({ key }) => !isOpen(key[3])).sort((a, b) => b.time - a.time);
    for (const { key } of left) {
      const taken = await table.ask<Draft<Content> | undefined>('readwrite', (all) => {
        const asked = all.get(key);
        asked.onsuccess = () => {
          if (!asked.result) return;
          all.delete(key);
          all.put({ ...asked.result, key: own });
        };
        return asked;
      });
      if (taken) return taken.content;
    }
    return undefined;
  }

  #keyOf(name: Name): Draft<Content>['key'] {
    const { loadedDatabase, database } = this.#session;
    // Some hosts tell no content id.
    return [loadedDatabase || database, this.#kind, name, page];
  }
}
