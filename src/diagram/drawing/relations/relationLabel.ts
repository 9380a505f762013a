import { type Point, pointDistance, type Rgb, toCssRgba, vectorAngle } from '../../../core';
import { mixColors } from '../../model/cardColors';
import { labelFontFamily } from '../labels/labelFont';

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

/** A label's place in the units of the text, which is never upside down. */
interface TextPlace {
  /** Middle of the label, and the height at which its edge stands. */
  along: number;
  aside: number;
  edge: Edge;
  /** Width of the line that its background grows together with. */
  width: number;
}

export function drawRelationLabel(
  context: CanvasRenderingContext2D,
  place: LabelPlace,
  label: RelationLabel,
): void {
  if (!label.text && !label.tag) return;
  context.save();
  const at = place.trajectory === 0 ? turnToLine(context, place, label) : turnToArc(context, place, label);
  context.textBaseline = 'middle';
  context.textAlign = 'center';
  const { left, aside } = label.text ? drawName(context, at, label) : { left: undefined, aside: at.aside };
  if (label.tag) drawTag(context, { ...at, aside }, label, left);
  context.restore();
}

function turnToArc(
  context: CanvasRenderingContext2D,
  { start, end, trajectory, scaleY }: LabelPlace,
  { centred }: RelationLabel,
): TextPlace {
  context.scale(1, scaleY);
  const apexY = 0.25 * start.y + 0.5 * ((start.y + end.y) / 2 - trajectory) + 0.25 * end.y;
  context.translate((start.x + end.x) / 2, apexY);
  const slope = (end.y - start.y) / (end.x - start.x || 1e-7);
  const tilt = Math.atan(Math.abs(slope) > 1 ? -1 / slope : slope);
  context.transform(Math.cos(tilt), Math.cos(tilt) * Math.tan(tilt), 0, 1 / scaleY, 0, 0);
  return { along: 0, aside: 0, width: 0, edge: centred ? 'middle' : 'bottom' };
}

function turnToLine(
  context: CanvasRenderingContext2D,
  { start, end, side, offset, width }: LabelPlace,
  { centred }: RelationLabel,
): TextPlace {
  const along = pointDistance(start, end) / 2;
  const aside = offset + 0.5 * side * width;
  // A line that runs to the left is read from its end.
  const turned = end.x < start.x;
  const way = turned ? -1 : 1;
  context.translate(start.x, start.y);
  context.rotate(vectorAngle({ x: way * (end.x - start.x), y: way * (end.y - start.y) }));
  if (centred) return { along: way * along, aside: 0, width: 0, edge: 'middle' };
  return { along: way * along, aside: way * aside, width, edge: side >= 0 !== turned ? 'top' : 'bottom' };
}

/** Gives the left end of the label, and the height at which the tag goes on. */
function drawName(
  context: CanvasRenderingContext2D,
  { along, aside, edge, width }: TextPlace,
  { text, fontName, fontSize, background, color, alpha }: RelationLabel,
): { left: number; aside: number } {
  context.font = `${fontSize}px ${labelFontFamily(fontName)}`;
  const height = 1.6 * fontSize;
  const length = context.measureText(text).width + height;
  const left = along - length / 2;
  const top = edge === 'top' ? aside : edge === 'bottom' ? aside - height : aside - height / 2;
  if (background) {
    context.fillStyle = toCssRgba(background, alpha);
    // It grows together with the line that it stands at.
    const overlap = edge === 'middle' ? 0 : width / 4;
    box(context, left, edge === 'top' ? top - overlap : top, length, height + overlap);
  }
  context.fillStyle = toCssRgba(color, alpha);
  context.fillText(text, along, top + 0.53 * height);
  return { left, aside: edge === 'top' ? top + height : top };
}

function drawTag(
  context: CanvasRenderingContext2D,
  { along, aside, edge }: TextPlace,
  { tag, fontName, fontSize, alpha }: RelationLabel,
  start: number | undefined,
): void {
  const size = 0.8 * fontSize;
  context.font = `${size}px ${labelFontFamily(fontName)}`;
  const height = 1.6 * size;
  const length = context.measureText(tag).width + height;
  const left = start ?? along - length / 2;
  const top = edge === 'top' ? aside : aside - height;
  context.fillStyle = toCssRgba(mixColors(tagColor, [255, 255, 255], 0.25), alpha);
  box(context, left, top, length, height);
  context.fillStyle = toCssRgba(tagText, alpha);
  context.fillText(tag, left + length / 2, top + 0.53 * height);
}

function box(context: CanvasRenderingContext2D, x: number, y: number, width: number, height: number): void {
  context.beginPath();
  context.roundRect(x, y, width, height, 0.3 * height);
  context.fill();
}
