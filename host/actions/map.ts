import type {
  ItemCategoryRecord,
  MapItemRecord,
  MapRelationRecord,
  MapResponse,
  RelationCategoryRecord,
  TableRow,
} from '../../protocol';
import type { Fields } from '../fields';
import { parseTags } from '../store/categories';
import { Filter } from '../store/filter';
import { stepLabels } from '../store/history';
import { shownName } from '../store/relations';
import { type InnerRelation, Selection } from '../store/selection';
import type { Store } from '../store/store';
import { type Reached, type WalkLimits, walk } from '../store/walk';
import type { Action } from './action';
import { picturesOf } from './pictures';
import { findItems } from './search';

const mostTableRows = 100;

export const map: Action<'map'> = (store, fields) => {
  const property = (name: string) => store.value<string>('SELECT value FROM prop WHERE name=?', name) ?? '';
  const labels = stepLabels(store);
  const reply: MapResponse = {
    n: 0,
    d: store.meta('counter'),
    p: property('dp'),
    ...(fields.flag('bookmarks') ? { bm: property('bookmarks') } : {}),
    ui: labels.undo,
    ri: labels.redo,
    i: [],
    r: [],
    it: [],
    rt: [],
    hl: [],
  };
  const root = rootOf(store, fields);
  if (root === undefined) return reply;
  if (fields.flag('updatetextnote')) {
    reply.a = store.get<{ r: number; h: string }>('SELECT id r, html h FROM note WHERE item=?', root) ?? {
      r: -1,
    };
  }

  const filter = new Filter(store, {
    items: fields.ids('excludeitemids'),
    itemCategories: fields.ids('excludeitemtemplateids'),
    relations: fields.ids('excluderelationids'),
    relationCategories: fields.ids('excluderelationtemplateids'),
    mode: fields.int('filtermode'),
  });
  const limits = limitsOf(fields);
  const { reached, sequences } = walk(store, root, limits, filter);
  const selection = new Selection(store, reached, limits, filter);
  if (fields.flag('bare')) return { ...reply, ...bareRecords(store, reached, selection) };
  const isTable = fields.int('displaymode') === 1;
  reply.hl = selection.hidden;
  const further = fields.flag('crosslinks') ? 'all' : 'children';
  reply.r = relationRecords(selection.relations(isTable ? 'none' : further), reached, sequences);
  reply.i = itemRecords(store, reached, selection, {
    texts: isTable || fields.flag('expanded'),
    held: fields.ids('imagecache'),
  });
  addCategories(store, reply);
  return reply;
};

function limitsOf(fields: Fields): WalkLimits {
  const limit = (key: string) => {
    const value = fields.int(key);
    return value < 1 ? 100 : Math.min(value, 100_000);
  };
  return {
    items: limit('maxitems'),
    levels: fields.int('displaymode') === 1 ? 1 : limit('maxlevel'),
    children: [1, 2, 3, 4].map((level) => limit(`maxchildslevel${level}`)),
    tableRelations: fields.flag('tablerelations'),
    everything: fields.flag('everything'),
  };
}

function rootOf(store: Store, fields: Fields): number | undefined {
  const search = fields.text('search')?.trim();
  const hit = search ? findItems(store, search, 1)[0] : undefined;
  if (hit) return hit.id;
  const id = fields.int('id');
  if (store.exists('item', id)) return id;
  // Only the diagram's own loading may land elsewhere: a note or a question must never get a stranger's data.
  if (id >= 0 && !fields.has('hiddenrelations')) return undefined;
  return store.value('SELECT id FROM item ORDER BY id LIMIT 1');
}

/** What hangs together and where it stands, without all that large knowledge bases say about it. */
function bareRecords(store: Store, reached: Reached[], selection: Selection): Pick<MapResponse, 'i' | 'r'> {
  const properties = store.column<string>(
    'SELECT i.props FROM json_each(?) j CROSS JOIN item i ON i.id=j.value',
    JSON.stringify(reached.map(({ id }) => id)),
  );
  const items = reached.map(({ id: i, parent: p, level: l }, index) => ({ i, p, l, o: properties[index]! }));
  const relations = selection.relations('all').map(({ id: r, f, t, level: v }) => ({ r, f, t, v }));
  return { i: items as MapItemRecord[], r: relations as MapRelationRecord[] };
}

