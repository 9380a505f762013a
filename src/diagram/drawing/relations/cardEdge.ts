import { type Point, pointDistance } from '../../../core';
import type { Area, Frame } from '../frame';
import type { End } from './relationEnds';

export const pointBetween = (a: Point, b: Point, share: number): Point => ({
  x: a.x + share * (b.x - a.x),
  y: a.y + share * (b.y - a.y),
});

/** The card of an end's item with some room around it, where lines are drawn: before the view's tilt. */
export function cardAround({ cardOf, scaleY }: Frame, { item, group }: End, room = 0): Area | undefined {
  const card = group ? undefined : cardOf(item);
  return (
    card && {
      left: card.left - room,
      right: card.right + room,
      top: card.top / scaleY - room,
      bottom: card.bottom / scaleY + room,
    }
  );
}

/** The shares of its way at which a segment enters and leaves an area; undefined when it passes by. */
export function crossArea(area: Area, from: Point, to: Point): [number, number] | undefined {
  let [enter, leave] = [0, 1];
  for (const [start, length, low, high] of [
    [from.x, to.x - from.x, area.left, area.right],
    [from.y, to.y - from.y, area.top, area.bottom],
  ]) {
    if (length === 0) {
      if (start < low || start > high) return undefined;
      continue;
    }
    const [a, b] = [(low - start) / length, (high - start) / length];
    enter = Math.max(enter, Math.min(a, b));
    leave = Math.min(leave, Math.max(a, b));
  }
  return enter < leave ? [enter, leave] : undefined;
}

/** How near a card has to be to an arrowhead to be in its way, in lengths of the head. */
const nearness = 1.4;

/** Tells at little cost that a card can't cover an arrowhead. */
export const isFarFromCard = ({ x, y }: Point, card: Area, headLength: number): boolean =>
  Math.hypot(Math.max(card.left - x, 0, x - card.right), Math.max(card.top - y, 0, y - card.bottom)) >
  nearness * headLength;

/**
 * Where a line has to end so that the card does not cover its arrowhead: in front of the card. The line begins at
 * its tip. Undefined when the head can be seen there, or when there is no room for it in front of the card.
 */
export function tipBeforeCard(line: Point[], card: Area, headLength: number): Point | undefined {
  let way = 0;
  let covered = false;
  for (let i = 1; i < line.length; i++) {
    const [near, far] = [line[i - 1], line[i]];
    const length = pointDistance(near, far);
    const [enter, leave] = crossArea(card, near, far) ?? [1, 1];
    // The card's pointer needs some room, too.
    if (!covered && way + enter * length > nearness * headLength) return undefined;
    covered ||= enter < leave;
    if (covered && leave < 1) {
      const tip = pointBetween(near, far, leave);
      return pointDistance(tip, line[line.length - 1]) > 1.5 * headLength ? tip : undefined;
    }
    way += length;
  }
  return undefined;
}
