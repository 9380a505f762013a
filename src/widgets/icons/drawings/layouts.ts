/*
 * Draws small pictures of arrangements as SVG strings, built at load from a root, dots and tinted
 * fields. Variants of one arrangement share a base such as `rows` or `twoColumns` and differ in
 * the lines laid over it, either one to several dots or a single broad arrow. The bases and the
 * line paths repeat the same coordinates by hand, so a dot that moves needs its line moved as
 * well.
 */
import { box, disc, faint, line, ring, solid } from '../strokes';
import { aroundCentre } from './parts';

/**
 * The default radius suits single items; `grid` passes 1.6 for the smaller dots within a field.
 */
const dots = (points: string[], radius = 1.9) =>
  points.map((point) => disc(...(point.split(' ').map(Number) as [number, number]), radius)).join('');

/** What belongs together lies on a tinted field, as in the diagram. */
const field = (x: number, y: number, width: number, height: number) => {
  // Straight lengths between the corners, as each corner takes 2 units at both ends. A width of 9
  // leaves 5, and 2 + 5 + 2 gives 9 again. Width and height must be at least 4, or the sides turn
  // negative and the outline crosses itself.
  const [w, h] = [width - 4, height - 4];
  // A quarter circle of radius 2, turning clockwise; the signs of `dx` and `dy` choose which
  // corner it rounds.
  const corner = (dx: number, dy: number) => `a2 2 0 0 1 ${dx} ${dy}`;
  // The outline starts after the top left corner and runs clockwise, matching the sweep of the
  // arcs. Fields come before their dots in each sum, so that the dots are painted over the tint.
  return faint(
    solid(
      `M${x + 2} ${y}h${w}${corner(2, 2)}v${h}${corner(-2, 2)}h${-w}${corner(-2, -2)}v${-h}${corner(2, -2)}z`,
    ),
    0.3,
  );
};
/**
 * Every column is combined with every row: two columns and three rows give six dots.
 */
const grid = (xs: number[], ys: number[]) =>
  dots(
    ys.flatMap((y) => xs.map((x) => `${x} ${y}`)),
    1.6,
  );

/**
 * Six ends, from 21 12 clockwise. The curved layout pairs them by index with six control points
 * turned back by 0.11, so the first line is `M12 12Q17.8 7.2 21 12` and all bend the same way.
 * Both counts must stay equal.
 */
const around = aroundCentre(6, 9);
const wheel = disc(12, 12, 2.7) + dots(around);
/** Root with a short text at each end of the lines that lead to both sides. */
const texts = disc(12, 12, 3.4) + line('M2.2 4.4h3M2.2 19.6h3M18.8 4.4h3M18.8 19.6h3', 2.8);
/**
 * Covers y 1.1 to 6.3, so lines that start at 12 4 begin inside it and show no gap.
 */
const top = disc(12, 3.7, 2.6);

/**
 * Dot rows at 7.3, 12 and 16.7 are also the line ends in `layoutGrouped`.
 */
const groupBeside = disc(3.8, 12, 2.6) + field(11, 4, 11.5, 16) + grid([14.4, 19.1], [7.3, 12, 16.7]);
/**
 * Centred on x 12, beneath `top`, so that `combinedDown` meets it in the middle: the arrow's tip
 * at y 10.6 reaches into the field, which starts at 9.3.
 */
const oneColumn = top + field(7.5, 9.3, 9, 13.2) + grid([12], [12, 16, 20]);
const twoColumns = top + field(4, 9.3, 16, 13.2) + grid([8, 16], [12, 16, 20]);
/**
 * Each row of dots runs along the middle of its field, as 9.3 + 5.5 / 2 is about 12.
 */
const rows = top + field(1.5, 9.3, 21, 5.5) + field(1.5, 17, 21, 5.5) + grid([5, 12, 19], [12, 19.7]);
/** One line for all that lead to a group. */
const combinedDown = line('M12 4v3.2', 2.4) + solid('M8.6 6.6h6.8L12 10.6z');

