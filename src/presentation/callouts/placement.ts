import type { Point } from '../../core';
import type { CalloutOptions, Side } from './calloutOptions';

/** A part of the window. */
export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}
export interface Size {
  width: number;
  height: number;
}
/** What a callout points at: a point, and what it belongs to. */
export interface Target extends Point {
  rect: Box;
  /** Where the shape of an item ends, which lies below its card. */
  foot?: number;
}

/** Around what is to be seen. */
const clearance = 8;
/** Between callouts and the edges of the window. */
const margin = 12;
/** For the bar at the lower edge. */
const room = 96;
const sides: readonly Side[] = ['right', 'left', 'bottom', 'top'];

const rightOf = ({ left, width }: Box) => left + width;
const bottomOf = ({ top, height }: Box) => top + height;
const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(most, value));
const overlapsAcross = (one: Box, other: Box): boolean =>
  one.left < rightOf(other) && other.left < rightOf(one);
const overlaps = (one: Box, other: Box): boolean =>
  overlapsAcross(one, other) && one.top < bottomOf(other) && other.top < bottomOf(one);

const keepInside = (box: Box, window: Size): Box => ({
  ...box,
  left: clamp(box.left, margin, Math.max(margin, window.width - box.width - margin)),
  top: clamp(box.top, margin, Math.max(margin, window.height - box.height - margin)),
});

function besides(
  { x, y, rect, foot = bottomOf(rect) }: Target,
  { width, height }: Size,
  gap: number,
  side: Side,
): Box {
  const size = { width, height };
  if (side === 'right') return { left: rightOf(rect) + gap, top: y - height / 2, ...size };
  if (side === 'left') return { left: rect.left - gap - width, top: y - height / 2, ...size };
  if (side === 'bottom') return { left: x - width / 2, top: foot + gap, ...size };
  return { left: x - width / 2, top: rect.top - gap - height, ...size };
}

function areaInside({ left, top, width, height }: Box, window: Size): number {
  const across = Math.min(left + width, window.width - margin) - Math.max(left, margin);
  const down = Math.min(top + height, window.height - margin) - Math.max(top, margin);
  return Math.max(0, across) * Math.max(0, down);
}

export interface Surroundings {
  window: Size;
  /** Callouts that have their place already. */
  placed?: readonly Box[];
  /** What is to be kept clear. */
  avoid?: readonly Box[];
}

/** Where the box of a callout stands beside its target: on the wanted side if it fits there, else on the best one. */
export function placeCalloutBox(
  { x, y, placement, distance, style }: CalloutOptions,
  target: Target,
  size: Size,
  { window, placed = [], avoid = [] }: Surroundings,
): Box {
  if (x !== undefined && y !== undefined) return { left: x, top: y, width: size.width, height: size.height };
  const gap = distance ?? (style === 'bubble' ? 18 : 76);
  const wanted = sides.find((side) => side === placement);
  const meets = (box: Box, others: readonly Box[]) => others.some((other) => overlaps(box, other));
  const hidesTarget = (box: Box) => target.rect.width > 0 && overlaps(box, target.rect);
  let best = { score: Number.NEGATIVE_INFINITY, box: { left: margin, top: margin, ...size } };
  for (const side of new Set(wanted ? [wanted, ...sides] : sides)) {
    const free = besides(target, size, gap, side);
    const box = keepInside(free, window);
    const isInTheWay = meets(box, avoid);
    if (side === wanted && !hidesTarget(box) && !isInTheWay) return box;
    let score = areaInside(free, window);
    if (hidesTarget(box)) score *= 0.05;
    if (isInTheWay || meets(box, placed)) score *= 0.25;
    if (score > best.score + 0.5) best = { score, box };
  }
  return best.box;
}

/** Moves a box up or down to where it covers none of some others, if there is such a place. */
export function moveClear(box: Box, others: readonly Box[], window: Size): Box {
  const isClear = (place: Box) => !others.some((other) => overlaps(place, other));
  if (isClear(box)) return box;
  const tops = others.flatMap((other) => [bottomOf(other) + clearance, other.top - clearance - box.height]);
  const [nearest] = tops
    .map((top) => ({ ...box, top }))
    .filter((place) => isClear(place) && keepInside(place, window).top === place.top)
    .sort((one, other) => Math.abs(one.top - box.top) - Math.abs(other.top - box.top));
  return nearest ?? box;
}

export interface Edges {
  window: Size;
  avoid?: readonly Box[];
  /** Dialogs that push it to the top. */
  flip?: readonly Box[];
  toolbar?: Box;
  /** It has made room at its usual edge. */
  isAside?: boolean;
}

