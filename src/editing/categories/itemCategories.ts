import type { CategoryProperties, SymbolValue } from '../../../protocol';
import type { Grix } from '../../component';
import {
  buildOnStored,
  canEditProperties,
  parseProperties,
  requestAction,
  translate,
  withFields,
} from '../../core';
import { type CategoryChanges, CategoryForm } from './categoryForm';
import { isNameTaken } from './categoryNames';
import type { CategoryPage } from './categoryPage';
import { removeCategory } from './removeCategory';

const toList = (symbols: CategoryProperties['sym']): SymbolValue[] =>
  symbols === undefined ? [] : Array.isArray(symbols) ? symbols : [symbols];

/** Edits the category that the page names: name, type of data and symbols. One that does not exist yet is made. */
export async function editItemCategory(grix: Grix, page: CategoryPage): Promise<void> {
  const { id, name } = page.category;
  if (name === '') return;
  const reply =
    id < 0
      ? undefined
      : await requestAction({ action: 'getitemtemplate', id, database: grix.core.session.database });
  if (reply && !reply.r) return;
  const properties = parseProperties<CategoryProperties>(reply?.o) ?? {};
  new CategoryForm({
    id: 'tvl-edit-item-category-dialog',
    title: translate(id < 0 ? 'new_item_category' : 'edit_item_category'),
    name,
    symbols: canEditProperties(reply?.o) ? toList(properties.sym) : undefined,
    type: canEditProperties(reply?.o)
      ? { value: String(properties.udtype ?? ''), options: grix.editing.userData.getUserDataTypeOptions() }
      : undefined,
    hint: id < 0 ? translate('category_new_hint') : '',
    save: async (changes) => {
      if (id < 0) {
        await createItemCategory(grix, page, changes.name ?? name, changedProperties(changes));
        return undefined;
      }
      if (Object.keys(changes).length === 0) return undefined;
      if (changes.name !== undefined && (await isNameTaken(grix, 0, id, changes.name))) return false;
      const changed = changedProperties(changes);
      await changeCategory(grix, id, (stored) => ({
        ...(changes.name !== undefined && { itemtemplatename: changes.name }),
        ...(Object.keys(changed).length > 0 && { properties: withFields(stored, changed) ?? stored }),
      }));
      const loaded = grix.diagram.view.drawn?.itemCategories.get(id);
      if (loaded) loaded.properties = { ...loaded.properties, ...changed };
      page.setCategory({ id, name: changes.name ?? name });
      grix.core.changes.categories.announce('items');
      grix.diagram.load({ root: -1 });
      return undefined;
    },
  });
}

/** What the form changes in the stored properties; undefined takes a key away. */
const changedProperties = ({ type, symbols }: CategoryChanges): Partial<CategoryProperties> => ({
  ...(type !== undefined && { udtype: type || undefined }),
  ...(symbols && { sym: symbols.length ? symbols : undefined }),
});

async function createItemCategory(
  grix: Grix,
  page: CategoryPage,
  name: string,
  given: Partial<CategoryProperties>,
): Promise<void> {
  const text = JSON.stringify(given);
  const properties = text === '{}' ? '' : text;
  const undo = grix.core.undoFields(translate('new_item_category'));
  const reply = await requestAction({
    action: 'newitemtemplate',
    itemtemplatename: name,
    properties,
    ...undo,
  });
  const id = Number(reply.i);
  if (!(id >= 0)) throw new Error('The category was not made.');
  // A category of that name may have been there: it keeps what it has beside what is new.
  if (properties) await addProperties(grix, id, given);
  page.setCategory({ id, name });
  grix.core.changes.categories.announce('items');
}

/** Others may have changed its properties while a form was open. */
function changeCategory(
  grix: Grix,
  id: number,
  change: (properties: string) => { itemtemplatename?: string; properties?: string } | undefined,
): Promise<void> {
  const action = 'updateitemtemplate';
  const { database } = grix.core.session;
  return buildOnStored(grix, action, async ({ d: ground }) => {
    const fields = change((await requestAction({ action: 'getitemtemplate', id, database })).o);
    const undo = grix.core.undoFields(translate('edit_item_category'));
    if (fields) await requestAction({ action, id, ...fields, ground, ...undo });
  });
}

const addProperties = (grix: Grix, id: number, given: Partial<CategoryProperties>): Promise<void> =>
  changeCategory(grix, id, (stored) => {
    const properties = withFields(stored, given);
    const isNew = properties !== null && properties !== JSON.stringify(parseProperties(stored) ?? {});
    return isNew ? { properties } : undefined;
  });

export const removeItemCategory = (grix: Grix, page: CategoryPage): Promise<void> =>
  removeCategory(grix, page, 'items');
