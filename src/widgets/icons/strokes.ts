/**
 * The strokes that all drawings are made of. Coordinates are those of the 24 × 24 grid; colour, width and
 * round ends come from the element around the drawing.
 */

/** An open or closed line; a width only where it differs from the family's. */
export const line = (path: string, width?: number) =>
  `<path d="${path}"${width ? ` stroke-width="${width}"` : ''}/>`;

/** A filled area without outline. */
export const solid = (path: string) => `<path d="${path}" fill="currentColor" stroke="none"/>`;

export const ring = (x: number, y: number, radius: number) => `<circle cx="${x}" cy="${y}" r="${radius}"/>`;

export const disc = (x: number, y: number, radius = 1.2) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="currentColor" stroke="none"/>`;

export const box = (x: number, y: number, width: number, height: number, corner = 2) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${corner}"/>`;

/** A secondary part of a drawing, held back so that the main part is read first. */
export const faint = (drawing: string, opacity = 0.45) => `<g opacity="${opacity}">${drawing}</g>`;

/** Makes room for a badge: the drawing shrinks toward the upper left and its lines keep their width. */
export const shrunk = (drawing: string) => `<g transform="scale(0.75)" stroke-width="2.4">${drawing}</g>`;
