/** What lies under a point of the drawing surface; an index is -1 where nothing was hit. */
export interface HitResult {
  x: number;
  y: number;
  itemIndex: number;
  relationIndex: number;
  groupIndex: number;
}
