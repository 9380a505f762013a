import { animateScrollTo, elementAt, oneLine, type Point } from '../../core';
import type { Sight } from '../../diagram';
import { standsStill } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { CameraFit3D } from '../scene/camera/cameraFit';
import type { TableCellRecord } from '../table/tableSight';
import { uncoveredPart } from './coveredParts';
import { commonPart, isWithin, type MeasuredArea, measured, type ScreenArea } from './screenArea';
import { type ItemScreenRecord, type ReportedItems, reportView, type ViewReport } from './viewReport';

/**
 * Something that is seen: an item, a relation, a column or lane of a kanban board by its name, the cell in which they meet, or
 * a part of the window.
 */
export type Place =
  | { item: number }
  | { relation: number }
  | { column: string; lane?: string }
  | { lane: string }
  | { area: ScreenArea };

interface ShowOptions {
  /** Milliseconds at most; 0 at once. Flights in space take their own time. */
  duration?: number;
  /** It comes into the middle, and not only into sight. */
  middle?: boolean;
}

/** A smaller area than this is no place to look at: then the whole window is meant. */
const smallest = 50;
const scrollTime = 600;
/** Between what is shown and the edge of what is free. */
const gap = 8;
/** Free points are looked for in rings so far from each other, and twice as far along each. */
const ringWidth = 12;

/**
 * Tells where in the window things are seen, and brings them into sight. Places are in pixels of the window, in every view;
 * what is out of sight lies beyond its edges.
 */
export class Places {
  readonly #grix: Workspace;
  /** While it is set the 3D view keeps everything in sight, so far from the edges, as it changes. */
  cameraFollow3D: { margin: number } | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** The part of the window in which the knowledge base is shown, covered or not. */
  getDiagramArea(): MeasuredArea {
    const screen = { left: 0, top: 0, right: innerWidth, bottom: innerHeight };
    const seen = commonPart(screen, this.#grix.diagram.page.getBoundingClientRect());
    const isThere = seen && seen.right - seen.left >= smallest && seen.bottom - seen.top >= smallest;
    return measured(isThere ? seen : screen);
  }

  /** What of it no panel, bar or card covers; where there is a choice, so that most of something can be seen. */
  getFreeViewportRect(wanted?: ScreenArea): MeasuredArea {
    return measured(uncoveredPart(this.getDiagramArea(), wanted));
  }

  /** Where something is; undefined for what isn't drawn. */
  find(place: Place): DOMRectReadOnly | undefined {
    if ('area' in place) return toRect(place.area);
    const sight = this.#grix.views.shown.look();
    if ('item' in place) return sight.item(place.item);
    if ('relation' in place) return sight.relation(place.relation);
    return findOnBoard(sight, place);
  }

  /** The point nearest to another one, or to the middle, that nothing covers and a click on which meets nothing. */
  findFreePoint({ near, within }: { near?: Point; within?: ScreenArea } = {}): Point | undefined {
    const free = this.getFreeViewportRect();
    const area = within ? commonPart(free, within) : free;
    if (!area) return undefined;
    const { left, top, right, bottom } = area;
    const start = near ?? { x: (left + right) / 2, y: (top + bottom) / 2 };
    const { diagram, views } = this.#grix;
    const sight = views.shown.look();
    const isFree = ({ x, y }: Point) =>
      x > left &&
      x < right &&
      y > top &&
      y < bottom &&
      diagram.page.contains(elementAt(x, y)) &&
      sight.isFree({ x, y });
    const farthest = Math.max(
      ...[left, right].flatMap((x) => [top, bottom].map((y) => Math.hypot(x - start.x, y - start.y))),
    );
    for (let radius = 0; radius <= farthest; radius += ringWidth) {
      const count = Math.max(1, Math.ceil((Math.PI * radius) / ringWidth));
      for (let index = 0; index < count; index++) {
        const angle = (2 * Math.PI * index) / count;
        const point = { x: start.x + radius * Math.cos(angle), y: start.y + radius * Math.sin(angle) };
        if (isFree(point)) return point;
      }
    }
    return undefined;
  }

  /**
   * Scrolls or flies to something. Resolves when it is there, also in a page that nobody sees; false for what isn't drawn.
   */
  async show(place: Place, { duration = scrollTime, middle = false }: ShowOptions = {}): Promise<boolean> {
    const { diagram, views } = this.#grix;
    const { scene, shown } = views;
    // In space it is known already where things are going.
    if (!scene) await diagram.whenDrawn();
    const whole = 'item' in place ? shown.look().itemWithShape?.(place.item) : undefined;
    const found = whole ?? this.find(place);
    if (!found) return false;
    if (!middle && isWithin(found, withMargin(this.getFreeViewportRect(found)))) return true;
    if ('item' in place && !shown.traits.flat) await shown.scrollTo(place.item, 0, duration);
    else if (scene) {
      if (!('relation' in place)) return false;
      await scene.scene?.flights.showRelation(place.relation, duration);
    } else await this.#scrollTo(found, middle, standsStill() ? 0 : duration);
    return true;
  }

  #scrollTo(place: ScreenArea, middle: boolean, duration: number): Promise<void> {
    const { page } = this.#grix.diagram;
    const free = withMargin(this.getFreeViewportRect(place));
    const along = (start: 'left' | 'top', end: 'right' | 'bottom') => {
      if (middle) return (place[start] + place[end] - free[start] - free[end]) / 2;
      const isLong = place[end] - place[start] > free[end] - free[start];
      if (isLong || place[start] < free[start]) return place[start] - free[start];
      return Math.max(0, place[end] - free[end]);
    };
    const [x, y] = [along('left', 'right'), along('top', 'bottom')].map(Math.round) as [number, number];
    return animateScrollTo(page, page.scrollLeft + x, page.scrollTop + y, duration);
  }

