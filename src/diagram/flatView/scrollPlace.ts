import type { Point } from '../../core';
import type { Workspace } from '../../workspace';
import type { Diagram } from '../model/diagram';

/** Space between a diagram that fits into the window and the edges of what is free of it. */
export const windowGap = 10;
/** A label this far from the window's edge is in sight with the bars around it. */
const labelRoom = { x: 100, y: 80 } as const;

const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(high, value));

function placeOfBar({ element }: Workspace, name: string): DOMRect | undefined {
  const bar = element.querySelector(name);
  return bar?.checkVisibility() ? bar.getBoundingClientRect() : undefined;
}

/** How much of the diagram page the toolbar covers from above. */
export function coveredHeight(grix: Workspace): number {
  const toolbar = placeOfBar(grix, '.quickaccesstoolbar');
  return toolbar ? Math.max(0, toolbar.bottom - grix.diagram.page.getBoundingClientRect().top) : 0;
}

/** How much of it the bar of a board covers from below. */
function coveredBelow(grix: Workspace): number {
  const bar = placeOfBar(grix, '.whiteboardtoolbar');
  return bar ? Math.max(0, grix.diagram.page.getBoundingClientRect().bottom - bar.top) : 0;
}

/**
 * Where the page must scroll for a point of the surface to stand in its middle. A diagram that fits into the window
 * is wholly in sight instead (in the middle, unless it should be `steady`), and none of a larger one is cut off while
 * there is room for it.
 */
export function scrollPlace(grix: Workspace, diagram: Diagram, { x, y }: Point, steady = false): Point {
  const { page, view } = grix.diagram;
  if (!view.rootIsGround()) return placeInSight(grix, diagram, { x, y }, steady);
  // Nothing moves there but by hand.
  const { clientWidth, clientHeight } = page;
  const [left, top] = [x - clientWidth / 2, y - clientHeight / 2];
  return {
    x: clamp(left, 0, Math.max(0, diagram.width - clientWidth)),
    y: clamp(top, 0, Math.max(0, diagram.height - clientHeight)),
  };
}

function placeInSight(
  grix: Workspace,
  { content, width, height }: Diagram,
  { x, y }: Point,
  steady: boolean,
): Point {
  const { clientWidth, clientHeight } = grix.diagram.page;
  const along = (
    place: number,
    size: number,
    most: number,
    [start, end]: [number, number],
    [before, behind]: [number, number],
  ) => {
    const room = size - before - behind - (end - start);
    // What is a little too large has no room to give away.
    const gap = Math.min(windowGap, Math.max(0, room / 2, -room - 2 * windowGap));
    const [atStart, atEnd] = [start - gap - before, end + gap + behind - size];
    const wish = (room < 0 || steady ? place : (start + end) / 2) - size / 2;
    const near = clamp(wish, Math.min(atStart, atEnd), Math.max(atStart, atEnd));
    return clamp(near, 0, Math.max(0, most - size));
  };
  const { left, top, right, bottom } = content;
  const above = coveredHeight(grix);
  // Where not all is free, the small bar below hides less than the toolbar would.
  const below = clamp(clientHeight - above - (bottom - top), 0, coveredBelow(grix));
  return {
    x: along(x, clientWidth, width, [left, right], [0, 0]),
    y: along(y, clientHeight, height, [top, bottom], [above, below]),
  };
}

/** Where the page stands with free cards in its middle, or the card nearest to that. */
export function placeOfCards(grix: Workspace, diagram: Diagram): Point {
  return placeInSight(grix, diagram, middleOfCards(grix, diagram), false);
}

function middleOfCards({ diagram }: Workspace, { content, items, rootId }: Diagram): Point {
  const { clientWidth, clientHeight } = diagram.page;
  const middle = { x: (content.left + content.right) / 2, y: (content.top + content.bottom) / 2 };
  const fits = content.right - content.left < clientWidth && content.bottom - content.top < clientHeight;
  const cards = items.filter((item) => item.id !== rootId && !item.disappearing).map(({ after }) => after);
  if (fits || !cards.length) return middle;
  const distance = ({ x, y }: Point) => Math.hypot(x - middle.x, y - middle.y);
  return cards.reduce((nearest, card) => (distance(card) < distance(nearest) ? card : nearest));
}

/** The middle of the page, moved until a point of the surface is in sight with the label above it. */
export function revealing(grix: Workspace, middle: Point, { x, y }: Point): Point {
  const { clientWidth, clientHeight } = grix.diagram.page;
  const across = Math.max(0, clientWidth / 2 - labelRoom.x);
  const down = Math.max(0, clientHeight / 2 - labelRoom.y);
  const up = Math.max(0, down - coveredHeight(grix));
  return { x: clamp(middle.x, x - across, x + across), y: clamp(middle.y, y - down, y + up) };
}

/** Size of the page and where it stands on the surface. */
export type PageView = Pick<HTMLElement, 'scrollLeft' | 'scrollTop' | 'clientWidth' | 'clientHeight'>;

/**
 * The point that belongs in the middle of the page for an item to stay where it was in the window. When the window
 * itself has changed, the item keeps its distance from the middle, and stays in sight.
 */
export function steadyMiddle(before: Point, after: Point, seen: PageView, now: PageView): Point {
  const along = (from: number, to: number, start: number, size: number, room: number, reach: number) => {
    const away = from - start - size / 2;
    const most = Math.max(0, room / 2 - reach);
    return to - (size !== room && Math.abs(away) <= size / 2 ? clamp(away, -most, most) : away);
  };
  return {
    x: along(before.x, after.x, seen.scrollLeft, seen.clientWidth, now.clientWidth, labelRoom.x),
    y: along(before.y, after.y, seen.scrollTop, seen.clientHeight, now.clientHeight, labelRoom.y),
  };
}
