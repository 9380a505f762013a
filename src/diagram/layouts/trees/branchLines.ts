import type { Point } from '../../../core';
import type { Body } from '../arrangement';
import { branchLabelRoom } from '../forces/links';
import type { LayoutInput } from '../layoutData';
import type { LayoutFrame } from '../layoutFrame';
import { covers, crosses, drawnBow, hides } from './sight';

/** A line that is seen in whole is worth as much as this way, one that crosses no other as much as that. */
const worth = { hidden: 220, crossing: 120 } as const;
/** Ways out that are tried: so many directions, in steps of this size, a little nearer and farther than before. */
const directions = 40;
const step = 35;
const [nearer, farther] = [3 * step, 8 * step];
const rounds = 3;
/** Where more than this share of the lines stays hidden the map gets wider by this factor, so many times. */
const bearable = 0.05;
const widening = 1.1;
const widenings = 3;
/** Labels that may be looked at; lines left over after that run behind some. No clock: a map looks the same each time. */
const patience = 30_000_000;
/** So many leaves of one parent are drawn anew, in two rings that grow until there is room for all. */
const crowd = { least: 17, most: 100 } as const;
const growth = 1.04;
const widest = 3;

/** There an item is in nobody's way. */
const outOfSight: Point = { x: Number.POSITIVE_INFINITY, y: 0 };

/** The lines from parents to children of a mind map, as they are drawn between the labels. */
export class BranchLines {
  readonly #input: LayoutInput;
  readonly #labels: Body[];
  /** From the items' points to the middles of their labels. */
  readonly #middles: Point[];
  readonly #points: Point[];
  readonly #lines: Point[][];
  readonly #upward: Set<number>;
  readonly #labelRoom: number[];
  #looks = 0;

