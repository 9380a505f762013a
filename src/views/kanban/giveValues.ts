import type { ImportedData } from '../../../protocol';
import type { Workspace } from '../../workspace';
import type { CardValues, Classified } from './cardCells';

/** Stands for a category that is found or made by its name. */
const named = -2;

type Card = Classified & { i: number };

/** Cards as they are stored now: another tab may have given them a category or tags since they were loaded. */
function readCards({ knowledge }: Workspace, cards: readonly Card[]): Promise<Card[]> {
  const read = async ({ i }: Card) => {
    const { ti, tg } = await knowledge.items.get(i);
    return { i, ti, tg: tg.map((tag) => tag.i) };
  };
  return Promise.all(cards.map(read));
}

/** Gives cards the category and tags of their new cell, with one request however many they are. */
export async function giveValues(
  grix: Workspace,
  loaded: readonly Card[],
  valuesOf: (card: Classified) => CardValues,
  undoText: string,
): Promise<void> {
  const { core, knowledge, session } = grix;
  const [{ i: id }] = loaded;
  if (loaded.length === 1) {
    const change = ({ ti, tg }: { ti: number; tg: { i: number }[] }) => {
      const { category, tags } = valuesOf({ ti, tg: tg.map(({ i }) => i) });
      const own = category && { itemtemplateid: category.id, itemtemplatename: category.name };
      return { itemtags: JSON.stringify(tags), ...own };
    };
    await knowledge.items.change(id, change, undoText);
    return;
  }
  const { changeCounter } = session;
  await knowledge.buildOnStored(async ({ d: ground }) => {
    const now = ground === changeCounter ? loaded : await readCards(grix, loaded);
    const cards = now.map((card) => ({ id: card.i, ...valuesOf(card) }));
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
    await knowledge.import(data, undoText, { ground });
    if (made) core.changes.categories.announce('items');
  });
}
