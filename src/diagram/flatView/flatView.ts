import {
  animateScrollTo,
  cancelScrollAnimation,
  nativeHost,
  type Point,
  type PresentationFocus,
  pause,
  sendNativeAction,
  withOverlay,
} from '../../core';
import { standsStill } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { BoardAxes } from '../board';
import { display } from '../diagramView';
import { arrived } from '../drawing/drawing';
import { clickItemAhead } from '../interaction/clicksAhead';
import type { Diagram } from '../model/diagram';
import { isStill } from '../model/stillness';
import { type ScreenshotOptions, takeScreenshot } from '../pictures/screenshot';
import type { LaidOutReply } from '../records';
import { type Refresh, type RefreshOptions, type ShownView, scrollTargets } from '../shownView';
import { FlatSight } from './flatSight';
import type { LayoutDriver } from './layoutDriver';
import { Presenting } from './presenting';
import {
  coveredHeight,
  type PageView,
  placeOfCards,
  revealing,
  scrollPlace,
  steadyMiddle,
} from './scrollPlace';
import type { Transition } from './transition';

/** With so many items each step of a refresh gets a task of its own, so that the page never stands still. */
export const manyItems = 500;

/** Room above a card of a board that one goes to by key. */
const cardRoom = 16;

/** Boards are read from their first column. */
const boardStart: Point = { x: 0, y: 0 };

interface Goal extends Pick<RefreshOptions, 'point'> {
  target: number;
}

/** Where somebody looked: how far the middle of the page was from the root, and what was selected. */
interface Outlook {
  diagram: string;
  away: Point;
  selected: number;
}

/** The knowledge base as a diagram. Of several refreshes asked for at once only the newest is drawn. */
export class FlatView implements ShownView {
  readonly traits = { displayMode: display.diagram, flat: true, columns: false };
  readonly #grix: Workspace;
  readonly #layout: LayoutDriver;
  readonly #transition: Transition;
  readonly #presenting: Presenting;
  #newest = 0;
  /** Where a refresh wanted to scroll that is not on the screen yet. */
  #goal: Goal | undefined;
  /** What was seen when this view was left, until it is there again. */
  #left: Outlook | undefined;
  /** Of the board that is on the screen. */
  #axes: BoardAxes | undefined;
  /** The page when the diagram was last fitted into it: a window that is turned tells only its new size. */
  #seen: Pick<PageView, 'clientWidth' | 'clientHeight'> | undefined;

  constructor(grix: Workspace, layout: LayoutDriver, transition: Transition) {
    this.#grix = grix;
    this.#layout = layout;
    this.#transition = transition;
    this.#presenting = new Presenting(grix);
  }

  get dropGround() {
    return this.#grix.diagram.relationDrag;
  }

  enter(): void {
    this.#grix.diagram.drawing.isShown = true;
  }
  leave(): void {
    this.#left = this.#outlook();
    this.#grix.diagram.stopAnimation();
    this.#grix.diagram.drawing.clear();
    this.#grix.diagram.drawing.isShown = false;
    this.#axes?.hideTools();
  }

  async show(how: Refresh): Promise<undefined> {
    await this.refresh(how);
  }

  async refresh({ duration, target, scroll, relayout, ...options }: Refresh): Promise<void> {
    if (scroll && target !== scrollTargets.keep) this.#goal = { target, point: options.point };
    await this.#refreshDiagram(duration, relayout, options);
  }

  /** Frames around items are moved by themselves; only relations need a new picture, on a board those of its cards. */
  markSelection(relationChanged: boolean): void {
    const { drawing, selection, view } = this.#grix.diagram;
    if (relationChanged || view.hasOnlyCards()) drawing.drawFrame(1000, { keepOverlays: true });
    else if (view.drawn) {
      drawing.selectionFrames.update(view.drawn, 1000, undefined);
      drawing.labels.markSelected(selection.items);
    }
  }

  markHidden(): Promise<void> {
    return this.#grix.diagram.drawing.drawFrameWhenImagesLoaded();
  }

