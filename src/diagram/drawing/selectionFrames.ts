/*
 * Keeps DOM frames in the text layer in step with the selection. Each update works out which
 * selected items are drawn, removes the other item frames, creates those still lacking and places
 * them, then shows or hides the pair around a relation's ends. Item frames are held by item id and
 * thrown away when unused, while the end pair is made once and reused. The selection object is
 * shared with the caller, and an update may shorten it.
 */
import type { Point } from '../../core';
import { Selector } from '../../widgets';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import { isGone, isWaiting, type Selected } from './frame';
import { shapeExtent } from './labelGap';
import type { SelectedRelation } from './relations/drawRelations';
import type { SelectedEnd } from './relations/relationEnds';

/** Frames around items, which can be dragged. */
export const itemFrame = {
  'handle-background-color': '#FF0',
  'background-color': 'tvl-blue',
  iconindex: 344,
};
/** Those around the ends of a relation. */
const endFrame = {
  'handle-background-color': '#8CF',
  'background-color': 'tvl-yellow',
  iconindex: 346,
};
/**
 * Least width and height of a frame at zoom 1, so that tiny items still get one that can be
 * grasped.
 */
const smallest = 44;

/** How much larger the frame of the marked root is. */
const rootScale = 1.75;

/** The frames around selected items, and around both ends of the selected relation. */
export class SelectionFrames {
  readonly #textLayer: HTMLElement;
  readonly #selected: Selected;
  readonly #items = new Map<number, Selector>();
  /**
   * Undefined until a relation is first shown; from then on the same two frames are hidden and
   * moved.
   */
  #ends: { from: Selector; to: Selector } | undefined;
  /** Called with each new frame around an item. */
  onCreate: (element: HTMLElement, item: DiagramItem) => void = () => {};

  constructor(textLayer: HTMLElement, selected: Selected) {
    this.#textLayer = textLayer;
    this.#selected = selected;
  }

  createItemSelectorHandle(item: DiagramItem): Selector {
    // Without this a second call for the same id would leave the earlier element in the layer with
    // nothing to remove it.
    this.removeSelectorHandle(item.id);
    const selector = new Selector(this.#add(item.id), { ...itemFrame, id: 'id-item-selector' });
    this.#items.set(item.id, selector);
    this.onCreate(selector.element, item);
    return selector;
  }

  removeSelectorHandle(id: number): void {
    this.#items.get(id)?.element.remove();
    this.#items.delete(id);
  }

  /** Puts a frame around an item at a progress from 0 to 1000; also used for the hover frame. */
  positionItemSelectorHandle(selector: Selector, item: DiagramItem, progress: number): void {
    const { view, rootId } = item.diagram;
    const place = item.placeAt(progress);
    if (view.hasOnlyCards()) {
      const { extentWidth = 0, extentHeight = 0 } = item.record;
      const size = { width: extentWidth * view.zoom, height: extentHeight * view.zoom };
      // A card stands with its bottom edge on its place, but the frame is laid around a centre.
      // With a height of 80 and y at 200 the centre is 160, and the frame runs from 120 to 200.
      showAround(selector, { x: place.x, y: place.y - size.height / 2 }, size, view.zoom);
      selector.showicon(false);
      return;
    }
    const marked = item.id === rootId && view.markRoot > 0 ? rootScale : 1;
    const radius = item.getFontScale() * place.radius;
    const extent = shapeExtent(item, radius);
    // Pictured items take twice their half extents. Others get a frame wider than high: a radius
    // of 20 gives 60 by 40, or 105 by 70 for the marked root.
    const size = item.isPictured()
      ? { width: 2 * extent.x, height: 2 * extent.y * view.drawingScaleY }
      : { width: 3 * radius * marked, height: 2 * radius * marked };
    showAround(selector, place, size, view.zoom);
    selector.showicon(view.editMode && (item.id !== rootId || view.isFlowchart()));
  }

  /** Shows the frames of what is selected, and drops from the selection what is no longer drawn. */
  update(diagram: Diagram, progress: number, relation: SelectedRelation | undefined): void {
    const selected = this.#selected;
    // While a relation is selected this list is empty, so the item frames give way to those of its
    // ends.
    const shown = selected.items.filter((id) => {
      const item = diagram.getItem(id);
      return item && !relation && !isWaiting(item, progress) && !isGone(item, progress);
    });
    // Ids for which the view finds another item than the diagram being drawn. They have no frame
    // here yet but must stay selected.
    const coming = selected.items.filter((id) => diagram.view.findItem(id) !== diagram.getItem(id));
    if (!selected.items.some((id) => diagram.getItem(id))) selected.keepOnly(coming, true);
    for (const id of this.#items.keys()) if (!shown.includes(id)) this.removeSelectorHandle(id);
    for (const id of shown) {
      const item = diagram.getItem(id)!;
      const selector = this.#items.get(id) ?? this.createItemSelectorHandle(item);
      this.positionItemSelectorHandle(selector, item, progress);
    }
    // Before the end of a transition an item may merely be waiting, so the selection is cut down
    // to what is shown only at 1000.
    if (progress === 1000) selected.keepOnly([...shown, ...coming], relation !== undefined);
    this.#showEnds(diagram, relation);
  }

  clear(): void {
    for (const id of this.#items.keys()) this.removeSelectorHandle(id);
    this.#hideEnds();
  }

  #hideEnds(): void {
    for (const end of Object.values(this.#ends ?? {})) end.element.style.display = 'none';
  }

  #showEnds(diagram: Diagram, selected: SelectedRelation | undefined): void {
    if (!selected) {
      this.#hideEnds();
      return;
    }
    // The -1 keeps an item id off these elements; their pid is the relation's id, set below.
    this.#ends ??= {
      from: new Selector(this.#add(-1), { ...endFrame, id: 'id-relation-from-selector' }),
      to: new Selector(this.#add(-1), { ...endFrame, id: 'id-relation-to-selector' }),
    };
    const { relation } = selected;
    // A relation refers to its items by their index in the diagram, whereas the dataset carries
    // ids. It is written anew each time because the same frames serve whichever relation is
    // selected.
    const data = {
      pid: String(relation.id),
      pfrom: String(diagram.items[relation.fromItem].id),
      pto: String(diagram.items[relation.toItem].id),
    };
    for (const [selector, end] of [
      [this.#ends.from, selected.start],
      [this.#ends.to, selected.end],
    ] as [Selector, SelectedEnd][]) {
      Object.assign(selector.element.dataset, data);
      showAround(selector, end.centre, end, diagram.view.zoom);
    }
  }

  #add(id: number): HTMLElement {
    const element = document.createElement('div');
    if (id >= 0) element.dataset.pid = String(id);
    this.#textLayer.append(element);
    return element;
  }
}

function showAround(
  selector: Selector,
  centre: Point,
  size: { width: number; height: number },
  zoom: number,
): void {
  // The minimum shrinks with the zoom: 44 at zoom 1, 22 at 0.5. Growing happens around the centre,
  // so a width of 30 at x 100 becomes 44 from 78.
  const width = Math.max(smallest * zoom, size.width);
  const height = Math.max(smallest * zoom, size.height);
  selector.show(centre.x - width / 2, centre.y - height / 2, width, height, zoom);
}
