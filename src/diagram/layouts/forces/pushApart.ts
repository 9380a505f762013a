import type { Body } from '../arrangement';
import { Neighbours } from './neighbours';

/** After so many rounds the few that are left find no place between others; counted, so that a map looks the same. */
const rounds = 200;
/** What two boxes are moved apart beyond their edges: they shall not meet again at once. */
const spare = 0.5;

/**
 * Moves boxes that overlap aside, each as little as it takes. Those with the same carrier keep their places to one
 * another, and those whose carrier is held make others give way.
 */
export function pushApart(bodies: Body[], carriers?: number[], isHeld?: (carrier: number) => boolean): void {
  const numbers = (key: keyof Body) => Float64Array.from(bodies, (body) => body[key]);
  const boxes = { x: numbers('x'), y: numbers('y'), width: numbers('width'), height: numbers('height') };
  const { x, y, width, height } = boxes;
  const neighbours = new Neighbours(boxes);
  const pieces = bodies.map((_, index) => [index]);
  for (const [index, carrier] of carriers?.entries() ?? [])
    if (carrier !== index) pieces[carrier].push(index);
  const carrierOf = (index: number) => carriers?.[index] ?? index;
  const weights = bodies.map((_, index) => (isHeld?.(carrierOf(index)) ? 0 : 1));
  let moved = true;
  for (let round = 0; moved && round < rounds; round++) {
    moved = false;
    neighbours.update();
    neighbours.eachOverlap((a, b) => {
      const [one, other] = [carrierOf(a), carrierOf(b)];
      const weight = weights[a] + weights[b];
      // Others may have moved them since.
      const across = (width[a] + width[b]) / 2 - Math.abs(x[a] - x[b]);
      const down = (height[a] + height[b]) / 2 - Math.abs(y[a] - y[b]);
      if (one === other || !weight || across <= spare || down <= spare) return;
      const places = across < down ? x : y;
      const way = (Math.min(across, down) + spare) / weight;
      const step = places[a] < places[b] || (places[a] === places[b] && a < b) ? -way : way;
      for (const index of pieces[one]) places[index] += weights[a] * step;
      for (const index of pieces[other]) places[index] -= weights[b] * step;
      moved = true;
    });
  }
  for (const [index, body] of bodies.entries()) Object.assign(body, { x: x[index], y: y[index] });
}
