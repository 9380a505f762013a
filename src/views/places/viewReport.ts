import { overlayCount, type Point } from '../../core';
import { display } from '../../diagram';
import { openDialogs } from '../../widgets';
import type { Workspace } from '../../workspace';
import { commonPart, type MeasuredArea, measured } from './screenArea';

/** An item as it is seen in the window, in whole pixels. */
export interface ItemScreenRecord {
  id: number;
  name: string;
  x: number;
  y: number;
  w: number;
  h: number;
  /** Its middle. */
  cx: number;
  cy: number;
  /** All of it lies in the area in which the knowledge base is drawn. */
  inView: boolean;
}

/** What the user sees, in numbers. */
export interface ViewReport {
  viewport: { width: number; height: number };
  area: MeasuredArea;
  displayMode: number;
  is3D: boolean;
  layout2D: number;
  layout3D: number;
  whiteboardMode: boolean;
  zoom: number;
  distance: number;
  rotation: number;
  perspective: number;
  /** Something loads or moves, and the page takes no clicks. */
  busy: boolean;
  openDialogs: number;
  drawn: number;
  inView: number;
  clipped: number;
  bbox?: MeasuredArea;
  /** From the middle of the area to the middle of what is drawn. */
  centerOffset?: { dx: number; dy: number };
  label?: { medianHeight: number; medianWidth: number };
  /** How much of the area the drawing takes, as a share. */
  coverage?: number;
  nearest?: ItemScreenRecord[];
  items?: ItemScreenRecord[];
}

/** Which items a report lists one by one. */
export type ReportedItems = 'all' | 'visible' | readonly number[];

export function reportView(
  grix: Workspace,
  area: MeasuredArea,
  records: readonly ItemScreenRecord[],
  items?: ReportedItems,
  near?: Point,
): ViewReport {
  const { diagram, views } = grix;
  const { view } = diagram;
  const inView = records.filter((record) => record.inView).length;
  const report: ViewReport = {
    viewport: { width: innerWidth, height: innerHeight },
    area,
    displayMode: Math.max(0, view.displayMode),
    is3D: view.displayMode === display.scene,
    layout2D: Math.max(0, view.layout),
    layout3D: Math.max(0, view.layout3D),
    whiteboardMode: views.whiteboards.areShown,
    zoom: view.zoom,
    distance: view.stretch,
    rotation: view.rotation,
    perspective: view.perspective,
    busy: overlayCount > 0,
    openDialogs: openDialogs().length,
    drawn: records.length,
    inView,
    clipped: records.length - inView,
  };
  if (records.length) Object.assign(report, measureAll(records, area));
  if (near) {
    const away = records.map((record) => ({
      record,
      way: Math.hypot(record.cx - near.x, record.cy - near.y),
    }));
    const nearest = away.sort((one, other) => one.way - other.way).slice(0, 5);
    report.nearest = nearest.map(({ record }) => record);
  }
  if (items === 'all') report.items = [...records];
  else if (items === 'visible') report.items = records.filter((record) => record.inView);
  else if (items) {
    const wanted = new Set(items);
    report.items = records.filter(({ id }) => wanted.has(id));
  }
  return report;
}

function measureAll(records: readonly ItemScreenRecord[], area: MeasuredArea) {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { x, y, w, h } of records) {
    left = Math.min(left, x);
    top = Math.min(top, y);
    right = Math.max(right, x + w);
    bottom = Math.max(bottom, y + h);
  }
  const bbox = measured({ left, top, right, bottom });
  const middle = (start: number, end: number) => (start + end) / 2;
  // Typed arrays are sorted as numbers, and much faster.
  const median = (sizes: number[]) => Float64Array.from(sizes).sort()[Math.floor(sizes.length / 2)];
  const common = commonPart(bbox, area);
  const covered = common ? (common.right - common.left) * (common.bottom - common.top) : 0;
  return {
    bbox,
    centerOffset: {
      dx: Math.round(middle(bbox.left, bbox.right) - middle(area.left, area.right)),
      dy: Math.round(middle(bbox.top, bbox.bottom) - middle(area.top, area.bottom)),
    },
    label: {
      medianHeight: median(records.map(({ h }) => h)),
      medianWidth: median(records.map(({ w }) => w)),
    },
    coverage: Math.round((100 * covered) / Math.max(1, area.width * area.height)) / 100,
  };
}
