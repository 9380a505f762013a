import type { ItemProperties, MapItemRecord, MapResponse } from '../../protocol';
import type { Grix } from '../component';
import { parseProperties } from '../core';
import { storedPlace } from '../diagram';
import { findBoard } from './whiteboard/boardItem';

/** Where there are more cards than this a board keeps to the limits of all diagrams. */
const mostCards = 3000;

/** How many items a diagram may have, and how many children each of them on the levels 1 to 4. */
const limits = (maxitems: number, children: readonly number[]) => ({
  maxitems,
  maxchildslevel1: children[0]!,
  maxchildslevel2: children[1]!,
  maxchildslevel3: children[2]!,
  maxchildslevel4: children[3]!,
});
type Limits = ReturnType<typeof limits>;

const roomFor = (items: number): Limits => limits(items, [items, items, items, items]);

/** A board shows all of its cards, also where these are more than a diagram may have items. */
export class BoardLimits {
  readonly #grix: Grix;
  /** Boards that need more items than other diagrams, and their number. */
  readonly #crowded = new Map<number, number>();

  constructor(grix: Grix) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => this.#crowded.clear());
  }

  get #isKanban(): boolean {
    const { diagram, views } = this.#grix;
    return diagram.view.isKanban() && views.shown.traits.flat;
  }

  /** What may be loaded around a root. */
  limitsOf(root: number): Limits {
    const { diagram, views } = this.#grix;
    const { childLimits, maxItems } = diagram.view;
    const isBoard = this.#isKanban || views.whiteboards.showsAsBoard(root);
    const items = isBoard ? this.#crowded.get(root) : undefined;
    return items ? roomFor(items) : limits(maxItems, childLimits);
  }

  /** Whether something new may lie beyond what is drawn. A kanban board that shows all of its cards makes room for it. */
  get isFull(): boolean {
    const { maxItems, reply } = this.#grix.diagram.view;
    if (!reply || maxItems <= 0 || reply.i.length < maxItems - 5) return false;
    return !this.#isKanban || this.#isCut(reply);
  }

  /** Whether a limit keeps items out of a reply that hang on the others. */
  #isCut({ i: items }: Pick<MapResponse, 'i'>): boolean {
    const { diagram, views } = this.#grix;
    const levels = views.shown.columns ? 1 : diagram.view.maxLevels;
    return items.some(({ mr, l }) => mr > 0 && !(l >= levels && levels > 0));
  }

  /** The reply itself, or one with all cards of its board. */
  async withAllCards(
    reply: MapResponse,
    ask: (limits: Limits) => Promise<MapResponse>,
  ): Promise<MapResponse> {
    const { whiteboards } = this.#grix.views;
    const isKanban = this.#isKanban;
    const board = isKanban ? reply.i[0]!.i : whiteboards.areShown ? findBoard(reply) : -1;
    if (board < 0 || !this.#isCut(reply)) return reply;
    const whole = await ask(roomFor(mostCards + 1));
    const needed = isKanban ? whole.i.length : countCards(whole.i, board);
    if (needed > mostCards || needed <= reply.i.length) return reply;
    this.#crowded.set(board, needed);
    return needed === whole.i.length ? whole : ask(roomFor(needed));
  }
}

/**
 * How far the cards of a whiteboard reach in the list of all that hangs on it. Where a card is joined to the rest of a
 * knowledge base, or a diagram was made a board, the items beyond are no cards: nobody has put them there. On a board
 * that was never changed all of them are.
 */
function countCards(items: readonly MapItemRecord[], board: number): number {
  const isPlaced = ({ o }: MapItemRecord) => !!storedPlace(parseProperties<ItemProperties>(o), board);
  if (!items.some(isPlaced)) return items.length;
  return items.findLastIndex((item) => item.p === 0 || isPlaced(item)) + 1;
}
