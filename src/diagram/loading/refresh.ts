import type { Grix } from '../../component';
import { type Point, withOverlay } from '../../core';
import { display } from '../view';
import type { LayoutDriver } from './layoutDriver';
import type { Transition } from './transition';

/** Where the page scrolls to: an item (0 or more), or one of these. */
export const scrollTargets = { keep: -1, centre: -2, point: -3 } as const;

export interface RefreshOptions {
  /** Goes with `scrollTargets.point`. */
  point?: Point;
  /** The present positions turn by these degrees in place of a new layout. */
  rotationStep?: number;
  ease?: boolean;
}

/** Puts the present reply on the screen. Of several refreshes asked for at once only the newest is drawn. */
export class ViewRefresh {
  readonly #grix: Grix;
  readonly #layout: LayoutDriver;
  readonly #transition: Transition;
  #newest = 0;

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
    if (view.displayMode === display.diagram || view.displayMode === display.unset) {
      await this.#refreshDiagram(duration, target, scroll, relayout, options);
    }
  }

  async #refreshDiagram(
    duration: number,
    target: number,
    scroll: boolean,
    relayout: boolean,
    { point, rotationStep, ease = true }: RefreshOptions,
  ): Promise<void> {
    const { diagram } = this.#grix;
    const { view, page, surface } = diagram;
    const { reply, diagram: drawn } = view;
    if (!reply || !drawn) return;
    const own = ++this.#newest;
    if (rotationStep === undefined) {
      const layout = this.#layout.layoutDiagram(reply, view.previousReply, relayout);
      try {
        await withOverlay(() => layout);
      } catch (error) {
        if ((error as Error).name === 'AbortError') return;
        throw error;
      }
      if (own !== this.#newest || view.diagram !== drawn) return;
    } else {
      this.#layout.turn(reply, rotationStep);
    }

    surface.style.width = `${Math.max(drawn.width, page.clientWidth)}px`;
    surface.style.height = `${Math.max(drawn.height, page.clientHeight)}px`;
    page.classList.toggle('tvl-scroll-x', drawn.scrollX);
    page.classList.toggle('tvl-scroll-y', drawn.scrollY);
    drawn.updateFromMap(reply);

    const place = scroll ? this.#scrollPlace(target, point) : undefined;
    const animated = duration > 0 && (view.animateTransitions !== 0 || rotationStep !== undefined);
    if (!animated && place) page.scrollTo(place.x, place.y);
    diagram.drawing.fitLayers(relayout);
    view.previousReply = reply;
    if (animated) await this.#transition.animate(duration, place, ease);
    else await diagram.drawing.drawFrameWhenImagesLoaded();
  }

  #scrollPlace(target: number, point: Point | undefined): Point | undefined {
    const { view, page } = this.#grix.diagram;
    const { diagram } = view;
    if (!diagram) return undefined;
    const { clientWidth, clientHeight } = page;
    const centreOn = (x: number, y: number): Point => ({
      x: Math.max(0, Math.min(x - clientWidth / 2, diagram.width - clientWidth)),
      y: Math.max(0, Math.min(y - clientHeight / 2, diagram.height - clientHeight)),
    });
    const item = target >= 0 ? diagram.getItem(target) : undefined;
    if (item) {
      const height = (item.record.extentHeight ?? 0) * view.zoom;
      return centreOn(item.after.x, item.after.y - height / 2);
    }
    if (target === scrollTargets.centre) return centreOn(diagram.width / 2, diagram.height / 2);
    if (target === scrollTargets.point && point) return centreOn(point.x, point.y);
    return undefined;
  }
}
