/**
 * Holds the fixed choices for five kinds of format and translates between option ids and stored
 * values. The tables are the single source: each lookup goes through the options built from them,
 * by id to get a value, or by value to get a place and from there an id. Text must match exactly,
 * while a number takes the nearest option, so values between the steps still show one.
 */
export type FormatKind = 'fontsize' | 'shape' | 'linestyle' | 'linewidth' | 'arrows';

/** One of the fixed choices of a format: its id, what is stored for it, the key of its name and its icon. */
export interface FormatOption {
  readonly id: string;
  readonly value: number | string;
  readonly label: string;
  readonly icon: number;
}

type Row = readonly [id: string, value: number | string, label: string, icon: number];

/**
 * The order of rows carries meaning: it gives the index of an option, and the earlier row wins
 * when two are equally near.
 */
const tables: Record<FormatKind, readonly Row[]> = {
  fontsize: [
    ['id-ultra-small-font-size', 0.7, 'font_ultra_small', 246],
    ['id-very-small-font-size', 0.8, 'font_very_small', 248],
    ['id-small-font-size', 0.9, 'font_small', 250],
    ['id-medium-font-size', 1, 'medium', 252],
    ['id-large-font-size', 1.2, 'font_large', 254],
    ['id-very-large-font-size', 1.6, 'font_very_large', 256],
    ['id-ultra-large-font-size', 2.4, 'font_ultra_large', 258],
  ],
  shape: [
    ['id-shape-small-circle', 'default', 'shape_small_circle', 386],
    ['id-shape-circle', 'circle', 'shape_circle', 174],
    ['id-shape-rect', 'rect', 'shape_rectangle', 176],
    ['id-shape-rhomb', 'rhomb', 'shape_rhombus', 178],
    ['id-shape-hexagon', 'hexagon', 'shape_hexagon', 180],
    ['id-shape-triangle', 'triangle', 'shape_triangle', 182],
    ['id-shape-para', 'para', 'shape_parallelogram', 184],
    ['id-shape-trapez', 'trapez', 'shape_trapezium', 186],
  ],
  linestyle: [
    ['id-solid-line', 0, 'solid_line', 100],
    ['id-dotted-line', 1, 'dotted_line', 98],
    ['id-invisible-line', 2, 'invisible_line', 350],
  ],
  linewidth: [
    ['id-very-thin-line', 0.25, 'very_thin_line_width', 234],
    ['id-thin-line', 0.5, 'thin_line_width', 236],
    ['id-medium-line', 1, 'medium', 126],
    ['id-thick-line', 2, 'thick_line_width', 238],
    ['id-very-thick-line', 4, 'very_thick_line_width', 240],
  ],
  arrows: [
    ['id-arrows-none', 0, 'none', 126],
    ['id-arrows-start', 1, 'arrows_start', 128],
    ['id-arrows-end', 2, 'end', 130],
    ['id-arrows-start-end', 3, 'arrows_start_end', 132],
  ],
};

export const getFormatOptions = (kind: FormatKind): FormatOption[] =>
  tables[kind].map(([id, value, label, icon]) => ({ id, value, label, icon }));

/**
 * The fallback serves unknown ids only. A stored 0, as for 'id-solid-line', is returned as it is,
 * which a test for truthiness would break.
 */
export const getFormatValue = <T extends number | string>(kind: FormatKind, id: string, fallback: T): T =>
  (getFormatOptions(kind).find((option) => option.id === id)?.value as T | undefined) ?? fallback;

/** The place of the option with that value, for a number of the nearest one; -1 when there is none. */
export function findFormatOptionIndex(kind: FormatKind, value: number | string): number {
  const values = getFormatOptions(kind).map((option) => option.value);
  if (typeof value === 'string') return values.indexOf(value);
  // A line width of 1.5 has the distances 1.25, 1, 0.5, 0.5 and 2.5, so index 2 is taken. For a
  // number among shapes every distance is NaN, which `indexOf` never finds, and the result is -1.
  const distances = values.map((other) => Math.abs(Number(other) - value));
  return distances.indexOf(Math.min(...distances));
}

/**
 * An index of -1 reads undefined from the array, which leads to the fallback.
 */
export const getFormatOptionID = (kind: FormatKind, value: number | string, fallback: string): string =>
  getFormatOptions(kind)[findFormatOptionIndex(kind, value)]?.id ?? fallback;
