/*
 * Draws the relations of a frame with their labels, and finds label places and the ends of the
 * selected relation. drawRelations takes each line from lineOf and hands it to paint, which fills
 * it at once but only queues its label in the shared Bundles, so that labels come after all lines.
 * Relations that touch a group share a key from bundleKey, under which one line and one label are
 * drawn. findRelationLabelSpots walks the relations in the same order and by the same key.
 */
import { type Point, type Rgb, toCssRgba } from '../../../core';
import { type DiagramRelation, lineStyles } from '../../model/diagramRelation';
import { accentColor } from '../../model/pageColor';
import { type Frame, isInArea, isMuted, mutedColor } from '../frame';
import { type End, type SelectedEnd, selectedEnd } from './relationEnds';
import { edgeRelation, fillRelation } from './relationForm';
import { drawRelationLabel, type RelationLabel } from './relationLabel';
import {
  findLabelSpots,
  type LabelledLine,
  type LabelSpot,
  type PlacedLabel,
  placeLabel,
} from './relationLabelPlace';
import { isFar, isInSight, lineOf, type RelationLine } from './relationLine';

/**
 * Background of labels whose text the frame's marks replace.
 */
const overrideColor: Rgb = [255, 196, 0];

/** Draws all relations, from the last to the first. */
export function drawRelations(frame: Frame): void {
  const { diagram, relations, context, scaleY } = frame;
  const bundles: Bundles = { drawn: new Set(), labelled: new Set(), labels: [] };
  const selected = diagram.view.editMode ? frame.selected.relation : -1;
  context.save();
  // Lines are laid out before the view's tilt, which this scale applies. It has to be undone
  // before the labels are drawn.
  context.scale(1, scaleY);
  // Earlier relations end up on top, and within a bundle the last one in the list supplies the
  // line.
  for (let i = relations.length - 1; i >= 0; i--) {
    const relation = relations[i];
    // Spares working out the line of a relation that can't be in sight.
    if (isFar(frame, relation)) continue;
    const line = lineOf(frame, relation);
    if (line && isInSight(frame, line)) paint(frame, relation, line, relation.id === selected, bundles);
  }
  context.restore();
  // No line runs across a label. A tilted view leaves them as high as they are, so that they can be read.
  for (const draw of bundles.labels) draw();
}

export interface SelectedRelation {
  relation: DiagramRelation;
  start: SelectedEnd;
  end: SelectedEnd;
}

/** Where the selected relation ends, while editing. */
export function findSelectedRelation(frame: Frame): SelectedRelation | undefined {
  const { diagram } = frame;
  const relation = diagram.getRelation(frame.selected.relation);
  // Outside editing there is no line, and so no result.
  const line = relation && diagram.view.editMode ? lineOf(frame, relation) : undefined;
  if (!relation || !line) return undefined;
  const { ends } = line.form.heads;
  return {
    relation,
    start: selectedEnd(frame, line.from, ends.start),
    end: selectedEnd(frame, line.to, ends.end),
  };
}

/** Lines between the same two frames are drawn and labelled once. */
interface Bundles {
  drawn: Set<string>;
  /**
   * Kept apart from the drawn ones: if the relation that supplied the line has no label, a later
   * one of the bundle may still supply it.
   */
  labelled: Set<string>;
  labels: (() => void)[];
}

