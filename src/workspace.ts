import type { Agent } from './agent';
import type { ComponentOptions, Core, Session } from './core';
import type { DiagramRoom } from './diagram';
import type { Editing } from './editing';
import type { Exchange } from './exchange';
import type { Knowledge } from './knowledge';
import type { Learning } from './learning';
import type { Notes } from './notes';
import type { Presentation } from './presentation';
import type { Shell } from './shell';
import type { Views } from './views';

/** The part of the component through which its rooms reach each other. */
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
  readonly exchange: Exchange;
  readonly learning: Learning;
  readonly presentation: Presentation;
  readonly agent: Agent;
  /** Draws the diagram for the new size of its element. */
  fit(): Promise<void>;
}
