/*
 * Describes what can be done with items, from creating and editing to sorting, shifting and
 * undoing, as commands with a test and an action. The tests read the target, its rights and the
 * state of the workspace; the actions hand over to the editing services or the diagram. Some
 * actions take the target's item or items, while others, such as pasting and sorting, pass no
 * target on. For those, the target only decides whether they are offered.
 */
import { itemRights, translate } from '../../core';
import type { Workspace } from '../../workspace';
import { type Command, may, mayAny, type Target } from './command';

const hasItems = ({ diagram }: Workspace): boolean => (diagram.view.reply?.i.length ?? 0) > 0;
const isSorted = ({ editing }: Workspace, { item }: Target): boolean => editing.sorting.isAscending(item);
/**
 * A relation counts from id 0 on, since -1 stands for none.
 */
const isChosen = ({ items, relation }: Target): boolean => items.length > 0 || relation >= 0;
/**
 * Shifts belong to flat views; both commands that reset them rest on this.
 */
const canMove = ({ views }: Workspace): boolean => views.shown.traits.flat;
/** In an empty knowledge base what was copied becomes its first items. */
const canPaste = (grix: Workspace, { items }: Target): boolean =>
  grix.editing.clipboard.items.length > 0 && (items.length > 0 || !hasItems(grix));

export const newItem: Command = {
  id: 'id-new-item',
  text: 'new',
  hint: 'new_item_btn',
  icon: 51,
  symbol: 'newitem',
  // `may` wants all the bits: the right to new items alone is not enough, as a new item also needs
  // a relation to its parent.
  isOffered: (_, { rights }) => may(rights, itemRights.newItem | itemRights.newRelation),
  // In column views the target's item is not passed on; elsewhere it becomes the parent.
  run: ({ editing: { creation }, views }, { item }) =>
    views.shown.columns ? creation.createSibling() : creation.createItem({ parent: item }),
};
export const editItem: Command = {
  id: 'id-edit-item',
  text: 'edit',
  hint: 'edit_item_btn',
  icon: 33,
  symbol: 'edit',
  // The item alone proves no selection, for it falls back to the root when nothing is selected;
  // hence the look at `items`. One bit of the edit rights is enough here, whereas deleting needs
  // all of its own.
  isOffered: (_, { items, rights }) => items.length > 0 && mayAny(rights, itemRights.edit),
  run: ({ editing }, { item }) => editing.items.editItem(item),
};
export const importImages: Command = {
  id: 'id-import-image',
  text: 'insert_images',
  hint: 'insert_images_btn',
  icon: 194,
  symbol: 'image',
  // Unlike editing, this accepts the root as a fallback: it asks for an item, not for a selection.
  isOffered: (grix, { item, rights }) => hasItems(grix) && item >= 0 && mayAny(rights, itemRights.edit),
  run: ({ editing }, { item }) => editing.showImportImagesDialog({ item }),
};
export const deleteItem: Command = {
  id: 'id-delete-item',
  text: 'delete',
  hint: 'delete_item_btn',
  icon: 69,
  symbol: 'trash',
  isOffered: (_, { items, rights }) => items.length > 0 && may(rights, itemRights.delete),
  // The target's list is read-only, so deletion gets a copy that it may change.
  run: ({ editing }, { items }) => editing.items.deleteItems([...items], translate('delete_item')),
};
export const copyItem: Command = {
  id: 'id-copy-item',
  text: 'copy',
  hint: 'copy_item_btn',
  icon: 338,
  symbol: 'copy',
  isOffered: (_, { items }) => items.length > 0,
  run: ({ editing }, { items }) => editing.clipboard.copy(items),
};
export const cutItem: Command = {
  id: 'id-cut-item',
  text: 'cut',
  hint: 'cut_item_btn',
  icon: 342,
  symbol: 'cut',
  isOffered: (_, { items }) => items.length > 0,
  run: ({ editing }, { items }) => editing.clipboard.cut(items),
};
export const pasteItem: Command = {
  id: 'id-paste-item',
  text: 'paste',
  hint: 'paste_item_btn',
  icon: 340,
  symbol: 'paste',
  isOffered: canPaste,
  run: ({ editing }) => editing.clipboard.paste(false),
};
/**
 * Shares the test, hint, icon and symbol of `pasteItem`; the flag in `run` makes the difference.
 */
