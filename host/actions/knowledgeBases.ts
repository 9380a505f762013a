import { randomUUID } from 'node:crypto';
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ActionName, Actions, ConnectReply, KnowledgeBaseReply } from '../../protocol';
import type { CatalogEntry } from '../catalog';
import { Failure } from '../failure';
import type { Fields } from '../fields';
import type { KnowledgeBases } from '../knowledgeBases';
import { clearHistory } from '../store/history';
import type { Action } from './action';

/** The page that asks: its connection and the list id of the file it has open. */
export interface Session {
  bases: KnowledgeBases;
  connection: string;
  base: number;
}

/** An action on the files themselves, which needs no open knowledge base. */
type FileAction<Name extends ActionName> = (session: Session, fields: Fields) => Actions[Name]['reply'];

export function replyOf(entry: CatalogEntry): KnowledgeBaseReply {
  return { r: 1, i: entry.id, n: entry.name };
}

/**
 * Opens the wanted knowledge base, else the last opened one that can be read, else a new one.
 * @param declined those that the user doesn't want to open
 */
export function connect(
  bases: KnowledgeBases,
  wanted: number,
  declined: readonly number[] = [],
): ConnectReply {
  const entries = bases.catalog.list();
  const first = entries.find((entry) => entry.id === wanted) ?? entries[0];
  const sorted = first ? [first, ...entries.filter((entry) => entry !== first)] : [];
  const allowed = sorted.filter(({ id }) => !declined.includes(id));
  const entry = allowed.find((each) => canOpen(bases, each)) ?? bases.make('knowledgebase');
  return {
    c: bases.catalog.connect(entry.id),
    i: entry.id,
    n: entry.name,
    ...(first && first !== entry ? { u: first.name } : {}),
  };
}

function canOpen(bases: KnowledgeBases, entry: CatalogEntry): boolean {
  try {
    bases.store(entry.id);
    return true;
  } catch (error) {
    console.error(`"${entry.name}" can't be opened: ${error instanceof Error ? error.message : error}`);
    return false;
  }
}

const getavailabledatabases: FileAction<'getavailabledatabases'> = ({ bases, base }) => ({
  d: bases.catalog.list().map((entry) => ({ i: entry.id, n: entry.name })),
  i: base,
});

const setuserdatabaseid: FileAction<'setuserdatabaseid'> = ({ bases, connection }, fields) => {
  const id = fields.int('userdatabaseid');
  if (!bases.catalog.list().some((entry) => entry.id === id)) return 0;
  bases.store(id);
  bases.catalog.setBase(connection, id);
  return 1;
};

const newdatabase: FileAction<'newdatabase'> = ({ bases }, fields) => {
  const name = fields.text('databasename') ?? '';
  const example = fields.text('example');
  return replyOf(example ? bases.makeExample(example, name) : bases.make(name));
};

const copydatabase: FileAction<'copydatabase'> = ({ bases, base }, fields) =>
  replyOf(bases.copy(bases.store(base), fields.text('databasename') ?? ''));

const deletedatabase: FileAction<'deletedatabase'> = ({ bases, connection, base }, fields) => {
  const wanted = fields.has('userdatabaseid') ? fields.int('userdatabaseid') : base;
  if (!bases.catalog.list().some((entry) => entry.id === wanted)) {
    throw new Failure(404, 'The file of this knowledge base is gone.');
  }
  bases.remove(wanted);
  const open = wanted !== base && bases.catalog.entry(base);
  if (open) return { ...replyOf(open), c: 0 };
  const other = bases.catalog.list().find((entry) => canOpen(bases, entry));
  const next = other ?? bases.make('knowledgebase');
  bases.catalog.setBase(connection, next.id);
  return { ...replyOf(next), c: other ? 0 : 1 };
};

/** Keeps a file that the page made in the folder "exports". */
const savefile: FileAction<'savefile'> = ({ bases, base }, fields) => {
  const folder = join(bases.folder, 'exports');
  mkdirSync(folder, { recursive: true });
  const ending = (fields.text('extension') ?? '').replace(/^\./, '');
  if (!/^[a-z0-9]{1,8}$/i.test(ending)) throw new Failure(400, `"${ending}" is no file extension.`);
  const now = new Date();
  const time = new Date(now.getTime() - now.getTimezoneOffset() * 60_000).toISOString();
  const stem = `${bases.catalog.entry(base)?.name ?? 'export'} ${time.slice(0, 19).replace('T', ' ').replaceAll(':', '-')}`;
  const bytes = Buffer.from((fields.text('base64data') ?? '').replace(/^data:[^,]*,/, ''), 'base64');
  for (let number = 1; ; number++) {
    const name = `${stem}${number === 1 ? '' : ` ${number}`}.${ending}`;
    try {
      writeFileSync(join(folder, name), bytes, { flag: 'wx' });
      return 1;
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'EEXIST') continue;
      rmSync(join(folder, name), { force: true });
      throw error;
    }
  }
};

export const fileActions = {
  getavailabledatabases,
  setuserdatabaseid,
  newdatabase,
  copydatabase,
  deletedatabase,
  savefile,
};

const getdatabaseid: Action<'getdatabaseid'> = (store, fields) => {
  if (fields.flag('resetdatabaseid') && fields.flag('updatemodifiedflag'))
    store.write(() => store.setMeta('dbid', randomUUID()));
  return store.meta<string>('dbid');
};

const getdatabasestatistics: Action<'getdatabasestatistics'> = (store) => {
  const count = (sql: string) => store.value(`SELECT count(*) FROM ${sql}`)!;
  const used = (kind: number) => count(`category WHERE kind=${kind} AND id IN (SELECT cat FROM member)`);
  return {
    ic: count('item'),
    rc: count('relation'),
    itc: count('category WHERE kind=0'),
    uitc: used(0),
    rtc: count('category WHERE kind=1'),
    urtc: used(1),
    ric: count('record'),
    uic: count('step'),
    dbs: store.value('SELECT page_count*page_size FROM pragma_page_count, pragma_page_size')!,
  };
};

const shrinkdatabase: Action<'shrinkdatabase'> = (store) => {
  clearHistory(store);
  store.compact();
  return {};
};

export const contentActions = { getdatabaseid, getdatabasestatistics, shrinkdatabase };
