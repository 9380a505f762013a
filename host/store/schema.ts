import Database from 'better-sqlite3';
import { Failure } from '../failure';

/** Stands in every file; a file with a higher one is left alone. */
export const schemaVersion = 1;

/** The tables whose changes can be undone, with every column but the id. */
export const trackedColumns = {
  prop: ['name', 'value'],
  category: ['kind', 'name', 'key', 'props'],
  item: ['name', 'plain', 'key', 'descr', 'url', 'cat', 'tags', 'props'],
  relation: ['f', 'fpos', 't', 'tpos', 'name', 'back', 'tab', 'descr', 'cat', 'tags', 'level', 'props'],
  note: ['item', 'html', 'plain'],
  record: ['name', 'descr', 'type', 'mime', 'kind', 'uri', 'info', 'body', 'preview', 'data'],
  link: ['record', 'owner', 'isrel', 'pos'],
} as const;

export type TrackedTable = keyof typeof trackedColumns;

const tables = `
CREATE TABLE meta(k TEXT PRIMARY KEY, v) WITHOUT ROWID;
CREATE TABLE prop(id INTEGER PRIMARY KEY, name TEXT UNIQUE, value TEXT);
CREATE TABLE category(id INTEGER PRIMARY KEY AUTOINCREMENT, kind INT, name TEXT, key TEXT, props TEXT);
CREATE TABLE item(id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, plain TEXT, key TEXT,
  descr TEXT, url TEXT, cat INT, tags TEXT, props TEXT);
CREATE TABLE relation(id INTEGER PRIMARY KEY AUTOINCREMENT, f INT, fpos REAL, t INT, tpos REAL,
  name TEXT, back TEXT, tab INT, descr TEXT, cat INT, tags TEXT, level INT, props TEXT);
CREATE TABLE note(id INTEGER PRIMARY KEY AUTOINCREMENT, item INT UNIQUE, html TEXT, plain TEXT);
CREATE TABLE record(id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, descr TEXT, type TEXT,
  mime TEXT, kind TEXT, uri TEXT, info TEXT, body TEXT, preview TEXT, data INT);
CREATE TABLE link(id INTEGER PRIMARY KEY AUTOINCREMENT, record INT, owner INT, isrel INT, pos REAL);
CREATE TABLE bytes(id INTEGER PRIMARY KEY AUTOINCREMENT, data BLOB);
CREATE TABLE progress(kind INT, target INT, type INT, dir INT, row TEXT,
  PRIMARY KEY(kind,target,type,dir)) WITHOUT ROWID;
CREATE TABLE review(id INTEGER PRIMARY KEY, time INT, row TEXT);

CREATE TABLE step(pos INTEGER PRIMARY KEY, last INT, label TEXT, before TEXT, after TEXT, undone INT);
CREATE TABLE image(id INTEGER PRIMARY KEY, pos INT, tbl TEXT, row INT, old TEXT);

CREATE TABLE member(cat INT, tag INT, owner INT, PRIMARY KEY(cat,tag,owner)) WITHOUT ROWID;
CREATE TABLE dated(item INT, field TEXT, t INT, PRIMARY KEY(item,field)) WITHOUT ROWID;
CREATE VIRTUAL TABLE words USING fts5(body, content='', contentless_delete=1);

CREATE INDEX rel_f ON relation(f,fpos,t);
CREATE INDEX rel_t ON relation(t,tpos,f);
CREATE INDEX level_f ON relation(f,level) WHERE level<999999999;
CREATE INDEX level_t ON relation(t,level) WHERE level<999999999;
CREATE INDEX tab_f ON relation(f,fpos) WHERE tab>0;
CREATE INDEX tab_t ON relation(t,tpos) WHERE tab>0;
CREATE INDEX item_key ON item(key);
CREATE INDEX cat_key ON category(kind,key);
CREATE INDEX link_owner ON link(isrel,owner,pos);
CREATE INDEX link_record ON link(record);
CREATE INDEX record_data ON record(data);
CREATE INDEX dated_t ON dated(field,t);
CREATE INDEX review_time ON review(time);
CREATE INDEX image_pos ON image(pos);
`;

