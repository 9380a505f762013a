/*
 * Works out where parts of the drawn diagram stand in the browser window, from model coordinates
 * instead of an element for each part. The text layer's corner and scale are read once on
 * construction, so an instance holds only until the page scrolls or the layer is scaled;
 * `FlatView.look` makes a new one for each call. Lookups give `undefined` for what isn't drawn or
 * is disappearing.
 */
import type { Point } from '../../core';
import type { Workspace } from '../../workspace';
import { shapeExtent } from '../drawing/labelGap';
import type { DiagramGroup } from '../model/diagramGroup';
import type { DiagramItem } from '../model/diagramItem';
import type { Sight } from '../shownView';

const nameOf = (label: string): string => label.trim().toLowerCase();

/** Where the diagram is seen now: no label needs an element for it. */
export class FlatSight implements Sight {
  readonly #grix: Workspace;
  readonly #corner: Point;
  /** The picture may be scaled for a moment. */
  readonly #scale: number;

  constructor(grix: Workspace) {
    this.#grix = grix;
    const { textLayer } = grix.diagram.drawing.elements;
    const { left, top, width } = textLayer.getBoundingClientRect();
    this.#corner = { x: left, y: top };
    // The bounding box includes CSS transforms and `offsetWidth` doesn't: 600 over 800 gives 0.75.
    // A layer without width gives NaN, which becomes 1.
    this.#scale = width / textLayer.offsetWidth || 1;
  }

  #inWindow(left: number, top: number, right: number, bottom: number): DOMRect {
    const [{ x, y }, scale] = [this.#corner, this.#scale];
    return new DOMRect(x + scale * left, y + scale * top, scale * (right - left), scale * (bottom - top));
  }

  #itemOf(id: number): DiagramItem | undefined {
    const item = this.#grix.diagram.view.drawn?.getItem(id);
    return item?.disappearing ? undefined : item;
  }

  item(id: number): DOMRect | undefined {
    const item = this.#itemOf(id);
    const card = item && this.#grix.diagram.drawing.cardOf(item);
    if (!card) return undefined;
    // As its element stands.
    const [left, top] = [Math.round(card.left), Math.round(card.top)];
    // Only the corner is rounded, the size stays exact: a card from 10.6 to 110.2 starts at 11 and
    // is still 99.6 wide.
    return this.#inWindow(left, top, left + card.right - card.left, top + card.bottom - card.top);
  }

  itemWithShape(id: number): DOMRect | undefined {
    const item = this.#itemOf(id);
    const card = item && this.#grix.diagram.drawing.cardOf(item);
    if (!item || !card) return undefined;
    const { x, y, radius } = item.now;
    const reach = shapeExtent(item, item.getFontScale() * radius);
    const [left, right] = [Math.min(card.left, x - reach.x), Math.max(card.right, x + reach.x)];
    // The shape can widen the box to the sides and downwards, but the top is always the card's.
    return this.#inWindow(left, card.top, right, Math.max(card.bottom, y + reach.y));
  }

  relation(id: number): DOMRect | undefined {
    const relation = this.#grix.diagram.view.drawn?.getRelation(id);
    const spot = relation?.visibleAfter ? relation.getLabelAnchor() : undefined;
    // A rectangle without width or height, as only the anchor point is known.
    return spot && this.#inWindow(spot.x, spot.y, spot.x, spot.y);
  }

  band(name: string, isLane: boolean): DOMRect | undefined {
    const wanted = nameOf(name);
    const isMeant = ({ axis, label, disappearing }: DiagramGroup) => {
      // Labels may end in the number of their cards.
      const [own, start] = [nameOf(label), `${wanted} (`];
      // Axis 0 holds columns, 1 lanes. "done" finds "Done (3)" but not "Done soon".
      return axis === Number(isLane) && !disappearing && (own === wanted || own.startsWith(start));
    };
    // A blank name ends here, before it could match a group without a label.
    const corners = wanted && this.#grix.diagram.view.drawn?.groups.find(isMeant)?.cornersAfter;
    if (!corners) return undefined;
    const [xs, ys] = [corners.map(({ x }) => x), corners.map(({ y }) => y)];
    return this.#inWindow(Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys));
  }

  isFree({ x, y }: Point): boolean {
    // Never dispatched; it only carries window coordinates to the hit test.
    const at = new MouseEvent('mousemove', { clientX: x, clientY: y });
    const { itemIndex = -1, relationIndex = -1 } = this.#grix.diagram.hitTest(at) ?? {};
    // Index 0 is a hit too, so only negative ones count as free.
    return itemIndex < 0 && relationIndex < 0;
  }
}
