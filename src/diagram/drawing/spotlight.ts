import { type Point, type PresentationFocus, toCssRgb } from '../../core';
import type { DiagramView } from '../diagramView';
import type { DiagramItem } from '../model/diagramItem';
import type { DiagramRelation } from '../model/diagramRelation';
import type { Drawing } from './drawing';
import { FocusCard } from './focusCard';
import type { Area } from './frame';
import { shapeExtent } from './labelGap';
import { arrowsOf, edgeRelation, type RelationForm } from './relations/relationForm';
import './spotlight.css';

/** Lines and shapes reach so far beyond the points that they lead to. */
const around = 60;

const comes = { duration: 360, easing: 'ease-out' };
const goes = { duration: 300, easing: 'ease-out', fill: 'forwards' } as const;

/** What is seen of an item and of what belongs to it, ready to be put on the page. */
interface Stage {
  key: string;
  item: DiagramItem;
  near: number[];
  card: FocusCard;
  /** The shapes of all, and the lines between them. */
  part: HTMLCanvasElement;
  /** Of all that is large, on the drawing surface. */
  middle: Point;
}

/**
 * Lets the diagram step back behind the item that a presentation shows: a veil lies over it, and upon that once more
 * what belongs to the item. Nothing of it is drawn while the page moves.
 */
export class Spotlight {
  readonly #view: DiagramView;
  readonly #drawing: Drawing;
  #veil: HTMLElement | undefined;
  #stage: Stage | undefined;
  #next: Stage | undefined;

  constructor(view: DiagramView, drawing: Drawing) {
    this.#view = view;
    this.#drawing = drawing;
  }

  /** Makes what will be shown next while there is time for it. */
  prepare(focus: PresentationFocus): void {
    this.#next = this.#make(focus);
  }

  /** Shows something else. Gives the place that belongs in the middle of the page then. */
  turnTo(focus: PresentationFocus | undefined, moves: boolean): Point | undefined {
    const before = this.#stage;
    const stage = focus && (this.#next?.key === this.#keyOf(focus) ? this.#next : this.#make(focus));
    const isNew = moves && stage?.item.id !== before?.item.id;
    this.#stage = stage;
    this.#next = undefined;
    before?.card.leave(isNew);
    fadeOut(before?.part, isNew);
    this.#drawing.labels.light(stage?.near);
    if (!stage) {
      fadeOut(this.#veil, moves);
      this.#veil = undefined;
      return undefined;
    }
    const { background, elements } = this.#drawing;
    const { surface, textLayer } = elements;
    if (!this.#veil) {
      this.#veil = document.createElement('div');
      this.#veil.className = 'tvl-veil';
      surface.append(this.#veil);
      if (moves) this.#veil.animate([{ opacity: 0 }, {}], comes);
    }
    this.#veil.style.backgroundColor = toCssRgb(background.getBackgroundColor());
    surface.append(stage.part);
    if (isNew) stage.part.animate([{ opacity: 0 }, {}], comes);
    stage.card.show(textLayer, isNew);
    return stage.middle;
  }

  /** What was made for one focus serves as long as nothing moves. */
  #keyOf({ item, previous, children, context }: PresentationFocus): string {
    const { drawn } = this.#view;
    const { clientWidth, clientHeight } = this.#drawing.elements.page;
    const { x, y } = drawn?.getItem(item)?.after ?? { x: 0, y: 0 };
    const around = children.length ? children : context;
    return [item, previous, drawn?.revision, x, y, clientWidth, clientHeight, ...around].join();
  }

  #make(focus: PresentationFocus): Stage | undefined {
    const { drawn: diagram } = this.#view;
    const itemOf = (id: number) => {
      const found = diagram?.getItem(id);
      return found?.disappearing ? undefined : found;
    };
    const item = itemOf(focus.item);
    if (!item) return undefined;
    const around = focus.children.length ? focus.children : focus.context;
    const near = around.flatMap((id) => (id === item.id ? [] : (itemOf(id) ?? [])));
    const card = this.#makeCard(item, near);
    const [own, shape] = [card.areaAt(item.after, item), shapeArea(item)];
    const middle = {
      x: (Math.min(own.left, shape.left) + Math.max(own.right, shape.right)) / 2,
      y: (own.top + shape.bottom) / 2,
    };
    const part = this.#drawPart([item, ...near], focus.previous, middle);
    return { key: this.#keyOf(focus), item, near: near.map(({ id }) => id), card, part, middle };
  }

  #makeCard(item: DiagramItem, near: readonly DiagramItem[]): FocusCard {
    const { elements, labels } = this.#drawing;
    const { clientWidth: width, clientHeight: height } = elements.page;
    const card = new FocusCard(labels.sizes, item, { width, height });
    const areas = near.flatMap((other) => {
      const { left = 0, top = 0, width = 0, height = 0 } = labels.get(other.id) ?? {};
      return [shapeArea(other), { left, top, right: left + width, bottom: top + height }];
    });
    card.avoid(areas, item);
    card.place(item.after, item);
    return card;
  }

  /** Draws what will be seen of some items and of the lines between them and the first one. */
  #drawPart(items: DiagramItem[], previous: number, { x, y }: Point): HTMLCanvasElement {
    const [{ diagram, id }] = items;
    const others = new Set(items.map((item) => item.id)).add(previous);
    const relations = diagram.relations.filter(({ fromItem, toItem }) => {
      const [from, to] = [diagram.items[fromItem]?.id, diagram.items[toItem]?.id];
      return (from === id && others.has(to)) || (to === id && others.has(from));
    });
    const { clientWidth: width, clientHeight: height } = this.#drawing.elements.page;
    const shapes = items.map((item) => shapeArea(item));
    const edge = (side: keyof Area, most: 'min' | 'max') => Math[most](...shapes.map((shape) => shape[side]));
    const left = Math.floor(Math.max(edge('left', 'min') - around, x - width));
    const top = Math.floor(Math.max(edge('top', 'min') - around, y - height));
    const right = Math.min(edge('right', 'max') + around, x + width);
    const bottom = Math.min(edge('bottom', 'max') + around, y + height);
    const canvas = this.#drawing.drawPart({ left, top, right, bottom }, items, relations);
    canvas.className = 'tvl-lit-part';
    return canvas;
  }

  /** Nothing of it stays on the page. */
  clear(): void {
    if (this.#stage) this.turnTo(undefined, false);
  }
}

function fadeOut(element: HTMLElement | undefined, moves: boolean): void {
  if (!moves || !element?.isConnected) {
    element?.remove();
    return;
  }
  const fade = element.animate([{}, { opacity: 0 }], goes);
  fade.onfinish = () => element.remove();
}

function shapeArea(item: DiagramItem): Area {
  const { x, y, radius } = item.after;
  const reach = shapeExtent(item, item.getFontScale() * radius);
  return { left: x - reach.x, right: x + reach.x, top: y - reach.y, bottom: y + reach.y };
}

/** Marks a relation as last drawn with a seam. */
export function drawRelationSeam(
  context: CanvasRenderingContext2D,
  relation: DiagramRelation,
  color: string,
): void {
  const trace = (view: DiagramView, form: RelationForm) => edgeRelation(context, view, form, color);
  const curve = relation.getUntiltedCurve();
  if (!curve) return;
  const { view } = relation.diagram;
  const bends = relation.interpolateBendPoints(curve.start, curve.end, 1000);
  context.save();
  context.scale(1, view.drawingScaleY);
  trace(view, { ...curve, bends, heads: arrowsOf(relation, 1000) });
  context.restore();
}
