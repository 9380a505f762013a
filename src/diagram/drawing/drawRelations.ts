/*
 * Draws the lines between items or the frames of groups, and decides which of them carry labels.
 * For each relation lineOf works out ends, form and visibility, drawRelation records the geometry
 * on the relation, and paint fills the line and queues its label until all lines are there.
 * Finding label spots goes through the same steps in the same order without drawing, so that both
 * choose the same relation of a bundle. Forms are computed before the tilt: the canvas applies
 * scaleY while drawing, and code that compares or passes on heights multiplies by it.
 */
import { type Point, type Rgb, toCssRgba } from '../../core';
import { type DiagramRelation, lineStyles } from '../model/diagramRelation';
import { accentColor } from '../model/pageColor';
import { type Frame, isMuted, mutedColor } from './frame';
import { type End, endOf, presenceOfEnd, type SelectedEnd, selectedEnd } from './relationEnds';
import { edgeRelation, fillRelation, formOf, type RelationForm } from './relationForm';
import { drawRelationLabel, type RelationLabel } from './relationLabel';
import { findLabelSpots, type LabelledLine, type LabelSpot, placeLabel } from './relationLabelPlace';
import { nearestPointOnPolygon } from './shapes';

const overrideColor: Rgb = [255, 196, 0];

export interface SelectedRelation {
  relation: DiagramRelation;
  start: SelectedEnd;
  end: SelectedEnd;
}

/** Draws all relations, from the last to the first; tells where the selected one ends. */
export function drawRelations(frame: Frame): SelectedRelation | undefined {
  const { diagram, context, scaleY } = frame;
  const bundles: Bundles = { drawn: new Set(), labelled: new Set(), labels: [] };
  let selected: SelectedRelation | undefined;
  context.save();
  context.scale(1, scaleY);
  for (let i = diagram.relations.length - 1; i >= 0; i--) {
    // Other relations return undefined, which must not wipe out the selected one found earlier.
    selected = drawRelation(frame, diagram.relations[i], bundles) ?? selected;
  }
  context.restore();
  // No line runs across a label. A tilted view leaves them as high as they are, so that they can be read.
  for (const draw of bundles.labels) draw();
  return selected;
}

/** Lines between the same two frames are drawn and labelled once. */
interface Bundles {
  drawn: Set<string>;
  /**
   * Kept apart from the drawn ones: when the relation that drew the line has no label, a later one
   * of the bundle can still supply it.
   */
  labelled: Set<string>;
  labels: (() => void)[];
}

function drawRelation(
  frame: Frame,
  relation: DiagramRelation,
  bundles: Bundles,
): SelectedRelation | undefined {
  const { diagram, scaleY } = frame;
  // Cleared first, so that a relation without a line in this frame keeps no geometry from an
  // earlier one.
  relation.drawn = undefined;
  const line = lineOf(frame, relation);
  if (!line) return undefined;
  const { from, to, form, visible } = line;
  const { start, end, curvature, trajectoryOffset, startWidth, endWidth, heads } = form;
  // Heights leave the untilted coordinates here: with a scaleY of 0.5 a y of 200 is recorded as
  // 100. Curvature and widths are passed on as they are.
  relation.drawn = {
    start: { x: start.x, y: start.y * scaleY },
    end: { x: end.x, y: end.y * scaleY },
    curvature,
    trajectoryOffset,
    startWidth,
    endWidth,
  };
  const isSelected = diagram.view.editMode && relation.id === diagram.grix.diagram.selection.relation;
  if (isInSight(frame, form, from, to))
    paint(frame, relation, form, [from, to], visible, isSelected, bundles);
  // The ends are returned even when the line is out of sight and was not painted.
  return isSelected
    ? {
        relation,
        start: selectedEnd(frame, from, heads.ends.start),
        end: selectedEnd(frame, to, heads.ends.end),
      }
    : undefined;
}

