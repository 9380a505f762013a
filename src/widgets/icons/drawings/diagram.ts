/*
 * Puts together, once when the module loads, a string of SVG markup for each name, by joining what
 * the stroke helpers return for single rings, boxes and paths. Pieces are joined with plus, and
 * SVG paints them in that order, so a later piece lies over an earlier one. Path data that two
 * pieces share stays a bare string until `line` wraps it, while finished pieces are kept as
 * markup. The index spreads this object after signs, things and text and before layouts, shapes
 * and formats; for a name used twice, the later object wins.
 */
import { box, disc, faint, line, ring, shrunk, solid } from '../strokes';
import { aroundCentre, board, plusBadge } from './parts';

/**
 * Takes points as "x y" strings, the form that `aroundCentre` returns, so its result can be passed
 * in directly: '5 19' with radius 2.3 becomes `disc(5, 19, 2.3)`. The cast tells TypeScript that
 * each string holds exactly two numbers; nothing checks it, and a third number would land in the
 * place of the radius.
 */
const dots = (points: string[], radius: number) =>
  points.map((point) => disc(...(point.split(' ').map(Number) as [number, number]), radius)).join('');

/**
 * The card covers x 14.5 to 21 and y 4 to 20, with its discs near the middle at x 17.8. The lines
 * of `tablerel` and `tablerel2` end exactly on its left edge, for example 4 + 10.5 = 14.5, so
 * moving the card means changing those paths too.
 */
const groupCard = box(14.5, 4, 6.5, 16) + disc(17.8, 8) + disc(17.8, 12) + disc(17.8, 16);
/**
 * The arc runs clockwise the long way round from 4.7 9 to 4.6 14.8 and leaves a gap at the left,
 * where the arrowhead has its corner. Its centre is close to 12 12, which is why the discs put
 * inside it are placed around that point.
 */
const resetArrow = line('M4.3 4v5h5M4.7 9a7.9 7.9 0 1 1-.1 5.8');
/**
 * Bare path data, because `treedown` appends the middle branch before `line` wraps the whole. The
 * text added must start with a capital M: the pen rests at 19 16.5, and a small m would count from
 * there. The branches end at y 16.5, just above discs whose top is at 19 - 2.3 = 16.7.
 */
const splitAbove = 'M12 9.5V7.5M5 16.5V14a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v2.5';

