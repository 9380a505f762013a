import {
  activeTouches,
  bindMouseOrTouchEvent,
  cancelScrollAnimation,
  type InputEvent,
  isTouchEvent,
  listen,
  type Point,
  pointDistance,
  scrollByDelta,
  touchInputActive,
} from '../../core';
import type { Workspace } from '../../workspace';
import { display } from '../diagramView';
import { clampZoom } from '../model/zoomLimits';
import type { Gestures } from './gestures';
import { dragThreshold, pagePoint } from './pointerPlace';

/** Places where a press belongs to what lies there. */
const ownPresses =
  'input, textarea, select, [contenteditable="true"], .relationselector, .textselector, .itemtoolbar, .relationtoolbar, .tvl_emptystate_container';

/** Fingers lift one after the other; the zoom waits so long for the last of them. */
const pinchEnd = 25;
/** Fingers are never quite still. */
const pinchSlip = 3;
/** What a glide keeps of its speed, per step of so many milliseconds. */
const glide = { keeps: 0.9, step: 25 };
/** Pixels per millisecond at which a glide ends. */
const slowest = 0.1;

interface Pan {
  start: Point;
  last: Point;
  time: number;
  velocity: Point;
  moved: boolean;
  /** Fingers that are down. */
  touches: number;
  /** Distance of two fingers when they went down, and since they have moved. */
  spread: number;
  pinch: { start: number; now: number } | undefined;
  /** What it scrolls: the page, or a column of a table. */
  ground: Element;
}

/** Moves the page with the pointer and lets it glide on; two fingers change its size. */
export class Panning {
  readonly #grix: Workspace;
  readonly #gestures: Gestures;
  #pan: Pan | undefined;
  #frame = 0;
  #pinchTimer = 0;

  constructor(grix: Workspace, gestures: Gestures) {
    this.#grix = grix;
    this.#gestures = gestures;
  }

  bind(): void {
    const { surface } = this.#grix.diagram;
    this.#leaveEnlarged(surface);
    bindMouseOrTouchEvent(surface, 'mousedown.panzoom', (event) => this.#start(event));
    bindMouseOrTouchEvent(document, 'mousemove.panzoom', (event) => this.#move(event));
    bindMouseOrTouchEvent(document, 'mouseup.panzoom', () => this.end());
    // Whatever a finger taps may keep its event from the document.
    const always = { capture: true, passive: true };
    listen(window, 'touchend.panzoom touchcancel.panzoom', () => this.end(), always);
    const endUnseen = ({ buttons }: MouseEvent) => {
      // The button was let go where the page was told nothing, as over a menu of the system.
      if (buttons === 0) this.end();
    };
    listen(window, 'mousemove.panzoom', endUnseen, always);
  }

  /** Who has enlarged the whole page, as by two fingers on a bar, must find the way back: the browser moves it then. */
  #leaveEnlarged(surface: HTMLElement): void {
    const isEnlarged = () => visualViewport!.scale > 1.01;
    const leave = (event: Event) => {
      // After a tap, which still counts, the browser makes mouse events.
      if (isEnlarged() && (isTouchEvent(event) || touchInputActive)) event.stopPropagation();
    };
    const presses = 'pointerdown.panzoom touchstart.panzoom mousedown.panzoom';
    listen(surface, presses, leave, { capture: true, passive: true });
    listen(visualViewport, 'resize.panzoom', () => surface.classList.toggle('tvl-enlarged', isEnlarged()));
  }

  get pinching(): boolean {
    return this.#pan?.pinch !== undefined;
  }

  #start(event: InputEvent): false | undefined {
    const { diagram, shell, views } = this.#grix;
    const { view, page } = diagram;
    cancelAnimationFrame(this.#frame);
    cancelScrollAnimation(page);
    const isEmptyBoard = view.rootIsGround() && view.reply?.i.length === 1;
    if (!view.drawn?.items.length || isEmptyBoard || view.displayMode === display.scene) return undefined;
    const isTable = views.shown.columns !== undefined;
    // One finger scrolls the columns by itself.
    if (isTable && isTouchEvent(event) && activeTouches.ids.length < 2) return undefined;
    this.#gestures.forget('page');
    if (
      this.#gestures.isMoving('item') ||
      this.#gestures.isMoving('relation') ||
      shell.covers.blocks('everything')
    )
      return undefined;
    // While editing, relations are drawn from the frame around an item, but not on a board.
    const taken = view.editMode && !view.movesByCard() ? `${ownPresses}, .itemselector` : ownPresses;
    if ((event as MouseEvent).button > 0 || (event.target as Element).closest(taken)) return undefined;
    if (!this.#pan) {
      const start = this.#pointer(event);
      this.#pan = {
        start,
        last: start,
        time: event.timeStamp,
        velocity: { x: 0, y: 0 },
        moved: false,
        touches: activeTouches.ids.length,
        spread: 0,
        pinch: undefined,
        ground: page,
      };
      this.#setCursor(true);
    }
    if (activeTouches.ids.length === 2) {
      this.#pan.spread = fingerDistance();
      // The first finger may have come down on something that can be dragged.
      diagram.itemDrag.end();
      diagram.relationDrag.end();
    }
    return isTable ? undefined : false;
  }

