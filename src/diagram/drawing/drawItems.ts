/*
 * Paints the items' shapes on the frame's canvas, following its draw order so that later shapes
 * cover earlier ones. An item takes one of two ways: plain round ones are filled directly at their
 * place, the others are drawn around the origin of a context that was moved, stretched and made as
 * opaque as the item. The context is shared with whatever is drawn next, so transform, clip and
 * opacity are put back after each item.
 */
import { type Point, type Rgb, toCssRgba } from '../../core';
import type { DiagramItem } from '../model/diagramItem';
import { type Frame, isGone, isInArea, isMuted, isWaiting, mutedColor, presenceAt } from './frame';
import { pictureFactor, shapeStretch } from './labelGap';
import { hasCorners, shapeFactors, shapePolygon } from './shapes';

/**
 * Converted once, since all muted items share it. The keys match those that drawShape reads from
 * the frame's colors.
 */
const mutedColors = { fill: toCssRgba(mutedColor, 1), outline: toCssRgba(mutedColor, 1) };

/** The shapes of the items, from back to front. */
export function drawItemShapes(frame: Frame): void {
  const { diagram, context, progress, scaleY } = frame;
  if (diagram.view.hasOnlyCards()) return;
  for (const index of frame.drawOrder) {
    const item = diagram.items[index];
    if (isWaiting(item, progress) || isGone(item, progress)) continue;
    const place = item.now;
    const radius = item.getFontScale() * place.radius;
    if (radius > 0 && isInArea(frame.area, place, 8 * radius)) {
      const stretch = shapeStretch(item);
      if (isPlain(frame, item)) {
        drawPlainShape(frame, item, radius, stretch);
        continue;
      }
      context.save();
      context.globalAlpha = presenceAt(item, progress);
      context.translate(place.x, place.y);
      // Scaling after the move flattens the shape and its line widths around the item's own
      // centre; place.y itself is not scaled.
      context.scale(stretch.x, stretch.y * scaleY);
      drawShape(frame, item, radius);
      context.restore();
    }
  }
}

/** Nearly all items have a round shape and nothing special about it. */
const isPlain = (frame: Frame, item: DiagramItem): boolean =>
  !hasCorners(item.getShape()) &&
  !item.hidden &&
  item.id !== frame.diagram.rootId &&
  !isMuted(frame, item) &&
  !item.hasShapeImage();

function drawPlainShape(
  { context, colors, scaleY, progress }: Frame,
  item: DiagramItem,
  radius: number,
  stretch: Point,
): void {
  const { x, y } = item.now;
  const { fill, rim } = colors.ofShape(item);
  const size = radius * (shapeFactors.get(item.getShape()) ?? 1);
  context.globalAlpha = presenceAt(item, progress);
  // The whole shape in the rim's color, then the inner part over it. With radius 10 and factor 1
  // the ellipses reach 10 and 5, which leaves the same rim of 0.5 * radius that drawShape asks of
  // strokeRim.
  for (const [color, reach] of [
    [rim, size],
    [fill, size - radius / 2],
  ] as const) {
    context.fillStyle = color;
    context.beginPath();
    context.ellipse(x, y, stretch.x * reach, stretch.y * scaleY * reach, 0, 0, 2 * Math.PI);
    context.fill();
  }
  // There is no save and restore on this way, so the opacity has to be reset by hand.
  context.globalAlpha = 1;
}

/** Draws a shape around the context's origin. */
function drawShape(frame: Frame, item: DiagramItem, radius: number): void {
  const { context, diagram } = frame;
  const shape = item.getShape();
  const muted = isMuted(frame, item);
  const { fill, outline } = muted ? mutedColors : frame.colors.ofShape(item);
  const ring = 0.3 * radius;
  let size = radius * (shapeFactors.get(shape) ?? 1);
  // A muted item loses its picture and is filled like any other.
  if (!muted && item.hasShapeImage()) {
    // Replaces the shape's own factor, also for the root's mark below.
    size = pictureFactor * radius;
    drawPicture(context, item.image!, shape, size);
    traceShape(context, shape, size);
    context.strokeStyle = outline;
    context.lineWidth = ring;
    context.stroke();
  } else {
    traceShape(context, shape, size);
    context.fillStyle = fill;
    context.fill();
    strokeRim(context, shape, size, 0.5 * radius, item.hidden ? 0.1 : 0.6);
  }
  if (item.id === diagram.rootId && diagram.view.markRoot > 0) {
    // With radius 10 and size 10 the ring is 3 wide and centred at 19, so it covers 17.5 to 20.5
    // and leaves a gap around the shape.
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
    // The clip cuts off the outer half of the stroke, so double the width leaves the wanted one
    // inside.
    context.lineWidth = 2 * width;
    context.stroke();
    context.restore();
  } else {
    // A stroke lies half on each side of its path: size 10 and width 5 give a circle at 7.5 that
    // covers 5 to 10.
    traceShape(context, shape, size - width / 2);
    context.lineWidth = width;
    context.stroke();
  }
}

/** A new path along the shape: a circle of the radius, or a polygon twice as wide. */
function traceShape(context: CanvasRenderingContext2D, shape: string, size: number): void {
  context.beginPath();
  // An empty polygon stands for a round shape.
  const polygon = shapePolygon({ x: 0, y: 0 }, 2 * size, 2 * size, shape);
  if (polygon.length) {
    for (const { x, y } of polygon) context.lineTo(x, y);
    context.closePath();
  } else {
    // A negative radius would make arc throw.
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
  // The shorter side fills the shape: at size 20 a picture of 400 by 800 becomes 40 by 80, starts
  // at the top edge and loses its lower half to the clip. Wide ones are centred and lose both
  // sides.
  const scale = (2 * size) / Math.min(image.naturalWidth, image.naturalHeight);
  const [width, height] = [image.naturalWidth * scale, image.naturalHeight * scale];
  context.save();
  traceShape(context, shape, size);
  context.clip();
  context.drawImage(image, -width / 2, -size, width, height);
  context.restore();
}
