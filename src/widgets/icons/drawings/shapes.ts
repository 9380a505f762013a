/*
 * Builds pictures of outlines, strokes, patterns and highlighted cube sides as SVG strings when
 * the module loads. Repeated geometry is computed by small helpers, while single figures are
 * written out as paths. Two names may share one drawing and differ only in what is added or how
 * faint it is, as the cube and shadow variants do.
 */
import { box, disc, faint, line, ring, solid } from '../strokes';
import { aroundCentre, closed, cube } from './parts';

/**
 * Butt ends keep each width between x 3 and 21; round ones would add half the width on both sides,
 * 3 units at width 6.
 */
const ruled = (width: number) => `<path d="M3 12h18" stroke-width="${width}" stroke-linecap="butt"/>`;

/**
 * `radius` reaches from the centre to a corner, and the first corner points straight up, so the
 * flat sides face left and right. In `honeycomb` the upper two cells, with radius 4.7, end at
 * about x 11.9 and begin at 12.1, which leaves a narrow gap.
 */
const hexagon = (x: number, y: number, radius: number) => closed(aroundCentre(6, radius, -0.25, x, y));

/**
 * Calls `draw` row by row and joins the results without a separator, so each must be complete
 * markup. Five columns and four rows give the 20 discs of `dotpattern`.
 */
const each = (columns: number[], rows: number[], draw: (x: number, y: number) => string) =>
  rows.flatMap((y) => columns.map((x) => draw(x, y))).join('');

/**
 * Expects the closed outline of one side, using the corners of `cube`; if the cube in the parts
 * changes, these paths must follow.
 */
const face = (path: string) => faint(solid(path), 0.5);

/**
 * A band 3 units wide along the right and the bottom, 2 units away from the box that ends at 16.5.
 */
const castShadow = solid('M18.5 8v8.5a2 2 0 0 1-2 2H8v3h10.5a3 3 0 0 0 3-3V8z');
/**
 * Neighbouring points are about 5.2 apart, so arcs of radius 2.9 span them, and the large-arc flag
 * makes them bulge outwards. `flower` starts at the last point, giving `M14.6 7.5A2.9 2.9 0 1 1
 * 17.2 12` first, and the sixth arc closes the ring.
 */
const petalEnds = aroundCentre(6, 5.2);

/** Outlines, lines, fillings and backgrounds: what formats offer. */
export const shapes = {
  shapecircle: ring(12, 12, 8.5),
  shaperect: box(3, 6, 18, 12, 1.5),
  shaperhomb: line('M12 3.5l9 8.5-9 8.5L3 12z'),
  shapehexagon: line('M7.5 4.5h9L21 12l-4.5 7.5h-9L3 12z'),
  shapetriangle: line('M12 4l9 15.5H3z'),
  shapepara: line('M7.5 6H21.5l-5 12H2.5z'),
  shapetrapez: line('M7.5 6h9l5 12h-19z'),
  outline: box(3, 3, 18, 18, 4) + box(7.2, 7.2, 9.6, 9.6, 1.5),
  square: box(4, 4, 16, 16),
  ring: ring(12, 12, 8),
  dot: disc(12, 12, 3.5),
  circlefilled: disc(12, 12, 8.5),
  halfcircle: ring(12, 12, 8.5) + solid('M12 3.5a8.5 8.5 0 0 1 0 17z'),
  gradient:
    box(3, 5, 18, 14) +
    faint(solid('M8 5h4.5v14H8z'), 0.3) +
    faint(solid('M12.5 5H17v14h-4.5z'), 0.6) +
    solid('M17 5h4v14h-4z'),
  invertcolors:
    line('M12 3c3.7 4.2 6.5 7.4 6.5 11a6.5 6.5 0 0 1-13 0c0-3.6 2.8-6.8 6.5-11z') +
    solid('M12 3c3.7 4.2 6.5 7.4 6.5 11a6.5 6.5 0 0 1-6.5 6.5z'),
  shadow: box(3.5, 3.5, 13, 13) + castShadow,
  softshadow: box(3.5, 3.5, 13, 13) + faint(castShadow, 0.35),
  lightcard:
    box(3, 5, 18, 14, 2.5) +
    solid('M5.5 5H8v14H5.5A2.5 2.5 0 0 1 3 16.5v-9A2.5 2.5 0 0 1 5.5 5z') +
    line('M11.5 10h5.5M11.5 14h3.5'),
  linevthin: ruled(0.9),
  linethin: ruled(1.6),
  linemedium: ruled(2.2),
  linethick: ruled(3.4),
  linethick2: ruled(4.2),
  linevthick: ruled(6),
  arrowstart: line('M3 12h18M8.5 6.5L3 12l5.5 5.5'),
  arrowend: line('M3 12h18M15.5 6.5L21 12l-5.5 5.5'),
  arrowboth: line('M3 12h18M7.5 7.5L3 12l4.5 4.5M16.5 7.5L21 12l-4.5 4.5'),
  cube,
  cubetop: cube + face('M12 3l8 4.5-8 4.5-8-4.5z'),
  cubeleft: cube + face('M4 7.5l8 4.5v9l-8-4.5z'),
  cuberight: cube + face('M20 7.5L12 12v9l8-4.5z'),
  polyhedron: line('M12 3l8 4.5v9L12 21l-8-4.5v-9zM12 3L4 16.5h16z'),
  perspective: line('M8 5h8l5.5 14h-19zM12 5v14M5.8 10.5h12.4'),
  bars: line('M5 3.5v17M12 6.5v11M19 9.5v5'),
  circles: ring(8.5, 8.7, 5.5) + ring(15.5, 8.7, 5.5) + ring(12, 15, 5.5),
  grid: box(3, 3, 18, 18) + line('M9 3v18M15 3v18M3 9h18M3 15h18'),
  grid4: box(3, 3, 18, 18) + line('M7.5 3v18M12 3v18M16.5 3v18M3 7.5h18M3 12h18M3 16.5h18', 1.3),
  dotpattern: each([4, 8, 12, 16, 20], [5, 9.7, 14.3, 19], (x, y) => disc(x, y, 1)),
  crosspattern: each([4, 9.3, 14.7, 20], [5.5, 12, 18.5], (x, y) =>
    line(`M${x - 1.3} ${y}h2.6M${x} ${y - 1.3}v2.6`, 1.4),
  ),
  honeycomb: hexagon(7.8, 8.5, 4.7) + hexagon(16.2, 8.5, 4.7) + hexagon(12, 15.6, 4.7),
  flower:
    disc(12, 12, 1.8) + line(`M${petalEnds[5]}${petalEnds.map((end) => `A2.9 2.9 0 1 1 ${end}`).join('')}z`),
  nebula:
    disc(12, 12, 2.2) +
    line('M16 11.5c1.5 3.5-1 7-5 7-4.5 0-7.5-3.5-7.5-8M8 12.5c-1.5-3.5 1-7 5-7 4.5 0 7.5 3.5 7.5 8') +
    disc(5, 4.5, 1) +
    disc(19, 19.5, 1),
};
