/*
 * Builds small SVG pictures, as strings, for the choices in the format popups and for a whole
 * relation line. A format kind picks a function from a table, the value is turned into markup on a
 * canvas of 44 by 24, and one wrapper adds the shared stroke settings. Single options and the
 * combined line use the same tables of styles and widths and the same arrowheads.
 */
import type { FormatKind, FormatOption } from './formatOptions';

const path = (data: string, attributes = '') => `<path d="${data}"${attributes}/>`;
const ruler = 'M5 12H39';

/**
 * Keys are unknown so that an option value of another type can be looked up without a cast; what
 * isn't found is drawn as the dot.
 */
const shapes = new Map<unknown, string>(
  Object.entries({
    circle: '<circle cx="22" cy="12" r="9"/>',
    rect: '<rect x="11" y="4" width="22" height="16" rx="1.5"/>',
    rhomb: path('M22 2L34 12 22 22 10 12z'),
    hexagon: path('M15.5 3H28.5L34.5 12 28.5 21H15.5L9.5 12z'),
    triangle: path('M22 3L33 21H11z'),
    para: path('M16 4H35L28 20H9z'),
    trapez: path('M16 4H28L34 20H10z'),
  }),
);
const dot = '<circle cx="22" cy="12" r="4" fill="currentColor"/>';

const lineStyles: Record<number, string> = {
  // Round ends turn the short dashes into dots.
  1: ' stroke-width="2.2" stroke-dasharray="0.1 4.5"',
  2: ' stroke-dasharray="3 4" opacity="0.35"',
};
const lineWidths: Record<number, number> = { 0.25: 1, 0.5: 1.6, 1: 2.6, 2: 4.2, 4: 7 };

/**
 * Bit 1 draws the left head, bit 2 the right one: 3 gives both, 0 an empty string.
 */
const arrowheads = (ends: number): string =>
  (ends & 1 ? path('M12 7L6 12 12 17') : '') + (ends & 2 ? path('M32 7L38 12 32 17') : '');

const previews: Record<FormatKind, (value: FormatOption['value']) => string> = {
  fontsize: () => '',
  shape: (value) => shapes.get(value) ?? dot,
  // A style without an entry gives undefined, so the default of path applies and the line is
  // solid.
  linestyle: (value) => path(ruler, lineStyles[Number(value)]),
  linewidth: (value) =>
    path(ruler, ` stroke-linecap="butt" stroke-width="${lineWidths[Number(value)] ?? 2}"`),
  arrows: (value) => path('M6 12H38') + arrowheads(Number(value)),
};

const toSvg = (content: string): string =>
  `<svg width="44" height="24" viewBox="0 0 44 24" fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" focusable="false">${content}</svg>`;

/** A small picture of what an option looks like. */
export const getFormatPreviewSvg = (kind: FormatKind, value: FormatOption['value']): string =>
  toSvg(previews[kind](value));

/** A relation with its line style, width and arrowheads. */
export function getLinePreviewSvg({ ls, lw, la }: { ls: number; lw: number; la: number }): string {
  // The width counts only where the style has no entry: ls 1 with lw 4 keeps its own 2.2, while ls
  // 0 with lw 4 gets 7.
  const width = lineWidths[lw] ?? 2.6;
  const style = lineStyles[ls] ?? ` stroke-width="${width}"`;
  return toSvg(path('M7 12H37', style) + arrowheads(la));
}
