/** Boxes by their middles, as plain arrays of numbers. */
export interface Boxes {
  x: Float64Array;
  y: Float64Array;
  width: Float64Array;
  height: Float64Array;
}

/** Height of a strip, in those of a usual box. */
const stripShare = 2;

/**
 * Finds boxes that lie close together. It keeps them in strips across the map, there in the order of their left edges:
 * so each has only those beside it to look at, however many there are.
 */
export class Neighbours {
  readonly #boxes: Boxes;
  readonly #left: Float64Array;
  readonly #order: Int32Array;
  readonly #usualHeight: number;
  #stripHeight = 0;
  #top = 0;
  /** Where each strip begins among the members of all, and how wide its widest box is. */
  #starts = new Int32Array(1);
  #widest = new Float64Array(0);
  #members = new Int32Array(0);
  /** The question in which a box was met last: it may lie in several strips. */
  readonly #met: Int32Array;
  #question = 0;

  constructor(boxes: Boxes) {
    this.#boxes = boxes;
    const count = boxes.x.length;
    this.#left = new Float64Array(count);
    this.#met = new Int32Array(count);
    this.#usualHeight = boxes.height.reduce((sum, height) => sum + height, 0) / count || 1;
    this.#order = Int32Array.from(boxes.x.keys());
    this.#measure();
    this.#order.sort((a, b) => this.#left[a] - this.#left[b] || a - b);
    this.#fillStrips();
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
    this.#fillStrips();
  }

  #fillStrips(): void {
    const { y, width, height } = this.#boxes;
    let [top, bottom] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
    for (let i = 0; i < y.length; i++) {
      top = Math.min(top, y[i] - height[i] / 2);
      bottom = Math.max(bottom, y[i] + height[i] / 2);
    }
    this.#top = top;
    // Never more of them than boxes, however far one lies away.
    this.#stripHeight = Math.max(stripShare * this.#usualHeight, (bottom - top) / y.length);
    const count = y.length ? this.#stripAt(bottom) + 1 : 0;
    const starts = new Int32Array(count + 1);
    const widest = new Float64Array(count);
    const last = (index: number) => this.#stripAt(y[index] + height[index] / 2);
    for (let i = 0; i < y.length; i++) {
      for (let strip = this.#stripAt(y[i] - height[i] / 2); strip <= last(i); strip++) {
        starts[strip + 1]++;
        widest[strip] = Math.max(widest[strip], width[i]);
      }
    }
    for (let strip = 0; strip < count; strip++) starts[strip + 1] += starts[strip];
    const next = starts.slice();
    if (this.#members.length < starts[count]) this.#members = new Int32Array(2 * starts[count]);
    for (const index of this.#order) {
      for (let strip = this.#stripAt(y[index] - height[index] / 2); strip <= last(index); strip++) {
        this.#members[next[strip]++] = index;
      }
    }
    [this.#starts, this.#widest] = [starts, widest];
  }

  #stripAt(y: number): number {
    return Math.floor((y - this.#top) / this.#stripHeight);
  }

  /** Tells every two boxes that overlap, and by how much. */
  eachOverlap(tell: (a: number, b: number, across: number, down: number) => void): void {
    const { x, y, width, height } = this.#boxes;
    const [members, starts, left] = [this.#members, this.#starts, this.#left];
    for (let strip = 0; strip < starts.length - 1; strip++) {
      for (let i = starts[strip]; i < starts[strip + 1]; i++) {
        const a = members[i];
        const right = left[a] + width[a];
        for (let j = i + 1; j < starts[strip + 1] && left[members[j]] < right; j++) {
          const b = members[j];
          const down = (height[a] + height[b]) / 2 - Math.abs(y[a] - y[b]);
          if (down <= 0) continue;
          const across = (width[a] + width[b]) / 2 - Math.abs(x[a] - x[b]);
          if (across <= 0) continue;
          // Both may lie in several strips: the first one that they share tells of them.
          const top = Math.max(y[a] - height[a] / 2, y[b] - height[b] / 2);
          if (this.#stripAt(top) === strip) tell(a, b, across, down);
        }
      }
    }
  }

  /** Tells every box that touches the one around a line and is not farther from the line than some pixels. */
  eachNear(
    startX: number,
    startY: number,
    endX: number,
    endY: number,
    reach: number,
    tell: (index: number) => void,
  ): void {
    const { y, width, height } = this.#boxes;
    const [members, starts, left, met] = [this.#members, this.#starts, this.#left, this.#met];
    const question = ++this.#question;
    const top = Math.min(startY, endY);
    const bottom = Math.max(startY, endY);
    const slope = (endX - startX) / (endY - startY || 1e-9);
    const [leftmost, rightmost] = [Math.min(startX, endX), Math.max(startX, endX)];
    const last = Math.min(starts.length - 2, this.#stripAt(bottom));
    for (let strip = Math.max(0, this.#stripAt(top)); strip <= last; strip++) {
      // The part of the line that runs through the strip.
      const above = this.#top + strip * this.#stripHeight - reach;
      const one = startX + slope * (above - startY);
      const other = one + slope * (this.#stripHeight + 2 * reach);
      const from = Math.max(leftmost, Math.min(one, other) - reach);
      const to = Math.min(rightmost, Math.max(one, other) + reach);
      let at = starts[strip];
      for (let end = starts[strip + 1]; at < end; ) {
        const middle = (at + end) >> 1;
        if (left[members[middle]] < from - this.#widest[strip]) at = middle + 1;
        else end = middle;
      }
      for (; at < starts[strip + 1] && left[members[at]] < to; at++) {
        const index = members[at];
        if (met[index] === question || left[index] + width[index] < from) continue;
        if (y[index] + height[index] / 2 <= top || y[index] - height[index] / 2 >= bottom) continue;
        met[index] = question;
        tell(index);
      }
    }
  }
}
