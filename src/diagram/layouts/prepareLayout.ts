import type { LaidOutReply } from '../records';
import type { DiagramView } from '../view';
import type { LayoutInput } from './layoutData';

export interface LayoutSource {
  /** The reply drawn before, when it belongs to the same knowledge base: the tree stays steady. */
  previous?: LaidOutReply;
  /** The item that a running presentation shows: the layout starts from it. */
  focus?: number;
  /** Gives every item without a measured extent its `extentWidth` and `extentHeight`, all in one pass. */
  measure(reply: LaidOutReply, largestChildCount: number): void;
}

/**
 * Builds the tree of a reply, sets radius, text size and label width of its items and measures their labels.
 * Runs on the page; the result is plain data for `computeLayout` or `layoutInWorker`.
 */
export function prepareLayout(_reply: LaidOutReply, _view: DiagramView, _source: LayoutSource): LayoutInput {
  throw new Error('Under way');
}