function relationRecords(
  relations: InnerRelation[],
  reached: Reached[],
  sequences: Map<number, number>,
): MapRelationRecord[] {
  const pairOf = ({ start, end }: InnerRelation) =>
    Math.min(start, end) * reached.length + Math.max(start, end);
  const counts = new Map<number, number>();
  const records = relations.map((relation): MapRelationRecord => {
    const pair = pairOf(relation);
    const earlier = counts.get(pair) ?? 0;
    counts.set(pair, earlier + 1);
    return {
      r: relation.id,
      f: relation.f,
      t: relation.t,
      l: shownName(relation.name),
      s: shownName(relation.back),
      tr: relation.cat,
      tg: parseTags(relation.tags),
      v: relation.level,
      o: relation.props,
      n: earlier,
      c: 1,
      sn: sequences.get(relation.id) ?? 0,
      u: '',
    };
  });
  for (const [index, relation] of relations.entries()) records[index]!.c = counts.get(pairOf(relation))!;
  return records;
}

function itemRecords(
  store: Store,
  reached: Reached[],
  selection: Selection,
  options: { texts: boolean; held: Set<number> },
): MapItemRecord[] {
  const ids = JSON.stringify(reached.map((item) => item.id));
  const tables = tableRows(store, ids);
  const pictures = picturesOf(store, ids, options.held);
  const rows = store.tuples<[number, string, string, string, string, number, number, string, number, number]>(
    `SELECT j.key, i.name, i.url, i.props, ${options.texts ? 'i.descr' : "''"}, i.descr<>'', i.cat, i.tags,
         coalesce((SELECT id FROM note WHERE item=i.id), -1),
         coalesce((SELECT min(id) FROM relation WHERE t=i.id), -1)
       FROM json_each(?) j CROSS JOIN item i ON i.id=j.value`,
    ids,
  );
  const records: MapItemRecord[] = new Array(rows.length);
  for (const [index, name, url, props, descr, isDescribed, cat, tags, note, first] of rows) {
    const item = reached[index]!;
    const picture = pictures.get(item.id);
    records[index] = {
      i: item.id,
      n: name,
      u: url,
      o: props,
      dt: descr,
      d: isDescribed,
      ti: cat,
      tg: parseTags(tags),
      p: item.parent,
      l: item.level,
      c: item.children,
      sn: item.sequence,
      fr: first,
      a: note,
      mr: selection.more[index]!,
      hr: selection.barred[index]!,
      tb: tables.get(index) ?? [],
      k: picture?.preview ?? '',
      s: picture ? 1 : 0,
      f: picture?.border ?? 0,
    };
  }
  return records;
}

/** The table relations of each item (by its index in the list), read from its own end. */
function tableRows(store: Store, ids: string): Map<number, TableRow[]> {
  const rows = store.all<{ key: number; id: number; name: string; value: string; pos: number }>(
    `SELECT j.key, r.id, r.name, o.name value, r.fpos pos
     FROM json_each(?) j CROSS JOIN relation r INDEXED BY tab_f ON r.f=j.value AND r.tab>0
     CROSS JOIN item o ON o.id=r.t WHERE r.tab&1
     UNION ALL SELECT j.key, r.id, r.back, o.name, r.tpos
     FROM json_each(?) j CROSS JOIN relation r INDEXED BY tab_t ON r.t=j.value AND r.tab>0
     CROSS JOIN item o ON o.id=r.f WHERE r.tab&2`,
    ids,
    ids,
  );
  rows.sort((one, two) => one.key - two.key || one.pos - two.pos || one.id - two.id);
  const tables = new Map<number, TableRow[]>();
  for (const { key, name, value } of rows) {
    const table = tables.get(key) ?? [];
    tables.set(key, table);
    if (table.length < mostTableRows) table.push({ n: shownName(name), v: value });
  }
  return tables;
}

/** Adds every category that the reply names. */
function addCategories(store: Store, reply: MapResponse): void {
  const items = new Set(reply.i.flatMap((item) => [item.ti, ...item.tg]));
  const relations = new Set(reply.r.flatMap((relation) => [relation.tr, ...relation.tg]));
  const read = <Row>(columns: string, ids: Set<number>) =>
    store.all<Row>(
      `SELECT ${columns} FROM category WHERE id IN (SELECT value FROM json_each(?)) ORDER BY id`,
      JSON.stringify([...ids]),
    );
  reply.it = read<ItemCategoryRecord>('id ti, name tn, props o', items);
  reply.rt = read<RelationCategoryRecord>('id tr, name tn, props o', relations);
}