export const pasteItemAsChild: Command = {
  ...pasteItem,
  id: 'id-paste-item-as-child',
  text: 'paste_as_child',
  run: ({ editing }) => editing.clipboard.paste(true),
};
export const newRelation: Command = {
  id: 'id-new-relation',
  text: 'new',
  hint: 'new_relation_btn',
  icon: 53,
  symbol: 'newrelation',
  isOffered: (grix, { rights }) => hasItems(grix) && may(rights, itemRights.newRelation),
  // In column views parent and order come from the selection, one place after the selected one:
  // order 2 gives 3. Elsewhere the target's item is used, with -1 for the order.
  run: ({ diagram, views }, { item }) => {
    const { newRelations, selection } = diagram;
    if (views.shown.columns)
      newRelations.showBar(selection.getInsertParentID(), selection.getSelectedOrder() + 1);
    else newRelations.showBar(item, -1);
  },
};
/** Offered in turn with the other direction. */
export const sortAscending: Command = {
  id: 'id-sort-relations-ascending',
  text: 'sort_relations',
  hint: 'sort_relations_btn',
  icon: 352,
  symbol: 'sortaz',
  // This test and that of `sortDescending` differ only in the negation, so exactly one of the two
  // is offered once something is chosen.
  isOffered: (grix, target) => isChosen(target) && !isSorted(grix, target),
  // The flag is true for descending. It must fit the test above, which offers this direction while
  // the item isn't sorted ascending.
  run: ({ editing }) => editing.sorting.sort(false),
};
export const sortDescending: Command = {
  ...sortAscending,
  id: 'id-sort-relations-descending',
  icon: 354,
  symbol: 'sortza',
  isOffered: (grix, target) => isChosen(target) && isSorted(grix, target),
  run: ({ editing }) => editing.sorting.sort(true),
};
export const openAttachments: Command = {
  id: 'id-open-attachments',
  text: 'open_attachments',
  hint: 'open_attachments_btn',
  icon: 288,
  symbol: 'attachments',
  // An item that isn't drawn counts as one without attachments.
  isOffered: ({ diagram }, { item, items }) =>
    items.length > 0 && (diagram.view.drawn?.getItem(item)?.hasAttachments ?? false),
  run: ({ editing }, { item }) => editing.documents.openAttachments(item, false, -1),
};
export const resetShift: Command = {
  id: 'id-reset-item-shift',
  text: 'reset_item_shift',
  hint: 'reset_item_shift_btn',
  icon: 322,
  symbol: 'resetshift',
  isOffered: (grix, { item, items }) => items.length > 0 && canMove(grix) && grix.editing.shifts.has(item),
  run: ({ editing }, { item }) => editing.shifts.reset(item),
};
export const resetShifts: Command = {
  id: 'id-reset-item-shifts',
  text: 'reset_all_shifts',
  hint: 'reset_item_shifts_btn',
  icon: 348,
  symbol: 'resetshifts',
  // Needs no selection: -1 is passed where `resetShift` passes the id of an item.
  isOffered: (grix) => canMove(grix) && grix.editing.shifts.has(-1),
  run: ({ editing }) => editing.shifts.resetAll(),
};
export const undo: Command = {
  id: 'id-undo',
  text: 'undo',
  hint: 'undo_item_btn',
  icon: 90,
  symbol: 'undo',
  // An empty list of labels means that there is no step to take back; `redo` reads its own list in
  // the same way.
  isOffered: ({ session }) => session.undoLabels.length > 0,
  run: ({ editing }) => editing.undo.undoRedo(true),
};
export const redo: Command = {
  id: 'id-redo',
  text: 'redo',
  hint: 'redo_item_btn',
  icon: 92,
  symbol: 'redo',
  isOffered: ({ session }) => session.redoLabels.length > 0,
  run: ({ editing }) => editing.undo.undoRedo(false),
};
export const moreFormats: Command = {
  id: 'id-format-item-more',
  text: 'more_formats_btn',
  hint: 'more_formats_btn',
  icon: 76,
  symbol: 'viewsettings',
  isOffered: (_, { rights }) => may(rights, itemRights.format),
  run: ({ diagram, shell }, { item }) => {
    // The gallery is told only that it is about items, not which one, so the item must be selected
    // first. One that is selected already is left alone, which keeps a selection of several.
    if (!diagram.selection.isSelected(item)) diagram.selection.select(item);
    shell.galleries.showFormats('item');
  },
};