  constructor(input: LayoutInput, frame: LayoutFrame, labels: Body[]) {
    const { items, relations, settings } = input;
    const middles = items.map(frame.middle);
    this.#input = input;
    this.#labels = labels;
    this.#middles = middles;
    this.#labelRoom = branchLabelRoom(input, frame).map((room) => room * settings.stretch);
    this.#upward = new Set(
      relations.filter(({ from, to }) => items[from].parent === to).map(({ from }) => from),
    );
    this.#points = labels.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
    this.#lines = this.#points.map((point, index) => this.#lineTo(index, point));
  }

  /** Moves leaves whose line runs behind a label of others, or whose label stands on a line of others. */
  uncover(): void {
    const { items } = this.#input;
    const leaves = items.flatMap(({ parent, children }, index) => (parent >= 0 && !children ? [index] : []));
    const families = new Map<number, number[]>();
    for (const leaf of leaves) {
      const family = families.get(items[leaf].parent);
      if (family) family.push(leaf);
      else families.set(items[leaf].parent, [leaf]);
    }
    for (const family of families.values()) {
      if (family.length >= crowd.least && family.length <= crowd.most) this.#spread(family);
    }
    const isCovered = (leaf: number) =>
      this.#labels.some((label, other) => other !== leaf && covers(label, this.#labels[leaf]));
    this.#moveLeaves([...new Set([...leaves.filter(isCovered), ...leaves])]);
    for (let i = 0; i < widenings && this.#countHidden() > bearable * items.length; i++) {
      const before = [...this.#points];
      this.#widen();
      this.#moveLeaves(leaves);
      if (!items.some((_, item) => isCovered(item))) continue;
      // Labels that can be read are worth more than lines.
      for (const [item, point] of before.entries()) this.#put(item, point);
      return;
    }
  }

  #moveLeaves(leaves: number[]): void {
    let moved = true;
    for (let round = 0; moved && round < rounds; round++) {
      moved = false;
      for (const leaf of leaves) {
        if (this.#looks > patience) return;
        if (this.#moveAside(leaf)) moved = true;
      }
    }
  }

  #countHidden(): number {
    const { items } = this.#input;
    const isHidden = (line: Point[], item: number) =>
      this.#labels.some(
        (label, other) => other !== item && other !== items[item].parent && hides(label, line),
      );
    return this.#lines.filter(isHidden).length;
  }

  /** Parents move away from the root, with their leaves: between them room for lines comes up. */
  #widen(): void {
    const before = [...this.#points];
    for (const [index, { parent, children }] of this.#input.items.entries()) {
      if (parent < 0) continue;
      const from = children ? before[0] : before[parent];
      const to = children ? this.#points[0] : this.#points[parent];
      const factor = children ? widening : 1;
      const [x, y] = [before[index].x - from.x, before[index].y - from.y];
      this.#put(index, { x: to.x + factor * x, y: to.y + factor * y });
    }
  }

  /** Puts leaves of one parent around it in their order, so that each line runs free between the labels before it. */
  #spread(leaves: number[]): void {
    const centre = this.#points[this.#input.items[leaves[0]].parent];
    const before = leaves.map((leaf) => this.#points[leaf]);
    const distances = before.map(({ x, y }) => Math.hypot(x - centre.x, y - centre.y));
    const usual = distances.reduce((sum, distance) => sum + distance, 0) / leaves.length;
    const size = (side: 'width' | 'height') =>
      leaves.reduce((sum, leaf) => sum + this.#labels[leaf][side], 0) / leaves.length;
    const [width, height] = [size('width'), size('height')];
    const start = Math.atan2(before[0].y - centre.y, before[0].x - centre.x);
    // Two rings have room for about twice as many labels as one.
    const room = (leaves.length * (width + height)) / (8 * Math.PI);
    const least = Math.max(room, usual / 2, ...leaves.map((leaf) => this.#labelRoom[leaf]));
    for (let radius = least; radius < widest * usual && this.#looks < patience; radius *= growth) {
      for (const leaf of leaves) this.#put(leaf, outOfSight);
      let placed = 0;
      for (let angle = 0; angle < 2 * Math.PI && placed < leaves.length; angle += 4 / radius) {
        const [x, y] = [Math.cos(start + angle), Math.sin(start + angle)];
        const ring = Math.abs(x) * width + Math.abs(y) * height;
        for (const way of [radius, radius + ring]) {
          const place = { x: centre.x + way * x, y: centre.y + way * y };
          if (this.#trouble(leaves[placed], place, 1)) continue;
          this.#put(leaves[placed++], place);
          break;
        }
      }
      if (placed === leaves.length) return;
    }
    for (const [index, leaf] of leaves.entries()) this.#put(leaf, before[index]);
  }

  #put(item: number, point: Point): void {
    Object.assign(this.#labels[item], this.#middleAt(item, point));
    this.#points[item] = point;
    this.#lines[item] = Number.isFinite(point.x) ? this.#lineTo(item, point) : [];
  }

  #moveAside(leaf: number): boolean {
    const [point, centre] = [this.#points[leaf], this.#points[this.#input.items[leaf].parent]];
    let least = this.#trouble(leaf, point, Number.POSITIVE_INFINITY);
    let best = point;
    const length = Math.hypot(point.x - centre.x, point.y - centre.y);
    const nearest = Math.max(100, length - nearer, Math.min(length, this.#labelRoom[leaf]));
    for (let way = nearest; least > 0 && way < length + farther; way += step) {
      for (let turn = 0; turn < directions; turn++) {
        const angle = (2 * Math.PI * turn) / directions;
        const place = { x: centre.x + way * Math.cos(angle), y: centre.y + way * Math.sin(angle) };
        const far = 0.5 * Math.hypot(place.x - point.x, place.y - point.y) + Math.max(0, way - length);
        const cost = far < least ? far + this.#trouble(leaf, place, least - far) : far;
        if (cost < least) [least, best] = [cost, place];
      }
    }
    if (best === point) return false;
    this.#put(leaf, best);
    return true;
  }

  /** What is wrong with a place for a leaf; infinite when it is taken, or worse than the given bound. */
  #trouble(leaf: number, point: Point, bound: number): number {
    const { items } = this.#input;
    const labels = this.#labels;
    const label = { ...labels[leaf], ...this.#middleAt(leaf, point) };
    this.#looks += labels.length;
    for (const [other, body] of labels.entries()) {
      if (other !== leaf && covers(label, body)) return Number.POSITIVE_INFINITY;
    }
    const { parent } = items[leaf];
    const line = this.#lineTo(leaf, point);
    let cost = 0;
    for (let other = 0; other < items.length; other++) {
      if (other === leaf) continue;
      if (other !== parent && hides(labels[other], line)) cost += worth.hidden;
      const otherLine = this.#lines[other];
      if (!otherLine.length) continue;
      if (hides(label, otherLine)) cost += items[other].children ? 2 * worth.hidden : worth.hidden;
      const strangers = other !== parent && items[other].parent !== parent;
      if (strangers && crosses(line[0], point, otherLine[0], this.#points[other])) cost += worth.crossing;
      if (cost >= bound) return Number.POSITIVE_INFINITY;
    }
    return cost;
  }

  #middleAt(item: number, { x, y }: Point): Point {
    return { x: x + this.#middles[item].x, y: y + this.#middles[item].y };
  }

  /** The drawn line: straight, or bowed by up to a tenth of its length. */
  #lineTo(item: number, end: Point): Point[] {
    const { items, settings } = this.#input;
    const start = this.#points[items[item].parent];
    if (!start) return [];
    if (!settings.curved) return [start, end];
    const [dx, dy] = [end.x - start.x, end.y - start.y];
    const bow = drawnBow(settings, this.#upward.has(item))(dx, dy);
    const middle = (share: number, reach: number) => ({
      x: start.x + share * dx - reach * bow * dy,
      y: start.y + share * dy + reach * bow * dx,
    });
    return [start, middle(0.25, 0.75), middle(0.5, 1), middle(0.75, 0.75), end];
  }
}
