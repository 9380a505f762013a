/** The nearest size at which the diagram can be drawn. */
export const clampZoom = (zoom: number): number => Math.max(1 / 3, Math.min(3, zoom));
