import type { Named } from '../../protocol';
import { Failure } from '../failure';
import type { Fields } from '../fields';
import { chosenCategory, chosenTags, itemKind, relationKind } from '../store/categories';
import type { Store } from '../store/store';

type ElementTable = 'item' | 'relation';

/** The tags of an element, with their names. */
export function namedTags(store: Store, tags: string): Named[] {
  if (tags === '[]') return [];
  return store.all<Named>(
    'SELECT c.id i, c.name n FROM json_each(?) j JOIN category c ON c.id=j.value ORDER BY j.key',
    tags,
  );
}

export function requireElement(store: Store, table: ElementTable, id: number): void {
  if (!store.exists(table, id)) throw new Failure(404, `There is no ${table} ${id} any more.`);
}

/** The elements that a request to delete names. */
export const elementsToDelete = (fields: Fields): number[] => [
  fields.int('id'),
  ...fields.list('others').map(Number),
];

/** What items and relations have in common; the names of the fields begin with that of the table. */
function sharedFields(store: Store, table: ElementTable, fields: Fields) {
  const kind = table === 'item' ? itemKind : relationKind;
  const tags = fields.array(`${table}tags`);
  return {
    name: fields.text(`${table}name`),
    descr: fields.text(`${table}description`),
    props: fields.text(`${table}properties`),
    cat: chosenCategory(store, kind, fields.int(`${table}templateid`), fields.text(`${table}templatename`)),
    tags: tags && chosenTags(store, kind, tags),
  };
}

/** What a request says of an item; undefined where it says nothing. */
export function itemFields(store: Store, fields: Fields) {
  return { ...sharedFields(store, 'item', fields), url: fields.text('itemdirectlinkurl') };
}

/** What a request says of a relation; undefined where it says nothing. */
export function relationFields(store: Store, fields: Fields) {
  return { ...sharedFields(store, 'relation', fields), back: fields.text('relationbackrelname') };
}

/** Writes the properties that a request has for the category of an element. */
export function updateOwnCategory(store: Store, table: ElementTable, id: number, fields: Fields): void {
  const props = fields.text(`${table}templateproperties`);
  if (props === undefined) return;
  store.update('category', store.value(`SELECT cat FROM ${table} WHERE id=?`, id)!, { props });
}