/** Items, relations and the ways in which a diagram lays them out. An item is a small ring or a card. */
export const diagram = {
  newitem: line('M20.5 10V7a3 3 0 0 0-3-3h-11a3 3 0 0 0-3 3v5a3 3 0 0 0 3 3H11M17.5 13.5v7M14 17h7'),
  newrelation: ring(5.5, 18.5, 2.7) + ring(18.5, 5.5, 2.7) + line('M7.5 16.5l9-9M6.5 3.5v6M3.5 6.5h6'),
  newfromtext:
    line('M3.5 4.5h13M3.5 9h6') + box(8.5, 13, 12, 7.5, 2.5) + line('M3.5 13.5v1.3a2 2 0 0 0 2 2h3'),
  textnewitem: line('M3.5 4.5h15M3.5 9.5h15M3.5 14.5h7') + line('M17.5 14v7M14 17.5h7'),
  tree:
    ring(6, 5.2, 2.4) +
    ring(17.5, 11.7, 2.4) +
    ring(17.5, 18.8, 2.4) +
    line('M6 7.6v9.2a2 2 0 0 0 2 2h7M6 11.7h9'),
  treedown: ring(12, 5.2, 2.7) + dots(['5 19', '12 19', '19 19'], 2.3) + line(`${splitAbove}M12 8v9`),
  treeboth:
    ring(12, 12, 2.6) +
    dots(['5 5', '19 5', '5 19', '19 19'], 2) +
    line('M5 5h14M5 19h14M12 5v4.4M12 14.6V19'),
  treedir:
    ring(12, 11, 2.7) +
    dots(['5 4.5', '19 4.5'], 2) +
    line('M5 4.5l4.8 4.8M19 4.5l-4.8 4.8M12 13.7V21M9 18l3 3 3-3'),
  flowdown: box(6.5, 3, 11, 5.5) + line('M12 8.5v4.5M12 13l5 4-5 4-5-4z'),
  flowright: box(3, 6.5, 5.5, 11) + line('M8.5 12H13M13 12l4-5 4 5-4 5z'),
  mindmapcurved:
    ring(5.3, 12, 2.8) + line('M8.1 12H20.5M8.1 12c6.9 0 4.4-6.5 12.4-6.5M8.1 12c6.9 0 4.4 6.5 12.4 6.5'),
  mindmapstraight: ring(5.3, 12, 2.8) + line('M8.1 12h12.4M7.8 10.7l12.7-5.2M7.8 13.3l12.7 5.2'),
  starnet:
    ring(12, 12, 2.8) +
    dots(aroundCentre(6, 8.7, 0.25), 1.8) +
    line(
      aroundCentre(6, 3, 0.25)
        .map((inner, n) => `M${inner}L${aroundCentre(6, 8, 0.25)[n]}`)
        .join(''),
    ),
  starnet8: disc(12, 12, 2.6) + dots(aroundCentre(8, 7), 1.5),
  network:
    ring(5.3, 5.3, 2.5) +
    ring(18.7, 5.3, 2.5) +
    ring(5.3, 18.7, 2.5) +
    ring(18.7, 18.7, 2.5) +
    line('M7.8 5.3h8.4M5.3 7.8v8.4M18.7 7.8v8.4M7.1 16.9l9.8-9.8'),
  curve: disc(5, 18.5, 2.2) + disc(19, 5.5, 2.2) + line('M5 18.5C5 7 19 17 19 5.5'),
  tablerel: disc(4, 12, 2.2) + groupCard + line('M4 12h10.5M14.5 7.5H11a2 2 0 0 0-2 2v5a2 2 0 0 0 2 2h3.5'),
  tablerel2: disc(4, 12, 2.2) + groupCard + line('M4 12h10.5'),
  group1: box(6.5, 3, 11, 18) + line('M10 7.5h4M10 12h4M10 16.5h4'),
  group2:
    box(3, 4, 7.5, 16) +
    box(13.5, 4, 7.5, 16) +
    line('M6 8.5h1.5M6 12h1.5M6 15.5h1.5M16.5 8.5H18M16.5 12H18M16.5 15.5H18'),
  group3:
    box(7, 3, 10, 6) +
    box(3, 15, 7.5, 6) +
    box(13.5, 15, 7.5, 6) +
    line('M12 9v3M6.8 15v-1a2 2 0 0 1 2-2h6.4a2 2 0 0 1 2 2v1'),
  level1: line('M4 6h16') + faint(line('M8 12h12M12 18h8'), 0.35),
  level2: line('M4 6h16M8 12h12') + faint(line('M12 18h8'), 0.35),
  levelall: line('M4 6h16M8 12h12M12 18h8'),
  plus3: line('M2.5 12h7M6 8.5v7M13.5 6.5h6.5l-3.8 4.2a3.6 3.6 0 1 1-3.2 5.1'),
  plus5: line('M2.5 12h7M6 8.5v7M19.5 6.5h-5l-.7 5.3a3.6 3.6 0 1 1-.5 4.5'),
  sameheight: line('M3 3.5h18M3 20.5h18') + box(5, 7.5, 5, 9, 1.5) + box(14, 7.5, 5, 9, 1.5),
  showshift: faint(ring(5.7, 18.3, 2.8)) + ring(18.3, 5.7, 2.8) + line('M9.7 14.3l4.4-4.4M10.6 9.9h3.5v3.5'),
  resetshift: resetArrow + disc(12, 12, 2.4),
  resetshifts: resetArrow + dots(aroundCentre(3, 2.8, -0.25, 12, 12.4), 1.5),
  gotoroot: ring(15.5, 8.5, 5.6) + disc(15.5, 8.5, 2) + line('M3 21l6.3-6.3M5.1 14.7h4.2v4.2'),
  kanban: box(3, 4, 4, 16, 1.3) + box(10, 4, 4, 8.5, 1.3) + box(17, 4, 4, 12, 1.3),
  opencolumns: box(3, 4, 6, 16) + line('M12.5 12h8.5M17.5 8.5L21 12l-3.5 3.5'),
  handover:
    box(3, 12, 7.5, 8.5) +
    faint(box(13.5, 12, 7.5, 8.5)) +
    line('M6.8 8c1.5-4.5 8.5-4.5 10.2-.3M17.6 3.8v4.2h-4.2'),
  whiteboard: board,
  whiteboardplus: shrunk(board) + plusBadge,
  datafields: box(3, 4, 18, 16) + line('M7 9h1.5M12 9h5M7 15h1.5M12 15h5'),
  datachips: solid('M6 4h8a3.5 3.5 0 0 1 0 7H6a3.5 3.5 0 0 1 0-7z') + box(9.5, 13.5, 11.5, 6, 3),
  tablerelations: box(3, 3, 10, 8) + box(11, 13, 10, 8) + line('M3 7h10M11 17h10M6.5 11v4a2 2 0 0 0 2 2H11'),
};
