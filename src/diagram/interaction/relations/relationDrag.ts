import {
  activeTouches,
  bindMouseOrTouchEvent,
  followDrag,
  type InputEvent,
  isTouchEvent,
  type Point,
  pointDistance,
  startDragAutoScroll,
  stopDragAutoScroll,
  toCssRgba,
  translate,
  unbindMouseOrTouchEvent,
  updateDragAutoScroll,
  withWaitScreen,
} from '../../../core';
import { tvltooltip } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { fillCurvedRelation } from '../../drawing/relations/relationCurve';
import { onlyThrough } from '../../loading/outOfSight';
import type { DiagramItem } from '../../model/diagramItem';
import { accentColor } from '../../model/pageColor';
import type { DropGround } from '../../shownView';
import type { Gestures } from '../gestures';
import { dragThreshold, isFullyVisible, pageOffset, pagePoint, placeIn } from '../pointerPlace';
import { orderByAngle } from './childOrder';
import { type RelationTarget, RelationTargets } from './relationTarget';

type Kind = 'newrelation' | 'movefrom' | 'moveto';

interface Drag {
  kind: Kind;
  /** The start item of a new relation, or the relation whose end is moved. */
  id: number;
  /** Ends of an existing relation. */
  from: number;
  to: number;
  start: Point;
  offset: Point;
  last: InputEvent | undefined;
  /** The frame around the end that is moved. */
  end: HTMLElement | undefined;
  /** The entry of a list that the line comes from. */
  entry: HTMLElement | undefined;
  moved: boolean;
}

/** One end of a relation, with the items that it joins as it is drawn. */
interface RelationEnd {
  id: number;
  from: number;
  to: number;
  movesStart: boolean;
}

/** Elements from which relations are drawn: the frame around an item and those around a relation's ends. */
const sources = '.itemselector, .id-relation-from-selector, .id-relation-to-selector';

/** Draws new relations with a rubber line, and leads existing ones to other items. */
export class RelationDrag implements DropGround {
  readonly #grix: Workspace;
  readonly #gestures: Gestures;
  readonly #targets: RelationTargets;
  #drag: Drag | undefined;
  #unfollow = () => {};

  constructor(grix: Workspace, gestures: Gestures) {
    this.#grix = grix;
    this.#gestures = gestures;
    this.#targets = new RelationTargets(grix);
  }

  /** Lets relations be dragged while the diagram is edited. */
  bindFrames(): void {
    const { diagram } = this.#grix;
    const { textLayer } = diagram.drawing.elements;
    bindMouseOrTouchEvent(textLayer, 'mousedown.dragRelation', (event) => {
      // The mouse may press a label before its frame is there.
      const isQuick = !isTouchEvent(event) && !this.#gestures.busy && !diagram.view.movesByCard();
      const wanted = isQuick ? `${sources}, .itemtext > a` : sources;
      const source = (event.target as Element).closest<HTMLElement>(wanted);
      // The frame around a card on a board moves the card.
      const button = diagram.view.movesByCard() && source?.querySelector('.tvl-selector-button');
      if (button && !button.contains(event.target as Node)) return undefined;
      return source && diagram.view.editMode ? this.start(event, source) : undefined;
    });
  }

  /** A new relation can be drawn from the element; its data say from which item. */
  bind(element: HTMLElement): void {
    unbindMouseOrTouchEvent(element, 'mousedown.dragRelation');
    bindMouseOrTouchEvent(element, 'mousedown.dragRelation', (event) => this.start(event, element));
  }

