import type { Named } from '../../protocol';
import { Failure } from '../failure';
import type { Fields } from '../fields';
import { chosenCategory, chosenTags, itemKind, relationKind } from '../store/categories';
import type { Store } from '../store/store';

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

/** What a request says of an item; undefined where it says nothing. */
export function itemFields(store: Store, fields: Fields) {
  const tags = fields.array('itemtags');
  return {
    name: fields.text('itemname'),
    descr: fields.text('itemdescription'),
    url: fields.text('itemdirectlinkurl'),
    props: fields.text('itemproperties'),
    cat: chosenCategory(store, itemKind, {
      id: fields.int('itemtemplateid'),
      name: fields.text('itemtemplatename'),
    }),
    tags: tags && chosenTags(store, itemKind, tags),
  };
}

/** What a request says of a relation; undefined where it says nothing. */
export function relationFields(store: Store, fields: Fields) {
  const tags = fields.array('relationtags');
  return {
    name: fields.text('relationname'),
    back: fields.text('relationbackrelname'),
    descr: fields.text('relationdescription'),
    props: fields.text('relationproperties'),
    cat: chosenCategory(store, relationKind, {
      id: fields.int('relationtemplateid'),
      name: fields.text('relationtemplatename'),
    }),
    tags: tags && chosenTags(store, relationKind, tags),
  };
}
