import type { ItemProperties, MapItemRecord, MapRequest, MapResponse } from '../../protocol';
import { formatNumber, parseProperties, showNotice, translate } from '../core';
import { storedPlace } from '../diagram';
import { limitsOf, roomFor } from '../knowledge';
import type { Workspace } from '../workspace';
import { boards } from './boards';
import { findWhiteboard } from './whiteboard/whiteboardItem';

/** With the item of the board itself. Where there are more cards a board shows the first 3,000. */
const mostOnBoard = 3001;

/** On whiteboards they lie where the user has put them; other boards sort them. */
type Cards = 'free' | 'sorted';

/** How much is loaded and shown. A board shows its cards also where a diagram may have fewer items. */
export class Limits {
  readonly #grix: Workspace;
  /** Boards that need more items than other diagrams, by their cards and root, and the number of items. */
  readonly #crowded = new Map<`${Cards} ${number}`, number>();
  /** The board of which the user knows that it has more cards than it shows. */
  #overfull: { root: number; takeBack(): void } | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => {
      this.#crowded.clear();
      this.#overfull = undefined;
    });
  }

  /** The cards of what is about to be shown; none in a diagram. Whoever leaves a whiteboard comes to the stored layout. */
  #cardsOf(isWhiteboard: boolean): Cards | undefined {
    const { diagram, views } = this.#grix;
    if (isWhiteboard) return 'free';
    const isSorted = diagram.view.rootIsGround()
      ? boards.some(({ layout }) => layout === views.storedSettings.layout)
      : diagram.view.hasOnlyCards();
    return isSorted ? 'sorted' : undefined;
  }

  /** What may be loaded around a root. */
  around(root: number): ReturnType<typeof limitsOf> {
    const { diagram, views } = this.#grix;
    const { childLimits, maxItems, maxLevels } = diagram.view;
    const cards = this.#cardsOf(views.whiteboards.showsAsBoard(root));
    const items = cards && this.#crowded.get(`${cards} ${root}`);
    return items ? this.#roomFor(items, cards) : limitsOf(maxItems, maxLevels, childLimits);
  }

  /** Whiteboards go as far as their cards. */
  #roomFor(items: number, cards: Cards): ReturnType<typeof limitsOf> {
    return roomFor(items, cards === 'sorted' ? this.#grix.diagram.view.maxLevels : items);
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

  /** Something new may lie beyond what is drawn. A board makes room for it, or says that there are more cards. */
  get #isFull(): boolean {
    const { view } = this.#grix.diagram;
    const { maxItems, reply } = view;
    return !view.hasOnlyCards() && !!reply && maxItems > 0 && reply.i.length >= maxItems - 5;
  }

  /** Whether a limit keeps items out of a reply that hang on the others. */
  #isCut({ i: items }: Pick<MapResponse, 'i'>, cards: Cards): boolean {
    const { diagram, views } = this.#grix;
    const most = cards === 'sorted' ? diagram.view.maxLevels : 0;
    const levels = views.shown.columns ? 1 : most;
    return items.some(({ mr, l }) => mr > 0 && !(l >= levels && levels > 0));
  }

  /**
   * The reply itself, or one with the cards of its board. Where there are too many the user is told so, and again when
   * one that is to be selected is not among those that are shown.
   */
  async withAllCards(
    reply: MapResponse,
    selected: readonly number[],
    ask: (more: Partial<MapRequest>) => Promise<MapResponse>,
  ): Promise<MapResponse> {
    const { diagram, views } = this.#grix;
    const { maxLevels } = diagram.view;
    const { whiteboards } = views;
    const root = reply.i[0]!.i;
    const cards = this.#cardsOf(whiteboards.areShown && findWhiteboard(reply) === root);
    if (!cards || !this.#isCut(reply, cards)) {
      this.#tellOfMore(-1, reply, selected);
      return reply;
    }
    const { i: items } = await ask({ ...this.#roomFor(mostOnBoard + 1, cards), bare: 1 });
    const all = cards === 'sorted' ? items.length : countCards(items, root, maxLevels);
    const needed = Math.min(all, mostOnBoard);
    const shown = new Set(reply.i.map(({ i }) => i));
    let whole = reply;
    if (!items.slice(0, needed).every(({ i }) => shown.has(i))) {
      this.#crowded.set(`${cards} ${root}`, needed);
      whole = await ask(this.#roomFor(needed, cards));
    }
    this.#tellOfMore(all > needed ? root : -1, whole, selected);
    return whole;
  }

  /** `root` is that of a board with too many cards, -1 without one. */
  #tellOfMore(root: number, { i: items }: Pick<MapResponse, 'i'>, selected: readonly number[]): void {
    const isShown = (id: number) => id < 0 || items.some(({ i }) => i === id);
    if (this.#overfull?.root === root && selected.every(isShown)) return;
    this.#overfull?.takeBack();
    this.#overfull = undefined;
    if (root < 0) return;
    const text = translate('more_cards', { count: formatNumber(items.length - 1) });
    this.#overfull = { root, takeBack: showNotice(text) };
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
