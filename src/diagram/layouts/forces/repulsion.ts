import type { Point } from '../../../core';

/** Plain arrays of numbers: forces run for every pair of items. */
export type Axes = Record<keyof Point, Float64Array>;

/** Up to so many points every pair is looked at; beyond that far ones count by cells of grids. */
const mostForPairs = 300;
/** In the finest grid, if they were spread evenly. */
const pointsPerCell = 3;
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

/** A grid over all points: in each cell how many there are, and their middle. */
interface Grid {
  columns: number;
  rows: number;
  mass: Float64Array;
  x: Float64Array;
  y: Float64Array;
}

function makeGrid(columns: number, rows: number): Grid {
  const [mass, x, y] = [0, 0, 0].map(() => new Float64Array(columns * rows));
  return { columns, rows, mass, x, y };
}

/** Adds points, or cells of a finer grid, to a cell. */
function addTo({ mass, x, y }: Grid, cell: number, count: number, middleX: number, middleY: number): void {
  mass[cell] += count;
  x[cell] += (count / mass[cell]) * (middleX - x[cell]);
  y[cell] += (count / mass[cell]) * (middleY - y[cell]);
}

/** Ever coarser grids, each with cells of twice the size, until no two cells are apart. */
function coarsen(finest: Grid): Grid[] {
  const grids = [finest];
  for (let fine = finest; fine.columns > 2 || fine.rows > 2; ) {
    const coarse = makeGrid(Math.ceil(fine.columns / 2), Math.ceil(fine.rows / 2));
    for (let row = 0, cell = 0; row < fine.rows; row++) {
      for (let column = 0; column < fine.columns; column++, cell++) {
        if (!fine.mass[cell]) continue;
        const above = (row >> 1) * coarse.columns + (column >> 1);
        addTo(coarse, above, fine.mass[cell], fine.x[cell], fine.y[cell]);
      }
    }
    grids.push(coarse);
    fine = coarse;
  }
  return grids;
}

/** Near points push one by one; the farther others are, the larger the cells by which they count. */
function pushByCells({ x, y }: Axes, pushes: Axes): void {
  const count = x.length;
  const [left, top, right, bottom] = [min(x), min(y), max(x), max(y)];
  const size = Math.sqrt((pointsPerCell * (right - left + 1) * (bottom - top + 1)) / count);
  const finest = makeGrid(Math.floor((right - left) / size) + 1, Math.floor((bottom - top) / size) + 1);
  const { columns, rows, mass } = finest;
  const cellOf = new Int32Array(count);
  for (let i = 0; i < count; i++) {
    cellOf[i] = Math.floor((y[i] - top) / size) * columns + Math.floor((x[i] - left) / size);
    addTo(finest, cellOf[i], 1, x[i], y[i]);
  }
  const first = new Int32Array(columns * rows + 1);
  for (let cell = 0; cell < columns * rows; cell++) first[cell + 1] = first[cell] + mass[cell];
  const next = first.slice();
  const members = new Int32Array(count);
  for (let i = 0; i < count; i++) members[next[cellOf[i]]++] = i;

  const grids = coarsen(finest);
  const far = { x: new Float64Array(count), y: new Float64Array(count), mass: new Float64Array(count) };
  for (let row = 0, cell = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++, cell++) {
      if (!mass[cell]) continue;
      const farCount = findFar(grids, column, row, far);
      for (let own = first[cell]; own < first[cell + 1]; own++) {
        const i = members[own];
        let pushX = 0;
        let pushY = 0;
        for (let at = 0; at < farCount; at++) {
          const dx = x[i] - far.x[at];
          const dy = y[i] - far.y[at];
          const push = far.mass[at] / (dx * dx + dy * dy);
          pushX += push * dx;
          pushY += push * dy;
        }
        for (let r = Math.max(0, row - 1); r <= Math.min(rows - 1, row + 1); r++) {
          const from = first[r * columns + Math.max(0, column - 1)];
          const to = first[r * columns + Math.min(columns - 1, column + 1) + 1];
          for (let at = from; at < to; at++) {
            const dx = x[i] - x[members[at]];
            const dy = y[i] - y[members[at]];
            const push = 1 / Math.max(nearest * nearest, dx * dx + dy * dy);
            pushX += push * dx;
            pushY += push * dy;
          }
        }
        pushes.x[i] = pushX;
        pushes.y[i] = pushY;
      }
    }
  }
}

/** Lists all that is not next to a cell: of each grid what the next coarser one has next to it. Gives their number. */
function findFar(grids: Grid[], column: number, row: number, far: Omit<Grid, 'columns' | 'rows'>): number {
  let count = 0;
  for (const { columns, rows, mass, x, y } of grids) {
    const [firstColumn, firstRow] = [2 * (column >> 1) - 2, 2 * (row >> 1) - 2];
    for (let r = Math.max(0, firstRow); r < Math.min(rows, firstRow + 6); r++) {
      for (let c = Math.max(0, firstColumn); c < Math.min(columns, firstColumn + 6); c++) {
        const cell = r * columns + c;
        if (!mass[cell] || (Math.abs(r - row) <= 1 && Math.abs(c - column) <= 1)) continue;
        far.x[count] = x[cell];
        far.y[count] = y[cell];
        far.mass[count++] = mass[cell];
      }
    }
    column >>= 1;
    row >>= 1;
  }
  return count;
}

const min = (values: Float64Array) => values.reduce((least, value) => Math.min(least, value), Infinity);
const max = (values: Float64Array) => values.reduce((most, value) => Math.max(most, value), -Infinity);
