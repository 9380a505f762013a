import type { Point } from '../../core';
import type { Workspace } from '../../workspace';
import type { CardGrid, GridCell } from './cardGrid';

interface Span {
  start: number;
  end: number;
}

/** Where the columns and lanes of the drawn board are on the surface, in pixels. */
export class GridPlaces {
  readonly columns: Span[];
  /** A board without lanes has one row. */
  readonly rows: Span[];

  constructor({ drawn, zoom }: Workspace['diagram']['view'], { headerHeight }: CardGrid) {
    const spans = (axis: 0 | 1, side: 'x' | 'y') => {
      const found: Span[] = [];
      for (const { axis: own, valueIndex = -1, disappearing, cornersAfter } of drawn?.groups ?? []) {
        if (own !== axis || disappearing) continue;
        found[valueIndex] = { start: cornersAfter[0][side], end: cornersAfter[2][side] };
      }
      return found;
    };
    this.columns = spans(0, 'x');
    const rows = spans(1, 'y');
    const [whole] = spans(0, 'y');
    this.rows = rows.length || !whole ? rows : [{ start: whole.start + headerHeight * zoom, end: whole.end }];
  }

  /** The cell under a point; the gaps belong to the nearer side. Headers and what lies around the board are none. */
  getCellAt({ x, y }: Point): GridCell | undefined {
    const [column, lane] = [nearest(this.columns, x), nearest(this.rows, y)];
    return column < 0 || lane < 0 ? undefined : { column, lane };
  }

  /** The cell into which a card falls: also one above or below the board does. */
  getCellUnder({ x, y }: Point): GridCell | undefined {
    const top = this.rows[0]?.start ?? 0;
    const bottom = this.rows.at(-1)?.end ?? 0;
    return this.getCellAt({ x, y: Math.max(top, Math.min(y, bottom)) });
  }
}

function nearest(spans: readonly Span[], place: number): number {
  const first = spans[0]?.start ?? 0;
  const last = spans.at(-1)?.end ?? 0;
  if (!spans.length || place < first || place > last) return -1;
  const distance = ({ start, end }: Span) => Math.max(start - place, place - end, 0);
  const distances = spans.map(distance);
  return distances.indexOf(Math.min(...distances));
}
