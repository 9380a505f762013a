export type FormatKind = 'fontsize' | 'shape' | 'linestyle' | 'linewidth' | 'arrows';

/** One of the fixed choices of a format: its id, what is stored for it, and the key of its name. */
export interface FormatOption {
  readonly id: string;
  readonly value: number | string;
  readonly label: string;
}

const tables: Record<FormatKind, readonly (readonly [id: string, value: number | string, label: string])[]> =
  {
    fontsize: [
      ['id-ultra-small-font-size', 0.7, 'font_ultra_small'],
      ['id-very-small-font-size', 0.8, 'font_very_small'],
      ['id-small-font-size', 0.9, 'font_small'],
      ['id-medium-font-size', 1, 'medium'],
      ['id-large-font-size', 1.2, 'font_large'],
      ['id-very-large-font-size', 1.6, 'font_very_large'],
      ['id-ultra-large-font-size', 2.4, 'font_ultra_large'],
    ],
    shape: [
      ['id-shape-small-circle', 'default', 'shape_small_circle'],
      ['id-shape-circle', 'circle', 'shape_circle'],
      ['id-shape-rect', 'rect', 'shape_rectangle'],
      ['id-shape-rhomb', 'rhomb', 'shape_rhombus'],
      ['id-shape-hexagon', 'hexagon', 'shape_hexagon'],
      ['id-shape-triangle', 'triangle', 'shape_triangle'],
      ['id-shape-para', 'para', 'shape_parallelogram'],
      ['id-shape-trapez', 'trapez', 'shape_trapezium'],
    ],
    linestyle: [
      ['id-solid-line', 0, 'solid_line'],
      ['id-dotted-line', 1, 'dotted_line'],
      ['id-invisible-line', 2, 'invisible_line'],
    ],
    linewidth: [
      ['id-very-thin-line', 0.25, 'very_thin_line_width'],
      ['id-thin-line', 0.5, 'thin_line_width'],
      ['id-medium-line', 1, 'medium'],
      ['id-thick-line', 2, 'thick_line_width'],
      ['id-very-thick-line', 4, 'very_thick_line_width'],
    ],
    arrows: [
      ['id-arrows-none', 0, 'none'],
      ['id-arrows-start', 1, 'arrows_start'],
      ['id-arrows-end', 2, 'end'],
      ['id-arrows-start-end', 3, 'arrows_start_end'],
    ],
  };

export const getFormatOptions = (kind: FormatKind): FormatOption[] =>
  tables[kind].map(([id, value, label]) => ({ id, value, label }));

export const getFormatValue = <T extends number | string>(kind: FormatKind, id: string, fallback: T): T =>
  (getFormatOptions(kind).find((option) => option.id === id)?.value as T | undefined) ?? fallback;

/** The place of the option with that value, for a number of the nearest one; -1 when there is none. */
export function findFormatOptionIndex(kind: FormatKind, value: number | string): number {
  const values = getFormatOptions(kind).map((option) => option.value);
  if (typeof value === 'string') return values.indexOf(value);
  const distances = values.map((other) => Math.abs(Number(other) - value));
  return distances.indexOf(Math.min(...distances));
}

export const getFormatOptionID = (kind: FormatKind, value: number | string, fallback: string): string =>
  getFormatOptions(kind)[findFormatOptionIndex(kind, value)]?.id ?? fallback;
