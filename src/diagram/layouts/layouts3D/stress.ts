import type { Point } from '../../../core';

/** On a page or, with a third axis, in space. */
type StressPoint = Point & { z?: number };

/** Share of its strength with which a pair draws together that no link joins. */
const looseness = 0.25;

/** Numbers between 0 and 1, the same in every run: a diagram that is laid out again looks the same. */
function steadyRandom(): () => number {
  let state = 20_011;
  return () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}

/**
 * Moves points toward their wished distances, pair by pair: far pairs first, then ever finer. Near pairs count
 * more than far ones.
 */
export class StressModel {
  readonly #points: StressPoint[];
  /** Wished distances between all points, row after row; pairs without a finite one don't mind each other. */
  readonly #distances: Float64Array;
  /** 1 for pairs that a link joins. */
  readonly #linked: Uint8Array;
  readonly #pairs: Uint32Array;
  readonly #nearest: number;
  readonly #farthest: number;
  readonly #random = steadyRandom();

  /** Distances along the x axis count this many times less: wide labels need more room there. */
  readonly #width: number;

  constructor(
    points: StressPoint[],
    distances: Float64Array,
    links: { from: number; to: number }[],
    width: number,
  ) {
    this.#width = width;
    const count = points.length;
    this.#points = points;
    this.#distances = distances;
    this.#linked = new Uint8Array(count * count);
    for (const { from, to } of links) this.#linked[Math.min(from, to) * count + Math.max(from, to)] = 1;
    const pairs: number[] = [];
    let nearest = Number.POSITIVE_INFINITY;
    let farthest = 0;
    for (let i = 0; i < count; i++) {
      for (let j = i + 1; j < count; j++) {
        const distance = distances[i * count + j];
        if (!Number.isFinite(distance) || distance <= 0) continue;
        pairs.push(i * count + j);
        nearest = Math.min(nearest, distance);
        farthest = Math.max(farthest, distance);
      }
    }
    this.#pairs = Uint32Array.from(pairs);
    this.#nearest = nearest;
    this.#farthest = farthest;
  }

  /** One round; `progress` runs from 0 (coarse) to 1 (fine). */
  improve(progress: number): void {
    const coarse = this.#farthest ** 2;
    const fine = 0.1 * this.#nearest ** 2;
    const step = coarse * (fine / coarse) ** progress;
    const count = this.#points.length;
    this.#shuffle();
    // Plain arrays of numbers: this runs for every pair.
    const [xs, ys, zs] = (['x', 'y', 'z'] as const).map((axis) =>
      Float64Array.from(this.#points, (point) => point[axis] ?? 0),
    );
    for (const pair of this.#pairs) {
      const a = Math.floor(pair / count);
      const b = pair % count;
      let dx = (xs[a] - xs[b]) / this.#width;
      let dy = ys[a] - ys[b];
      const dz = zs[a] - zs[b];
      let length = Math.sqrt(dx * dx + dy * dy + dz * dz);
      if (length < 1e-6) {
        dx = this.#random() - 0.5;
        dy = this.#random() - 0.5;
        length = Math.sqrt(dx * dx + dy * dy);
      }
      const wished = this.#distances[pair];
      const strength = length > wished && !this.#linked[pair] ? looseness : 1;
      const move = (strength * Math.min(1, step / (wished * wished)) * (length - wished)) / (2 * length);
      xs[a] -= move * dx * this.#width;
      ys[a] -= move * dy;
      zs[a] -= move * dz;
      xs[b] += move * dx * this.#width;
      ys[b] += move * dy;
      zs[b] += move * dz;
    }
    for (const [index, point] of this.#points.entries()) {
      point.x = xs[index];
      point.y = ys[index];
      if (point.z !== undefined) point.z = zs[index];
    }
  }

  #shuffle(): void {
    for (let i = this.#pairs.length - 1; i > 0; i--) {
      const j = Math.floor(this.#random() * (i + 1));
      const pair = this.#pairs[i];
      this.#pairs[i] = this.#pairs[j];
      this.#pairs[j] = pair;
    }
  }
}
