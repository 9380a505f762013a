import type { LayoutInput, LayoutResult } from './layoutData';

/** Milliseconds; what a layout may spend is measured with it. */
export type Clock = () => number;

/** Places, routes and frames of a diagram, computed here and now. Loads the libraries that the layout needs. */
export async function computeLayout(
  _input: LayoutInput,
  _clock: Clock = () => performance.now(),
): Promise<LayoutResult> {
  throw new Error('Under way');
}
