import type { Workspace } from '../../workspace';
import type { Area } from '../drawing/frame';
import { shapeExtent } from '../drawing/labelGap';
import type { DiagramItem } from '../model/diagramItem';

/** Room between an item's shape and a bar below it. */
const gap = 8;

interface Neighbour extends Area {
  weight: number;
}

/**
 * What the bar of an item, or without one that of a relation, should leave in sight: cards and shapes of the others,
 * the parent before all.
 */
export function neighboursOf(grix: Workspace, own?: DiagramItem): Neighbour[] {
  const neighbours: Neighbour[] = [];
  for (const item of grix.diagram.view.drawn?.items ?? []) {
    if (item === own || item.disappearing) continue;
    const weight = item.id === own?.layoutParentId ? 3 : 1;
    for (const area of [cardOf(grix, item), shapeOf(item)]) if (area) neighbours.push({ ...area, weight });
  }
  return neighbours;
}

/** Below this height a bar leaves the item's shape free. */
export const bottomOf = (item: DiagramItem): number => shapeOf(item).bottom + gap;

function shapeOf(item: DiagramItem): Area {
  const { x, y, radius } = item.after;
  const reach = shapeExtent(item, item.getFontScale() * radius);
  return { left: x - reach.x, right: x + reach.x, top: y - reach.y, bottom: y + reach.y };
}

function cardOf({ diagram }: Workspace, { id }: DiagramItem): Area | undefined {
  const card = diagram.drawing.labels.get(id);
  if (!card) return undefined;
  const { left, top, width, height } = card;
  return { left, top, right: left + width, bottom: top + height };
}
