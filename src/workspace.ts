import type { ComponentOptions, Core, Session } from './core';
import type { DiagramRoom } from './diagram';
import type { Editing } from './editing';
import type { Knowledge } from './knowledge';
import type { Notes } from './notes';
import type { Shell } from './shell';
import type { Views } from './views';

/**
 * What rooms may use of each other. Add-ons, of which no room knows, get the whole component (`Grix`): they stand on all
 * rooms, and hand in what they offer.
 */
export interface Workspace {
  readonly element: HTMLElement;
  /** Holds the diagram page and the toolbars over it; the galleries are built around it. */
  readonly container: HTMLElement;
  readonly options: ComponentOptions;
  /** What is open, and what all rooms must agree on. */
  readonly session: Session;
  readonly core: Core;
  readonly knowledge: Knowledge;
  readonly diagram: DiagramRoom;
  readonly shell: Shell;
  readonly editing: Editing;
  readonly notes: Notes;
  readonly views: Views;
}
