import type { Point } from '../../core';
import type { Body } from './arrangement';
import { type LayoutInput, turnFor } from './layoutData';
import { type LayoutFrame, layoutFrame } from './layoutFrame';
import { type Link, linkBranches } from './links';
import { giveWay } from './offsets';
import { pushApart } from './pushApart';
import { drawnBow } from './sight';
import { letForcesAct } from './simulation';
import { spreadInWedges } from './wedges';

/** Space between two labels. */
const gap = 10;

export interface MindMap {
  /** Points of the items, and the boxes of their labels. */
  places: Point[];
  labels: Body[];
  turn: number;
}

/**
 * A mind map around its root: a fan in which no two branches cross unfolds until all labels have room. Nothing but
 * the data decides, so that it looks the same each time, and a new leaf moves the others only a little.
 */
export function layOutMindMap(input: LayoutInput): MindMap {
  const { items } = input;
  const frame = layoutFrame(input.settings);
  const links = linkBranches(input, frame);
  const fan = (turn: number) => spreadInWedges(items, turn, (index) => links[index - 1].length);
  const turn = turnFor(input, fan);
  const drawn = unfold(input, frame, fan(turn), links);
  const labels = giveWay(items, frame, drawn, gap);
  const places = labels.map(({ x, y }, index) => {
    const middle = frame.middle(items[index]);
    return { x: x - middle.x, y: y - middle.y };
  });
  return { places, labels, turn };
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
