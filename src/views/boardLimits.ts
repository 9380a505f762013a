import type { MapResponse } from '../../protocol';
import type { Grix } from '../component';
import { findBoard } from './whiteboard/boardItem';

/** Of more cards than this a board shows the first. */
const mostCards = 3000;

/** A board shows all of its cards, also where these are more than a diagram may have items. */
export class BoardLimits {
  readonly #grix: Grix;
  /** Boards with so many cards, and their number. */
  readonly #crowded = new Map<number, number>();

  constructor(grix: Grix) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => this.#crowded.clear());
  }

  get #isKanban(): boolean {
    const { diagram, views } = this.#grix;
    return diagram.view.isKanban() && views.shown.traits.flat;
  }

  /** How many items may be loaded around a root. */
  limitsOf(root: number): { maxitems: number; maxchildslevel1: number } {
    const { diagram, views } = this.#grix;
    const { childLimits, maxItems } = diagram.view;
    const showsBoard = this.#isKanban || views.whiteboards.areShown;
    const cards = showsBoard ? (this.#crowded.get(root) ?? 0) : 0;
    const limits = { maxitems: maxItems, maxchildslevel1: childLimits[0] };
    return cards ? { maxitems: cards + maxItems, maxchildslevel1: cards + maxItems } : limits;
  }

  /**
   * Makes room for new cards where a kanban board shows as many as it may; `sequence` is their place among the cards
   * below the same parent, -1 the last. False where others come first that aren't shown either.
   */
  makeRoom(parent: number, sequence: number, count: number): boolean {
    const { reply } = this.#grix.diagram.view;
    if (!reply || !this.#isKanban) return false;
    const [board] = reply.i;
    const above = reply.i.findIndex(({ i }) => i === parent);
    const isBesideCard = sequence >= 0 && reply.i.some(({ p }, index) => index > 0 && p === above);
    const comesBeforeOthers = reply.i.slice(0, above + 1).every(({ mr }) => mr === 0);
    if (!isBesideCard && !comesBeforeOthers) return false;
    this.#crowded.set(board.i, (this.#crowded.get(board.i) ?? 0) + count);
    return true;
  }

  /** Whether cards of a board are missing in a reply, and will come when it is asked for again. */
  lacksCards({ i, it, r: relations }: Pick<MapResponse, 'i' | 'it' | 'r'>): boolean {
    const { whiteboards } = this.#grix.views;
    const board = this.#isKanban ? i[0].i : whiteboards.areShown ? findBoard({ i, it }) : -1;
    const missing = i[0]?.mr ?? 0;
    if (board < 0 || missing === 0) return false;
    const cards = relations.filter(({ f, t }) => f === board || t === board).length + missing;
    if (cards > mostCards || cards <= (this.#crowded.get(board) ?? 0)) return false;
    this.#crowded.set(board, cards);
    return true;
  }
}
