import type { Point } from '../../core';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import type { DiagramRelation } from '../model/diagramRelation';
import type { Area, Frame } from './frame';
import { crossArea } from './relations/cardEdge';
import { bowOf } from './relations/relationLine';

/** The way of the window over the surface while the diagram moves from its old geometry to the new one. */
interface Course {
  start: Point;
  end: Point;
  width: number;
  height: number;
}

/**
 * What of a diagram can come into sight on a course. Items and window both go straight on, so that the window can be
 * taken to rest while the items pass it.
 */
export function inSightOf(
  diagram: Diagram,
  { start, end, width, height }: Course,
  cardOf: Frame['cardOf'],
): Pick<Frame, 'drawOrder' | 'relations'> {
  const wayOf = ({ before, after }: DiagramItem): [Point, Point] => [
    { x: before.x - start.x, y: before.y - start.y },
    { x: after.x - end.x, y: after.y - end.y },
  ];
  const around = (x: number, y: number): Area => ({
    left: -x,
    top: -y,
    right: width + x,
    bottom: height + y,
  });
  const { zoom } = diagram.view;
  const drawOrder = diagram.drawOrder.filter((index) => {
    const item = diagram.items[index];
    const card = cardOf(item);
    const shape = 8 * item.getFontScale() * Math.max(item.before.radius, item.after.radius);
    const [across, down] = card ? [card.right - card.left, card.bottom - card.top + 60 * zoom] : [0, 0];
    return crossArea(around(Math.max(shape, across), Math.max(shape, down)), ...wayOf(item));
  });
  const relations = diagram.relations.filter((relation) => canPass(relation, wayOf, around));
  return { drawOrder, relations };
}

/** Whether a line is not on the same side of the window all the time. */
function canPass(
  relation: DiagramRelation,
  wayOf: (item: DiagramItem) => [Point, Point],
  around: (x: number, y: number) => Area,
): boolean {
  const { diagram, fromItem, toItem, bendsBefore, bendsAfter } = relation;
  const [from, to] = [diagram.items[fromItem], diagram.items[toItem]];
  const isRouted = !!(bendsBefore?.length || bendsAfter?.length);
  const joinsGroups = [relation.groupsAt(0), relation].some((at) => at.fromGroup >= 0 || at.toGroup >= 0);
  if (!from || !to || isRouted || joinsGroups) return true;
  const [[a, b], [c, d]] = [wayOf(from), wayOf(to)];
  const length = Math.max(Math.hypot(c.x - a.x, c.y - a.y), Math.hypot(d.x - b.x, d.y - b.y));
  const reach = bowOf(relation, from, to, length) + 60 * Math.max(1, diagram.view.zoom);
  const { left, top, right, bottom } = around(reach, reach);
  return !(
    Math.max(a.x, b.x, c.x, d.x) < left ||
    Math.min(a.x, b.x, c.x, d.x) > right ||
    Math.max(a.y, b.y, c.y, d.y) < top ||
    Math.min(a.y, b.y, c.y, d.y) > bottom
  );
}
