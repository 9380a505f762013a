import type { Point } from '../../../core';
import type { Body } from '../arrangement';
import type { LayoutSettings } from '../layoutData';
import type { Link } from './links';
import { type Boxes, Neighbours } from './neighbours';
import { type Axes, findPushes } from './repulsion';

/** Counted, not timed: a map looks the same each time, on every machine. Large ones take longer to unfold. */
const stepsFor = (count: number): number => 200 + Math.floor(Math.max(0, Math.min(1000, count) - 200) / 8);
/** How strongly bodies push each other away, at the usual distance. */
const repulsion = 60;
/** Bodies move little in so many steps: what pushes them from all sides is found anew only then. */
const steadySteps = 4;
/** Share of its speed that a body keeps from step to step. */
const drift = 0.6;
/** From these shares of the steps on labels and lines have a say: first the map unfolds as a whole. */
const [labelsFrom, linesFrom] = [0.3, 0.35];
/** Share of an overlap that is taken back in one step, and of what a label covers of a line. */
const [labelPush, linePush] = [0.35, 0.5];
/** So much of a line is seen between the labels that it joins. */
const seenLine = 30;
/** Lines keep this far from the labels that they pass. */
const clearance = 10;

/** The line between the points of two items as it is drawn. */
interface DrawnLine {
  from: number;
  to: number;
  /** How far its middle lies aside, as a share of its length, for the way that it leads. */
  bow(x: number, y: number): number;
}

interface Motion extends Axes {
  vx: Float64Array;
  vy: Float64Array;
}

interface Scene {
  /** From the middle of each body to the point where its lines end. */
  points: Point[];
  /** Lines that run clear of the labels of others. */
  lines: DrawnLine[];
  settings: LayoutSettings;
}

/**
 * Lets links pull at bodies that push each other away, until they have come to rest; the first one stays. What comes
 * out changes little when little changes: the map only unfolds, from the drawing that it begins with.
 */
export function letForcesAct(bodies: Body[], links: Link[], { points, lines, settings }: Scene): void {
  const numbers = (key: keyof Body) => Float64Array.from(bodies, (body) => body[key]);
  const boxes: Boxes = {
    x: numbers('x'),
    y: numbers('y'),
    width: numbers('width'),
    height: numbers('height'),
  };
  const { stretch } = settings;
  const breadth = breadthOf(settings);
  const motion: Motion = {
    x: boxes.x.map((x) => x / breadth),
    y: boxes.y.slice(),
    vx: new Float64Array(bodies.length),
    vy: new Float64Array(bodies.length),
  };
  const { x, y, vx, vy } = motion;
  const pull = springs(motion, links, boxes, breadth);
  const neighbours = new Neighbours(boxes);
  const lineForce = new LineForce(boxes, motion, neighbours, points, breadth);

  const steps = stepsFor(bodies.length);
  let pushes = findPushes(motion);
  for (let step = 0; step < steps; step++) {
    const part = step / steps;
    const heat = 0.001 ** part;
    pull(heat);
    if (step % steadySteps === 0) pushes = findPushes(motion);
    for (let i = 0; i < x.length; i++) {
      vx[i] += heat * repulsion * stretch * stretch * pushes.x[i];
      vy[i] += heat * repulsion * stretch * stretch * pushes.y[i];
    }
    if (part >= labelsFrom) {
      for (let i = 0; i < x.length; i++) {
        boxes.x[i] = x[i] * breadth;
        boxes.y[i] = y[i];
      }
      neighbours.update();
      const push = labelPush * Math.min(1, (2 * (part - labelsFrom)) / (1 - labelsFrom));
      neighbours.eachOverlap((a, b, across, down) => {
        // The shorter way out counts more, but never alone: labels glide past each other.
        const share = push / (across * across + down * down);
        const pushX = ((boxes.x[a] < boxes.x[b] ? -share : share) * across * down * down) / breadth;
        const pushY = (boxes.y[a] < boxes.y[b] ? -share : share) * down * across * across;
        vx[a] += pushX;
        vx[b] -= pushX;
        vy[a] += pushY;
        vy[b] -= pushY;
      });
    }
    if (part >= linesFrom) for (const line of lines) lineForce.act(line);
    vx[0] = vy[0] = 0;
    for (let i = 1; i < x.length; i++) {
      x[i] += vx[i] *= drift;
      y[i] += vy[i] *= drift;
    }
  }
  for (const [index, body] of bodies.entries()) Object.assign(body, { x: x[index] * breadth, y: y[index] });
}

