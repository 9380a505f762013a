import type { Point } from '../../core';
import { rotatePoint } from '../layouts';
import type { LaidOutReply } from '../records';

/** Every point that a layout placed: items, bends and corners of frames. */
export function* pointsOf(reply: LaidOutReply): Generator<Point> {
  yield* reply.i;
  for (const relation of reply.r) if (relation.path) yield* relation.path;
  for (const group of reply.groups ?? []) yield* group.corners;
}

/** Turns a point of the drawing surface about another one, on ground that is tilted by the factor of its heights. */
export function turnOnGround({ x, y }: Point, centre: Point, degrees: number, scaleY: number): Point {
  const turned = rotatePoint({ x: x - centre.x, y: (y - centre.y) / scaleY }, degrees);
  return { x: centre.x + turned.x, y: centre.y + turned.y * scaleY };
}

/** A reply whose places can be changed. */
export function withOwnPlaces(reply: LaidOutReply): LaidOutReply {
  const copy = ({ x, y }: Point) => ({ x, y });
  return {
    ...reply,
    i: reply.i.map((item) => ({ ...item })),
    r: reply.r.map((relation) => ({ ...relation, ...(relation.path && { path: relation.path.map(copy) }) })),
    groups: reply.groups?.map((group) => ({
      ...group,
      corners: group.corners.map(copy) as typeof group.corners,
    })),
  };
}
