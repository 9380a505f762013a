import { callDesktop, isPageSeen, type Point } from '../core';
import { clampZoom, scrollTargets } from '../diagram';
import { tvltooltip } from '../widgets';
import type { Workspace } from '../workspace';

/** The diagram is drawn anew this long after the last step; until then its picture is scaled. */
const settling = 1000;
/** Milliseconds until a hand that clicks or drags is looked at again: nothing is drawn anew under it. */
const patience = 200;

/** The middle of the page, told from the item nearest to it: it stays there while the items move apart. */
interface Middle extends Point {
  item: number;
}

/** Changes how large and how wide the diagram is drawn, and how it is turned, about the middle of the page. */
export class Zoom {
  readonly #grix: Workspace;
  #pending: number | undefined;
  #timer: number | undefined;
  /** Where a change still on its way to the screen leads; the next one goes on from there. */
  #middle: Middle | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Scales the picture on the screen at once; drawing the diagram with the new zoom ends it. */
  preview(zoom: number): void {
    const { view, drawing } = this.#grix.diagram;
    if (!drawing.scaling.isOn) tvltooltip.close();
    drawing.scaling.show(zoom / view.zoom);
  }

  zoomBy(factor: number): void {
    const { diagram } = this.#grix;
    const zoom = factor === 0 ? 1 : (this.#pending ?? diagram.view.zoom) * factor;
    this.#pending = clampZoom(zoom);
    this.preview(this.#pending);
    this.#settleIn(factor === 0 ? 0 : settling);
    // Behind other windows timers come late.
    if (!isPageSeen()) void this.settle();
  }

  #settleIn(milliseconds: number): void {
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => {
      if (this.#grix.diagram.gestures.isUnderWay) this.#settleIn(patience);
      else void this.settle();
    }, milliseconds);
  }

  /** Draws the diagram as large as its picture is scaled, without waiting for further steps. */
  async settle(): Promise<void> {
    if (this.#pending !== undefined) await this.setZoom(this.#pending);
  }

  async setZoom(zoom: number, duration = 0): Promise<void> {
    clearTimeout(this.#timer);
    this.#pending = undefined;
    await this.#rescale('zoom', zoom, duration);
    callDesktop({ action: 'onsettingschanged', zoomfact: zoom });
  }

  async setStretch(stretch: number, duration = 0): Promise<void> {
    await this.#rescale('stretch', stretch, duration);
    callDesktop({ action: 'onsettingschanged', stretchfact: stretch });
  }

  /** Turns the diagram, or tilts it. */
  async turn(key: 'rotation' | 'perspective', value: number, duration = 0): Promise<void> {
    callDesktop({ action: 'onsettingschanged', [key]: value });
    const wish = { duration, target: scrollTargets.centre, scroll: true };
    await this.#grix.diagram.changeView({ [key]: value }, wish);
  }

  async #rescale(factor: 'zoom' | 'stretch', value: number, duration: number): Promise<void> {
    const { diagram } = this.#grix;
    const { view } = diagram;
    const ratio = value / view[factor];
    const before = this.#middle ?? this.#findMiddle();
    const middle = before && { item: before.item, x: before.x * ratio, y: before.y * ratio };
    this.#middle = middle;
    const point = () => {
      const { x = 0, y = 0 } = view.drawn?.getItem(middle?.item ?? -1)?.after ?? {};
      return { x: x + (middle?.x ?? 0), y: y + (middle?.y ?? 0) };
    };
    try {
      const wish = { duration, target: scrollTargets.point, scroll: true, point };
      await diagram.changeView({ [factor]: value }, wish);
    } finally {
      if (this.#middle === middle) this.#middle = undefined;
    }
  }

  #findMiddle(): Middle | undefined {
    const { page, view } = this.#grix.diagram;
    const x = page.scrollLeft + page.clientWidth / 2;
    const y = page.scrollTop + page.clientHeight / 2;
    const places = (view.drawn?.items ?? []).map(({ id, after }) => ({
      item: id,
      x: x - after.x,
      y: y - after.y,
    }));
    return places.toSorted((one, other) => Math.hypot(one.x, one.y) - Math.hypot(other.x, other.y))[0];
  }
}
