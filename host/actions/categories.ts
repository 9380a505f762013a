import { Failure } from '../failure';
import type { Fields } from '../fields';
import {
  categoryByName,
  deleteCategory,
  hasCategory,
  itemKind,
  relationKind,
  updateCategory,
} from '../store/categories';
import type { Store } from '../store/store';
import { type Action, changing } from './action';

function readCategory(store: Store, kind: number, fields: Fields) {
  const category = store.get<{ tn: string; o: string }>(
    'SELECT name tn, props o FROM category WHERE id=? AND kind=?',
    fields.int('id'),
    kind,
  );
  return category ? { r: 1, ...category } : { r: 0, tn: '', o: '' };
}

/** The existing category of that name stays as it is. */
function makeCategory(kind: number, nameField: string) {
  return changing((store, fields) => ({
    i: categoryByName(store, kind, fields.text(nameField) ?? '', fields.text('properties')),
  }));
}

function changeCategory(kind: number, nameField: string) {
  return changing((store, fields) => {
    const id = fields.int('id');
    if (id < 0) return {};
    if (!hasCategory(store, kind, id)) throw new Failure(404, `There is no category ${id} any more.`);
    updateCategory(store, id, fields.text(nameField), fields.text('properties'));
    return {};
  });
}

function removeCategory(kind: number) {
  return changing((store, fields) => {
    deleteCategory(store, kind, fields.int('id'));
    return {};
  });
}

const getitemsincategory: Action<'getitemsincategory'> = (store, fields) => {
  const id = fields.int('id');
  if (id >= 0 && !hasCategory(store, itemKind, id)) return { n: 0, i: [] };
  const limit = fields.int('maxresults');
  const items = store.all<{ i: number; n: string }>(
    `SELECT i.id i, i.plain n FROM member m CROSS JOIN item i ON i.id=m.owner
     WHERE m.cat=? AND (m.tag=0 OR i.cat<>m.cat) ORDER BY m.tag, m.owner LIMIT ?`,
    id,
    limit < 1 ? -1 : limit,
  );
  return { n: 0, i: items };
};

const getitemtemplate: Action<'getitemtemplate'> = (store, fields) => readCategory(store, itemKind, fields);
const getrelationtemplate: Action<'getrelationtemplate'> = (store, fields) =>
  readCategory(store, relationKind, fields);

export const categoryActions = {
  getitemtemplate,
  getrelationtemplate,
  newitemtemplate: makeCategory(itemKind, 'itemtemplatename'),
  newrelationtemplate: makeCategory(relationKind, 'relationtemplatename'),
  updateitemtemplate: changeCategory(itemKind, 'itemtemplatename'),
  updaterelationtemplate: changeCategory(relationKind, 'relationtemplatename'),
  deleteitemtemplate: removeCategory(itemKind),
  deleterelationtemplate: removeCategory(relationKind),
  getitemsincategory,
};
