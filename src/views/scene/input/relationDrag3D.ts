import {
  followDrag,
  type InputEvent,
  isTouchEvent,
  listen,
  type Point,
  pointDistance,
  unlisten,
} from '../../../core';
import {
  type DropGround,
  dragThreshold,
  onlyThrough,
  pagePoint,
  type RelationTarget,
  RelationTargets,
} from '../../../diagram';
import type { Workspace } from '../../../workspace';
import { boxOnPage } from './besideRelation';
import type { DragLine } from './dragLine';
import type { Picking } from './picking';
import type { SceneBars } from './sceneBars';
import type { SceneCards } from './sceneCards';
import type { RelationEnds3D, ScenePlaces } from './scenePlaces';

/** So near to the end of a relation it is taken up, by mouse and by finger. */
const grabRadius = { mouse: 12, touch: 20 };

interface Drag {
  kind: 'new' | 'movefrom' | 'moveto';
  /** The start item of a new relation, or the relation whose end is moved. */
  id: number;
  /** Items that an existing relation joins. */
  from: number;
  to: number;
  /** The entry of a list that the line comes from. */
  entry: HTMLElement | undefined;
  start: Point;
  moved: boolean;
}

interface SceneParts {
  canvas: HTMLCanvasElement;
  controls: { enabled: boolean };
  places: ScenePlaces;
  picking: Picking;
  bars: SceneBars;
  cards: SceneCards;
  line: DragLine;
}

/** Connects items in the scene: a line is drawn out of a selected item, or an end of the selected relation is moved. */
export class RelationDrag3D implements DropGround {
  readonly #grix: Workspace;
  readonly #parts: SceneParts;
  readonly #targets: RelationTargets;
  #drag: Drag | undefined;
  /** Nobody keeps the user from turning the view. */
  #canTurn = true;
  #press: PointerEvent | undefined;
  /** The same press once more, for the view. */
  #handedOn: PointerEvent | undefined;
  #unfollow = () => {};