  async scrollTo(id: number, margin: number, duration: number): Promise<void> {
    const { page, view } = this.#grix.diagram;
    const item = view.drawn?.getItem(id);
    if (!item || item.after.radius <= 0) return;
    const along = (start: number, size: number, place: number) => {
      const room = margin < 0 ? size / 2 : Math.min(margin, size / 2);
      return Math.min(Math.max(start, place + room - size), place - room);
    };
    const left = along(page.scrollLeft, page.clientWidth, item.after.x);
    const top = along(page.scrollTop, page.clientHeight, item.after.y);
    const card = margin >= 0 && view.hasOnlyCards() ? this.#grix.diagram.drawing.labels.get(id) : undefined;
    // Cards hang from their upper edge, which the bar must leave free.
    const free = card ? Math.max(0, card.top - coveredHeight(this.#grix) - cardRoom) : top;
    await animateScrollTo(page, left, Math.min(top, free), duration);
  }

  placeOf(id: number): DOMRect | undefined {
    return this.look().item(id);
  }

  present(focus: PresentationFocus | undefined): Promise<void> {
    return this.#presenting.present(focus);
  }

  prepare(focus: PresentationFocus): void {
    this.#presenting.prepare(focus);
  }

  look(): FlatSight {
    return new FlatSight(this.#grix);
  }

  clickAhead(event: MouseEvent): (() => unknown) | undefined {
    return clickItemAhead(this.#grix, event);
  }

  takePicture(options?: ScreenshotOptions): Promise<HTMLCanvasElement> {
    return takeScreenshot(this.#grix, options);
  }

  scrollToRootItem(duration = 0): void {
    const place = this.#middlePlace();
    const { page } = this.#grix.diagram;
    if (!place) return;
    cancelScrollAnimation(page);
    if (duration) void animateScrollTo(page, place.x, place.y, duration);
    else page.scrollTo(place.x, place.y);
  }

  /** Where the page stands with the root item, or the cards on it, in its middle. */
  #middlePlace(): Point | undefined {
    const { diagram, session } = this.#grix;
    const { drawn } = diagram.view;
    const root = drawn?.getItem(session.root);
    if (!drawn || !root) return undefined;
    if (diagram.view.rootIsGround()) return placeOfCards(this.#grix, drawn);
    if (root.disappearing) return undefined;
    return scrollPlace(this.#grix, drawn, diagram.view.hasOnlyCards() ? boardStart : root.after);
  }

  #outlook(): Outlook | undefined {
    const { diagram, session } = this.#grix;
    const { page, selection, view } = diagram;
    const { drawn } = view;
    // Another view may have the screen already.
    const ground = drawn && (cornerOf(drawn, true) ?? drawn.getItem(drawn.rootId)?.after);
    if (!ground) return undefined;
    const look = [view.layout, view.zoom, view.stretch, view.rotation, view.perspective];
    return {
      diagram: [session.database, drawn.rootId, ...look].join('|'),
      away: {
        x: page.scrollLeft + page.clientWidth / 2 - ground.x,
        y: page.scrollTop + page.clientHeight / 2 - ground.y,
      },
      selected: selection.primary,
    };
  }

  /** Whoever comes back sees what he saw, or what he has selected elsewhere since. */
  #placeLeft(diagram: Diagram): Point | undefined {
    const [left, now] = [this.#left, this.#outlook()];
    if (!left || left.diagram !== now?.diagram) return undefined;
    const { page } = this.#grix.diagram;
    const selected = now.selected === left.selected ? undefined : diagram.getItem(now.selected);
    if (selected) return scrollPlace(this.#grix, diagram, selected.after);
    const along = (start: number, way: number, most: number) => Math.max(0, Math.min(start + way, most));
    return {
      x: along(page.scrollLeft, left.away.x - now.away.x, diagram.width - page.clientWidth),
      y: along(page.scrollTop, left.away.y - now.away.y, diagram.height - page.clientHeight),
    };
  }

  async #refreshDiagram(
    duration: number,
    relayout: boolean,
    { rotationStep, shift = { x: 0, y: 0 }, ease = true }: RefreshOptions,
  ): Promise<void> {
    const { diagram } = this.#grix;
    const { view, page } = diagram;
    const { reply, drawn } = view;
    if (!reply || !drawn) return;
    const own = ++this.#newest;
    this.#axes?.hideTools();
    const isOutdated = () => own !== this.#newest || view.drawn !== drawn;
    const giveWay = () => (reply.i.length > manyItems ? pause() : undefined);
    const hold = this.#placeToHold(reply, drawn, shift);
    if (reply !== view.previousReply && reply.i.length > manyItems) {
      await this.#layout.measure(reply);
      if (isOutdated()) return;
    }
    if (rotationStep === undefined) {
      const layout = this.#layout.layoutDiagram(reply, view.previousReply, relayout, hold);
      try {
        await withOverlay(() => layout);
      } catch (error) {
        if ((error as Error).name === 'AbortError') return;
        throw error;
      }
      await giveWay();
      if (isOutdated()) return;
    } else {
      this.#layout.turn(reply, rotationStep);
    }

    const seen = boardCorner(drawn, drawn.revision > 0) ?? placeOnScreen(drawn, reply);
    drawn.updateFromMap(reply);
    const same = rotationStep === undefined ? this.#sameMiddle(drawn, seen) : undefined;
    const place = this.#goal
      ? this.#scrollPlace(this.#goal, same)
      : same && scrollPlace(this.#grix, drawn, same, hold !== undefined);
    this.#goal = this.#left = undefined;
    const wantsMotion = view.animateTransitions !== 0 && !standsStill();
    const within = { x: drawn.width - page.clientWidth, y: drawn.height - page.clientHeight };
    const end = place ?? {
      x: Math.max(0, Math.min(page.scrollLeft, within.x)),
      y: Math.max(0, Math.min(page.scrollTop, within.y)),
    };
    const way = { x: end.x - page.scrollLeft, y: end.y - page.scrollTop };
    const moves = rotationStep !== undefined || (wantsMotion && !isStill(drawn, way));
    const animated = duration > 0 && moves;
    view.previousReply = reply;
    await giveWay();
    if (isOutdated()) return;
    diagram.drawing.showNewLabels(drawn);
    await giveWay();
    if (isOutdated()) return;
    diagram.surface.classList.remove('tvl-outdated');
    // While things move there is room for where they were, too.
    this.#fitSurface(drawn, animated);
    if (animated) {
      diagram.drawing.fitLayers(relayout);
      await this.#transition.animate(duration, rotationStep === undefined ? end : undefined, ease);
      await giveWay();
      if (!isOutdated()) this.#fitSurface(drawn, false);
    } else {
      this.#transition.cancel();
      if (place) {
        cancelScrollAnimation(page);
        page.scrollTo(place.x, place.y);
      }
      diagram.drawing.fitLayers(relayout);
      await diagram.drawing.drawFrameWhenImagesLoaded(0, reply.i.length > manyItems ? arrived : 1000);
    }
    if (isOutdated()) return;
    this.#axes = this.#grix.views.board?.axes;
    this.#axes?.showTools();
    if (rotationStep === undefined) this.#tellHost(drawn);
  }

  /**
   * Where in the window the root stays when no item came or went: what the user has just moved must be where it was
   * dropped.
   */
  #placeToHold(reply: LaidOutReply, drawn: Diagram, shift: Point): Point | undefined {
    const { page, view } = this.#grix.diagram;
    const seen = placeOnScreen(drawn, reply);
    const before = new Set(view.previousReply?.i.map(({ i }) => i));
    const isSame = before.size === reply.i.length && reply.i.every(({ i }) => before.has(i));
    const isWindowSame =
      this.#seen?.clientWidth === page.clientWidth && this.#seen.clientHeight === page.clientHeight;
    if (this.#goal || !seen || !isSame || !isWindowSame) return undefined;
    return { x: seen.x - page.scrollLeft + shift.x, y: seen.y - page.scrollTop + shift.y };
  }

  /** Some hosts fit their window to the diagram. */
  #tellHost({ layoutWidth, layoutHeight }: Diagram): void {
    const host = nativeHost();
    if (host !== 'desktop' && host !== 'android') return;
    const size = { diagramWidth: layoutWidth, diagramHeight: layoutHeight };
    sendNativeAction({ action: 'diagramready', ...size, database: this.#grix.session.database });
  }

  #fitSurface(drawn: Diagram, onlyGrow: boolean): void {
    const { page, surface } = this.#grix.diagram;
    const [width, height] = onlyGrow ? [surface.offsetWidth, surface.offsetHeight] : [0, 0];
    surface.style.width = `${Math.max(drawn.width, page.clientWidth, width)}px`;
    surface.style.height = `${Math.max(drawn.height, page.clientHeight, height)}px`;
    for (const [name, on] of [
      ['tvl-scroll-x', drawn.scrollX],
      ['tvl-scroll-y', drawn.scrollY],
    ] as const) {
      if (on || !onlyGrow) page.classList.toggle(name, on);
    }
    this.#seen = { clientWidth: page.clientWidth, clientHeight: page.clientHeight };
  }

  #scrollPlace({ target, point }: Goal, same: Point | undefined): Point | undefined {
    const { view } = this.#grix.diagram;
    const { drawn: diagram } = view;
    if (!diagram) return undefined;
    // The middle of what the toolbar leaves free.
    const centreOn = (x: number, y: number) =>
      scrollPlace(this.#grix, diagram, { x, y: y - coveredHeight(this.#grix) / 2 });
    const item = target >= 0 ? diagram.getItem(target) : undefined;
    const left = item?.id === diagram.rootId && this.#placeLeft(diagram);
    if (left) return left;
    if (item && view.hasOnlyCards() && item.id === diagram.rootId)
      return scrollPlace(this.#grix, diagram, boardStart);
    if (item?.id === diagram.rootId && view.rootIsGround()) {
      const wasOpen = same && view.previousReply?.i[0]?.i === diagram.rootId;
      return wasOpen ? scrollPlace(this.#grix, diagram, same) : this.#middlePlace();
    }
    if (item) {
      // Something new only comes into sight: what was there stays.
      if (same && item.appearing && item.id !== diagram.rootId) {
        return scrollPlace(this.#grix, diagram, revealing(this.#grix, same, item.after));
      }
      const height = (item.record.extentHeight ?? 0) * view.zoom;
      return centreOn(item.after.x, item.after.y - height / 2);
    }
    if (target === scrollTargets.centre) return centreOn(diagram.width / 2, diagram.height / 2);
    if (target === scrollTargets.point && point) return scrollPlace(this.#grix, diagram, point());
    return undefined;
  }

  /** The point that belongs in the middle for the root to stay where it was, though the diagram has grown beside it. */
  #sameMiddle(drawn: Diagram, before: Point | undefined): Point | undefined {
    const after = boardCorner(drawn, true) ?? drawn.getItem(drawn.rootId)?.after;
    if (!after || !before) return undefined;
    const { page } = this.#grix.diagram;
    const { clientWidth, clientHeight } = this.#seen ?? page;
    const seen = { scrollLeft: page.scrollLeft, scrollTop: page.scrollTop, clientWidth, clientHeight };
    return steadyMiddle(before, after, seen, page);
  }
}

/** The corner of a board's first column, which stays where it is when columns come or go behind it. */
function boardCorner(drawn: Diagram, isThere: boolean): Point | undefined {
  return drawn.view.hasOnlyCards() ? cornerOf(drawn, isThere) : undefined;
}

function cornerOf({ groups }: Diagram, isThere: boolean): Point | undefined {
  const first = groups.find(({ axis, valueIndex, disappearing }) => {
    return axis === 0 && valueIndex === 0 && !(isThere && disappearing);
  });
  return first && { ...(isThere ? first.cornersAfter : first.cornersBefore)[0] };
}

/** Where the root of a reply is on the surface before it is drawn. */
function placeOnScreen(drawn: Diagram, reply: LaidOutReply): Point | undefined {
  const root = drawn.getItem(reply.i[0]?.i ?? -1);
  // A diagram that was not replaced is on the screen as it was to be.
  return root && { ...(drawn.revision ? root.after : root.before) };
}
