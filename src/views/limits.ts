import type { ItemProperties, MapItemRecord, MapRequest, MapResponse } from '../../protocol';
import { parseProperties } from '../core';
import { storedPlace } from '../diagram';
import { limitsOf, roomFor } from '../knowledge';
import type { Workspace } from '../workspace';
import { findWhiteboard } from './whiteboard/whiteboardItem';

/** Where there are more cards than this a board keeps to the limits of all diagrams. */
const mostCards = 3000;

/** How much is loaded and shown. A board shows all of its cards, also where a diagram may have fewer items. */
export class Limits {
  readonly #grix: Workspace;
  /** Boards that need more items than other diagrams, and their number. */
  readonly #crowded = new Map<number, number>();

  constructor(grix: Workspace) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => this.#crowded.clear());
  }

  /** A board that sorts its cards is shown. */
  get #isSorted(): boolean {
    return this.#grix.diagram.view.hasOnlyCards();
  }

  /** What may be loaded around a root. */
  around(root: number): ReturnType<typeof limitsOf> {
    const { diagram, views } = this.#grix;
    const { childLimits, maxItems, maxLevels } = diagram.view;
    const isBoard = this.#isSorted || views.whiteboards.showsAsBoard(root);
    const items = isBoard ? this.#crowded.get(root) : undefined;
    return items ? this.#roomFor(items) : limitsOf(maxItems, maxLevels, childLimits);
  }

  /** Whiteboards go as far as their cards. */
  #roomFor(items: number): ReturnType<typeof limitsOf> {
    return roomFor(items, this.#isSorted ? this.#grix.diagram.view.maxLevels : items);
  }

  /** A whiteboard that opens with the knowledge base must know of the others. */
  async prepare(): Promise<void> {
    const { whiteboards } = this.#grix.views;
    if (whiteboards.areShown && !whiteboards.listed) await whiteboards.loadList();
  }

  /** Items that are left out around a root: no whiteboard is a card on another one. */
  leftOutAround(root: number): number[] {
    const { whiteboards } = this.#grix.views;
    return whiteboards.showsAsBoard(root)
      ? whiteboards.list.map(({ i }) => i).filter((id) => id !== root)
      : [];
  }

  /** Whether one must go to an item of this level to see what is new below it. Undefined: the item isn't drawn. */
  isAtEdge(level: number | undefined): boolean {
    const { diagram, views } = this.#grix;
    // In a table every item has its children in a column of its own.
    if (views.shown.columns) return true;
    // Nobody is led away from a whiteboard by what is written on it.
    if (diagram.view.rootIsGround()) return false;
    const { maxLevels } = diagram.view;
    return level === undefined || (maxLevels > 0 && level >= maxLevels) || this.#isFull;
  }

  /** Something new may lie beyond what is drawn. A board that shows all of its cards makes room for it. */
  get #isFull(): boolean {
    const { maxItems, reply } = this.#grix.diagram.view;
    if (!reply || maxItems <= 0 || reply.i.length < maxItems - 5) return false;
    return !this.#isSorted || this.#isCut(reply);
  }

  /** Whether a limit keeps items out of a reply that hang on the others. */
  #isCut({ i: items }: Pick<MapResponse, 'i'>): boolean {
    const { diagram, views } = this.#grix;
    const most = this.#isSorted ? diagram.view.maxLevels : 0;
    const levels = views.shown.columns ? 1 : most;
    return items.some(({ mr, l }) => mr > 0 && !(l >= levels && levels > 0));
  }

  /** The reply itself, or one with all cards of its board. */
  async withAllCards(
    reply: MapResponse,
    ask: (more: Partial<MapRequest>) => Promise<MapResponse>,
  ): Promise<MapResponse> {
    const { diagram, views } = this.#grix;
    const { maxLevels } = diagram.view;
    const { whiteboards } = views;
    const isSorted = this.#isSorted;
    const root = isSorted ? reply.i[0]!.i : whiteboards.areShown ? findWhiteboard(reply) : -1;
    if (root < 0 || !this.#isCut(reply)) return reply;
    const { i: items } = await ask({ ...this.#roomFor(mostCards + 1), bare: 1 });
    const needed = isSorted ? items.length : countCards(items, root, maxLevels);
    const shown = new Set(reply.i.map(({ i }) => i));
    if (needed > mostCards || items.slice(0, needed).every(({ i }) => shown.has(i))) return reply;
    this.#crowded.set(root, needed);
    return ask(this.#roomFor(needed));
  }
}

/**
 * How far the cards of a whiteboard reach in the list of all that hangs on it. Where a card is joined to the rest of a
 * knowledge base, or a diagram was made a board, the items beyond are no cards: nobody has put them there. On a board
 * that was never changed all are that a diagram would show, were it large enough.
 */
function countCards(items: readonly MapItemRecord[], whiteboard: number, levels: number): number {
  const isPlaced = ({ o }: MapItemRecord) => !!storedPlace(parseProperties<ItemProperties>(o), whiteboard);
  const isNear = ({ l }: MapItemRecord) => levels < 1 || l <= levels;
  const isCard = items.some(isPlaced) ? (item: MapItemRecord) => item.p === 0 || isPlaced(item) : isNear;
  return items.findLastIndex(isCard) + 1;
}
