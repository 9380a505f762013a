import { getAutoScrollSpeed, type Point } from '../../core';

const axes = [
  { side: 'left', point: 'x', size: 'clientWidth', scroll: 'scrollLeft' },
  { side: 'top', point: 'y', size: 'clientHeight', scroll: 'scrollTop' },
] as const;

/** Scrolls an element sideways, or up and down, while the pointer is near its edge. Called once a frame. */
export function scrollAtEdge(element: Element, pointer: Point, axis: 'x' | 'y', milliseconds: number): void {
  const { side, point, size, scroll } = axes[axis === 'x' ? 0 : 1];
  const place = pointer[point] - element.getBoundingClientRect()[side];
  const speed = getAutoScrollSpeed(place, element[size]);
  // Parts of a pixel would be lost.
  if (speed) element[scroll] += Math.sign(speed) * Math.ceil((Math.abs(speed) * milliseconds) / 1000);
}
