import { Failure } from '../failure';
import { deleteItem, insertItem, updateItem, writeNote } from '../store/items';
import { placeBehind } from '../store/places';
import { insertRelation } from '../store/relations';
import { type Action, changing } from './action';
import {
  elementsToDelete,
  itemFields,
  namedTags,
  relationFields,
  requireElement,
  updateOwnCategory,
} from './elementFields';

const getitem: Action<'getitem'> = (store, fields) => {
  const item = store.get<{
    n: string;
    t: string;
    u: string;
    ti: number;
    tn: string;
    tags: string;
    o: string;
    a: number;
  }>(
    `SELECT i.name n, i.descr t, i.url u, i.cat ti, coalesce(c.name, '') tn, i.tags, i.props o,
       coalesce((SELECT id FROM note WHERE item=i.id), -1) a
     FROM item i LEFT JOIN category c ON c.id=i.cat WHERE i.id=?`,
    fields.int('id'),
  );
  if (!item) return { r: 0, n: '', t: '', u: '', ti: -1, tn: '', tg: [], o: '' };
  const { tags, ...rest } = item;
  return { r: 1, ...rest, tg: namedTags(store, tags) };
};

const newitem: Action<'newitem'> = changing((store, fields) => {
  const parent = fields.int('id');
  if (parent >= 0 && !store.exists('item', parent)) return { i: -1, r: -1, a: -1 };
  const item = insertItem(store, itemFields(store, fields), fields.int('formerid'));
  const html = fields.text('textnotehtml');
  const note = html ? writeNote(store, item, html, fields.text('textnotetext')) : -1;
  if (parent < 0) return { i: item, r: -1, a: note };
  const sequence = fields.int('sequencefrom');
  const relation = insertRelation(
    store,
    { f: parent, t: item, fpos: sequence < 0 ? undefined : placeBehind(store, parent, sequence, -1) },
    relationFields(store, fields),
  );
  return { i: item, r: relation, a: note };
});

const updateitem: Action<'updateitem'> = changing((store, fields) => {
  const id = fields.int('id');
  if (id < 0) return { a: -1 };
  requireElement(store, 'item', id);
  updateItem(store, id, itemFields(store, fields));
  updateOwnCategory(store, 'item', id, fields);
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
  const withTables = fields.flag('tablerelations');
  const relations = elementsToDelete(fields).flatMap((id) => deleteItem(store, id));
  const shown = relations.filter(({ tab }) => withTables || !tab);
  return { all: 1, j: [...new Set(shown.flatMap(({ f, t }) => [f, t]))] };
});

export const itemActions = { getitem, newitem, updateitem, updateitems, deleteitem };