/** A relation's line in this frame, and how much is seen of it; undefined when it is not there. */
function lineOf(frame: Frame, relation: DiagramRelation) {
  const { progress } = frame;
  const { fromGroup, toGroup } = relation.groupsAt(progress);
  const from = endOf(frame, relation.fromItem, fromGroup);
  const to = endOf(frame, relation.toItem, toGroup);
  if (!from || !to) return undefined;
  // The fainter end sets the limit: a visibility of 0.8 between ends with 1 and 0.5 gives 0.4.
  let visible =
    relation.visibilityAt(progress) * Math.min(presenceOfEnd(from, progress), presenceOfEnd(to, progress));
  if (visible <= 0) return undefined;
  // Moves the ends from the centres of their frames to the nearest points on the edges. The second
  // step already uses the moved first end, and formOf needs both done.
  if (from.corners) from.centre = nearestPointOnPolygon(from.corners, to.centre);
  if (to.corners) to.centre = nearestPointOnPolygon(to.corners, from.centre);
  // One hidden end or two make the same difference: 0.4 becomes 0.08.
  if (from.item.hidden || to.item.hidden) visible /= 5;
  return { from, to, form: formOf(frame, relation, from, to), visible };
}

/** Finds places for the labels of all relations, as they stand in the given frame. */
export function findRelationLabelSpots(frame: Frame): Map<number, LabelSpot> {
  const { diagram } = frame;
  const lines: LabelledLine[] = [];
  const labelled = new Set<string>();
  // Last to first as in drawRelations, on a copy, since the diagram's own order must stay.
  for (const relation of diagram.relations.toReversed()) {
    // Relations that cannot have a label are left out before their line is worked out.
    if (relation.isInvisible() || !textsOf(frame, relation)) continue;
    const line = lineOf(frame, relation);
    if (!line || !isInSight(frame, line.form, line.from, line.to)) continue;
    const { from, to, form, visible } = line;
    const bundle = bundleKey([from, to]);
    if (bundle && labelled.has(bundle)) continue;
    labelled.add(bundle);
    const label = labelOf(frame, relation, diagram.setting('irc', 0) ? to : from, visible);
    if (label) lines.push({ relation, form, label, ends: [from, to] });
  }
  return findLabelSpots(frame, lines);
}

function paint(
  frame: Frame,
  relation: DiagramRelation,
  form: RelationForm,
  [from, to]: [End, End],
  visible: number,
  isSelected: boolean,
  bundles: Bundles,
): void {
  const { diagram, context } = frame;
  // Comes before the check for invisible relations, so that a selected one still shows, and before
  // the line, which then lies on top.
  if (isSelected) edgeRelation(context, diagram.view, form, toCssRgba(accentColor(), 0.45));
  if (relation.isInvisible()) return;
  const source = diagram.setting('irc', 0) ? to : from;
  const bundle = bundleKey([from, to]);
  if (!bundle || !bundles.drawn.has(bundle)) {
    // Relations outside a bundle add an empty key. It does no harm, as the sets are only asked
    // about keys that are not empty.
    bundles.drawn.add(bundle);
    context.fillStyle = toCssRgba(colorOf(frame, relation, source), 0.9 * visible);
    const { start, end, startWidth, endWidth, heads } = form;
    drawKnob(context, from, heads.ends.start, start, 2 * startWidth);
    drawKnob(context, to, heads.ends.end, end, 2 * endWidth);
    fillRelation(context, diagram.view, form, 1, relation.getLineStyle() === lineStyles.dotted);
  }
  // Asked separately from the line, which another relation of the bundle may have drawn without
  // having a label.
  if (bundle && bundles.labelled.has(bundle)) return;
  const label = labelOf(frame, relation, source, visible);
  if (!label) return;
  bundles.labelled.add(bundle);
  const placed = placeLabel(frame, { relation, form, label, ends: [from, to] });
  bundles.labels.push(() => drawRelationLabel(context, placed.place, placed.label));
}