  /** What the user sees, in numbers; with the five items that are nearest to a point. */
  measureView(items?: ReportedItems, near?: Point): ViewReport {
    const area = this.getDiagramArea();
    return reportView(this.#grix, area, this.#measureItems(area), items, near);
  }

  #measureItems(area: MeasuredArea): ItemScreenRecord[] {
    const { diagram, views } = this.#grix;
    const { table } = views;
    const record = (id: number, text: string, { x, y, width, height }: DOMRectReadOnly): ItemScreenRecord => {
      const place = { left: x, top: y, right: x + width, bottom: y + height };
      return {
        id,
        name: oneLine(text),
        x: Math.round(x),
        y: Math.round(y),
        w: Math.round(width),
        h: Math.round(height),
        cx: Math.round(x + width / 2),
        cy: Math.round(y + height / 2),
        inView: isWithin(place, area),
      };
    };
    if (table) {
      const cells = [...table.measureTableCells().values()];
      return cells.map(({ id, name, x, y, w, h }) => record(id, name, new DOMRect(x, y, w, h)));
    }
    const sight = views.shown.look();
    const records: ItemScreenRecord[] = [];
    for (const { id, text, after } of diagram.view.drawn?.items ?? []) {
      const place = after.radius > 0 ? sight.item(id) : undefined;
      if (place?.width && place.height) records.push(record(id, text, place));
    }
    return records;
  }

  /** The cells of the table that are in sight, by the ids of their items; none in other views. */
  measureTableCells(ids?: readonly number[]): Map<number, TableCellRecord> {
    return this.#grix.views.table?.measureTableCells(ids) ?? new Map();
  }

  /** Selects an item's cell alone, if possible in the column of a root, and scrolls to it. False where it has none. */
  focusTableCell(item: number, root = -1): boolean {
    return this.#grix.views.table?.focusTableCell(item, root) ?? false;
  }

  /**
   * From where the camera of the 3D view sees everything, so many pixels from the edges of what is free; `divisor` times as
   * near it sees the middle of that. Undefined where there is no room.
   */
  fitCamera3D(margin: number, divisor = 1): CameraFit3D | undefined {
    const scene = this.#grix.views.scene?.scene;
    const area = this.getDiagramArea();
    const free = uncoveredPart(area);
    const across = (pixels: number) => (2 * pixels) / area.width;
    const down = (pixels: number) => (2 * pixels) / area.height;
    const window = {
      left: -1 + across(free.left - area.left + margin),
      right: 1 - across(area.right - free.right + margin),
      // What lies at the lower edge covers no more than the ground.
      bottom: -1 + down(margin),
      top: 1 - down(free.top - area.top + margin),
    };
    return scene?.flights.fitCamera3D(window, divisor || 1);
  }

  /** Moves the camera there without turning it. Resolves when it has arrived, or something else leads it away. */
  async animateCamera3D(fit: CameraFit3D, duration: number): Promise<void> {
    await this.#grix.views.scene?.scene?.flights.animateCamera3D(fit, duration);
  }
}

const toRect = ({ left, top, right, bottom }: ScreenArea): DOMRect =>
  new DOMRect(left, top, right - left, bottom - top);

const withMargin = ({ left, top, right, bottom }: ScreenArea): ScreenArea => ({
  left: left + gap,
  top: top + gap,
  right: right - gap,
  bottom: bottom - gap,
});

function findOnBoard(
  sight: Sight,
  { column, lane }: { column?: string; lane?: string },
): DOMRect | undefined {
  const columns = column === undefined ? undefined : sight.band?.(column, false);
  const lanes = lane === undefined ? undefined : sight.band?.(lane, true);
  if (column === undefined || lane === undefined) return columns ?? lanes;
  return columns && lanes && new DOMRect(columns.left, lanes.top, columns.width, lanes.height);
}
