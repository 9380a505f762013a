import { type Point, type Rgb, shapeFactors, toCssRgba } from '../../core';
import type { DiagramItem } from '../model/diagramItem';
import { type Frame, isGone, isInArea, isMuted, isWaiting, mutedColor } from './frame';
import { flat, pictureFactor } from './labelGap';
import { shapePolygon } from './shapes';

/** The shapes of the items, from back to front. */
export function drawItemShapes(frame: Frame): void {
  const { diagram, context, progress, scaleY } = frame;
  context.save();
  context.scale(flat.x, flat.y * scaleY);
  for (const index of diagram.drawOrder) {
    const item = diagram.items[index];
    if (isWaiting(item, progress) || isGone(item, progress)) continue;
    const place = item.placeAt(progress);
    const radius = item.getFontScale() * place.radius;
    if (radius > 0 && isInArea(frame.area, place, 8 * radius)) {
      drawShape(frame, item, { x: place.x / flat.x, y: place.y / (flat.y * scaleY) }, radius);
    }
  }
  context.restore();
}

function drawShape(frame: Frame, item: DiagramItem, centre: Point, radius: number): void {
  const { context, diagram, progress } = frame;
  const shape = item.getShape();
  const muted = isMuted(frame, item);
  const color = muted ? mutedColor : item.computeItemColor('icd')[0];
  const alpha = item.hidden ? 0.2 : 1;
  const ring = 0.3 * radius;
  let size = radius * (shapeFactors[shape] ?? 1);
  const pictured = !muted && item.hasShapeImage() && (!item.disappearing || progress < 150);
  if (pictured) {
    size = pictureFactor * radius;
    drawPicture(context, item.image!, shape, centre, size);
    const dot = radius / 2.5;
    context.beginPath();
    context.arc(centre.x, centre.y, dot, 0, 2 * Math.PI);
    context.fillStyle = toCssRgba(color, alpha);
    context.fill();
    strokeRim(context, 'circle', centre, dot - radius / 10, radius / 5, 0.6);
    traceShape(context, shape, centre, size);
    context.strokeStyle = toCssRgba(color, alpha);
    context.lineWidth = ring;
    context.stroke();
  } else {
    traceShape(context, shape, centre, size);
    context.fillStyle = toCssRgba(color, alpha);
    context.fill();
    strokeRim(context, shape, centre, size - 0.25 * radius, 0.5 * radius, item.hidden ? 0.1 : 0.6);
  }
  if (item.id === diagram.rootId && diagram.view.markRoot > 0) {
    traceShape(context, shape, centre, size + 3 * ring);
    context.strokeStyle = toCssRgba(color, alpha);
    context.lineWidth = ring;
    context.stroke();
  }
}

const white: Rgb = [255, 255, 255];

function strokeRim(
  context: CanvasRenderingContext2D,
  shape: string,
  centre: Point,
  size: number,
  width: number,
  alpha: number,
): void {
  traceShape(context, shape, centre, size);
  context.strokeStyle = toCssRgba(white, alpha);
  context.lineWidth = width;
  context.stroke();
}

/** A new path along the shape: a circle of the radius, or a polygon twice as wide. */
function traceShape(context: CanvasRenderingContext2D, shape: string, centre: Point, size: number): void {
  context.beginPath();
  const polygon = shapePolygon(centre, 2 * size, 2 * size, shape);
  if (polygon.length) {
    for (const { x, y } of polygon) context.lineTo(x, y);
    context.closePath();
  } else {
    context.arc(centre.x, centre.y, Math.max(0, size), 0, 2 * Math.PI);
  }
}

/** The picture covers the shape; tall ones show their upper part. */
function drawPicture(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  shape: string,
  centre: Point,
  size: number,
): void {
  // The flat coordinates would squash the picture: it is drawn in its own proportions.
  const { naturalWidth, naturalHeight } = image;
  const scale = Math.max((2 * size * flat.x) / naturalWidth, (2 * size * flat.y) / naturalHeight);
  const width = (naturalWidth * scale) / flat.x;
  const height = (naturalHeight * scale) / flat.y;
  context.save();
  traceShape(context, shape, centre, size);
  context.clip();
  context.drawImage(image, centre.x - width / 2, centre.y - size, width, height);
  context.restore();
}
