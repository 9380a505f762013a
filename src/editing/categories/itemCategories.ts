/*
 * Connects the category page of an item with the form and the stored categories. A negative id
 * stands for a name without a category: the form then creates one, otherwise it changes the one
 * that was loaded. In both cases the form's changes are turned into stored properties, and the
 * page is given the resulting id and name once the writing is done.
 */
import type { CategoryProperties, SymbolValue } from '../../../protocol';
import { canEditProperties, parseProperties, translate, withFields } from '../../core';
import type { Workspace } from '../../workspace';
import { type CategoryChanges, CategoryForm } from './categoryForm';
import { isNameTaken } from './categoryNames';
import type { CategoryPage } from './categoryPage';
import { removeCategory } from './removeCategory';

/**
 * The stored value may be missing, a single symbol or a list; the form works with lists only.
 */
const toList = (symbols: CategoryProperties['sym']): SymbolValue[] =>
  symbols === undefined ? [] : Array.isArray(symbols) ? symbols : [symbols];

/** Edits the category that the page names: name, type of data and symbols. One that does not exist yet is made. */
export async function editItemCategory(grix: Workspace, page: CategoryPage): Promise<void> {
  const { id, name } = page.category;
  if (name === '') return;
  const reply = id < 0 ? undefined : await grix.knowledge.categories.get('items', id);
  // If the category cannot be read, no form opens, so nothing is saved over unknown properties.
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
    // Returning false keeps the form open, here when the name is taken; undefined lets it close.
    save: async (changes) => {
      if (id < 0) {
        await createItemCategory(grix, page, changes.name ?? name, changedProperties(changes));
        return undefined;
      }
      if (Object.keys(changes).length === 0) return undefined;
      if (changes.name !== undefined && (await isNameTaken(grix, 'items', id, changes.name))) return false;
      const changed = changedProperties(changes);
      // The changes are merged into the properties handed to the callback, not into those read
      // when the form opened, so other keys stay as they are.
      await grix.knowledge.categories.change(
        'items',
        id,
        ({ o }) => ({
          ...(changes.name !== undefined && { name: changes.name }),
          ...(Object.keys(changed).length > 0 && { properties: withFields(o, changed) ?? o }),
        }),
        translate('edit_item_category'),
      );
      // The drawn diagram holds its own entry for the category, which is brought up to date before
      // the page and the diagram are told.
      const loaded = grix.diagram.view.drawn?.itemCategories.get(id);
      if (loaded) loaded.properties = { ...loaded.properties, ...changed };
      page.setCategory({ id, name: changes.name ?? name });
      if (changes.name === undefined) grix.core.changes.categories.announce('items');
      // The columns of saved views have the new name, too.
      else grix.core.forgetBookmarks();
      grix.diagram.load();
      return undefined;
    },
  });
}

/** What the form changes in the stored properties; undefined takes a key away. */
const changedProperties = ({ type, symbols }: CategoryChanges): Partial<CategoryProperties> => ({
  ...(type !== undefined && { udtype: type || undefined }),
  ...(symbols && { sym: symbols.length ? symbols : undefined }),
});

/**
 * Makes the category and puts its id on the page, so that the next edit changes it instead of
 * creating another.
 */
async function createItemCategory(
  grix: Workspace,
  page: CategoryPage,
  name: string,
  given: Partial<CategoryProperties>,
): Promise<void> {
  const { categories } = grix.knowledge;
  // JSON leaves out undefined values: a cleared type and an empty symbol list give {}, which is
  // stored as an empty text and needs no second write.
  const text = JSON.stringify(given);
  const properties = text === '{}' ? '' : text;
  const id = await categories.create('items', name, properties, translate('new_item_category'));
  // A category of that name may have been there: it keeps what it has beside what is new.
  if (properties) await categories.setProperties('items', id, given, translate('edit_item_category'));
  page.setCategory({ id, name });
}

export const removeItemCategory = (grix: Workspace, page: CategoryPage): Promise<void> =>
  removeCategory(grix, page, 'items');
