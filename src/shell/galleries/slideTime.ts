import type { Workspace } from '../../workspace';

/** Milliseconds in which a gallery slides in or out. */
export const slideTime = (grix: Workspace): number => (grix.diagram.view.animateTransitions === 0 ? 0 : 500);
