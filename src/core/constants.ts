/** Time of ordinary loads and moves, of loads after quick switches, and of scrolling in the table view. */
export const defaultAnimationTime = 666;
export const shortAnimationTime = 200;
export const tableScrollTime = 400;

/** Bits of the mask `ar` of items and relations; a missing mask means all rights. */
export const itemRights = {
  newItem: 1,
  newRelation: 2,
  delete: 16,
  edit: 32 | 64,
  format: 128,
  all: 268435455,
} as const;

/** How much larger an outline is than the item's radius suggests, by shape. */
export const shapeFactors: ReadonlyMap<string, number> = new Map(
  Object.entries({
    default: 1,
    circle: 2,
    rect: 2,
    rhomb: 2.5,
    hexagon: 2.25,
    triangle: 2.25,
    para: 2,
    trapez: 2,
  }),
);

/** What texts that fill a page are read in. */
export const readingFont =
  '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif';

export const fontNames: readonly string[] = [
  'Andale Mono',
  'Arial',
  'Arial Black',
  'Book Antiqua',
  'Bookman',
  'Comic Sans MS',
  'Courier New',
  'Garamond',
  'Georgia',
  'Helvetica',
  'Impact',
  'Lucida Sans Unicode',
  'Palatino',
  'Symbol',
  'Tahoma',
  'Times New Roman',
  'Trebuchet MS',
  'Verdana',
  'Webdings',
  'Wingdings',
];

const { width, height } = globalThis.screen ?? { width: 1000, height: 700 };
/** Decided once, when the page loads: a phone may be held sideways then. */
export const isSmallScreen: boolean = width < 700 || height < 500;

/** Panels and pages slow down toward their end; for `element.animate`. */
export const smoothEasing = 'cubic-bezier(0.3333, 1, 0.6667, 1)';
