import { type Grix, grix } from '../component';
import type { ComponentOptions } from '../core';

/** Creates the component on the start page, with what every host of the whole application offers. */
export const startComponent = (options: Partial<ComponentOptions>): Grix =>
  grix(document.getElementById('diagram')!, {
    fullscreen: true,
    editmode: true,
    wikipediaimport: true,
    wikidataimport: true,
    webpageimport: true,
    knowledgebasegallery: true,
    aiagent: true,
    ...options,
  }) as Grix;

/** Shows the content whose id the host answered, in the plain view. Forced, it is read and laid out anew. */
export function showContent({ hostEntries }: Grix, contentId: unknown, forced: 0 | 1): Promise<void> {
  const root = hostEntries.setDatabaseID(contentId, forced);
  // A time of 1 ms lets the layout be made anew, 0 keeps the places.
  return hostEntries.loadDiagram(root, root, '', forced, 1, 0, 0, 0, 0, 0, 0, 0, 1, 1, 0, 0, 0, 1);
}
