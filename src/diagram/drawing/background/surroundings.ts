import { DiagramTiles, type PaintTile } from '../canvas/diagramTiles';
import { type Area, isWithin } from '../frame';

/** Page pixels for one of each ring's pictures, which serve a diagram down to such a part of its size. */
const rings = [
  { coarseness: 2, smallest: 0.35 },
  { coarseness: 6, smallest: 0 },
];

/**
 * Shows what a diagram that is made smaller leaves room for. The farther out something is, the smaller it is when it
 * comes into sight: coarser pictures of it are there sooner and take less memory.
 */
export class Surroundings {
  readonly #rings: DiagramTiles[];

  constructor(layer: HTMLElement) {
    this.#rings = rings.map(() => new DiagramTiles(layer));
  }

  /** `inner` is seen already; `seenAt` tells what is in the window at a part of the diagram's size. */
  show(inner: Area, factor: number, seenAt: (factor: number) => Area, ratio: number, paint: PaintTile): void {
    let hole = inner;
    for (const [index, { coarseness, smallest }] of rings.entries()) {
      if (isWithin(seenAt(factor), hole)) return;
      const ring = this.#rings[index];
      if (ring.isEmpty) ring.begin(ratio / coarseness, paintAround(hole, paint));
      ring.widen(seenAt(Math.max(factor, smallest)), hole);
      hole = ring.covered;
    }
  }

  clear(): void {
    for (const ring of this.#rings) ring.clear();
  }
}

/** A pixel reaches into the hole: browsers let the edge of a coarse picture fade. */
const paintAround =
  ({ left, top, right, bottom }: Area, paint: PaintTile): PaintTile =>
  (context, area, ratio) => {
    const pixel = 1 / ratio;
    context.save();
    context.beginPath();
    context.rect(area.left, area.top, area.right - area.left, area.bottom - area.top);
    context.rect(left + pixel, top + pixel, right - left - 2 * pixel, bottom - top - 2 * pixel);
    context.clip('evenodd');
    paint(context, area, ratio);
    context.restore();
    return () => false;
  };
