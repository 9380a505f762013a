import type { Named } from '../../protocol';
import { Failure } from '../failure';
import type { Fields } from '../fields';
import { chosenCategory, chosenTags, itemKind, relationKind } from '../store/categories';
import { deleteItem, insertItem, updateItem, writeNote } from '../store/items';
import { placeBehind } from '../store/places';
import { insertRelation } from '../store/relations';
import type { Store } from '../store/store';
import { type Action, changing } from './action';

/** The tags of an element, with their names. */
export function namedTags(store: Store, tags: string): Named[] {
  if (tags === '[]') return [];
  return store.all<Named>(
    'SELECT c.id i, c.name n FROM json_each(?) j JOIN category c ON c.id=j.value ORDER BY j.key',
    tags,
  );
}

export function requireElement(store: Store, table: 'item' | 'relation' | 'category', id: number): void {
  if (!store.exists(table, id)) throw new Failure(404, `There is no ${table} ${id} any more.`);
}

const getitem: Action<'getitem'> = (store, fields) => {
  const item = store.get<{
    n: string;
    t: string;
    u: string;
    ti: number;
    tn: string;
    tags: string;
    o: string;
  }>(
    `SELECT i.name n, i.descr t, i.url u, i.cat ti, coalesce(c.name, '') tn, i.tags, i.props o
     FROM item i LEFT JOIN category c ON c.id=i.cat WHERE i.id=?`,
    fields.int('id'),
  );
  if (!item) return { r: 0, n: '', t: '', u: '', ti: -1, tn: '', tg: [], o: '' };
  const { tags, ...rest } = item;
  return { r: 1, ...rest, tg: namedTags(store, tags) };
};

/** Category and tags as an item's request names them; undefined where it says nothing. */
function grouping(store: Store, fields: Fields) {
  const tags = fields.array('itemtags');
  return {
    cat: chosenCategory(store, itemKind, {
      id: fields.int('itemtemplateid'),
      name: fields.text('itemtemplatename'),
    }),
    tags: tags && chosenTags(store, itemKind, tags),
  };
}

function texts(fields: Fields) {
  return {
    name: fields.text('itemname'),
    descr: fields.text('itemdescription'),
    url: fields.text('itemdirectlinkurl'),
    props: fields.text('itemproperties'),
  };
}

const newitem: Action<'newitem'> = changing((store, fields) => {
  const parent = fields.int('id');
  if (parent >= 0 && !store.exists('item', parent)) return { i: -1, r: -1, a: -1 };
  const item = insertItem(store, { ...texts(fields), ...grouping(store, fields) });
  const html = fields.text('textnotehtml');
  const note = html ? writeNote(store, item, html, fields.text('textnotetext')) : -1;
  if (parent < 0) return { i: item, r: -1, a: note };
  const sequence = fields.int('sequencefrom');
  const relation = insertRelation(
    store,
    { f: parent, t: item, fpos: sequence < 0 ? undefined : placeBehind(store, parent, sequence, -1) },
    {
      name: fields.text('relationname'),
      back: fields.text('relationbackrelname'),
      descr: fields.text('relationdescription'),
      props: fields.text('relationproperties'),
      cat: chosenCategory(store, relationKind, {
        id: fields.int('relationtemplateid'),
        name: fields.text('relationtemplatename'),
      }),
    },
  );
  return { i: item, r: relation, a: note };
});

const updateitem: Action<'updateitem'> = changing((store, fields) => {
  const id = fields.int('id');
  if (id < 0) return { a: -1 };
  requireElement(store, 'item', id);
  updateItem(store, id, { ...texts(fields), ...grouping(store, fields) });
  const properties = fields.text('itemtemplateproperties');
  if (properties !== undefined) {
    store.update('category', store.value('SELECT cat FROM item WHERE id=?', id)!, { props: properties });
  }
  const html = fields.text('textnotehtml');
  if (html) return { a: writeNote(store, id, html, fields.text('textnotetext')) };
  if (fields.int('textnoterecordid') === -2) store.run('DELETE FROM note WHERE item=?', id);
  return { a: -1 };
});

const updateitems: Action<'updateitems'> = changing((store, fields) => {
  const properties = fields.list('itemproperties');
  const ids = fields.list('ids');
  if (ids.length !== properties.length) {
    throw new Failure(400, 'The lists "ids" and "itemproperties" differ in length.');
  }
  for (const [index, id] of ids.entries()) store.update('item', Number(id), { props: properties[index]! });
  return {};
});

const deleteitem: Action<'deleteitem'> = changing((store, fields) => {
  deleteItem(store, fields.int('id'));
  return {};
});

export const itemActions = { getitem, newitem, updateitem, updateitems, deleteitem };
