import type { ItemProperties } from '../../../protocol';
import { type Point, parseProperties, translate, withWaitScreen } from '../../core';
import {
  type Board,
  type BoardMoves,
  boardKey,
  type NewCard,
  storedPlace,
  toLayoutUnits,
  withPlace,
} from '../../diagram';
import type { Change } from '../../knowledge';
import type { Workspace } from '../../workspace';
import { CardMoves } from './cardMoves';
import { findDetached } from './connections';
import { findFreePlace } from './freePlace';

/** Free pixels between a card and the one that is made beside it, and the least way to it, at zoom 1. */
const gap = 60;
const leastWay = 160;

/** The whiteboard that is open: the places of its cards, and the relations that keep them on it. */
export class Whiteboard implements Board {
  readonly moves: BoardMoves;
  readonly #grix: Workspace;
  /** Two cards made one after the other at the same point must not cover each other. */
  #last: { id: number; place: Point } | undefined;
  #storing: Promise<void> | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.moves = new CardMoves(grix);
    grix.core.changes.loaded.listen(({ changed }) => {
      // Once it lies there only the board knows where it goes, or that it is gone again.
      const last = this.#last?.place;
      if (last && findFreePlace(last, this.#taken) !== last) this.#last = undefined;
      // Undone steps could not be redone any more if looking at a board stored something.
      if (grix.knowledge.steps.takeChanged() && changed) this.#storing = this.#storeGivenPlaces();
    });
  }

  get #id(): number {
    return this.#grix.views.whiteboards.open;
  }

