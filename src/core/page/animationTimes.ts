/** Time of ordinary loads and moves, and of loads after quick switches. */
export const defaultAnimationTime = 666;
export const shortAnimationTime = 200;

/** Panels and pages slow down toward their end; for `element.animate`. */
export const smoothEasing = 'cubic-bezier(0.3333, 1, 0.6667, 1)';
