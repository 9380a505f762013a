import type { TooltipPicture } from '../../../../protocol';
import { type Point, pointDistance } from '../../../core';
import { loadAsRoot, selectRelation } from '../../../diagram';
import { tvltooltip } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { type Box, boxOnPage, isWithin, overlaps, placeBesideRelation, reachAlong } from './besideRelation';
import { relationGap, type SceneBars } from './sceneBars';
import type { ScenePlaces } from './scenePlaces';

/** Between a card and the bar of its item, and between a card and the bar of its relation. */
const gaps = { item: 6, relation: 8 };

/** So far what a card tells about may move away from it: a turn of the view runs out slowly. */
const slip = 40;

/** The cards that tell about what was clicked in the scene. They keep clear of its bar. */
export class SceneCards {
  readonly #grix: Workspace;
  readonly #places: ScenePlaces;
  readonly #bars: SceneBars;
  /** A card grows when its pictures come. */
  #sizes: ResizeObserver | undefined;
  /** What the card stands beside, and where that was. */
  #subject: { find(): Point | undefined; start: Point } | undefined;

  constructor(grix: Workspace, places: ScenePlaces, bars: SceneBars) {
    this.#grix = grix;
    this.#places = places;
    this.#bars = bars;
  }

  /** The item whose card is open, -1 for none. */
  get item(): number {
    return tvltooltip.isvisible() ? globalThis.lastTooltipItemID : -1;
  }

  #standBeside(find: () => Point | undefined): void {
    const start = find();
    this.#subject = start && { find, start };
  }

  /** A card does not follow the view: it goes. */
  follow(): void {
    if (!this.#subject) return;
    const { find, start } = this.#subject;
    const now = find();
    if (!now || pointDistance(now, start) > slip) this.close();
  }

  close(): void {
    this.#subject = undefined;
    this.#sizes?.disconnect();
    // The bars stay while one only looks around.
    tvltooltip.close(null, '.itemtoolbar, .relationtoolbar');
  }

  /** Opens the card of an item beside a place on the page. */
  showItemTooltip3D(id: number, beside: Box): void {
    const { diagram, shell } = this.#grix;
    if (this.item === id) return;
    this.close();
    this.#standBeside(() => this.#places.getItemScreenCenter3D(id));
    const anchor = new DOMRect(beside.left - scrollX, beside.top - scrollY, beside.width, beside.height);
    shell.besides.openCard(
      { getBoundingClientRect: () => anchor },
      {
        action: 'tooltip',
        id,
        filterAttachments: ({ a = [] }: { a?: TooltipPicture[] }) =>
          diagram.drawing.withoutItemImageAttachment(id, a),
        // What is far away can hardly be read in the scene.
        onlyWithNews: false,
        showAsRoot: (root) => void loadAsRoot(this.#grix, root),
        moveTop: !diagram.view.editMode,
        onOpenCallback: () => this.#whenSized(() => this.avoidTooltipOverlap3D()),
      },
    );
  }

  #whenSized(place: () => void): void {
    this.#sizes?.disconnect();
    this.#sizes = new ResizeObserver(place);
    if (tvltooltip.obj) this.#sizes.observe(tvltooltip.obj);
  }

  /** Moves the card of an item off its bar to where there is room, best without covering the item. */
  avoidTooltipOverlap3D(): void {
    const { item } = this;
    const bar = this.#bars.itemToolbar;
    const card = tvltooltip.obj;
    if (!bar || !card || !tvltooltip.isvisible()) return;
    const [own, taken] = [boxOnPage(card), boxOnPage(bar)];
    if (!overlaps(own, taken)) return;
    const { frame } = this.#places;
    const seen = this.#places.getItemBox3D(item) ?? taken;
    const above = taken.top - gaps.item - own.height;
    const farthest = frame.left + frame.width - own.width;
    const places = [
      { left: own.left, top: above },
      { left: taken.left + taken.width + gaps.item, top: own.top },
      { left: Math.min(taken.left, farthest), top: taken.top + taken.height + gaps.item },
      { left: Math.min(taken.left, farthest), top: seen.top - gaps.item - own.height },
    ].map((place) => ({ ...own, ...place }));
    const free = places.find((place) => isWithin(place, frame) && !overlaps(place, seen, 1));
    this.#moveTo(free ?? { left: own.left, top: Math.max(frame.top, above) });
  }

  /** It no longer stands beside what its arrow points at. */
  #moveTo({ left, top }: Pick<Box, 'left' | 'top'>): void {
    const card = tvltooltip.obj!;
    Object.assign(card.style, { right: 'auto', left: `${left}px`, top: `${top}px` });
    card.classList.add('tvl-without-arrow');
  }

  showRelationTooltip3D(id: number): void {
    const { diagram, shell } = this.#grix;
    const relation = diagram.view.drawn?.getRelation(id);
    const center = this.#places.getRelationCenter3D(id);
    const [idfrom, idto] = this.#places.itemsOfRelation(id) ?? [];
    if (!relation || !center) return;
    this.close();
    this.#standBeside(() => this.#places.getRelationCenter3D(id));
    const anchor = new DOMRect(center.x - scrollX - 20, center.y - scrollY - 20, 40, 40);
    const { editMode } = diagram.view;
    shell.besides.openCard(
      { getBoundingClientRect: () => anchor },
      {
        action: 'reltip',
        id,
        idfrom,
        idto,
        hOffset: 0,
        vOffset: -6,
        onlyWithNews: false,
        selectRelation: editMode ? () => selectRelation(this.#grix, relation) : undefined,
        moveTop: !editMode,
        onOpenCallback: () => this.#whenSized(() => this.#placeBesideLine(id)),
      },
    );
  }

  /** Beside the line, across from its bar; without room there, beyond the bar. */
  #placeBesideLine(relation: number): void {
    const line = this.#places.getRelationMidNormal3D(relation);
    const card = tvltooltip.obj;
    if (!line || !card || !tvltooltip.isvisible()) return;
    const size = boxOnPage(card);
    const bar = this.#bars.relationToolbar;
    const { frame } = this.#places;
    let place = placeBesideRelation(line, bar?.side === 1 ? -1 : 1, size, relationGap);
    if (bar && !isWithin(place, frame)) {
      const { offsetWidth, offsetHeight } = bar.element;
      const beyond = relationGap + 2 * reachAlong(line.normal, offsetWidth, offsetHeight) + gaps.relation;
      const other = placeBesideRelation(line, bar.side, size, beyond);
      if (isWithin(other, frame)) place = other;
    }
    this.#moveTo(place);
  }
}
