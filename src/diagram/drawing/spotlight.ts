import type { Grix } from '../../component';
import { luminance } from '../model/cardColors';
import type { DiagramItem } from '../model/diagramItem';
import type { DiagramRelation } from '../model/diagramRelation';
import type { DiagramView } from '../view';
import type { Drawing } from './drawing';
import { labelGap, shapeExtent } from './labelGap';
import { arrowsOf, edgeRelation, fillRelation, type RelationForm } from './relationForm';

const margin = 10;

/** Dims the diagram around the item that a presentation shows. */
export function drawFocusSpotlight(grix: Grix, drawing: Drawing, progress: number): void {
  const focus = grix.presentation.getFocus?.();
  const { drawn: diagram } = grix.diagram.view;
  const item = focus && diagram?.getItem(focus.item);
  if (!focus || !diagram || !item) return;
  const { marks } = drawing.elements;
  const context = drawing.layers.drawMarks();
  if (!context) return;
  context.save();
  context.setTransform(1, 0, 0, 1, 0, 0);
  const bright = 255 * luminance(drawing.background.getBackgroundColor()) > 163;
  context.fillStyle = bright ? 'rgb(0 0 0 / 10%)' : 'rgb(255 255 255 / 20%)';
  context.fillRect(0, 0, marks.width, marks.height);
  context.restore();

  context.save();
  context.globalCompositeOperation = 'destination-out';
  context.fillStyle = '#000';
  const cut = (shown: DiagramItem, round: boolean) => cutOut(context, drawing, shown, progress, round);
  const cutRelations = (to: number) => {
    for (const relation of diagram.getRelationsBetween(item.id, to)) drawRelationMask(context, relation);
  };
  cut(item, true);
  for (const id of focus.children) {
    const child = diagram.getItem(id);
    if (!child || child === item) continue;
    cut(child, false);
    cutRelations(id);
  }
  if (diagram.getItem(focus.previous)) cutRelations(focus.previous);
  context.restore();
}

function cutOut(
  context: CanvasRenderingContext2D,
  drawing: Drawing,
  item: DiagramItem,
  progress: number,
  round: boolean,
): void {
  const { x, y, radius } = item.placeAt(progress);
  const size = item.getFontScale() * radius;
  const gap = labelGap(item, size, item.diagram.view.zoom);
  const { width = 0, height = 0 } = drawing.labels.get(item.id) ?? {};
  context.beginPath();
  if (round) {
    context.arc(x, y - (height + gap) / 2, margin + Math.hypot(width, height + gap) / 2, 0, 2 * Math.PI);
  } else {
    context.roundRect(
      x - width / 2 - margin,
      y - height - gap - margin,
      width + 2 * margin,
      height + gap + shapeExtent(item, size).y + 2 * margin,
      margin,
    );
  }
  context.fill();
}

/** Fills a relation as last drawn, wider than it is. */
function drawRelationMask(context: CanvasRenderingContext2D, relation: DiagramRelation): void {
  traceDrawn(context, relation, (view, form) => fillRelation(context, view, form, 4));
}

/** Marks a relation as last drawn with a seam. */
export function drawRelationSeam(
  context: CanvasRenderingContext2D,
  relation: DiagramRelation,
  color: string,
): void {
  traceDrawn(context, relation, (view, form) => edgeRelation(context, view, form, color));
}

function traceDrawn(
  context: CanvasRenderingContext2D,
  relation: DiagramRelation,
  trace: (view: DiagramView, form: RelationForm) => void,
): void {
  const curve = relation.getUntiltedCurve();
  if (!curve) return;
  const { view } = relation.diagram;
  const bends = relation.interpolateBendPoints(curve.start, curve.end, 1000);
  context.save();
  context.scale(1, view.drawingScaleY);
  trace(view, { ...curve, bends, heads: arrowsOf(relation, 1000) });
  context.restore();
}