/**
 * Forces see the layout this many times narrower than it is. On the page it gets wider than high, as windows and
 * labels are.
 */
export function breadthOf({ rotation }: LayoutSettings): number {
  return 1.6 ** Math.cos((rotation * Math.PI) / 90);
}

/** Links pull and push to their lengths, the more gently the more of them meet at both ends. */
function springs(
  { x, y, vx, vy }: Motion,
  links: Link[],
  { width, height }: Boxes,
  breadth: number,
): (heat: number) => void {
  const degrees = new Float64Array(x.length);
  for (const { from, to } of links) {
    degrees[from]++;
    degrees[to]++;
  }
  /** How many times as far apart on the page two labels want to be for a part of their line to be seen. */
  const roomFor = (a: number, b: number, across: number, down: number, least: number): number =>
    Math.max(
      least / Math.max(1, Math.hypot(across, down)),
      Math.min(
        ((width[a] + width[b]) / 2 + seenLine) / Math.max(1, across),
        ((height[a] + height[b]) / 2 + seenLine) / Math.max(1, down),
      ),
    );
  return (heat) => {
    for (const { from, to, length, least = 0, strength = 1 } of links) {
      const dx = x[to] + vx[to] - x[from] - vx[from];
      const dy = y[to] + vy[to] - y[from] - vy[from];
      const distance = Math.hypot(dx, dy) || 1;
      const [a, b] = [degrees[from], degrees[to]];
      const wished = least
        ? Math.max(length, distance * roomFor(from, to, breadth * Math.abs(dx), Math.abs(dy), least))
        : length;
      const pull = (heat * strength * (distance - wished)) / distance / Math.min(a, b);
      // Whoever has more links moves less.
      const share = a / (a + b);
      vx[to] -= share * pull * dx;
      vy[to] -= share * pull * dy;
      vx[from] += (1 - share) * pull * dx;
      vy[from] += (1 - share) * pull * dy;
    }
  };
}

/** Keeps lines and the labels of others apart. */
class LineForce {
  readonly #boxes: Boxes;
  readonly #motion: Motion;
  readonly #neighbours: Neighbours;
  readonly #points: Point[];
  readonly #breadth: number;

  constructor(boxes: Boxes, motion: Motion, neighbours: Neighbours, points: Point[], breadth: number) {
    this.#boxes = boxes;
    this.#motion = motion;
    this.#neighbours = neighbours;
    this.#points = points;
    this.#breadth = breadth;
  }

  act(line: DrawnLine): void {
    const { x, y } = this.#boxes;
    const [start, end] = [this.#points[line.from], this.#points[line.to]];
    const startX = x[line.from] + start.x;
    const startY = y[line.from] + start.y;
    const endX = x[line.to] + end.x;
    const endY = y[line.to] + end.y;
    const aside = line.bow(endX - startX, endY - startY);
    const apexX = (startX + endX) / 2 - aside * (endY - startY);
    const apexY = (startY + endY) / 2 + aside * (endX - startX);
    this.#clear(line, 0, startX, startY, apexX, apexY);
    this.#clear(line, 0.5, apexX, apexY, endX, endY);
  }

  /** `before` is the share of the line that lies before this half. */
  #clear(
    { from, to }: DrawnLine,
    before: number,
    startX: number,
    startY: number,
    endX: number,
    endY: number,
  ) {
    const { x, y, width, height } = this.#boxes;
    const { vx, vy } = this.#motion;
    const dx = endX - startX;
    const dy = endY - startY;
    const length = Math.hypot(dx, dy) || 1;
    this.#neighbours.eachNear(startX, startY, endX, endY, clearance, (index) => {
      if (index === from || index === to) return;
      const share = ((x[index] - startX) * dx + (y[index] - startY) * dy) / (length * length);
      if (share < 0 || share > 1) return;
      const aside = ((y[index] - startY) * dx - (x[index] - startX) * dy) / length;
      const reach = (Math.abs(dy) * width[index] + Math.abs(dx) * height[index]) / (2 * length) + clearance;
      const covered = reach - Math.abs(aside);
      if (covered <= 0) return;
      const push = linePush * covered * (aside < 0 ? -1 : 1);
      const pushX = (-dy * push) / length / this.#breadth;
      const pushY = (dx * push) / length;
      const along = before + share / 2;
      vx[index] += pushX;
      vy[index] += pushY;
      vx[to] -= 0.6 * along * pushX;
      vy[to] -= 0.6 * along * pushY;
      vx[from] -= 0.3 * (1 - along) * pushX;
      vy[from] -= 0.3 * (1 - along) * pushY;
    });
  }
}
