import { type Point, pointDistance, type Rgb, toCssRgba, vectorAngle } from '../../core';
import { mixColors } from '../model/cardColors';
import { labelFontFamily } from './labelFont';

const tagColor: Rgb = [153, 204, 255];
const tagText: Rgb = [0, 0, 0];

/** A label at the middle of a line or curve, with the name of the relation's category. */
export interface RelationLabel {
  text: string;
  fontName: string;
  fontSize: number;
  /** Missing: the text stands on the diagram's background. */
  background?: Rgb;
  color: Rgb;
  alpha: number;
  /** Category name, "" for none. */
  tag: string;
  /** Stands on the line, not beside it. */
  centred: boolean;
}

/**
 * Where the label stands on the drawing surface: beside the line from `start` to `end`, on the side to which it bows.
 * Trajectories are given as before the view's tilt.
 */
export interface LabelPlace {
  start: Point;
  end: Point;
  side: 1 | -1;
  /** Distance of the curve's apex from the straight line, and width of the line there. */
  offset: number;
  width: number;
  trajectory: number;
  /** Factor of drawn heights in a tilted view. */
  scaleY: number;
}

type Edge = 'top' | 'bottom' | 'middle';

export function drawRelationLabel(
  context: CanvasRenderingContext2D,
  place: LabelPlace,
  label: RelationLabel,
): void {
  if (!label.text && !label.tag) return;
  const { start, end, side, trajectory, scaleY } = place;
  let along = pointDistance(start, end) / 2;
  let aside = label.centred ? 0 : place.offset + 0.5 * side * place.width;
  let width = label.centred ? 0 : place.width;
  let edge: Edge = label.centred ? 'middle' : side >= 0 ? 'top' : 'bottom';
  context.save();
  if (trajectory !== 0) {
    context.scale(1, scaleY);
    const apexY = 0.25 * start.y + 0.5 * ((start.y + end.y) / 2 - trajectory) + 0.25 * end.y;
    context.translate((start.x + end.x) / 2, apexY);
    const slope = (end.y - start.y) / (end.x - start.x || 1e-7);
    const tilt = Math.atan(Math.abs(slope) > 1 ? -1 / slope : slope);
    context.transform(Math.cos(tilt), Math.cos(tilt) * Math.tan(tilt), 0, 1 / scaleY, 0, 0);
    along = aside = width = 0;
    edge = label.centred ? 'middle' : 'bottom';
  } else {
    context.translate(start.x, start.y);
    // Text is never upside down: a line that runs to the left is read from its end.
    const turned = end.x < start.x;
    const line = turned
      ? { x: start.x - end.x, y: start.y - end.y }
      : { x: end.x - start.x, y: end.y - start.y };
    context.rotate(vectorAngle(line));
    if (turned) {
      along = -along;
      aside = -aside;
      if (edge !== 'middle') edge = side < 0 ? 'top' : 'bottom';
    }
  }
  const fonts = labelFontFamily(label.fontName);
  context.textBaseline = 'middle';
  context.textAlign = 'center';
  let left = along;
  if (label.text) {
    context.font = `${label.fontSize}px ${fonts}`;
    const height = 1.6 * label.fontSize;
    const length = context.measureText(label.text).width + height;
    left = along - length / 2;
    const top = edge === 'top' ? aside : edge === 'bottom' ? aside - height : aside - height / 2;
    if (label.background) {
      context.fillStyle = toCssRgba(label.background, label.alpha);
      // It grows together with the line that it stands at.
      const overlap = edge === 'middle' ? 0 : width / 4;
      box(context, left, edge === 'top' ? top - overlap : top, length, height + overlap);
    }
    context.fillStyle = toCssRgba(label.color, label.alpha);
    context.fillText(label.text, along, top + 0.53 * height);
    aside = edge === 'top' ? top + height : top;
  }
  if (label.tag) {
    const size = 0.8 * label.fontSize;
    context.font = `${size}px ${fonts}`;
    const height = 1.6 * size;
    const length = context.measureText(label.tag).width + height;
    if (!label.text) left = along - length / 2;
    const top = edge === 'top' ? aside : aside - height;
    context.fillStyle = toCssRgba(mixColors(tagColor, [255, 255, 255], 0.25), label.alpha);
    box(context, left, top, length, height);
    context.fillStyle = toCssRgba(tagText, label.alpha);
    context.fillText(label.tag, left + length / 2, top + 0.53 * height);
  }
  context.restore();
}

function box(context: CanvasRenderingContext2D, x: number, y: number, width: number, height: number): void {
  context.beginPath();
  context.roundRect(x, y, width, height, 0.3 * height);
  context.fill();
}
