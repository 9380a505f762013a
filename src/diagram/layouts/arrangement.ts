import { type GraphNode, Projection, type ProjectionGroup } from 'webcola';

/** A box that is moved about; x and y are its middle. */
export interface Body {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Keeps `right` at least the gap behind `left` on an axis, or exactly there. */
export interface Separation {
  axis: 'x' | 'y';
  left: number;
  right: number;
  gap: number;
  equality?: boolean;
}

/** Bodies and groups (by their places) that share a frame. */
interface BodyGroup {
  leaves: number[];
  groups: number[];
  padding: number;
}

interface Box {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

export const boxOf = ({ x, y, width, height }: Body): Box => ({
  left: x - width / 2,
  right: x + width / 2,
  top: y - height / 2,
  bottom: y + height / 2,
});

/** What frames several boxes, with room between it and them. */
export const boxAround = (boxes: Box[], padding: number): Box => ({
  left: Math.min(...boxes.map((box) => box.left)) - padding,
  right: Math.max(...boxes.map((box) => box.right)) + padding,
  top: Math.min(...boxes.map((box) => box.top)) - padding,
  bottom: Math.max(...boxes.map((box) => box.bottom)) + padding,
});

/** Counted, not timed: a diagram looks the same each time. */
const rounds = 25;
/** Of two whose middles are exactly in line the projection forgets one. */
const tie = 1e-7;

/** So far a body may be from where it should be. */
const tolerance = 0.01;

/** Boxes that give way to constraints, and to one another. */
export class Arrangement {
  readonly bodies: Body[];
  readonly #separations: Separation[];
  readonly #groups: BodyGroup[];
  #frames: ProjectionGroup[] = [];
  #projection: Projection;

  constructor(bodies: Body[], separations: Separation[] = [], groups: BodyGroup[] = []) {
    this.bodies = bodies;
    this.#separations = separations;
    this.#groups = groups;
    this.#projection = new Projection(bodies as GraphNode[], [], undefined, separations, false);
  }

  /** From now on no two bodies may overlap, and none may stand in a frame that is not its own. */
  #keepApart(): void {
    const nodes = this.bodies as GraphNode[];
    const frames = this.#groups.map(({ padding }) => ({ padding }) as ProjectionGroup);
    const framed = new Set<unknown>();
    for (const [index, { leaves, groups }] of this.#groups.entries()) {
      frames[index].leaves = leaves.map((leaf) => nodes[leaf]);
      frames[index].groups = groups.map((group) => frames[group]);
      for (const member of [...frames[index].leaves, ...frames[index].groups]) framed.add(member);
    }
    const root = {
      padding: 0,
      leaves: nodes.filter((node) => !framed.has(node)),
      groups: frames.filter((frame) => !framed.has(frame)),
    } as unknown as ProjectionGroup;
    this.#frames = frames;
    this.#projection = new Projection(nodes, frames, root, this.#separations, true);
  }

  /** Moves every body to the nearest place where it may be. */
  settle(): void {
    const xs = this.bodies.map((body, index) => body.x + index * tie);
    const ys = this.bodies.map((body, index) => body.y + index * tie);
    // Each frame has two edges of its own, which want to be where its members are.
    for (const frame of this.#frames) {
      const inside = framedBodies(frame);
      xs.push(Math.min(...inside.map((body) => body.x)), Math.max(...inside.map((body) => body.x)));
      ys.push(Math.min(...inside.map((body) => body.y)), Math.max(...inside.map((body) => body.y)));
    }
    const settledX = [...xs];
    this.#projection.xProject(xs, ys, settledX);
    const settledY = [...ys];
    this.#projection.yProject(settledX, ys, settledY);
    for (const [index, body] of this.bodies.entries()) {
      body.x = settledX[index];
      body.y = settledY[index];
    }
  }

  /**
   * Moves bodies as little as it takes for none to cover another or to stand in a frame of others. With thousands of
   * them a few may stay covered.
   */
  moveApart(): void {
    this.#keepApart();
    const isCrowded = () =>
      this.countOverlaps() > 0 || this.#groups.some((_, index) => this.#hasStranger(index));
    // Nothing moves where all is well, and with thousands of bodies it takes long to find that out by moving them.
    if (this.#separations.every((separation) => this.#holds(separation)) && !isCrowded()) return;
    for (let round = 0; round === 0 || (round < rounds && isCrowded()); round++) this.settle();
  }

  #holds({ axis, left, right, gap, equality }: Separation): boolean {
    const spare = this.bodies[right][axis] - this.bodies[left][axis] - gap;
    return equality ? Math.abs(spare) < tolerance : spare > -tolerance;
  }

  /** Whether a body stands in a frame that is not its own. */
  #hasStranger(group: number): boolean {
    const { left, right, top, bottom } = this.#boxOfGroup(this.#groups[group]);
    const members = new Set(framedBodies(this.#frames[group]));
    return this.bodies.some((body) => {
      const box = boxOf(body);
      const across = Math.min(right, box.right) - Math.max(left, box.left);
      const down = Math.min(bottom, box.bottom) - Math.max(top, box.top);
      return across > 1 && down > 1 && !members.has(body);
    });
  }

  #boxOfGroup({ leaves, groups, padding }: BodyGroup): Box {
    const bodies = leaves.map((leaf) => boxOf(this.bodies[leaf]));
    return boxAround([...bodies, ...groups.map((group) => this.#boxOfGroup(this.#groups[group]))], padding);
  }

  /** Pairs of bodies that cover each other by more than a pixel. */
  countOverlaps(): number {
    const left = (body: Body) => body.x - body.width / 2;
    const sorted = this.bodies.toSorted((a, b) => left(a) - left(b));
    let count = 0;
    for (const [index, body] of sorted.entries()) {
      for (let i = index + 1; i < sorted.length && left(sorted[i]) < body.x + body.width / 2 - 1; i++) {
        if (Math.abs(body.y - sorted[i].y) < (body.height + sorted[i].height) / 2 - 1) count++;
      }
    }
    return count;
  }
}

function framedBodies(frame: ProjectionGroup): Body[] {
  return [...(frame.leaves as GraphNode[]), ...frame.groups.flatMap(framedBodies)];
}
