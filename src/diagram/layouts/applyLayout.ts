import type { LaidOutReply } from '../records';
import type { LayoutInput, LayoutResult } from './layoutData';

/**
 * Writes places, routes and frames onto the reply's records, turned by the view's rotation, in unscaled layout
 * units: zoom and tilt are the caller's.
 */
export function applyLayout(_reply: LaidOutReply, _input: LayoutInput, _result: LayoutResult): void {
  throw new Error('Under way');
}