  start(event: InputEvent, source: HTMLElement): false | undefined {
    const { shown } = this.#grix.views;
    if (shown.dragEntry) {
      shown.dragEntry(event, source);
      return undefined;
    }
    if (this.#drag) {
      this.end();
      return false;
    }
    if ((event as MouseEvent).button > 0 || activeTouches.ids.length > 1) return undefined;
    const { classList } = source;
    // The button of the bar for new relations stands for the item of its bar.
    const { dataset } = source.closest<HTMLElement>('[data-pid]') ?? source;
    const kind: Kind = classList.contains('id-relation-from-selector')
      ? 'movefrom'
      : classList.contains('id-relation-to-selector')
        ? 'moveto'
        : 'newrelation';
    const { page, surface } = this.#grix.diagram;
    const entry = dataset.itemid ? source : undefined;
    this.#drag = {
      kind,
      id: Number(dataset.pid),
      from: Number(dataset.pfrom),
      to: Number(dataset.pto),
      start: pagePoint(event),
      offset: pageOffset(surface),
      last: undefined,
      end: kind === 'newrelation' ? undefined : source,
      entry,
      moved: false,
    };
    this.#gestures.forget('relation');
    this.#unfollow = followDrag('dragRelation', {
      move: (moved) => {
        const answer = this.move(moved);
        // A finger may still scroll the list that the line comes from.
        return entry ? undefined : answer;
      },
      end: (released) => this.end(released),
      isMoving: () => this.#drag?.moved === true,
    });
    startDragAutoScroll(page, () => this.#drag?.last && this.move(this.#drag.last));
    return false;
  }

  /** How far the pointer came on the page or, when that is more, on the scrolled surface. */
  #distance({ start, offset }: Drag, event: Event): number {
    const now = pageOffset(this.#grix.diagram.surface);
    const at = pagePoint(event);
    const scrolled = { x: at.x - now.x + offset.x, y: at.y - now.y + offset.y };
    return Math.max(pointDistance(at, start), pointDistance(scrolled, start));
  }

  move(event: InputEvent): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    if (!drag.moved && this.#distance(drag, event) <= dragThreshold) return false;
    if (!drag.moved) {
      drag.moved = true;
      this.#gestures.begin('relation');
      tvltooltip.close();
      this.#grix.diagram.hover.clear();
      this.#grix.diagram.newRelations.clearView(true);
    }
    drag.last = event;
    const { diagram, views } = this.#grix;
    const { drawing } = diagram;
    const { x, y } = pagePoint(event);
    const isDated = drag.kind === 'newrelation' && views.timeline.showDrop([drag.id], x, y);
    const fixed = this.#fixedEnd(drag);
    const anchor = fixed?.after ?? this.#entryPlace(drag.entry);
    if (!anchor) return false;
    const place = this.#targetAt(drag, event);
    this.#targets.mark(isDated ? undefined : place.entry);
    if (drag.entry && !isDated && !place.isInView) {
      this.clearLine();
      updateDragAutoScroll(x, y, true);
      return false;
    }
    const target = isDated || place.entry ? undefined : diagram.view.drawn?.getItem(place.item);
    const free =
      this.#entryPlace(place.entry) ??
      (target && target !== fixed ? target.after : placeIn(drawing.elements.textLayer, event));
    if (drag.end) {
      const { style, offsetWidth, offsetHeight } = drag.end;
      style.left = `${free.x - offsetWidth / 2}px`;
      style.top = `${free.y - offsetHeight / 2}px`;
    }
    if (drag.kind === 'movefrom') this.#drawLine(free, anchor);
    else this.#drawLine(anchor, free);
    const isThere = target !== undefined && isFullyVisible(drawing.elements.page, this.#card(target));
    updateDragAutoScroll(x, y, isDated || isThere || !place.isInView);
    return false;
  }

  #targetAt({ kind, id, from, to, entry }: Drag, event: InputEvent): RelationTarget {
    const target = this.#targets.find(event, () => this.itemAt(event), entry !== undefined);
    if (kind === 'newrelation' || target.item < 0) return target;
    const fixed = kind === 'movefrom' ? to : from;
    const below = onlyThrough(this.#grix, fixed, [id], this.#grix.session.root);
    return below.has(target.item) ? { ...target, item: -1 } : target;
  }

  drawFromEntry(entry: HTMLElement, event: InputEvent): void {
    const { page, textLayer } = this.#grix.diagram.drawing.elements;
    const target = this.#itemAt(event);
    this.#drawLine(this.#entryPlace(entry)!, target?.after ?? placeIn(textLayer, event));
    const { x, y } = pagePoint(event);
    updateDragAutoScroll(x, y, target !== undefined && isFullyVisible(page, this.#card(target)));
  }

  clearLine(): void {
    this.#grix.diagram.drawing.layers.clearMarks();
  }

  itemAt(event: InputEvent): number {
    return this.#itemAt(event)?.id ?? -1;
  }

  #card({ id }: DiagramItem): Element | undefined {
    return this.#grix.diagram.drawing.labels.get(id)?.element;
  }

  /** Where the entry of a list meets the diagram. */
  #entryPlace(entry: HTMLElement | undefined): Point | undefined {
    if (!entry) return undefined;
    const { right, top, height } = entry.getBoundingClientRect();
    const corner = this.#grix.diagram.drawing.elements.textLayer.getBoundingClientRect();
    return { x: right - corner.left, y: top + height / 2 - corner.top };
  }

  #fixedEnd({ kind, id, from, to }: Drag): DiagramItem | undefined {
    const fixed = { newrelation: id, movefrom: to, moveto: from }[kind];
    return this.#grix.diagram.view.drawn?.getItem(fixed);
  }

  #itemAt(event: InputEvent): DiagramItem | undefined {
    const { diagram } = this.#grix;
    return diagram.view.drawn?.items[diagram.hitTest(event, true)?.itemIndex ?? -1];
  }

  #drawLine(from: Point, to: Point): void {
    const { view, drawing } = this.#grix.diagram;
    const context = drawing.layers.drawMarks();
    if (!context) return;
    context.fillStyle = toCssRgba(accentColor(), 1);
    const line = {
      start: from,
      end: to,
      startWidth: 2 * view.zoom,
      endWidth: 1.4 * view.zoom,
      curvature: 0,
      trajectoryOffset: 0,
    };
    fillCurvedRelation(context, view.zoom, line, { start: false, end: true });
  }

  /** Ends the line at what lies under the pointer; without an event nothing changes. */
  end(event?: InputEvent): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    this.#drag = undefined;
    stopDragAutoScroll();
    this.#unfollow();
    if (!drag.moved) return undefined;
    const { diagram, views } = this.#grix;
    const { drawing, newRelations, view } = diagram;
    const isDated = views.timeline.endDrop(event && pagePoint(event));
    this.clearLine();
    this.#targets.mark();
    this.#gestures.end('relation');
    const isDone = isDated || (event && view.editMode && this.#drop(drag, event));
    // What lies under the bar can be meant, too.
    newRelations.clearView(false);
    if (drag.end && !isDone) drawing.drawFrame(1000, { keepOverlays: true });
    return false;
  }

  /** False when the end of an existing relation has to go back to where it was. */
  #drop(drag: Drag, event: InputEvent): boolean {
    const { kind, id, from, to } = drag;
    const { drawing } = this.#grix.diagram;
    const { item, isInView } = this.#targetAt(drag, event);
    const isFar = this.#distance(drag, event) > dragThreshold;
    if (kind === 'newrelation') {
      if (!isFar) return true;
      if (item >= 0) void this.#grix.diagram.newRelations.create({ from: id, to: item });
      else if (isInView && !drag.entry) this.#addChild(id, event);
      return true;
    }
    if (!isFar) {
      this.#grix.diagram.selection.clickItem(
        kind === 'movefrom' ? from : to,
        event.shiftKey,
        event.ctrlKey || event.metaKey,
      );
    } else if (item >= 0 && item !== from && item !== to) {
      const end = { id, from, to, movesStart: kind === 'movefrom' };
      this.moveEnd(end, item).catch(() => drawing.drawFrame(1000, { keepOverlays: true }));
      return true;
    }
    return false;
  }

  /** Leads one end of a relation to another item. Rejects when it could not. */
  moveEnd({ id, from, to, movesStart }: RelationEnd, target: number): Promise<void> {
    const { editing, knowledge } = this.#grix;
    return withWaitScreen(async () => {
      const { r, fr, to: end } = await knowledge.relations.get(id);
      if (r === 0) throw new Error('The relation is gone.');
      // It may have been turned around since it was drawn.
      const turned = fr === to && end === from;
      const ofStart = movesStart !== turned;
      const ends = ofStart ? { idfrom: target } : { idto: target };
      const undoText = translate(ofStart ? 'move_start_point' : 'move_end_point');
      await editing.relations.updateRelation(id, ends, undoText);
    });
  }

  /** Dropped on empty space the line ends in a new item. */
  #addChild(parentId: number, event: InputEvent): void {
    const { diagram, editing } = this.#grix;
    const { view, drawing } = diagram;
    const parent = view.drawn?.getItem(parentId);
    if (!parent) return;
    const children = view
      .drawn!.items.filter((item) => item.parentId === parentId && !item.disappearing)
      .map(({ after, sequence }) => ({ place: after, order: sequence }));
    const drop = placeIn(drawing.elements.textLayer, event);
    const sequence = orderByAngle(parent.after, children, drop, !view.isFlowchartTopDown());
    void editing.creation.createItem({ parent: parentId, sequence, ...drop });
  }
}