  /** A point of the drawing surface as a place on the open board. */
  placeAt(x: number, y: number): Point | undefined {
    const { view } = this.#grix.diagram;
    const ground = view.drawn?.getItem(this.#id);
    return ground && toLayoutUnits({ x: x - ground.after.x, y: y - ground.after.y }, view);
  }

  /** A place: at that point, beside the parent, or in the middle of the window. */
  valuesOfNew(wish: { parent: number; x?: number; y?: number }): NewCard | undefined {
    const place = this.#placeOfNew(wish);
    return place && { place };
  }

  /** The place below the card. */
  valuesBehind(card: number): NewCard {
    return { parent: this.#id, sequence: -1, place: this.#beside(card, 'below') };
  }

  #placeOfNew({ parent, x, y }: { parent: number; x?: number; y?: number }): Point | undefined {
    const { page, view } = this.#grix.diagram;
    if (this.#id < 0) return undefined;
    if (x !== undefined && y !== undefined) return this.placeAt(x, y);
    const beside = parent === this.#id ? undefined : this.#beside(parent, 'right');
    return (
      beside ??
      this.placeAt(page.scrollLeft + page.clientWidth / 2, page.scrollTop + page.clientHeight / 2 + view.zoom)
    );
  }

  /** The hint on an empty board goes before its first card is drawn. */
  async aroundNew<Stored>(_: unknown, store: () => Promise<Stored>): Promise<Stored> {
    const stored = await store();
    this.#grix.views.whiteboards.hideHint();
    return stored;
  }

  /** Where an item stands on the open board. */
  placeOf(id: number): Point | undefined {
    const { view } = this.#grix.diagram;
    const card = view.reply?.i.find(({ i }) => i === id);
    return card && this.#id >= 0 ? view.boardPlaceOf(card, this.#id) : undefined;
  }

  /** Where copies of cards are wished: among each other as those stood, in the middle of the window. */
  placesOfCopies(places: readonly (Point | undefined)[]): (Point | undefined)[] {
    const middle = this.#placeOfNew({ parent: this.#id });
    const known = places.filter((place) => place !== undefined);
    const centre = (axis: 'x' | 'y') => {
      const all = known.map((place) => place[axis]);
      return (Math.min(...all) + Math.max(...all)) / 2;
    };
    const way = middle && { x: middle.x - centre('x'), y: middle.y - centre('y') };
    return places.map((place) => way && place && { x: place.x + way.x, y: place.y + way.y });
  }

  #beside(card: number, side: 'right' | 'below'): Point | undefined {
    const { drawing, view } = this.#grix.diagram;
    const item = view.drawn?.getItem(card);
    const label = drawing.labels.get(card);
    if (!item || !label || item.disappearing) return undefined;
    const { x, y } = item.after;
    const way = (size: number) => Math.max(leastWay * view.zoom, size + gap * view.zoom);
    return side === 'right' ? this.placeAt(x + way(label.width), y) : this.placeAt(x, y + way(label.height));
  }

  /** The places of the cards that are shown. */
  get #taken(): Point[] {
    const { view } = this.#grix.diagram;
    return (view.reply?.i ?? []).flatMap((card) => view.boardPlaceOf(card, this.#id) ?? []);
  }

  /** The properties of a new card with its place on the open board, near the wished one. */
  giveNewPlace(properties: string, wish: Point): string {
    const id = this.#id;
    const taken = this.#taken;
    if (this.#last?.id === id) taken.push(this.#last.place);
    const place = findFreePlace(wish, taken);
    this.#last = { id, place };
    const own = parseProperties<ItemProperties>(properties);
    return JSON.stringify({ ...own, [boardKey]: withPlace(own ?? null, id, place) });
  }

  /** Resolves when the places that cards were given are stored: they would take the place of others. */
  async whenStored(): Promise<void> {
    await this.#storing?.catch(() => {});
  }

  /** Places that cards were given when the board was drawn belong to the step that brought them there. */
  async #storeGivenPlaces(): Promise<void> {
    const { diagram, knowledge, options } = this.#grix;
    if (this.#id < 0 || !options.editmode || !diagram.view.givenPlaces.size) return;
    const changes = this.#withGivenPlaces([...diagram.view.givenPlaces.keys()]);
    if (!changes.size) return;
    await withWaitScreen(() =>
      knowledge.steps.inNewest((text) => knowledge.items.updateProperties(changes, text)),
    );
  }

  /** What has to be stored for those of the cards that have no place yet. */
  #withGivenPlaces(cards: readonly number[], whiteboard = this.#id): Map<number, string> {
    const { diagram, editing } = this.#grix;
    const { drawn, givenPlaces } = diagram.view;
    const changes = new Map<number, string>();
    for (const id of cards) {
      const place = givenPlaces.get(id);
      const card = drawn?.getItem(id);
      if (!place || !card || storedPlace(card.properties, whiteboard)) continue;
      const places = withPlace(card.properties, whiteboard, place);
      editing.items.queueItemProperty(changes, id, boardKey, places);
    }
    return changes;
  }

  /** Joins what would leave a board with what is about to be deleted to the board itself, whether it is seen or not. */
  async pinDetached(change: Change): Promise<void> {
    for (const id of this.#grix.views.whiteboards.shown) {
      if (!change.items?.includes(id)) await this.#pinDetached(id, change);
    }
  }

  async #pinDetached(id: number, change: Change): Promise<void> {
    const { diagram, knowledge, views } = this.#grix;
    const others = views.limits.leftOutAround(id);
    const whole = await knowledge.items.wholeOf(id, others, diagram.view.tableRelations);
    const { items, relations, moved } = change;
    const leaving = whole.r.filter(({ r }) => relations?.includes(r));
    const seen = diagram.view.reply?.i.map(({ i }) => i) ?? [];
    const preferred = [...leaving.flatMap(({ f, t }) => [f, t]), ...seen.sort((one, other) => one - other)];
    const [link] = leaving.map(({ f, t }) => [moved?.from ?? f, moved?.to ?? t, moved?.shownTo] as const);
    const detached = findDetached(whole, { items, relations, preferred, ...(moved && { link }) });
    if (!detached.length) return;
    const undoText = translate('pin_item');
    // Places were given on the board that was drawn last.
    const placed = id === views.whiteboards.root ? detached : [];
    const changes = this.#withGivenPlaces(placed, id);
    if (changes.size) await knowledge.items.updateProperties(changes, undoText);
    const [first] = detached;
    if (detached.length === 1) await knowledge.relations.join({ from: id, to: first }, undoText);
    else await knowledge.import({ r: detached.map((t, index) => ({ r: -2 - index, f: id, t })) }, undoText);
  }

  /** After a card was joined to another one the board need not hold it any more, unless that relation says something. */
  async unpin(from: number, to: number): Promise<void> {
    const { diagram, knowledge } = this.#grix;
    const { drawn, reply } = diagram.view;
    const id = this.#id;
    if (id < 0 || !reply || from === id || to === id) return;
    if (!drawn?.getItem(from) || !drawn.getItem(to)) return;
    const pins = reply.r.filter(({ f, t }) => (f === id && t === to) || (f === to && t === id));
    const [pin] = pins;
    if (pins.length !== 1 || !pin || pin.l.trim() || pin.s.trim() || pin.tr >= 0 || pin.properties) return;
    if (findDetached(reply, { relations: [pin.r], link: [from, to] }).length) return;
    await knowledge.relations.cut([pin.r], translate('delete_relation'));
  }
}
