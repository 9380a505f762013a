import type { Point } from '../../core';
import type { LayoutItem, LayoutSettings } from './layoutData';

/**
 * Layouts are computed upright and turned by the view's rotation afterwards, while labels stay upright on the
 * page. The frame tells how large an item is, from the top of its label to the lower edge of its shape, and
 * where it lies, as the layout sees it.
 */
export interface LayoutFrame {
  /** Extents along the layout's x and y axes. */
  along(item: LayoutItem): number;
  across(item: LayoutItem): number;
  /** From the item's point to its middle. */
  middle(item: LayoutItem): Point;
}

export function isSideways(rotation: number): boolean {
  const angle = ((rotation % 360) + 360) % 360;
  return (angle > 45 && angle < 135) || (angle > 225 && angle < 315);
}

export function layoutFrame({ rotation }: LayoutSettings): LayoutFrame {
  const angle = (rotation * Math.PI) / 180;
  // Right angles exactly: labels of one size stay aligned.
  const sine = Math.round(Math.sin(angle) * 1e9) / 1e9;
  const cosine = Math.round(Math.cos(angle) * 1e9) / 1e9;
  const height = (item: LayoutItem) => item.height + item.depth;
  return {
    along: (item) => Math.abs(cosine) * item.width + Math.abs(sine) * height(item),
    across: (item) => Math.abs(sine) * item.width + Math.abs(cosine) * height(item),
    middle: (item) => {
      const up = (item.height - item.depth) / 2;
      return { x: -sine * up, y: -cosine * up };
    },
  };
}

/** A point of the layout as the page shows it. */
export function rotatePoint({ x, y }: Point, rotation: number): Point {
  const angle = (rotation * Math.PI) / 180;
  const cosine = Math.cos(angle);
  const sine = Math.sin(angle);
  return { x: cosine * x - sine * y, y: sine * x + cosine * y };
}
