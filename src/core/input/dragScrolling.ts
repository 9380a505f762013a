import { offset, scrollByDelta } from '../page/scrolling';

interface AutoScrollState {
  element: HTMLElement;
  /** Where it is on the page, and in which directions it scrolls: while something is dragged both stay. */
  place: { left: number; top: number };
  scrolls: { x: boolean; y: boolean };
  onScroll: (() => void) | undefined;
  axis: 'x' | 'y' | undefined;
  pointer: { x: number; y: number } | undefined;
  locked: boolean;
  velocity: { x: number; y: number };
  /** Parts of a pixel that are still to be scrolled. */
  rest: { x: number; y: number };
  lastTime: number;
  frame: number;
}

const slowest = 60;
const fastest = 1200;
/** Time in ms within which the speed follows the pointer, and the longest step that a frame may count. */
const inertia = 80;
const longestStep = 50;

let state: AutoScrollState | undefined;

/** Pixels per second for a pointer at a place of the visible part, negative toward the start. */
export function getAutoScrollSpeed(position: number, size: number): number {
  const zone = Math.min(120, 0.2 * size);
  if (zone <= 0) return 0;
  const speed = (depth: number) => slowest + (fastest - slowest) * Math.min(depth, 1) ** 2;
  if (position < zone) return -speed((zone - position) / zone);
  return position > size - zone ? speed((position - size + zone) / zone) : 0;
}

/** The speed after some milliseconds more: it follows the wished one smoothly, and comes to rest. */
export function followSpeed(speed: number, wished: number, passed: number): number {
  const next = speed + (wished - speed) * (1 - Math.exp(-passed / inertia));
  return Math.abs(next) < 1 ? 0 : next;
}

/** From now on a pointer near the element's edge scrolls it; the callback moves what is dragged along. */
export function startDragAutoScroll(
  element: HTMLElement,
  onScroll?: () => void,
  axis?: 'x' | 'y' | '',
): void {
  stopDragAutoScroll();
  const { overflowX, overflowY } = getComputedStyle(element);
  state = {
    element,
    place: offset(element),
    scrolls: { x: overflowX === 'scroll', y: overflowY === 'scroll' },
    onScroll,
    axis: axis || undefined,
    pointer: undefined,
    locked: false,
    velocity: { x: 0, y: 0 },
    rest: { x: 0, y: 0 },
    lastTime: 0,
    frame: 0,
  };
}

export function updateDragAutoScroll(pageX: number, pageY: number, locked = false): void {
  if (!state) return;
  state.pointer = { x: pageX, y: pageY };
  state.locked = locked;
  if (state.frame) return;
  state.lastTime = 0;
  state.frame = requestAnimationFrame(advance);
}

export function stopDragAutoScroll(): void {
  if (state?.frame) cancelAnimationFrame(state.frame);
  state = undefined;
}

const axes = {
  x: { side: 'left', scroll: 'scrollLeft', size: 'clientWidth', full: 'scrollWidth' },
  y: { side: 'top', scroll: 'scrollTop', size: 'clientHeight', full: 'scrollHeight' },
} as const;

function targetSpeed(own: AutoScrollState, axis: 'x' | 'y'): number {
  const { side, scroll, size, full } = axes[axis];
  const { element } = own;
  if (own.locked || (own.axis && own.axis !== axis) || !own.scrolls[axis]) return 0;
  const speed = getAutoScrollSpeed(own.pointer![axis] - own.place[side], element[size]);
  if (speed < 0 && element[scroll] <= 0) return 0;
  return speed > 0 && element[scroll] >= element[full] - element[size] ? 0 : speed;
}

function advance(time: number): void {
  const own = state;
  if (!own) return;
  own.frame = 0;
  if (!own.element.isConnected || !own.pointer) return;
  const step = own.lastTime ? Math.min(time - own.lastTime, longestStep) : 0;
  own.lastTime = time;
  const move = { x: 0, y: 0 };
  let busy = false;
  for (const axis of ['x', 'y'] as const) {
    const target = targetSpeed(own, axis);
    own.velocity[axis] = followSpeed(own.velocity[axis], target, step);
    if (own.velocity[axis] === 0) own.rest[axis] = 0;
    const way = (own.velocity[axis] * step) / 1000 + own.rest[axis];
    move[axis] = Math.trunc(way);
    own.rest[axis] = way - move[axis];
    busy ||= target !== 0 || own.velocity[axis] !== 0;
  }
  if (move.x !== 0 || move.y !== 0) {
    const { scrollLeft, scrollTop } = own.element;
    scrollByDelta(own.element, move.x, move.y);
    if (own.element.scrollLeft !== scrollLeft || own.element.scrollTop !== scrollTop) own.onScroll?.();
    if (state !== own) return;
  }
  if (busy) own.frame = requestAnimationFrame(advance);
}