  constructor(grix: Workspace, parts: SceneParts) {
    this.#grix = grix;
    this.#parts = parts;
    this.#targets = new RelationTargets(grix);
    // Before the view begins to turn.
    listen(grix.diagram.surface, 'pointerdown.relationDrag3D', (event) => this.#onPress(event), {
      capture: true,
    });
  }

  #onPress(event: PointerEvent): void {
    if (event.target !== this.#parts.canvas || event === this.#handedOn) return;
    if (this.#drag) {
      // Two fingers are for the view, which has not heard of the first one.
      this.onDragEnd3D();
      if (this.#press) {
        this.#handedOn = new PointerEvent('pointerdown', this.#press);
        this.#parts.canvas.dispatchEvent(this.#handedOn);
      }
      return;
    }
    this.#press = event;
    const { diagram, shell } = this.#grix;
    if (event.button !== 0 || !event.isPrimary || !diagram.view.editMode || shell.covers.blocks('everything'))
      return;
    const start = pagePoint(event);
    const found = this.#endAt(start, isTouchEvent(event)) ?? this.#itemAt(start);
    if (found) this.#begin({ ...found, entry: undefined, start, moved: false });
  }

  #endAt(at: Point, byTouch: boolean): Pick<Drag, 'kind' | 'id' | 'from' | 'to'> | undefined {
    const id = this.#grix.diagram.selection.relation;
    const ends = this.#parts.places.getRelationEnds3D(id);
    if (!ends) return undefined;
    const [toStart, toEnd] = [pointDistance(at, ends.start), pointDistance(at, ends.end)];
    if (Math.min(toStart, toEnd) > (byTouch ? grabRadius.touch : grabRadius.mouse)) return undefined;
    return { kind: toStart <= toEnd ? 'movefrom' : 'moveto', id, from: ends.from, to: ends.to };
  }

  #itemAt(at: Point): Pick<Drag, 'kind' | 'id' | 'from' | 'to'> | undefined {
    const id = this.#parts.picking.pickItem3D(at);
    return this.#grix.diagram.selection.isSelected(id) ? { kind: 'new', id, from: id, to: -1 } : undefined;
  }

  /** Draws a relation from the entry of a list to an item of the scene. */
  startFromEntry(event: InputEvent, entry: HTMLElement): void {
    const id = Number(entry.dataset.itemid);
    if (this.#drag || (event as MouseEvent).button > 0) return;
    this.#begin({ kind: 'new', id, from: id, to: -1, entry, start: pagePoint(event), moved: false });
  }

  #begin(drag: Drag): void {
    this.#drag = drag;
    const { controls } = this.#parts;
    this.#canTurn = controls.enabled;
    controls.enabled = false;
    this.#grix.diagram.gestures.forget('relation');
    this.#unfollow = followDrag('relationDrag3D', {
      move: (event) => this.onDragMove3D(event),
      end: (event) => this.onDragEnd3D(event),
      isMoving: () => this.#drag?.moved === true,
    });
  }

  onDragMove3D(event: InputEvent): false | undefined {
    const drag = this.#drag;
    const at = pagePoint(event);
    if (!drag || (!drag.moved && pointDistance(at, drag.start) < dragThreshold)) return undefined;
    const { bars, cards, line, places } = this.#parts;
    if (!drag.moved) {
      drag.moved = true;
      this.#grix.diagram.gestures.begin('relation');
      cards.close();
      bars.hide();
    }
    const isDated = drag.kind === 'new' && this.#grix.views.timeline.showDrop([drag.id], at.x, at.y);
    const target = isDated ? undefined : this.#targetAt(drag, event);
    this.#targets.mark(target?.entry);
    const fixed = this.#fixedEnd(drag);
    const isOverList = drag.entry && !isDated && !target?.isInView;
    if (!fixed || isOverList) line.clearDragLine3D();
    else {
      const { top, height } = places.frame;
      // Over the timeline its head stays in sight.
      const pointer = target?.entry ? edgeOf(target.entry) : { x: at.x, y: Math.min(at.y, top + height - 2) };
      const kind = { movesStart: drag.kind === 'movefrom', hasHandle: drag.kind !== 'new' };
      line.drawDragLine3D({ fixed, pointer, target: target?.entry ? -1 : (target?.item ?? -1), ...kind });
    }
    // A finger may still scroll the list that the line comes from.
    return drag.entry ? undefined : false;
  }

  #fixedEnd({ kind, id, entry }: Drag): Point | undefined {
    const { places } = this.#parts;
    if (entry) return edgeOf(entry);
    if (kind === 'new') return places.getItemScreenCenter3D(id);
    const ends: RelationEnds3D | undefined = places.getRelationEnds3D(id);
    return kind === 'movefrom' ? ends?.end : ends?.start;
  }

  /** Lists take new relations only. */
  #targetAt({ kind, id, from, to, entry: source }: Drag, event: InputEvent): RelationTarget {
    const isNew = kind === 'new';
    const pick = () => this.#parts.picking.pickItem3D(pagePoint(event), isNew ? id : -1);
    const target = this.#targets.find(event, pick, source !== undefined || !isNew);
    if (isNew || target.item < 0) return target;
    const fixed = kind === 'movefrom' ? to : from;
    const below = onlyThrough(this.#grix, fixed, [id], this.#grix.session.root);
    const isRefused = target.item === from || target.item === to || below.has(target.item);
    return isRefused ? { ...target, item: -1, entry: undefined } : target;
  }

  /** Without an event nothing changes. */
  onDragEnd3D(event?: InputEvent): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    this.#drag = undefined;
    this.#unfollow();
    this.#parts.controls.enabled = this.#canTurn;
    this.#targets.mark();
    this.#parts.line.clearDragLine3D();
    if (!drag.moved) return undefined;
    const { diagram, views } = this.#grix;
    diagram.gestures.end('relation');
    const isDated = views.timeline.endDrop(event && pagePoint(event));
    if (event && !isDated && diagram.view.editMode) this.#drop(drag, this.#targetAt(drag, event));
    this.drawRelationHandles3D();
    return false;
  }

  #drop({ kind, id, from, to, entry }: Drag, { item, isInView }: RelationTarget): void {
    const { diagram, editing } = this.#grix;
    if (kind !== 'new') {
      if (item >= 0)
        diagram.relationDrag.moveEnd({ id, from, to, movesStart: kind === 'movefrom' }, item).catch(() => {});
      else this.#parts.bars.showRelationToolbar3D(id);
    } else if (item >= 0) void diagram.newRelations.create({ from: id, to: item });
    else if (isInView && !entry) void editing.creation.createItem({ parent: id });
  }

  drawFromEntry(entry: HTMLElement, event: InputEvent): void {
    const pointer = pagePoint(event);
    const ends = { fixed: edgeOf(entry), pointer, target: this.itemAt(event) };
    this.#parts.line.drawDragLine3D({ ...ends, movesStart: false, hasHandle: false });
  }

  clearLine(): void {
    this.#parts.line.clearDragLine3D();
    this.drawRelationHandles3D();
  }

  itemAt(event: InputEvent): number {
    return this.#parts.picking.pickItem3D(pagePoint(event));
  }

  /** Marks the ends of the selected relation, wherever they are seen now. */
  drawRelationHandles3D(): void {
    if (this.#drag?.moved) return;
    const { selection, view } = this.#grix.diagram;
    const ends = view.editMode && this.#parts.places.getRelationEnds3D(selection.relation);
    this.#parts.line.drawHandles(ends ? [ends.start, ends.end] : []);
  }

  dispose(): void {
    this.onDragEnd3D();
    unlisten(this.#grix.diagram.surface, '.relationDrag3D');
  }
}

/** Where the entry of a list meets the scene. */
function edgeOf(entry: HTMLElement): Point {
  const { left, top, width, height } = boxOnPage(entry);
  return { x: left + width, y: top + height / 2 };
}
