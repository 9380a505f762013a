import type { CategoryProperties, SymbolValue } from '../../../protocol';
import type { Grix } from '../../component';
import { canEditProperties, parseProperties, requestAction, setOrDeleteField, translate } from '../../core';
import { CategoryForm } from './categoryForm';
import { isNameTaken } from './categoryNames';
import type { CategoryPage } from './categoryPage';
import { removeCategory } from './removeCategory';

const toList = (symbols: CategoryProperties['sym']): SymbolValue[] =>
  symbols === undefined ? [] : Array.isArray(symbols) ? symbols : [symbols];

/** Edits the category that the page names: name and symbols. One that does not exist yet is made. */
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
    hint: id < 0 ? translate('category_new_hint') : '',
    save: async (changes) => {
      if (id < 0) {
        await createItemCategory(grix, page, changes.name ?? name, changes.symbols ?? []);
        return undefined;
      }
      if (Object.keys(changes).length === 0) return undefined;
      if (changes.name !== undefined && (await isNameTaken(grix, 0, id, changes.name))) return false;
      if (changes.symbols)
        setOrDeleteField(properties, 'sym', changes.symbols.length ? changes.symbols : null);
      await requestAction({
        action: 'updateitemtemplate',
        id,
        ...(changes.name !== undefined && { itemtemplatename: changes.name }),
        ...(changes.symbols && { properties: JSON.stringify(properties) }),
        ...grix.core.undoFields(translate('edit_item_category')),
      });
      page.setCategory({ id, name: changes.name ?? name });
      grix.core.changes.categories.announce('items');
      grix.diagram.load({ root: -1 });
      return undefined;
    },
  });
}

async function createItemCategory(
  grix: Grix,
  page: CategoryPage,
  name: string,
  symbols: SymbolValue[],
): Promise<void> {
  const properties = symbols.length ? JSON.stringify({ sym: symbols }) : '';
  const undo = grix.core.undoFields(translate('new_item_category'));
  const reply = await requestAction({
    action: 'newitemtemplate',
    itemtemplatename: name,
    properties,
    ...undo,
  });
  const id = Number(reply.i);
  if (!(id >= 0)) throw new Error('The category was not made.');
  // A category of that name may have been there: it keeps what it has beside the new symbols.
  if (symbols.length) await addSymbols(grix, id, symbols);
  page.setCategory({ id, name });
  grix.core.changes.categories.announce('items');
}

async function addSymbols(grix: Grix, id: number, symbols: SymbolValue[]): Promise<void> {
  const { o } = await requestAction({ action: 'getitemtemplate', id, database: grix.core.session.database });
  const stored = parseProperties<CategoryProperties>(o) ?? {};
  if (!canEditProperties(o) || JSON.stringify(stored.sym) === JSON.stringify(symbols)) return;
  const properties = JSON.stringify({ ...stored, sym: symbols });
  const undo = grix.core.undoFields(translate('edit_item_category'));
  await requestAction({ action: 'updateitemtemplate', id, properties, ...undo });
}

export const removeItemCategory = (grix: Grix, page: CategoryPage): Promise<void> =>
  removeCategory(grix, page, 'items');
