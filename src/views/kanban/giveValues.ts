import type { ImportedData } from '../../../protocol';
import type { Grix } from '../../component';
import { requestAction } from '../../core';
import type { CardValues } from './cardCells';

/** Stands for a category that is found or made by its name. */
const named = -2;

/** Gives cards the category and tags of their new cell, with one request however many they are. */
export async function giveValues(
  { core, editing }: Grix,
  cards: readonly (CardValues & { id: number })[],
  undoText: string,
): Promise<void> {
  const [{ id, category, tags }] = cards;
  if (cards.length === 1) {
    const own = category && { itemtemplateid: category.id, itemtemplatename: category.name };
    const fields = { itemtags: JSON.stringify(tags), ...own };
    await editing.items.updateItem(id, fields, undoText, { reload: false });
    return;
  }
  const made = cards.find(({ category }) => category?.name && category.id < 0)?.category;
  const data: ImportedData = {
    it: made ? [{ ti: named, tn: made.name }] : [],
    i: cards.map(({ id, category, tags }) => ({
      i: id,
      tg: tags,
      ...(category && { ti: category.name && category.id < 0 ? named : category.id }),
    })),
    uei: 1,
  };
  await requestAction({ action: 'importdata', jsondata: JSON.stringify(data), ...core.undoFields(undoText) });
  if (made) core.changes.categories.announce('items');
}
