/** Boxes by their middles, as plain arrays of numbers. */
export interface Boxes {
  x: Float64Array;
  y: Float64Array;
  width: Float64Array;
  height: Float64Array;
}

/** Finds boxes that lie close together: it keeps them in the order of their left edges. */
export class Neighbours {
  readonly #boxes: Boxes;
  readonly #left: Float64Array;
  readonly #order: Int32Array;
  readonly #widest: number;

  constructor(boxes: Boxes) {
    this.#boxes = boxes;
    this.#left = new Float64Array(boxes.x.length);
    this.#order = Int32Array.from(boxes.x.keys());
    this.#widest = boxes.width.reduce((most, width) => Math.max(most, width), 0);
    this.#measure();
    this.#order.sort((a, b) => this.#left[a] - this.#left[b] || a - b);
  }

  #measure(): void {
    const { x, width } = this.#boxes;
    for (let i = 0; i < x.length; i++) this.#left[i] = x[i] - width[i] / 2;
  }

  /** Call it after boxes have moved: they come in almost the same order as before. */
  update(): void {
    this.#measure();
    const [order, left] = [this.#order, this.#left];
    for (let i = 1; i < order.length; i++) {
      const index = order[i];
      let at = i - 1;
      for (; at >= 0 && left[order[at]] > left[index]; at--) order[at + 1] = order[at];
      order[at + 1] = index;
    }
  }

  /** Tells every two boxes that overlap, and by how much. */
  eachOverlap(tell: (a: number, b: number, across: number, down: number) => void): void {
    const { x, y, width, height } = this.#boxes;
    const [order, left] = [this.#order, this.#left];
    for (let i = 0; i < order.length; i++) {
      const a = order[i];
      const right = left[a] + width[a];
      for (let j = i + 1; j < order.length && left[order[j]] < right; j++) {
        const b = order[j];
        const down = (height[a] + height[b]) / 2 - Math.abs(y[a] - y[b]);
        if (down <= 0) continue;
        const across = (width[a] + width[b]) / 2 - Math.abs(x[a] - x[b]);
        if (across > 0) tell(a, b, across, down);
      }
    }
  }

  /** Tells every box that touches the one around a line. */
  eachNear(startX: number, startY: number, endX: number, endY: number, tell: (index: number) => void): void {
    const { y, width, height } = this.#boxes;
    const [order, left] = [this.#order, this.#left];
    const from = Math.min(startX, endX);
    const to = Math.max(startX, endX);
    const top = Math.min(startY, endY);
    const bottom = Math.max(startY, endY);
    let at = 0;
    for (let end = order.length; at < end; ) {
      const middle = (at + end) >> 1;
      if (left[order[middle]] < from - this.#widest) at = middle + 1;
      else end = middle;
    }
    for (; at < order.length && left[order[at]] < to; at++) {
      const index = order[at];
      if (left[index] + width[index] < from) continue;
      if (y[index] + height[index] / 2 > top && y[index] - height[index] / 2 < bottom) tell(index);
    }
  }
}
