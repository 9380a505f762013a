import type { Point } from '../../../core';
import { type Link, linkBranches } from '../forces/links';
import { pushApart } from '../forces/pushApart';
import { letForcesAct } from '../forces/simulation';
import { type LayoutInput, turnFor } from '../layoutData';
import { type LayoutFrame, layoutFrame } from '../layoutFrame';
import { orderByRelations } from './siblingOrder';
import { drawnBow } from './sight';
import { spreadInWedges } from './wedges';

/** Space between two labels. */
const gap = 10;

/**
 * With more items relations among branches would cover the map: branches that have some come near each other, and
 * siblings leave their order for that.
 */
const mostInOrder = 600;
/** How strongly such a relation pulls, beside those of the tree. */
const tie = 0.1;

/**
 * A mind map around its root: a fan in which no two branches cross unfolds until all labels have room. Nothing but
 * the data decides, so that it looks the same each time, and a new leaf moves the others only a little.
 */
export function drawMindMap(input: LayoutInput): { places: Point[]; turn: number } {
  const { items, relations, settings } = input;
  const frame = layoutFrame(settings);
  const links = linkBranches(input, frame);
  const isLarge = items.length > mostInOrder;
  const across = isLarge
    ? relations.filter(({ from, to }) => items[from].parent !== to && items[to].parent !== from)
    : [];
  const order = isLarge ? orderByRelations(items, across) : undefined;
  const fan = (turn: number) => spreadInWedges(items, turn, (index) => links[index - 1].length, order);
  const turn = turnFor(input, fan);
  const ties = across.map(({ from, to }) => ({ from, to, length: 300 * settings.stretch, strength: tie }));
  return { places: unfold(input, frame, fan(turn), [...links, ...ties]), turn };
}

/** Lets forces act on the items' points. */
function unfold(input: LayoutInput, frame: LayoutFrame, start: Point[], links: Link[]): Point[] {
  const { items, relations, settings } = input;
  const middles = items.map(frame.middle);
  const bodies = items.map((item, index) => ({
    x: start[index].x + middles[index].x,
    y: start[index].y + middles[index].y,
    width: frame.along(item) + gap,
    height: frame.across(item) + gap,
  }));
  const upward = new Set(
    relations.filter(({ from, to }) => items[from].parent === to).map(({ from }) => from),
  );
  const lines = items.slice(1).map(({ parent }, i) => ({
    from: parent,
    to: i + 1,
    bow: drawnBow(settings, upward.has(i + 1)),
  }));
  const points = middles.map(({ x, y }) => ({ x: -x, y: -y }));
  letForcesAct(bodies, links, { points, lines, settings });
  pushApart(bodies);
  return bodies.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
}