/** While `rec` holds a position, every changed row leaves its old state there. */
function triggersOf(table: TrackedTable): string {
  const rec = "(SELECT v FROM meta WHERE k='rec')";
  const old = `json_array(${trackedColumns[table].map((column) => `OLD.${column}`).join(',')})`;
  const trigger = (event: string, row: string, image: string) =>
    `CREATE TRIGGER ${table}_${event[0]!.toLowerCase()} AFTER ${event} ON ${table} WHEN ${rec} IS NOT NULL
BEGIN INSERT INTO image(pos,tbl,row,old) VALUES(${rec},'${table}',${row}.id,${image}); END;`;
  return [
    trigger('INSERT', 'NEW', 'NULL'),
    trigger('UPDATE', 'OLD', old),
    trigger('DELETE', 'OLD', old),
  ].join('\n');
}

export const schema = [tables, ...(Object.keys(trackedColumns) as TrackedTable[]).map(triggersOf)].join('\n');

interface Part {
  type: string;
  name: string;
  sql: string | null;
}

/** Tables that SQLite makes for itself, with plain columns: nothing in them is ever run. */
const ownTables = /^(?:sqlite_sequence|sqlite_stat[1-4]|words_(?:data|idx|docsize|config))$/;
const keyColumns = String.raw`PRIMARY KEY\([\w, ]+\)`;
const plainTable = new RegExp(
  String.raw`^CREATE TABLE '?(\w+)'?\((?:[\w ]+|${keyColumns})(?:,(?:[\w ]+|${keyColumns}))*\)(?: WITHOUT ROWID)?$`,
);

function isOfSqlite({ type, name, sql }: Part): boolean {
  if (type === 'index' && sql === null) return name.startsWith('sqlite_autoindex_');
  return type === 'table' && ownTables.test(name) && plainTable.exec(sql ?? '')?.[1] === name;
}

/** What a file consists of, without what SQLite adds for itself. */
function partsOf(db: Database.Database): Part[] {
  return db
    .prepare<[], Part>('SELECT type, name, sql FROM sqlite_master')
    .all()
    .map((part) => ({ ...part, sql: part.sql?.replace(/\s+/g, ' ') ?? null }))
    .filter((part) => !isOfSqlite(part));
}

let expected: Map<string, Part> | undefined;

function expectedParts(): Map<string, Part> {
  if (!expected) {
    const model = new Database(':memory:');
    model.exec(schema);
    expected = new Map(partsOf(model).map((part) => [part.name, part]));
    model.close();
  }
  return expected;
}

/** Indexes, and triggers under a name of ours, are made anew when they differ: earlier versions had others. */
function canRenew({ type, name, sql }: Part): boolean {
  // What SQLite makes of a part goes by its text alone.
  const [, made, madeName] = /^CREATE (?:UNIQUE )?(INDEX|TRIGGER) "?(\w+)"? /i.exec(sql ?? '') ?? [];
  const isOurs = type === 'index' || expectedParts().get(name)?.type === type;
  return made?.toLowerCase() === type && madeName === name && isOurs;
}

/** What has to be made anew in a file before it is used. */
export interface OutdatedParts {
  found: Part[];
  missing: Part[];
}

/**
 * Refuses what is no knowledge base, and what brings a table, a view or a trigger along that is not ours: it could
 * do anything once something is written. Whoever changes a table raises `schemaVersion` and turns the files of
 * earlier versions over in `renewParts`.
 */
export function checkSchema(db: Database.Database): OutdatedParts {
  const wanted = expectedParts();
  const parts = partsOf(db);
  const isWanted = ({ type, name, sql }: Part) => {
    const part = wanted.get(name);
    return part?.type === type && part.sql === sql;
  };
  const found = parts.filter((part) => !isWanted(part));
  const names = new Set(parts.filter(isWanted).map(({ name }) => name));
  const missing = [...wanted.values()].filter(({ name }) => !names.has(name));
  const version = names.has('meta')
    ? Number(db.prepare("SELECT v FROM meta WHERE k='version'").pluck().get())
    : 0;
  if (version > schemaVersion) {
    throw new Failure(422, 'This knowledge base was made by a newer version of Tavrel.');
  }
  const isOurs = found.every(canRenew) && missing.every(({ type }) => type === 'index' || type === 'trigger');
  if (!version || !isOurs || names.size + found.length !== parts.length) {
    throw new Failure(422, 'This file is not a knowledge base.');
  }
  return { found, missing };
}

/** Makes outdated indexes and triggers anew. Nothing may be written before. */
export function renewParts(db: Database.Database, { found, missing }: OutdatedParts): void {
  if (!found.length && !missing.length) return;
  db.transaction(() => {
    for (const { type, name } of found) db.exec(`DROP ${type} "${name.replaceAll('"', '""')}"`);
    for (const { sql } of missing) db.exec(sql!);
  }).immediate();
}
