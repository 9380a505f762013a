import type { LayoutInput, LayoutResult } from './layoutData';

/**
 * Computes a layout without holding up the page. The newest call wins: an older one that still runs is ended
 * and rejects with an `AbortError`, as it does when the signal is aborted. Where the worker fails the radial
 * places stand, so it never rejects otherwise.
 */
export function layoutInWorker(_input: LayoutInput, _signal?: AbortSignal): Promise<LayoutResult> {
  throw new Error('Under way');
}
