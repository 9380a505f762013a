import type { Point } from '../../core';
import type { LaidOutReply } from '../records';

/** Room around the cards, in unscaled units and at least in parts of the window. */
const room = { units: 500, windows: 0.75 };
/** The surface grows by steps of so many units. */
const step = 50;

export interface Extent {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

interface Surface {
  /** The point of the layout that becomes its corner. */
  corner: Point;
  width: number;
  height: number;
}

/**
 * The surface on which free cards lie. There is always room around the cards, and it grows to the left and the top without
 * moving them: the board's item keeps its place while the board is open.
 */
export class BoardSurface {
  #root = -1;
  /** How far the board's item is from the corner, in unscaled units. */
  #reach: Point = { x: 0, y: 0 };

  fit(
    { i: [root, ...cards] }: LaidOutReply,
    extent: Extent,
    zoom: number,
    { clientWidth, clientHeight }: Pick<HTMLElement, 'clientWidth' | 'clientHeight'>,
  ): Surface {
    if (root.i !== this.#root) this.#reach = { x: 0, y: 0 };
    this.#root = root.i;
    if (!cards.length) {
      const corner = { x: root.x - Math.round(clientWidth / 2), y: root.y - Math.round(clientHeight / 2) };
      return { corner, width: clientWidth, height: clientHeight };
    }
    const around = (window: number) => Math.max(room.units * zoom, room.windows * window);
    const reach = (place: number, start: number, window: number, before: number) =>
      Math.max(before, Math.ceil((place - start + around(window)) / (step * zoom)) * step);
    this.#reach = {
      x: reach(root.x, extent.left, clientWidth, this.#reach.x),
      y: reach(root.y, extent.top, clientHeight, this.#reach.y),
    };
    const corner = {
      x: Math.round(root.x - this.#reach.x * zoom),
      y: Math.round(root.y - this.#reach.y * zoom),
    };
    return {
      corner,
      width: Math.round(extent.right - corner.x + around(clientWidth)),
      height: Math.round(extent.bottom - corner.y + around(clientHeight)),
    };
  }
}
