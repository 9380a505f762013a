import { shapeFactors } from '../../core';
import type { DiagramItem } from '../model/diagramItem';

/** Shapes are drawn flat: as if they lay on the page. */
export const flat = { x: 1.2, y: 0.8 } as const;
/** Size of a shape with a picture, in item radii, whatever its form. */
export const pictureFactor = 4.5;

const gap = 16;
const pictureGap = 6;

/** How far an item's shape reaches up from its point. `radius` includes the item's font scale. */
export function shapeReach(item: DiagramItem, radius: number): number {
  const ring = item.id === item.diagram.rootId && item.diagram.view.markRoot > 0 ? 1.05 : 0.15;
  const size = item.hasShapeImage()
    ? pictureFactor + ring
    : (shapeFactors[item.getShape()] ?? 1) + ring - 0.15;
  return flat.y * size * radius;
}

/** Distance of an item's label from its point: a picture in the shape is not covered. */
export function labelGap(item: DiagramItem, radius: number, zoom: number): number {
  return item.hasShapeImage() ? pictureGap * zoom + shapeReach(item, radius) : gap * zoom + radius;
}
