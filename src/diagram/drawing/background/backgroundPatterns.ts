/*
 * Paints the generated background behind a diagram. paintPattern looks the name up in a map, sets
 * a transform for zoom and offset, and hands the pattern a PatternPainter, so patterns work in
 * units that zoom with the diagram and start at 0, 0. Small repeating motifs are painted once as a
 * tile, the others directly over the whole area. The triangulation is state of the module: the
 * promise from loadPattern has to resolve before triangles are painted, or only their white ground
 * appears.
 */
import type { Delaunay } from 'd3-delaunay';
import {
  colorSchemes,
  contrastVariant,
  hexToRgb,
  hsvToRgb,
  type Point,
  pickColorScheme,
  type Rgb,
  rgbToHsv,
  toCssRgba,
} from '../../../core';
import { luminance, mixColors } from '../../model/cardColors';
import { PatternPainter } from './patternPainter';

let triangulation: typeof Delaunay | undefined;

/** Brings what a pattern still lacks to be painted; undefined when that is nothing. */
export function loadPattern(style: string): Promise<void> | undefined {
  // Only triangles need the library, and only once. Undefined instead of a resolved promise lets a
  // caller tell that there is nothing to wait for.
  if (style !== 'triangles' || triangulation) return undefined;
  return import('d3-delaunay').then(({ Delaunay }) => {
    triangulation = Delaunay;
  });
}

type Pattern = (painter: PatternPainter, base: Rgb) => void;

const white: Rgb = [255, 255, 255];
const grey = (value: number): Rgb => [value, value, value];
/**
 * Lines that show on the base colour: light ones on dark, dark ones on light. They stay faint, for the diagram is
 * read on top of them.
 */
const lineColor = (base: Rgb, onLight: number, onDark: number, strength = 0.5): Rgb =>
  mixColors(base, contrastVariant(base, grey(onDark), grey(onLight)), strength);

/** Eight colours that go with the base colour. */
function eightColors(base: Rgb): Rgb[] {
  const [name, start, distance] = pickColorScheme(base, 8);
  // A scheme that is near enough is used as it is, turned so that its entry at start comes first:
  // with start 3, n = 0 takes entry 3 and n = 5 takes entry 0.
  if (distance < 2) {
    const scheme = colorSchemes.get(name)![8];
    return scheme.map((_, n) => hexToRgb(scheme[(start + n) % 8]) ?? white);
  }
  const [hue, saturation, value] = rgbToHsv(...base);
  // Turning the hue of a grey would change nothing.
  const strong = Math.max(saturation, 16);
  // Eight steps of 45 degrees go once round the colour circle: a hue of 300 is followed by 345, 30
  // and 75.
  return Array.from({ length: 8 }, (_, n) => hsvToRgb((hue + 45 * n) % 360, strong, value));
}

/** Lines that run from the upper edge toward the viewer. */
function perspective(painter: PatternPainter, base: Rgb): void {
  const { width, height } = painter;
  painter.fill(base);
  const centre = width / 2;
  const lean = 0.425 * height;
  const lines: number[][] = [[centre, 0, centre + lean, height]];
  /** The line cut off at the sides; undefined when none of it is visible. */
  const visible = (top: number, bottom: number): number[] | undefined => {
    // Both ends lie beyond the same side. Past this check a line with an end outside is never
    // vertical, so yAt does not divide by zero.
    if (Math.max(top, bottom) <= 0 || Math.min(top, bottom) >= width) return undefined;
    // For a width of 800 and a height of 400, the fourth line to the left runs from x = 260 to x =
    // -130 and is cut at y = 266.7.
    const yAt = (x: number) => (height * (x - top)) / (bottom - top);
    const cut = (x: number, y: number) => (x < 0 ? [0, yAt(0)] : x > width ? [width, yAt(width)] : [x, y]);
    return [...cut(top, 0), ...cut(bottom, height)];
  };
  // Both ends move outward with i, so a line once out of sight stays out, and the first empty pair
  // ends the loop. At a width of 800 and a height of 400 that is i = 12.
  for (let i = 1; ; i++) {
    const pair = [
      visible(centre - 35 * i, centre - 175 * i + lean),
      visible(centre + 35 * i, centre + 175 * i + lean),
    ].filter((line) => line !== undefined);
    if (!pair.length) break;
    lines.push(...pair);
  }
  painter.lines(lineColor(base, 88, 168, 0.12), 1, lines, [2, 2]);
}

function checkeredPaper(painter: PatternPainter, base: Rgb): void {
  // The tile is 40 units of its own wide but covers 20 of the pattern, so a line of width 1 shows
  // half a unit wide.
  const tile = painter.tile(20, 40, (square) => {
    square.fill(base);
    // Right and lower edges are enough: the neighbouring tiles bring the other two.
    const edges = [
      [39, 0, 39, 40],
      [0, 39, 40, 39],
    ];
    square.lines(lineColor(base, 64, 192), 1, edges, [1, 1]);
  });
  // Without a tile nothing is painted, not even the base colour.
  if (tile) painter.fill(tile);
}