  #move(event: InputEvent): false | undefined {
    const pan = this.#pan;
    if (!pan) return undefined;
    if (this.#gestures.isMoving('item')) {
      // The finger has picked up a card.
      this.#pan = undefined;
      this.#setCursor(false);
      return undefined;
    }
    if (activeTouches.ids.length === 2) {
      this.#pinch(pan);
      return false;
    }
    // The last finger of a pinch.
    if (pan.pinch) return false;
    const at = this.#pointer(event);
    if (activeTouches.ids.length > pan.touches) {
      pan.start = pan.last = at;
      pan.touches = activeTouches.ids.length;
    }
    if (!pan.moved && pointDistance(at, pan.start) <= dragThreshold) return false;
    if (!pan.moved) {
      pan.moved = true;
      this.#gestures.begin('page');
      const isUpright = Math.abs(at.y - pan.start.y) >= Math.abs(at.x - pan.start.x);
      pan.ground = (isUpright && this.#grix.views.shown.columns?.scrollerAt(pan.start)) || pan.ground;
    }
    const { ground } = pan;
    const before = { x: ground.scrollLeft, y: ground.scrollTop };
    scrollByDelta(ground, pan.last.x - at.x, pan.last.y - at.y);
    const time = Math.max(pan.time + 1, event.timeStamp);
    const speed = (way: number, moved: boolean) => (moved ? way / (time - pan.time) : 0);
    pan.velocity = {
      x: speed(at.x - pan.last.x, ground.scrollLeft !== before.x),
      y: speed(at.y - pan.last.y, ground.scrollTop !== before.y),
    };
    pan.last = at;
    pan.time = time;
    return false;
  }

  /** Several fingers move the page with the first of them. */
  #pointer(event: InputEvent): Point {
    const { ids } = activeTouches;
    if (ids.length < 2) return pagePoint(event);
    const { pageX, pageY } = activeTouches[ids[0]];
    return { x: pageX, y: pageY };
  }

  #pinch(pan: Pan): void {
    clearTimeout(this.#pinchTimer);
    const distance = fingerDistance();
    if (!pan.pinch) {
      const start = pan.spread || distance;
      pan.pinch = { start, now: start };
      this.#gestures.begin('page');
    }
    if (Math.abs(distance - pan.pinch.now) > pinchSlip) {
      pan.pinch.now = distance;
      const { editing, shell } = this.#grix;
      const zoom = this.#pinchedZoom(pan.pinch);
      editing.zoom.preview(zoom);
      shell.updateViewSliders(zoom);
    }
  }

  #pinchedZoom({ start, now }: { start: number; now: number }): number {
    return clampZoom((this.#grix.diagram.view.zoom * now) / start);
  }

  /** Lets the page go: it glides on, or takes the size that the fingers gave it. */
  end(): void {
    const pan = this.#pan;
    if (!pan) return;
    if (pan.pinch) {
      const zoom = this.#pinchedZoom(pan.pinch);
      clearTimeout(this.#pinchTimer);
      this.#pinchTimer = window.setTimeout(() => {
        this.#release();
        void this.#grix.editing.zoom.setZoom(zoom);
      }, pinchEnd);
    } else if (activeTouches.ids.length === 0) {
      this.#release();
      if (pan.moved) this.#glide(pan);
    }
  }

  #release(): void {
    this.#pan = undefined;
    this.#gestures.end('page');
    this.#setCursor(false);
  }

  /** The page goes on at the speed of the release, slower and slower, up to its edges. */
  #glide({ velocity, time: released, ground }: Pan): void {
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    let before = performance.now();
    let [left, top] = [ground.scrollLeft, ground.scrollTop];
    const step = () => {
      const now = performance.now();
      const speed = glide.keeps ** ((now - released) / glide.step);
      // At an edge, or where something else scrolls, the glide is over.
      if (Math.abs(ground.scrollLeft - left) > 1) velocity.x = 0;
      if (Math.abs(ground.scrollTop - top) > 1) velocity.y = 0;
      if (Math.hypot(velocity.x, velocity.y) * speed <= slowest) return;
      left = velocity.x ? left - velocity.x * speed * (now - before) : ground.scrollLeft;
      top = velocity.y ? top - velocity.y * speed * (now - before) : ground.scrollTop;
      before = now;
      ground.scrollTo({ left, top, behavior: 'instant' });
      this.#frame = requestAnimationFrame(step);
    };
    this.#frame = requestAnimationFrame(step);
  }

  #setCursor(moving: boolean): void {
    const { page } = this.#grix.diagram;
    const scrolls = page.matches('.tvl-scroll-x, .tvl-scroll-y');
    for (const root of [document.documentElement, document.body]) {
      root.classList.toggle('cursormove', moving && scrolls);
    }
  }
}

function fingerDistance(): number {
  const [a, b] = activeTouches.ids.map((id) => activeTouches[id]);
  return Math.max(1, Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY));
}
