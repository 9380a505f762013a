/*
 * Converts the page point to surface coordinates, then takes the first drawn item whose ellipse or
 * label box holds it, so where items overlap the earlier one in the list wins.
 */
import type { Workspace } from '../../../workspace';

/** The item at a point of the page, -1 for none: its shape, or the card with its name. */
export function itemAtPoint({ diagram }: Workspace, pageX: number, pageY: number): number {
  const { view, surface, drawing } = diagram;
  const corner = surface.getBoundingClientRect();
  const x = pageX - window.scrollX - corner.left;
  const y = pageY - window.scrollY - corner.top;
  const hit = view.drawn?.items.find((item) => {
    const { x: itemX, y: itemY, radius } = item.placeAt(1000);
    const size = item.getFontScale() * radius;
    if (size <= 0) return false;
    // With size 10 the ellipse reaches 24 sideways and 16 up or down; its very edge misses.
    if (Math.hypot((x - itemX) / (2.4 * size), (y - itemY) / (1.6 * size)) < 1) return true;
    const label = drawing.labels.get(item.id);
    if (!label) return false;
    const { left, top, width, height } = label;
    // A label ending at 120 with itemY 130 and size 10 is stretched to 138, closing the gap to the
    // shape.
    const bottom = Math.max(top + height, itemY + 0.8 * size);
    return x >= left && x < left + width && y >= top && y < bottom;
  });
  return hit?.id ?? -1;
}
