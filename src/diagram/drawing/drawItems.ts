import { type Rgb, shapeFactors, toCssRgba } from '../../core';
import { lineOn } from '../model/cardColors';
import type { DiagramItem } from '../model/diagramItem';
import { type Frame, isGone, isInArea, isMuted, isWaiting, mutedColor, presenceAt } from './frame';
import { pictureFactor, shapeStretch } from './labelGap';
import { hasCorners, shapePolygon } from './shapes';

/** The shapes of the items, from back to front. */
export function drawItemShapes(frame: Frame): void {
  const { diagram, context, progress, scaleY } = frame;
  for (const index of diagram.drawOrder) {
    const item = diagram.items[index];
    if (isWaiting(item, progress) || isGone(item, progress)) continue;
    const place = item.placeAt(progress);
    const radius = item.getFontScale() * place.radius;
    if (radius > 0 && isInArea(frame.area, place, 8 * radius)) {
      const stretch = shapeStretch(item);
      context.save();
      context.globalAlpha = presenceAt(item, progress);
      context.translate(place.x, place.y);
      context.scale(stretch.x, stretch.y * scaleY);
      drawShape(frame, item, radius);
      context.restore();
    }
  }
}

/** Draws a shape around the context's origin. */
function drawShape(frame: Frame, item: DiagramItem, radius: number): void {
  const { context, diagram } = frame;
  const shape = item.getShape();
  const muted = isMuted(frame, item);
  const color = muted ? mutedColor : item.computeItemColor('icd')[0];
  const alpha = item.hidden ? 0.2 : 1;
  const outline = toCssRgba(muted ? color : lineOn(diagram.backgroundColor, color), alpha);
  const ring = 0.3 * radius;
  let size = radius * (shapeFactors[shape] ?? 1);
  if (!muted && item.hasShapeImage()) {
    size = pictureFactor * radius;
    drawPicture(context, item.image!, shape, size);
    traceShape(context, shape, size);
    context.strokeStyle = outline;
    context.lineWidth = ring;
    context.stroke();
  } else {
    traceShape(context, shape, size);
    context.fillStyle = toCssRgba(color, alpha);
    context.fill();
    strokeRim(context, shape, size, 0.5 * radius, item.hidden ? 0.1 : 0.6);
  }
  if (item.id === diagram.rootId && diagram.view.markRoot > 0) {
    traceShape(context, shape, size + 3 * ring);
    context.strokeStyle = outline;
    context.lineWidth = ring;
    context.stroke();
  }
}

const white: Rgb = [255, 255, 255];

/** Draws along the inner side of the shape's edge. */
function strokeRim(
  context: CanvasRenderingContext2D,
  shape: string,
  size: number,
  width: number,
  alpha: number,
): void {
  context.strokeStyle = toCssRgba(white, alpha);
  if (hasCorners(shape)) {
    // A smaller outline would be nearer to some edges than to others.
    context.save();
    traceShape(context, shape, size);
    context.clip();
    context.lineWidth = 2 * width;
    context.stroke();
    context.restore();
  } else {
    traceShape(context, shape, size - width / 2);
    context.lineWidth = width;
    context.stroke();
  }
}

/** A new path along the shape: a circle of the radius, or a polygon twice as wide. */
function traceShape(context: CanvasRenderingContext2D, shape: string, size: number): void {
  context.beginPath();
  const polygon = shapePolygon({ x: 0, y: 0 }, 2 * size, 2 * size, shape);
  if (polygon.length) {
    for (const { x, y } of polygon) context.lineTo(x, y);
    context.closePath();
  } else {
    context.arc(0, 0, Math.max(0, size), 0, 2 * Math.PI);
  }
}

/** The picture covers the shape; tall ones show their upper part. */
function drawPicture(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  shape: string,
  size: number,
): void {
  const scale = (2 * size) / Math.min(image.naturalWidth, image.naturalHeight);
  const [width, height] = [image.naturalWidth * scale, image.naturalHeight * scale];
  context.save();
  traceShape(context, shape, size);
  context.clip();
  context.drawImage(image, -width / 2, -size, width, height);
  context.restore();
}