function bundleKey(ends: End[]): string {
  // Without a frame at either end there is no bundle: several relations between the same two items
  // each get their own line.
  if (ends.every(({ group }) => !group)) return '';
  const names = ends.map(({ item, group }) => (group ? `group ${group.id}` : `item ${item.id}`));
  // Sorted, so that both directions share a key: from item 7 to group 3 and back, it is "group
  // 3,item 7".
  return names.sort().join();
}

function isInSight(
  { area, scaleY }: Frame,
  { start, end, bends, curvature, trajectoryOffset }: RelationForm,
  from: End,
  to: End,
): boolean {
  // Shapes that overlap hide what is between them.
  const way = { x: to.centre.x - from.centre.x, y: to.centre.y - from.centre.y };
  // A negative product means that start and end have passed each other. With centres at 0 and 30,
  // a start at 20 and an end at 10 give -10 * 30. Lines with bends may set out in another
  // direction and are exempt.
  if (!bends.length && (end.x - start.x) * way.x + (end.y - start.y) * way.y < 0) return false;
  // Leaves room for what bulges out beyond the points: a curvature of -50 gives 100 + 40 = 140.
  const reach = Math.max(Math.abs(2 * curvature), trajectoryOffset) + 40;
  const points = [start, ...bends, end];
  const [across, down] = [points.map(({ x }) => x), points.map(({ y }) => y * scaleY)];
  return (
    Math.max(...across) + reach > area.left &&
    Math.min(...across) - reach < area.right &&
    Math.max(...down) + reach > area.top &&
    Math.min(...down) - reach < area.bottom
  );
}

/** A line that joins a frame without an arrow ends in a dot. */
function drawKnob(
  context: CanvasRenderingContext2D,
  end: End,
  hasArrow: boolean,
  at: Point,
  radius: number,
): void {
  if (!end.group || hasArrow) return;
  context.beginPath();
  context.arc(at.x, at.y, radius, 0, 2 * Math.PI);
  context.fill();
}

function colorOf(frame: Frame, relation: DiagramRelation, { item, group }: End): Rgb {
  // Muting applies to items only; a line that starts at a frame keeps the relation's color.
  return isMuted(frame, item) && !group ? mutedColor : relation.getLineColor(item, group, 'icd')[0];
}

/** A relation's label and the name of its category, as far as they are shown; undefined without either. */
function textsOf({ diagram, marks }: Frame, relation: DiagramRelation) {
  // Undefined means that nothing replaces the label, while an empty text hides label and category
  // together.
  const replaced = marks?.relationLabels.get(relation.id);
  const text = replaced ?? relation.label;
  const tag =
    (diagram.view.labels.categories && diagram.relationCategories.get(relation.category)?.name) || '';
  return replaced === '' || (!text && !tag) ? undefined : { text, tag, replaced: replaced !== undefined };
}

function labelOf(
  frame: Frame,
  relation: DiagramRelation,
  source: End,
  visible: number,
): RelationLabel | undefined {
  const { diagram, zoom } = frame;
  const { view } = diagram;
  const texts = textsOf(frame, relation);
  if (!texts) return undefined;
  const { text, tag, replaced } = texts;
  // Text shrinks as it fades: outside concept maps, with a font scale of 1, half visible at zoom
  // 2, it is 13 * 1 * 0.5 * 2 = 13 high.
  const label = {
    text,
    fontName: relation.getLabelFontName(),
    fontSize: (view.isConceptMap() ? 16 : 13) * relation.getLabelFontScale() * visible * zoom,
    alpha: visible,
    tag,
    centred: view.isConceptMap(),
  };
  // A replaced label ignores the relation's colors and the setting for backgrounds, so that it
  // stands out.
  if (replaced) return { ...label, background: overrideColor, color: [0, 0, 0] };
  const background = diagram.setting('hrl', 1) ? colorOf(frame, relation, source) : undefined;
  return { ...label, background, color: relation.getTextColor(source.item, source.group, 'icd')[0] };
}
