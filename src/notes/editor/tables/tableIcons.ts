/**
 * Draws the pictures of the table tools as SVG strings in a 20 by 20 view box. Small functions
 * turn boxes into bars, outlines and grids, which are joined by name when the module loads;
 * `tableToolIcon` wraps the result in the svg element. SVG paints later shapes over earlier ones,
 * so a bar that lies on a grid has to follow it.
 */
type Box = [x: number, y: number, width: number, height: number];

/**
 * Without its own `stroke` the bar would inherit the white one of the svg element.
 */
const bar = (color: string, [x, y, width, height]: Box): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${color}" stroke="none"/>`;
const outline = ([x, y, width, height]: Box): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}"/>`;
const grid = (box: Box): string => {
  const [x, y, width, height] = box;
  // The box [3, 8, 14, 10] is halved by lines at y = 13 and x = 10.
  return `${outline(box)}<path d="M${x} ${y + height / 2}h${width}M${x + width / 2} ${y}v${height}"/>`;
};
const [added, removed, marked] = ['#4ade80', '#f87171', '#93c5fd'] as const;

const drawings: Record<string, string> = {
  rowAbove: bar(added, [3, 2, 14, 4]) + grid([3, 8, 14, 10]),
  rowBelow: grid([3, 2, 14, 10]) + bar(added, [3, 14, 14, 4]),
  colLeft: bar(added, [2, 3, 4, 14]) + grid([8, 3, 10, 14]),
  colRight: grid([2, 3, 10, 14]) + bar(added, [14, 3, 4, 14]),
  deleteRow: grid([3, 4, 14, 12]) + bar(removed, [3, 8.5, 14, 3]),
  deleteCol: grid([4, 4, 12, 12]) + bar(removed, [8.5, 4, 3, 12]),
  header: grid([3, 4, 14, 12]) + bar(marked, [3, 4, 14, 6]),
  merge: `${outline([3, 4, 14, 12])}<path d="M3 10h14M10 10v6"/>${bar(marked, [4, 5, 12, 4])}`,
  split: `${outline([3, 4, 14, 12])}<path d="M3 10h14"/><path d="M10 4v12" stroke-dasharray="2 1.5"/>`,
  deleteTable: `${grid([3, 4, 14, 12])}<path d="M5 6l10 8M15 6l-10 8" stroke="${removed}" stroke-width="2"/>`,
};

/** Picture of a table tool for dark bars; an unknown name gives an empty one. */
export const tableToolIcon = (name: string): string =>
  '<svg width="20" height="20" viewBox="0 0 20 20" fill="none" stroke="#ffffff" stroke-width="1.3" ' +
  `style="vertical-align:middle" focusable="false">${drawings[name] ?? ''}</svg>`;