/** Finds places for the labels of all relations, as they stand in the given frame. */
export function findRelationLabelSpots(frame: Frame): Map<number, LabelSpot> {
  const { diagram } = frame;
  const lines: LabelledLine[] = [];
  const labelled = new Set<string>();
  // The same order as in drawing, so that a bundle's label comes from the same end of the list.
  // toReversed leaves the diagram's own list as it is.
  for (const relation of diagram.relations.toReversed()) {
    if (relation.isInvisible() || !textsOf(frame, relation)) continue;
    const line = lineOf(frame, relation);
    if (!line || !isInSight(frame, line)) continue;
    const { from, to, form, visible } = line;
    const bundle = bundleKey([from, to]);
    // The empty key of a relation between two items also lands in the set, but is never looked up.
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
  { from, to, form, visible }: RelationLine,
  isSelected: boolean,
  bundles: Bundles,
): void {
  const { diagram, context } = frame;
  // Comes before the test for invisible relations, so that a selected one still shows, and lies
  // beneath the line's own fill.
  if (isSelected) edgeRelation(context, diagram.view, form, toCssRgba(accentColor(), 0.45));
  if (relation.isInvisible()) return;
  const source = diagram.setting('irc', 0) ? to : from;
  const bundle = bundleKey([from, to]);
  if (!bundle || !bundles.drawn.has(bundle)) {
    bundles.drawn.add(bundle);
    context.fillStyle = toCssRgba(colorOf(frame, relation, source), 0.9 * visible);
    const { start, end, startWidth, endWidth, heads } = form;
    // The radius is twice the half width, so a knob is twice as wide as the line.
    drawKnob(context, from, heads.ends.start, start, 2 * startWidth);
    drawKnob(context, to, heads.ends.end, end, 2 * endWidth);
    fillRelation(context, diagram.view, form, 1, relation.getLineStyle() === lineStyles.dotted);
  }
  if (bundle && bundles.labelled.has(bundle)) return;
  const label = labelOf(frame, relation, source, visible);
  if (!label) return;
  bundles.labelled.add(bundle);
  const placed = placeLabel(frame, { relation, form, label, ends: [from, to] });
  if (!isLabelFar(frame, placed))
    bundles.labels.push(() => drawRelationLabel(context, placed.place, placed.label));
}

/** Tells at little cost that a label can't be in sight, however wide its letters are. */
function isLabelFar({ area }: Frame, { place, label }: PlacedLabel): boolean {
  // Allows two font sizes per letter and two letters to spare: ten letters at size 13 give 312,
  // plus the width of the place.
  const reach = 2 * label.fontSize * (label.text.length + label.tag.length + 2) + place.width;
  // A label on a trajectory is never ruled out, since its arc may lead far from the start.
  return !place.trajectory && !isInArea(area, place.start, reach);
}

/**
 * Empty when both ends are items, whose relations are drawn one by one. Sorting makes the key the
 * same in both directions: from group 3 to item 7 or back, it is "group 3,item 7".
 */
function bundleKey(ends: End[]): string {
  if (ends.every(({ group }) => !group)) return '';
  const names = ends.map(({ item, group }) => (group ? `group ${group.id}` : `item ${item.id}`));
  return names.sort().join();
}

/** A line that joins a frame without an arrow ends in a dot. */
function drawKnob(
  context: CanvasRenderingContext2D,
  end: End,
  hasArrow: boolean,
  at: Point,
  radius: number,
): void {
  // Relies on the fill style that paint has set for the line.
  if (!end.group || hasArrow) return;
  context.beginPath();
  context.arc(at.x, at.y, radius, 0, 2 * Math.PI);
  context.fill();
}

function colorOf(frame: Frame, relation: DiagramRelation, { item, group }: End): Rgb {
  // A muted item dulls its lines only where they end at the item itself, not at a group.
  return isMuted(frame, item) && !group ? mutedColor : frame.colors.ofLine(relation, item, group);
}

/** A relation's label and the name of its category, as far as they are shown; undefined without either. */
function textsOf({ diagram, marks }: Frame, relation: DiagramRelation) {
  const replaced = marks?.relationLabels.get(relation.id);
  const text = replaced ?? relation.label;
  const tag =
    (diagram.view.labels.categories && diagram.relationCategories.get(relation.category)?.name) || '';
  // An empty replacement hides the label, category included, while a missing one leaves the
  // relation's own text in place.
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
  // The size shrinks along with the visibility: 13 at a font scale of 1, half visible and at zoom
  // 2, stays 13.
  const label = {
    text,
    fontName: relation.getLabelFontName(),
    fontSize: (view.isConceptMap() ? 16 : 13) * relation.getLabelFontScale() * visible * zoom,
    alpha: visible,
    tag,
    centred: view.isConceptMap(),
  };
  // A replaced text ignores the colours of line and relation.
  if (replaced) return { ...label, background: overrideColor, color: [0, 0, 0] };
  const background = diagram.setting('hrl', 1) ? colorOf(frame, relation, source) : undefined;
  return { ...label, background, color: relation.getTextColor(source.item, source.group, 'icd')[0] };
}
