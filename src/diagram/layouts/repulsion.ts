import type { Point } from '../../core';

/** Plain arrays of numbers: forces run for every pair of items. */
export type Axes = Record<keyof Point, Float64Array>;

/** Up to so many points every pair is looked at; beyond that far ones count by cells of a grid. */
const mostForPairs = 300;
/** Points nearer than this push no harder. */
const nearest = 20;

/** How hard all points together push each one away, the nearer the harder. */
export function findPushes(points: Axes): Axes {
  const { x, y } = points;
  const count = x.length;
  const pushes = { x: new Float64Array(count), y: new Float64Array(count) };
  if (count > mostForPairs) {
    pushByCells(points, pushes);
    return pushes;
  }
  for (let a = 0; a < count; a++) {
    for (let b = a + 1; b < count; b++) {
      const dx = x[a] - x[b];
      const dy = y[a] - y[b];
      const push = 1 / Math.max(nearest * nearest, dx * dx + dy * dy);
      pushes.x[a] += push * dx;
      pushes.y[a] += push * dy;
      pushes.x[b] -= push * dx;
      pushes.y[b] -= push * dy;
    }
  }
  return pushes;
}

function pushByCells({ x, y }: Axes, pushes: Axes): void {
  const count = x.length;
  const [left, top, right, bottom] = [min(x), min(y), max(x), max(y)];
  // With three times the root of the count as many cells as points are looked at for each.
  const size = Math.sqrt(((right - left + 1) * (bottom - top + 1)) / (3 * Math.sqrt(count)));
  const columns = Math.floor((right - left) / size) + 1;
  const rows = Math.floor((bottom - top) / size) + 1;
  const cellOf = new Int32Array(count);
  const first = new Int32Array(columns * rows + 1);
  const sumX = new Float64Array(columns * rows);
  const sumY = new Float64Array(columns * rows);
  for (let i = 0; i < count; i++) {
    const cell = Math.floor((y[i] - top) / size) * columns + Math.floor((x[i] - left) / size);
    cellOf[i] = cell;
    first[cell + 1]++;
    sumX[cell] += x[i];
    sumY[cell] += y[i];
  }
  for (let cell = 0; cell < columns * rows; cell++) first[cell + 1] += first[cell];
  const next = first.slice();
  const members = new Int32Array(count);
  for (let i = 0; i < count; i++) members[next[cellOf[i]]++] = i;

  for (let i = 0; i < count; i++) {
    const column = cellOf[i] % columns;
    const row = (cellOf[i] - column) / columns;
    let pushX = 0;
    let pushY = 0;
    for (let r = 0, cell = 0; r < rows; r++) {
      for (let c = 0; c < columns; c++, cell++) {
        const mass = first[cell + 1] - first[cell];
        if (!mass) continue;
        if (Math.abs(r - row) > 1 || Math.abs(c - column) > 1) {
          const dx = x[i] - sumX[cell] / mass;
          const dy = y[i] - sumY[cell] / mass;
          const push = mass / (dx * dx + dy * dy);
          pushX += push * dx;
          pushY += push * dy;
          continue;
        }
        for (let at = first[cell]; at < first[cell + 1]; at++) {
          const dx = x[i] - x[members[at]];
          const dy = y[i] - y[members[at]];
          const push = 1 / Math.max(nearest * nearest, dx * dx + dy * dy);
          pushX += push * dx;
          pushY += push * dy;
        }
      }
    }
    pushes.x[i] = pushX;
    pushes.y[i] = pushY;
  }
}

const min = (values: Float64Array) => values.reduce((least, value) => Math.min(least, value), Infinity);
const max = (values: Float64Array) => values.reduce((most, value) => Math.max(most, value), -Infinity);
