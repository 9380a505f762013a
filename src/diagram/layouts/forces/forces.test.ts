/*
 * Checks the two shortcuts that the forces rely on against plain loops over all pairs. Boxes
 * scattered by a seeded generator go through `Neighbours`, which is asked for overlaps and for
 * boxes near lines, then again after they have moved. The pushes of `findPushes` may differ a
 * little from the exact sums, the overlaps not at all.
 */
import { expect, it } from 'vitest';
import { Neighbours } from './neighbours';
import { findPushes } from './repulsion';

function steadyRandom(seed: number): () => number {
  let state = seed;
  return () => {
    // Products stay below 2 ** 53, so they are exact. A seed of 0 would give nothing but zeros.
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}

/** Labels all over a map, a few of them much larger than the others. */
function scatter(count: number, size: number) {
  const random = steadyRandom(count);
  const numbers = (make: () => number) => Float64Array.from({ length: count }, make);
  return {
    x: numbers(() => size * random()),
    y: numbers(() => size * (random() - 0.5)),
    width: numbers(() => (random() < 0.02 ? 700 : 60 + 80 * random())),
    height: numbers(() => (random() < 0.02 ? 500 : 40 + 20 * random())),
  };
}

it('finds all boxes that overlap, and all near a line, also after they have moved', () => {
  const boxes = scatter(300, 2500);
  const { x, y, width, height } = boxes;
  const neighbours = new Neighbours(boxes);
  const random = steadyRandom(5);
  const places = [...x.keys()];
  for (let round = 0; round < 3; round++) {
    const found: string[] = [];
    // Pairs come in the order of left edges, so they are sorted to match `a < b` below. One told
    // twice would fail the comparison.
    neighbours.eachOverlap((a, b) => found.push([a, b].sort((one, other) => one - other).join()));
    const overlap = (a: number, b: number) =>
      Math.abs(x[a]! - x[b]!) < (width[a]! + width[b]!) / 2 &&
      Math.abs(y[a]! - y[b]!) < (height[a]! + height[b]!) / 2;
    const expected = places.flatMap((a) =>
      places.slice(a + 1).flatMap((b) => (overlap(a, b) ? [`${a},${b}`] : [])),
    );
    // Without enough overlaps the comparison would prove little.
    expect(expected.length).toBeGreaterThan(20);
    expect(found.toSorted()).toEqual(expected.toSorted());

    for (let line = 0; line < 40; line++) {
      const [startX, startY, endX, endY] = [random(), random() - 0.5, random(), random() - 0.5].map(
        (share) => 2500 * share,
      ) as [number, number, number, number];
      const near: number[] = [];
      neighbours.eachNear(startX, startY, endX, endY, 10, (index) => near.push(index));
      expect(new Set(near).size).toBe(near.length);
      // Whatever lies on the line.
      const covers = (index: number) =>
        Array.from({ length: 200 }, (_, step) => step / 199).some(
          (share) =>
            Math.abs(startX + share * (endX - startX) - x[index]!) < width[index]! / 2 &&
            Math.abs(startY + share * (endY - startY) - y[index]!) < height[index]! / 2,
        );
      // Boxes that the line misses may be told too; the next check limits how many.
      expect(places.filter((index) => covers(index) && !near.includes(index))).toEqual([]);
      expect(near.length).toBeLessThan(120);
    }
    for (const index of places) {
      // `neighbours` holds these same arrays, but its strips are stale until `update` runs.
      x[index]! += 200 * (random() - 0.5);
      y[index]! += 200 * (random() - 0.5);
    }
    neighbours.update();
  }
});

it('pushes thousands of points nearly as each pair of them would', () => {
  // More than 300 points, so that far ones are counted by cells.
  const { x, y } = scatter(2000, 9000);
  const pushes = findPushes({ x, y });
  let [off, all] = [0, 0];
  for (const i of x.keys()) {
    const sum = { x: 0, y: 0 };
    for (const j of x.keys()) {
      const [dx, dy] = [x[i]! - x[j]!, y[i]! - y[j]!];
      // 400 is the square of the 20 below which pushes grow no harder.
      const push = 1 / Math.max(400, dx * dx + dy * dy);
      sum.x += push * dx;
      sum.y += push * dy;
    }
    off += Math.hypot(pushes.x[i]! - sum.x, pushes.y[i]! - sum.y);
    all += Math.hypot(sum.x, sum.y);
  }
  // Errors are summed over all points: a single one may be off by more than 2%.
  expect(off / all).toBeLessThan(0.02);
});
