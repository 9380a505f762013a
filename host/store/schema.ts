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
  sql: string;
}

/** What a file consists of, by name; without what SQLite adds for itself. */
function partsOf(db: Database.Database): Map<string, Part> {
  const parts = db
    .prepare<[], Part & { name: string }>(
      `SELECT type, name, sql FROM sqlite_master WHERE name NOT LIKE 'sqlite\\_%' ESCAPE '\\'
         AND NOT (type='table' AND name IN ('words_data','words_idx','words_docsize','words_config'))`,
    )
    .all();
  return new Map(parts.map(({ name, type, sql }) => [name, { type, sql: sql.replace(/\s+/g, ' ') }]));
}

let expected: Map<string, Part> | undefined;

function expectedParts(): Map<string, Part> {
  if (!expected) {
    const model = new Database(':memory:');
    model.exec(schema);
    expected = partsOf(model);
    model.close();
  }
  return expected;
}

/**
 * Refuses what is no knowledge base. One made by an earlier version has the same tables, but perhaps other
 * indexes or triggers: they are made anew. Whoever changes a table raises `schemaVersion` and turns the files
 * of earlier versions over here, in the same transaction.
 */
export function adaptSchema(db: Database.Database): void {
  const found = partsOf(db);
  const wanted = expectedParts();
  const differs = (name: string) => found.get(name)?.sql !== wanted.get(name)?.sql;
  const version = differs('meta')
    ? 0
    : Number(db.prepare("SELECT v FROM meta WHERE k='version'").pluck().get());
  if (version > schemaVersion) {
    throw new Failure(422, 'This knowledge base was made by a newer version of Tavrel.');
  }
  const outdated = [...new Set([...found.keys(), ...wanted.keys()])].filter(differs);
  const canChange = (name: string) =>
    (wanted.get(name) ?? found.get(name))!.type === 'index' || wanted.get(name)?.type === 'trigger';
  if (!version || !outdated.every(canChange)) throw new Failure(422, 'This file is not a knowledge base.');
  if (!outdated.length) return;
  db.transaction(() => {
    for (const name of outdated) {
      const old = found.get(name);
      if (old) db.exec(`DROP ${old.type} "${name.replaceAll('"', '""')}"`);
    }
    for (const name of outdated) db.exec(wanted.get(name)?.sql ?? '');
  }).immediate();
}