function edgeCircles(painter: PatternPainter, base: Rgb): void {
  const { width, height } = painter;
  const colors = eightColors(base);
  painter.fill(luminance(base) < 0.25 ? base : white);
  // The circles share their centres and their opacity adds up inward: seven layers of 0.25 cover a
  // corner to about 0.87.
  for (let s = 10; s <= 100; s += 10) {
    const radius = 0.01 * s * Math.min(width, height);
    painter.circle(width / 2, -0.1 * height, radius, colors[4], 0.1);
    painter.circle(width / 2, 1.1 * height, radius, colors[0], 0.1);
    if (s <= 70) {
      painter.circle(0, 0, radius, colors[2], 0.25);
      painter.circle(width, height, radius, colors[6], 0.25);
    }
    if (s <= 60) {
      painter.circle(width, 0, radius, colors[3], 0.25);
      painter.circle(0, height, radius, colors[7], 0.25);
    }
  }
}

function triangles(painter: PatternPainter, base: Rgb): void {
  const { width, height, context } = painter;
  // The same seed before every painting keeps the triangles from changing when the background is
  // drawn again. The order of the random calls below is part of the picture too.
  painter.seed(142321);
  const colors = eightColors(base);
  // One column lies outside on either side, so that the triangles reach past the edges: a width of
  // 800 gives 8 columns, 160 apart, from -160 to 960 before they are shifted by up to 32.
  const columns = 4 + Math.trunc(width / 200);
  const rows = 4 + Math.trunc(height / 200);
  const points: [number, number][] = [];
  for (let column = 0; column < columns; column++) {
    for (let row = 0; row < rows; row++) {
      const x = column - 1 + 0.4 * (painter.seededRandom() - 0.5);
      const y = row - 1 + 0.4 * (painter.seededRandom() - 0.5);
      points.push([(x * width) / (columns - 3), (y * height) / (rows - 3)]);
    }
  }
  /** The corners' colours mixed at a point. */
  const colorAt = (x: number, y: number): Rgb => {
    const [u, v] = [x / width, y / height];
    return [0, 1, 2].map((part) => {
      const top = (1 - u) * colors[0][part] + u * colors[2][part];
      const bottom = (1 - u) * colors[6][part] + u * colors[4][part];
      // The middle of a triangle may lie outside the area, where the mixture can leave the range
      // of a colour.
      return Math.max(0, Math.min(255, Math.trunc((1 - v) * top + v * bottom)));
    }) as Rgb;
  };
  painter.fill(white);
  context.lineJoin = 'round';
  const corners = triangulation?.from(points).triangles ?? [];
  for (let i = corners.length - 3; i >= 0; i -= 3) {
    const triangle = [0, 1, 2].map((k) => points[corners[i + k]]);
    const middle = [0, 1].map((axis) => triangle.reduce((sum, point) => sum + point[axis], 0) / 3);
    const [hue, saturation, value] = rgbToHsv(...colorAt(middle[0], middle[1]));
    const color = toCssRgba(hsvToRgb(hue, saturation, value + 15 * (painter.seededRandom() - 0.5)), 1);
    context.beginPath();
    for (const [x, y] of triangle) context.lineTo(x, y);
    context.closePath();
    // The outline in the same colour closes the fine seams that smoothed edges leave between
    // neighbours.
    context.fillStyle = context.strokeStyle = color;
    context.fill();
    context.stroke();
  }
}

function polkaDots(painter: PatternPainter, base: Rgb): void {
  const tile = painter.tile(30, 30, (square) => {
    square.fill(base);
    square.circle(15, 15, 1.5, lineColor(base, 100, 180, 1), 0.6);
  });
  if (tile) painter.fill(tile);
}

function honeycomb(painter: PatternPainter, base: Rgb): void {
  const { width, height } = painter;
  painter.fill(base);
  // Half the height of a hexagon whose sides are 30 long.
  const step = 15 * Math.sqrt(3);
  const lines: number[][] = [];
  for (let row = -1; row * step < height + step; row++) {
    const y = row * step;
    for (let x = -30; x < width + 30; x += 90) {
      // Odd rows are shifted by half a period; row -1 counts as odd, since its remainder is -1.
      // Each hexagon draws four sides, and the rows below add the other two.
      const left = x + (row % 2 ? 45 : 0);
      lines.push([left, y, left + 30, y]);
      lines.push([left + 30, y, left + 45, y + step], [left + 45, y + step, left + 30, y + 2 * step]);
      lines.push([left, y, left - 15, y + step]);
    }
  }
  painter.lines(lineColor(base, 70, 200), 0.6, lines);
}

