import type { Grix } from '../../component';
import { cancelScrollAnimation, nativeHost, type Point, sendNativeAction, withOverlay } from '../../core';
import { reducesMotion } from '../../widgets';
import type { Diagram } from '../model/diagram';
import { display } from '../view';
import type { LayoutDriver } from './layoutDriver';
import { type PageView, revealing, scrollPlace, steadyMiddle } from './scrollPlace';
import type { Transition } from './transition';

/** Where the page scrolls to: an item (0 or more), or one of these. */
export const scrollTargets = { keep: -1, centre: -2, point: -3 } as const;

export interface RefreshOptions {
  /** Goes with `scrollTargets.point`; asked when the items have their new places. */
  point?: () => Point;
  /** The present positions turn by these degrees in place of a new layout. */
  rotationStep?: number;
  ease?: boolean;
}

/** With so many items each step of a refresh gets a task of its own, so that the page never stands still. */
const manyItems = 500;

interface Goal extends Pick<RefreshOptions, 'point'> {
  target: number;
}

/** Puts the present reply on the screen. Of several refreshes asked for at once only the newest is drawn. */
export class ViewRefresh {
  readonly #grix: Grix;
  readonly #layout: LayoutDriver;
  readonly #transition: Transition;
  #newest = 0;
  /** Where a refresh wanted to scroll that is not on the screen yet. */
  #goal: Goal | undefined;
  /** The page when the diagram was last fitted into it: a window that is turned tells only its new size. */
  #seen: Pick<PageView, 'clientWidth' | 'clientHeight'> | undefined;

  constructor(grix: Grix, layout: LayoutDriver, transition: Transition) {
    this.#grix = grix;
    this.#layout = layout;
    this.#transition = transition;
  }

  async refresh(
    duration: number,
    target: number,
    scroll: boolean,
    relayout: boolean,
    options: RefreshOptions = {},
  ): Promise<void> {
    const { diagram, shell, views } = this.#grix;
    const { view, page } = diagram;
    views.layoutTimelinePanel?.();
    if (!view.diagram || !view.reply || (!scroll && page.offsetParent === null)) return;
    const isStep = options.rotationStep !== undefined;
    if (!isStep) diagram.stopRotationAnimation();
    shell.endZoomPreview();
    shell.fitQuickAccessToolbar();
    if (scroll && target !== scrollTargets.keep) this.#goal = { target, point: options.point };
    if (view.displayMode === display.diagram || view.displayMode === display.unset) {
      await this.#refreshDiagram(duration, relayout, options);
    }
  }

  scrollToRootItem(): void {
    const { core, diagram, views } = this.#grix;
    const { page, view } = diagram;
    const root = view.diagram?.getItem(core.session.root);
    if (!view.diagram || !root || root.disappearing || views.restoreBoardView?.()) return;
    const { x, y } = scrollPlace(this.#grix, view.diagram, root.after);
    cancelScrollAnimation(page);
    page.scrollTo(x, y);
  }

  async #refreshDiagram(
    duration: number,
    relayout: boolean,
    { rotationStep, ease = true }: RefreshOptions,
  ): Promise<void> {
    const { diagram } = this.#grix;
    const { view, page } = diagram;
    const { reply, diagram: drawn } = view;
    if (!reply || !drawn) return;
    const own = ++this.#newest;
    const isOutdated = () => own !== this.#newest || view.diagram !== drawn;
    const pause = () =>
      reply.i.length > manyItems ? new Promise((resolve) => setTimeout(resolve)) : undefined;
    if (rotationStep === undefined) {
      const layout = this.#layout.layoutDiagram(reply, view.previousReply, relayout);
      try {
        await withOverlay(() => layout);
      } catch (error) {
        if ((error as Error).name === 'AbortError') return;
        throw error;
      }
      await pause();
      if (isOutdated()) return;
    } else {
      this.#layout.turn(reply, rotationStep);
    }

    const root = drawn.getItem(reply.i[0]?.i ?? -1);
    // A diagram that was not replaced is on the screen as it was to be.
    const seen = root && (drawn.revision ? { ...root.after } : root.before);
    drawn.updateFromMap(reply);
    const same = rotationStep === undefined ? this.#sameMiddle(drawn, seen) : undefined;
    const place = this.#goal
      ? this.#scrollPlace(this.#goal, same)
      : same && scrollPlace(this.#grix, drawn, same);
    this.#goal = undefined;
    const wantsMotion = view.animateTransitions !== 0 && !reducesMotion();
    const animated = duration > 0 && (wantsMotion || rotationStep !== undefined);
    view.previousReply = reply;
    diagram.drawing.showNewLabels(drawn);
    await pause();
    if (isOutdated()) return;
    diagram.surface.classList.remove('tvl-outdated');
    // While things move there is room for where they were, too.
    this.#fitSurface(drawn, animated);
    if (animated) {
      diagram.drawing.fitLayers(relayout);
      const within = { x: drawn.width - page.clientWidth, y: drawn.height - page.clientHeight };
      const end = place ?? {
        x: Math.max(0, Math.min(page.scrollLeft, within.x)),
        y: Math.max(0, Math.min(page.scrollTop, within.y)),
      };
      await this.#transition.animate(duration, rotationStep === undefined ? end : undefined, ease);
      await pause();
      if (!isOutdated()) this.#fitSurface(drawn, false);
    } else {
      this.#transition.cancel();
      if (place) {
        cancelScrollAnimation(page);
        page.scrollTo(place.x, place.y);
      }
      diagram.drawing.fitLayers(relayout);
      await diagram.drawing.drawFrameWhenImagesLoaded();
    }
    if (rotationStep === undefined && !isOutdated()) this.#tellHost(drawn);
  }

  /** Some hosts fit their window to the diagram. */
  #tellHost({ layoutWidth, layoutHeight }: Diagram): void {
    const host = nativeHost();
    if (host !== 'desktop' && host !== 'android') return;
    const size = { diagramWidth: layoutWidth, diagramHeight: layoutHeight };
    sendNativeAction({ action: 'diagramready', ...size, database: this.#grix.core.session.database });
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
    const { diagram } = view;
    if (!diagram) return undefined;
    const centreOn = (x: number, y: number) => scrollPlace(this.#grix, diagram, { x, y });
    const item = target >= 0 ? diagram.getItem(target) : undefined;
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
    const root = drawn.getItem(drawn.rootId);
    if (!root || !before) return undefined;
    const { page } = this.#grix.diagram;
    const { clientWidth, clientHeight } = this.#seen ?? page;
    const seen = { scrollLeft: page.scrollLeft, scrollTop: page.scrollTop, clientWidth, clientHeight };
    return steadyMiddle(before, root.after, seen, page);
  }
}
