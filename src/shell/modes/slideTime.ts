import type { Grix } from '../../component';

/** Milliseconds in which a gallery slides in or out. */
export const slideTime = (grix: Grix): number => (grix.diagram.view.animateTransitions === 0 ? 0 : 500);
