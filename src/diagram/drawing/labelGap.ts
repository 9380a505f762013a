import type { Point } from '../../core';
import type { DiagramItem } from '../model/diagramItem';
import { shapeFactors } from './shapes';

/** Plain shapes are drawn flat, as if they lay on the page; one with a picture stands upright. */
const flat = { x: 1.2, y: 0.8 };
const upright = { x: 1, y: 1 };
/** Size of a shape with a picture, in item radii, whatever its form. */
export const pictureFactor = 4.2;

const gap = 16;
const pictureGap = 6;

/** Width and height of an item's shape as factors of its size. */
export const shapeStretch = (item: DiagramItem): Point => (item.isPictured() ? upright : flat);

/**
 * Half the width and height of an item's shape with the ring of a marked root, before the view's tilt. `radius`
 * includes the item's font scale.
 */
export function shapeExtent(item: DiagramItem, radius: number): Point {
  if (item.diagram.view.hasOnlyCards()) return { x: 0, y: 0 };
  const { x, y } = shapeStretch(item);
  const ring = item.id === item.diagram.rootId && item.diagram.view.markRoot > 0 ? 1.05 : 0;
  const size = item.isPictured() ? pictureFactor + 0.15 : (shapeFactors.get(item.getShape()) ?? 1);
  return { x: x * (size + ring) * radius, y: y * (size + ring) * radius };
}

/** Distance of an item's label from its point: a picture in the shape is not covered. */
export function labelGap(item: DiagramItem, radius: number, zoom: number): number {
  if (item.diagram.view.hasOnlyCards()) return 0;
  return item.isPictured() ? pictureGap * zoom + shapeExtent(item, radius).y : gap * zoom + radius;
}
