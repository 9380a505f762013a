import {
  bindMouseOrTouchEvent,
  type InputEvent,
  isTouchEvent,
  listen,
  type Point,
  pointDistance,
} from '../../../core';
import { dragThreshold, loadAsRoot, pagePoint, selectRelation } from '../../../diagram';
import type { Workspace } from '../../../workspace';
import type { Picking } from './picking';
import type { SceneBars } from './sceneBars';
import type { SceneCards } from './sceneCards';
import type { ScenePlaces } from './scenePlaces';

/** Who holds the button longer turns the view. */
const longestClick = 300;
/** Within this time an item that became the root is not loaded again by the rest of a double click. */
const loadTime = 1000;
const doubleTapTime = 300;

interface Press {
  time: number;
  place: Point;
  /** The item whose card was open then, -1 for none. */
  card: number;
}

/** What clicks, taps and double clicks in the scene mean. */
export class PointerInput {
  readonly #grix: Workspace;
  readonly #places: ScenePlaces;
  readonly #picking: Picking;
  readonly #bars: SceneBars;
  readonly #cards: SceneCards;
  #press: Press = { time: Number.NEGATIVE_INFINITY, place: { x: 0, y: 0 }, card: -1 };
  /** The item that was made the root last, and when. */
  #loaded = { item: -1, time: Number.NEGATIVE_INFINITY };
  #lastTap = Number.NEGATIVE_INFINITY;
  #hover = 0;

  constructor(
    grix: Workspace,
    canvas: HTMLCanvasElement,
    places: ScenePlaces,
    picking: Picking,
    bars: SceneBars,
    cards: SceneCards,
  ) {
    this.#grix = grix;
    this.#places = places;
    this.#picking = picking;
    this.#bars = bars;
    this.#cards = cards;
    listen(canvas, 'pointerdown.draw3d', (event) => this.#onPress(event));
    listen(canvas, 'pointermove.draw3d', (event) => this.#onMove(event), { passive: true });
    bindMouseOrTouchEvent(canvas, 'click.draw3d', (event) => this.onClick3D(event));
    listen(canvas, 'dblclick.draw3d', (event) => this.onDoubleClick3D(event));
  }

  #onPress(event: PointerEvent): void {
    this.#press = { time: event.timeStamp, place: pagePoint(event), card: this.#cards.item };
    this.#cards.close();
  }

  /** Shows what can be clicked, once for each frame at most. */
  #onMove(event: PointerEvent): void {
    if (event.buttons !== 0 || isTouchEvent(event)) return;
    const canvas = event.currentTarget as HTMLCanvasElement;
    cancelAnimationFrame(this.#hover);
    this.#hover = requestAnimationFrame(() => {
      canvas.classList.toggle('tvl-over-something', this.#picking.pick(pagePoint(event)) !== undefined);
    });
  }

  onClick3D(event: InputEvent): false | undefined {
    const { diagram, shell } = this.#grix;
    const { time, place } = this.#press;
    const at = pagePoint(event);
    const isDrag = event.timeStamp - time >= longestClick || pointDistance(at, place) > dragThreshold;
    if (isDrag) return undefined;
    const { slides } = this.#grix.session.presenting;
    if (slides) {
      const item = this.#picking.pickItem3D(at);
      if (item >= 0) slides.showSlideOf(item);
      return undefined;
    }
    if (diagram.gestures.busy || shell.covers.blocks('everything')) return undefined;
    shell.quickAccess.search.reset();
    const picked = this.#picking.pick(at);
    if (!picked) this.#clickGround();
    else if (picked.item < 0) this.#clickRelation(picked.relation);
    else if (isTouchEvent(event) && event.timeStamp - this.#lastTap < doubleTapTime) this.#enter(picked.item);
    else this.#clickItem(picked.item, at, event);
    this.#lastTap = picked && picked.item >= 0 ? event.timeStamp : Number.NEGATIVE_INFINITY;
    return undefined;
  }

  #clickGround(): void {
    const { diagram, shell } = this.#grix;
    this.#bars.hide();
    if (!diagram.selection.select(-1)) shell.galleries.closeUnpinned();
  }

  #clickRelation(id: number): void {
    const { diagram } = this.#grix;
    const relation = diagram.view.drawn?.getRelation(id);
    if (!relation) return;
    this.#bars.hide();
    if (diagram.view.editMode) selectRelation(this.#grix, relation);
    this.#bars.showRelationToolbar3D(id);
    this.#cards.showRelationTooltip3D(id);
  }

  #clickItem(id: number, at: Point, { shiftKey, ctrlKey, metaKey }: InputEvent): void {
    const { diagram, views, session } = this.#grix;
    const { selection } = diagram;
    const picksMore = diagram.view.editMode && (shiftKey || ctrlKey || metaKey || selection.multiSelect);
    if (this.#press.card === id && !picksMore && !views.hiding.active) {
      if (id !== session.root) this.#enter(id);
      return;
    }
    this.#bars.hide();
    selection.clickItem(id, shiftKey, ctrlKey || metaKey);
    if (picksMore || views.hiding.active) return;
    this.#bars.showItemToolbar3D(id);
    this.#cards.showItemTooltip3D(
      id,
      this.#places.getItemBox3D(id) ?? { left: at.x, top: at.y, width: 2, height: 2 },
    );
  }

  /** Makes an item the root, once for all clicks of a double click. */
  #enter(item: number): void {
    const now = performance.now();
    if (item === this.#loaded.item && now - this.#loaded.time < loadTime) return;
    this.#loaded = { item, time: now };
    this.#cards.close();
    this.#bars.hide();
    void loadAsRoot(this.#grix, item);
  }

  onDoubleClick3D(event: MouseEvent): void {
    const { diagram, shell, views } = this.#grix;
    if (diagram.gestures.busy || shell.covers.blocks('everything') || views.hiding.active) return;
    const item = this.#picking.pickItem3D(pagePoint(event));
    if (item >= 0) this.#enter(item);
  }
}