/** Where a callout stands that is docked at an edge of the window. */
export function placeDockedBox(
  { x, y, dock }: CalloutOptions,
  { width, height }: Size,
  { window, avoid = [], flip = [], toolbar, isAside = false }: Edges,
): Box {
  const besidePanels = Math.max(
    margin,
    ...avoid
      .filter((box) => box.width > 0 && box.left < window.width / 2 && box.top < window.height / 2)
      .map((box) => rightOf(box) + margin),
  );
  const start = window.width - besidePanels >= width + 2 * margin ? besidePanels : margin;
  let left = start + (window.width - margin - start - width) / 2;
  if (dock === 'bottom-right') left = window.width - width - 16;
  left = clamp(x ?? left, start, Math.max(start, window.width - width - margin));
  const besides = (top: number): Box => ({ left, top, width, height });

  const highest =
    toolbar && toolbar.top < window.height / 4 ? Math.max(margin, bottomOf(toolbar) + 6) : margin;
  const pushes = (box: Box) =>
    box.height > 0 &&
    bottomOf(box) > window.height / 2 &&
    overlapsAcross(box, besides(0)) &&
    (window.width < 600 || box.top >= highest + height + 8);
  // On a phone a dialog may lie under both places.
  const hides = (top: number) => {
    const shared = flip
      .filter((box) => overlapsAcross(box, besides(0)))
      .map((box) => Math.min(bottomOf(box), top + height) - Math.max(box.top, top));
    return Math.max(0, ...shared);
  };
  const atBottom = window.height - height - room;
  let lowest = atBottom;
  for (const box of avoid) {
    if (box.height > 0 && box.top >= window.height / 2 && overlapsAcross(box, besides(0)))
      lowest = Math.min(lowest, box.top - margin - height);
  }
  // While a dialog is open, it matters more than what is kept clear otherwise.
  if (hides(atBottom) < hides(lowest)) lowest = atBottom;
  const belongsToTop = (dock === 'top' || flip.some(pushes)) && hides(highest) <= hides(lowest);
  const top = y ?? (belongsToTop !== isAside ? highest : lowest);
  return besides(clamp(top, margin, Math.max(margin, window.height - height - margin)));
}

/** For less nothing moves. */
const leastGain = 0.05;

function hiddenShare(box: Box, { left, top, width, height }: Box): number {
  const size = { width: width + 2 * clearance, height: height + 2 * clearance };
  const across = Math.min(rightOf(box), left - clearance + size.width) - Math.max(box.left, left - clearance);
  const down = Math.min(bottomOf(box), top - clearance + size.height) - Math.max(box.top, top - clearance);
  return (Math.max(0, across) * Math.max(0, down)) / (size.width * size.height);
}

/** Whether another place hides clearly less of what is to be seen. */
export function hidesLess(other: Box, present: Box, seen: readonly Box[]): boolean {
  const hidden = (box: Box) => seen.reduce((sum, each) => sum + hiddenShare(box, each), 0);
  return hidden(other) + leastGain < hidden(present);
}

/** Where the tail of a bubble sits in it, on the side to which its target lies. */
export function placeTail(box: Box, { x, y }: Point, size: number): Point {
  const { left, top, width, height } = box;
  const [dx, dy] = [x - left - width / 2, y - top - height / 2];
  const half = size / 2;
  const inset = (14 * size) / 20;
  const along = (place: number, length: number) =>
    clamp(place - half, inset, Math.max(inset, length - inset - size));
  const isBeside = Math.abs(dx) / width > Math.abs(dy) / height;
  if (isBeside) return { x: dx > 0 ? width - half : -half, y: along(y - top, height) };
  return { x: along(x - left, width), y: dy > 0 ? height - half : -half };
}

/** Where the line to the target leaves the box. */
export function leaderStart(
  { left, top, width, height }: Box,
  to: Point,
  { x, y, placement }: CalloutOptions,
): Point {
  const [middleX, middleY] = [left + width / 2, top + height / 2];
  if (x !== undefined && y !== undefined) {
    if (placement === 'left') return { x: left + width, y: middleY };
    if (placement === 'right') return { x: left, y: middleY };
    if (placement === 'top') return { x: middleX, y: top + height };
    if (placement === 'bottom') return { x: middleX, y: top };
  }
  const [dx, dy] = [to.x - middleX, to.y - middleY];
  const share = Math.min(width / 2 / Math.abs(dx), height / 2 / Math.abs(dy));
  return Number.isFinite(share)
    ? { x: middleX + dx * share, y: middleY + dy * share }
    : { x: middleX, y: middleY };
}
