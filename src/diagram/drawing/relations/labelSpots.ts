import type { Diagram } from '../../model/diagram';
import { interpolate } from '../../model/flight';
import type { LabelSpot } from './relationLabelPlace';

type Spots = Map<number, LabelSpot>;

/** Where relation labels stand at their lines, by relation id, before a transition and after it. */
export class LabelSpots {
  #diagram: Diagram | undefined;
  /** What was in their way. */
  #seen = '';
  #before: Spots = new Map();
  #after: Spots = new Map();

  update(diagram: Diagram, seen: string, find: () => Spots): void {
    if (this.#diagram === diagram && this.#seen === seen) return;
    const after = find();
    this.#diagram = diagram;
    this.#seen = seen;
    this.#before = this.#after;
    this.#after = after;
  }

  at(relation: number, progress: number): LabelSpot | undefined {
    const [before, after] = [this.#before.get(relation), this.#after.get(relation)];
    if (!before || !after) return after ?? before;
    return { ...after, share: interpolate(before.share, after.share, progress) };
  }
}