function blueprint(painter: PatternPainter, base: Rgb): void {
  const edges = (size: number) => [
    [size, 0, size, size],
    [0, size, size, size],
  ];
  const main = painter.tile(100, 100, (square) => {
    // Five by five small cells fill the main tile; its stronger lines come afterwards, or the
    // cells would cover them.
    const small = square.tile(20, 20, (cell) => {
      cell.fill(base);
      cell.lines(lineColor(base, 50, 220), 0.3, edges(20));
    });
    if (small) square.fill(small);
    square.lines(lineColor(base, 80, 180), 0.8, edges(100));
  });
  if (main) painter.fill(main);
}

function crossStitch(painter: PatternPainter, base: Rgb): void {
  const { width, height } = painter;
  painter.fill(base);
  const lines: number[][] = [];
  for (let x = 40; x < width; x += 40) {
    for (let y = 40; y < height; y += 40) lines.push([x - 3, y, x + 3, y], [x, y - 3, x, y + 3]);
  }
  painter.lines(lineColor(base, 80, 180), 0.8, lines);
}

/** The order in which sunflowers set their seeds. */
function phyllotaxis(painter: PatternPainter, base: Rgb): void {
  const { width, height } = painter;
  painter.fill(base);
  const baseHue = rgbToHsv(...base)[0];
  const reach = Math.hypot(width, height) / 2;
  const light = contrastVariant(base, false, true);
  // The distance grows with the root of s, so this count ends just within half the diagonal: 800
  // by 600 gives a reach of 500 and 772 seeds.
  for (let s = 0; s < (reach / 18) ** 2; s++) {
    const angle = (s * 137.508 * Math.PI) / 180;
    const distance = 18 * Math.sqrt(s);
    const x = width / 2 + distance * Math.cos(angle);
    const y = height / 2 + distance * Math.sin(angle);
    // Dots have a radius below 7.5, so none that is skipped here would be visible.
    if (x < -10 || y < -10 || x > width + 10 || y > height + 10) continue;
    const share = distance / reach;
    const hue = (baseHue + 0.5 * s + 0.1 * distance) % 360;
    // On a light ground, hues from 40 to 80, the yellows, are darkened to stand out.
    const color = light ? hsvToRgb(hue, 85, hue >= 40 && hue <= 80 ? 45 : 85) : hsvToRgb(hue, 45, 100);
    painter.circle(x, y, 1.5 + 6 * share, color, (light ? 0.25 : 0.15) + 0.4 * (1 - share));
  }
}

/** Clouds lie twenty deep: together they must not drown the diagram. */
const cloudStrength = 0.22;

function nebula(painter: PatternPainter, base: Rgb): void {
  const { width, height } = painter;
  painter.fill(base);
  painter.seed(54321);
  // Each cloud takes seven numbers from one sequence: a call more or less would change all later
  // clouds and the stars.
  const next = () => painter.seededRandom();
  const baseHue = rgbToHsv(...base)[0];
  for (let cloud = 0; cloud < 1200; cloud++) {
    const [x, y] = [next() * width, next() * height];
    const color = hsvToRgb((baseHue + 180 * next()) % 360, 40 + 60 * next(), 150 + 80 * next());
    painter.circle(x, y, 20 + 80 * next(), color, cloudStrength * (0.05 + 0.15 * next()));
  }
  for (let star = 0; star < 500; star++) {
    painter.circle(next() * width, next() * height, 0.5 + 1.5 * next(), white, 0.4 + 0.5 * next());
  }
}

/** The generated backgrounds by their names. */
const backgroundPatterns = new Map(
  Object.entries<Pattern>({
    // Paints the plain base colour, whereas an unknown name leaves the canvas as it was.
    none: (painter, base) => painter.fill(base),
    perspective,
    'checkered-paper': checkeredPaper,
    'edge-circles': edgeCircles,
    triangles,
    'polka-dots': polkaDots,
    honeycomb,
    blueprint,
    'cross-stitch': crossStitch,
    'phyllotaxis-full': phyllotaxis,
    nebula,
  }),
);

interface PatternPlace {
  /** Size of the patterned area and its start on the canvas, in page pixels. */
  width: number;
  height: number;
  offset: Point;
  zoom: number;
  /** Canvas pixels per page pixel. */
  ratio: number;
}

/** Paints a pattern; an unknown name paints nothing. */
export function paintPattern(
  context: CanvasRenderingContext2D,
  style: string,
  base: Rgb,
  { width, height, offset, zoom, ratio }: PatternPlace,
): void {
  const pattern = backgroundPatterns.get(style);
  if (!pattern) return;
  // The painter and the patterns change line width, line join and fill, which must not reach later
  // drawing.
  context.save();
  const scale = zoom * ratio;
  // The offset is in page pixels and takes only the ratio. With zoom 2 and ratio 1.5, a width of
  // 900 becomes 450 units at scale 3, which are 1350 canvas pixels.
  context.setTransform(scale, 0, 0, scale, offset.x * ratio, offset.y * ratio);
  pattern(new PatternPainter(context, width / zoom, height / zoom, scale), base);
  context.restore();
}