/** The layouts of the diagram. Each shows what the eye finds first: where the items stand and how the lines run. */
export const layouts = {
  layoutRadialStraight: wheel + line(around.map((point) => `M12 12L${point}`).join('')),
  layoutRadialCurved:
    wheel + line(around.map((point, n) => `M12 12Q${aroundCentre(6, 7.5, -0.11)[n]} ${point}`).join('')),
  layoutRadialTrajectory:
    disc(12, 13, 2.7) +
    dots(['3 13', '21 13', '6.7 21', '17.3 21']) +
    line('M12 13C11 0 3.5 0 3 12M12 13C13 0 20.5 0 21 12M12 13C10.5 8 7 8 6.7 20M12 13C13.5 8 17 8 17.3 20'),
  layoutMindMapStraight: texts + line('M5.2 4.4l13.6 15.2M5.2 19.6L18.8 4.4'),
  layoutMindMapCurved:
    texts +
    line(
      'M12 12C2.5 12 10.5 4.4 4.5 4.4M12 12C2.5 12 10.5 19.6 4.5 19.6M12 12c9.5 0 1.5-7.6 7.5-7.6M12 12c9.5 0 1.5 7.6 7.5 7.6',
    ),
  layoutMindMapTrajectory:
    disc(12, 10, 2.7) +
    line('M2.2 19.5h4M17.8 19.5h4', 2.8) +
    line('M12 10C11 -1 4.2 0 4.2 18M12 10C13 -1 19.8 0 19.8 18'),
  layoutConceptMapRadial:
    ring(12, 13.2, 2.3) +
    ring(12, 4, 2.3) +
    ring(4, 19, 2.3) +
    ring(20, 19, 2.3) +
    line('M12 6.3v4.6M9.9 14.3L6 17.8M14.1 14.3L18 17.8M6.3 19.4h11.4'),
  layoutConceptMapHierarchical:
    ring(12, 4, 2.3) +
    ring(4.3, 12, 2.3) +
    ring(19.7, 12, 2.3) +
    ring(12, 20, 2.3) +
    line('M10.3 5.6L6 10.3M13.7 5.6L18 10.3M6 13.7l4.3 4.7M18 13.7l-4.3 4.7M6.6 12h10.8'),
  layoutGrouped: groupBeside + line('M3.8 12L14.4 7.3M3.8 12h10.6M3.8 12l10.6 4.7'),
  layoutGroupedCombined: groupBeside + line('M3.8 12h4', 2.4) + solid('M8 8.6v6.8l4-3.4z'),
  layoutOneColumn:
    disc(5.5, 3.7, 2.6) +
    field(9.5, 9.3, 11, 13.2) +
    grid([15], [12, 16, 20]) +
    line('M5.5 4v14.5a1.5 1.5 0 0 0 1.5 1.5h8M5.5 12H15M5.5 16H15'),
  layoutOneColumnCombined: oneColumn + combinedDown,
  layoutTwoColumns: twoColumns + line('M12 4L8 12M12 4l4 8'),
  layoutTwoColumnsCombined: twoColumns + combinedDown,
  layoutHierarchical:
    top +
    dots(['5.5 12', '18.5 12', '2.9 20.3', '8.1 20.3', '15.9 20.3', '21.1 20.3']) +
    line('M12 4L5.5 12L2.9 20M5.5 12l2.6 8M12 4l6.5 8l-2.6 8M18.5 12l2.6 8'),
  layoutHierarchicalGrouped: rows + line('M12 4L5 12M12 4v8M12 4l7 8'),
  layoutHierarchicalCombined: rows + combinedDown,
  layoutFlowchartDown:
    box(8, 2, 8, 5.5, 1.2) +
    box(2, 16.5, 7, 5.5, 1.2) +
    box(15, 16.5, 7, 5.5, 1.2) +
    line('M12 7.5V12M5.5 16.5V12h13v4.5'),
  layoutFlowchartRight:
    box(2, 8, 5.5, 8, 1.2) +
    box(16.5, 2, 5.5, 7, 1.2) +
    box(16.5, 15, 5.5, 7, 1.2) +
    line('M7.5 12H12M16.5 5.5H12v13h4.5'),
};
