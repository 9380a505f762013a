import type { Workspace } from '../../../workspace';
import { type Box, isWithin, overlaps, placeBesideRelation } from './besideRelation';
import type { ScenePlaces } from './scenePlaces';

/** Between an item and its bar. */
const itemGap = 4;
/** Between a relation and what stands beside it. */
export const relationGap = 14;

/** Where a bar is opened before it goes to its place. */
const anywhere = { x: 0, top: 0, bottom: 0 };

/** The bars of what was clicked in the scene. They go along when the view turns. */
export class SceneBars {
  readonly #grix: Workspace;
  readonly #places: ScenePlaces;
  /** What the bars belong to, -1 for nothing in the scene. */
  #item = -1;
  #relation = -1;
  /** Where the bar of the relation stands: on the side of the line's normal, or on the other. */
  #side: 1 | -1 = 1;

  constructor(grix: Workspace, places: ScenePlaces) {
    this.#grix = grix;
    this.#places = places;
  }

  get #itemBar() {
    return this.#grix.shell.besides.itemBar;
  }
  get #relationBar() {
    return this.#grix.shell.besides.relationBar;
  }

  /** The bar under an item, while it is open. */
  get itemToolbar(): HTMLElement | undefined {
    const { element, isOpen, item } = this.#itemBar;
    return isOpen && this.#item === item ? element : undefined;
  }
  /** The bar beside a relation, while it is open, and the side of the line on which it stands. */
  get relationToolbar(): { element: HTMLElement; side: 1 | -1 } | undefined {
    const { element, isOpen, relation } = this.#relationBar;
    return isOpen && this.#relation === relation ? { element, side: this.#side } : undefined;
  }

  /** Opens the bar under an item, if anything may be done with it. */
  showItemToolbar3D(id: number): void {
    const { diagram, views } = this.#grix;
    const item = diagram.view.drawn?.getItem(id);
    this.hideItemToolbar();
    if (!item || !diagram.view.editMode || views.hiding.active || !this.#underItem(id)) return;
    const { rights, hasAttachments } = item;
    if (this.#itemBar.show({ id, rights, hasAttachments }, anywhere) === undefined) return;
    this.#item = id;
    this.placeItemToolbar3D();
  }

  #underItem(id: number): { x: number; y: number } | undefined {
    const square = this.#places.getItemAnchorRect3D(id);
    const { frame } = this.#places;
    if (!square || !overlaps(square, frame)) return undefined;
    return { x: square.left - frame.left, y: square.top + square.height + itemGap - frame.top };
  }

  /**
   * Keeps the open bar under its item, or above it where it would cover the item otherwise. Out of sight it goes, until
   * the item is clicked again.
   */
  placeItemToolbar3D(): void {
    const bar = this.itemToolbar;
    const place = bar && this.#underItem(this.#item);
    if (!place) {
      if (bar) bar.style.display = 'none';
      return;
    }
    const { frame } = this.#places;
    const { x, y } = place;
    const above = (this.#places.getItemBox3D(this.#item)?.top ?? 0) - frame.top - itemGap;
    const isBelow = y + bar.offsetHeight <= frame.height || above < bar.offsetHeight;
    this.#grix.shell.besides.placeAt(bar, x, isBelow ? y : above, isBelow);
  }

  hideItemToolbar(): void {
    const bar = this.itemToolbar;
    if (bar) bar.style.display = 'none';
    this.#item = -1;
  }

  /** Opens the bar beside a relation, if anything may be done with it. */
  showRelationToolbar3D(id: number): void {
    const { diagram, views } = this.#grix;
    const relation = diagram.view.drawn?.getRelation(id);
    this.hideRelationToolbar();
    if (!relation || !diagram.view.editMode || views.hiding.active) return;
    if (this.#relationBar.show(relation, anywhere) === undefined) return;
    this.#relation = id;
    this.placeRelationToolbar3D();
  }

  /** Keeps the open bar beside its relation, on the side where there is room. */
  placeRelationToolbar3D(): void {
    const bar = this.relationToolbar?.element;
    if (!bar) return;
    const line = this.#places.getRelationMidNormal3D(this.#relation);
    const { frame } = this.#places;
    if (!line || !isWithin({ left: line.middle.x, top: line.middle.y, width: 0, height: 0 }, frame)) {
      bar.style.display = 'none';
      return;
    }
    const size = { width: bar.offsetWidth, height: bar.offsetHeight };
    const beside = (side: 1 | -1): Box => placeBesideRelation(line, side, size, relationGap);
    this.#side = !isWithin(beside(1), frame) && isWithin(beside(-1), frame) ? -1 : 1;
    const { left, top } = beside(this.#side);
    this.#grix.shell.besides.placeAt(bar, left - frame.left, top - frame.top, true);
  }

  hideRelationToolbar(): void {
    const bar = this.relationToolbar?.element;
    if (bar) bar.style.display = 'none';
    this.#relation = -1;
  }

  hide(): void {
    this.hideItemToolbar();
    this.hideRelationToolbar();
  }

  /** Follows the view. */
  follow(): void {
    this.placeItemToolbar3D();
    this.placeRelationToolbar3D();
  }
}
