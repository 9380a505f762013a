import type { Point } from '../../../core';
import { Selector } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { itemFrame } from '../../drawing/selectionFrames';
import { shapePolygon } from '../../drawing/shapes';
import type { DiagramItem } from '../../model/diagramItem';

/** Copies are made of what is so near to the window. */
const nearWindow = 400;
/** Of larger groups the cards alone are enough to see where they go. */
const mostShapes = 30;

/** What follows the pointer while items are dragged: copies of their cards and shapes. The cards stay behind, faintly. */
export class DragCopies {
  readonly #grix: Workspace;
  /** Moves as one: a browser has little to do for that, however many there are. */
  readonly #layer = document.createElement('div');
  readonly #copies: { item: number; element: HTMLElement }[] = [];
  readonly #originals: HTMLElement[] = [];

  constructor(grix: Workspace, items: readonly number[]) {
    this.#grix = grix;
    this.#layer.className = 'tvl-dragged-items';
    const { drawing, view } = grix.diagram;
    const drawn = items.flatMap((id) => view.drawn?.getItem(id) ?? []);
    const near = drawn.filter((item) => this.#isNear(item));
    if (!view.hasOnlyCards() && near.length <= mostShapes) for (const item of near) this.#addShape(item);
    for (const item of near) this.#addCard(item);
    for (const card of this.#originals) card.dataset.dragged = '';
    drawing.elements.textLayer.append(this.#layer);
  }

  #isNear({ after: { x, y } }: DiagramItem): boolean {
    const { page } = this.#grix.diagram;
    const along = (place: number, start: number, size: number) =>
      place > start - nearWindow && place < start + size + nearWindow;
    return along(x, page.scrollLeft, page.clientWidth) && along(y, page.scrollTop, page.clientHeight);
  }

  #add(item: DiagramItem): HTMLElement {
    const element = document.createElement('div');
    this.#layer.append(element);
    this.#copies.push({ item: item.id, element });
    return element;
  }

  #addShape(item: DiagramItem): void {
    const shape = new Selector(this.#add(item), { ...itemFrame, id: 'id-item-drag1' });
    this.#grix.diagram.drawing.selectionFrames.positionItemSelectorHandle(shape, item, 1000);
    shape.showicon(true);
    if (!item.image || !item.isPictured()) return;
    const picture = item.image.cloneNode() as HTMLImageElement;
    picture.className = 'tvl-dragged-picture';
    picture.style.clipPath = shapeClip(item.getShape());
    shape.element.prepend(picture);
  }

  #addCard(item: DiagramItem): void {
    const { drawing, view } = this.#grix.diagram;
    const label = drawing.labels.get(item.id);
    if (!label) return;
    const card = this.#add(item);
    card.className = 'id-item-drag2';
    const { left, top, width, height } = label;
    Object.assign(card.style, {
      left: `${left}px`,
      top: `${top}px`,
      width: `${width}px`,
      height: `${height}px`,
    });
    const copy = label.element.cloneNode(true) as HTMLElement;
    copy.querySelector('.itemselector')?.remove();
    copy.removeAttribute('data-pid');
    copy.removeAttribute('data-selected');
    copy.style.transform = `scale(${view.zoom})`;
    card.append(copy);
    this.#originals.push(label.element);
  }

  moveBy({ x, y }: Point): void {
    this.#layer.style.transform = `translate(${x}px, ${y}px)`;
  }

  /** Each item goes its own way to where it was dropped. */
  land(ways: ReadonlyMap<number, Point>, way: Point): void {
    for (const { item, element } of this.#copies) {
      const own = ways.get(item);
      if (own) element.style.transform = `translate(${own.x - way.x}px, ${own.y - way.y}px)`;
    }
  }

  remove(): void {
    this.#layer.remove();
    for (const card of this.#originals) delete card.dataset.dragged;
  }
}

/** The outline of a shape that fills its box, as a style. */
function shapeClip(shape: string): string {
  const corners = shapePolygon({ x: 50, y: 50 }, 100, 100, shape);
  return corners.length ? `polygon(${corners.map(({ x, y }) => `${x}% ${y}%`).join(', ')})` : 'circle()';
}
