/*
 * Turns a press on a repository entry into a drag that can end in a drop on the diagram. A press
 * only arms a Drag; it counts as moving once the pointer has gone `dragThreshold` from its start,
 * and until then nothing is marked or drawn. `followDrag` and the auto-scroll both feed `#move`,
 * which keeps the last event so that scrolling can replay it under a resting pointer. `#end`
 * forgets the drag first, then undoes the marks, and hands the ids to RecordDrops only for a
 * release over the diagram in edit mode.
 */
import {
  activeTouches,
  elementAt,
  followDrag,
  getPageX,
  getPageY,
  type InputEvent,
  type Point,
  pointDistance,
  startDragAutoScroll,
  stopDragAutoScroll,
  updateDragAutoScroll,
} from '../../../core';
import { dragThreshold, pagePoint, placeIn } from '../../../diagram';
import { tvltooltip } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import type { RecordDrops } from './recordDrops';

interface Drag {
  entry: HTMLElement;
  ids: readonly number[];
  start: Point;
  last: InputEvent | undefined;
  moved: boolean;
}

/** Carries records out of their panel: onto an item, or to where a new one shall stand. */
export class RecordDrag {
  readonly #grix: Workspace;
  readonly #drops: RecordDrops;
  #drag: Drag | undefined;
  #unfollow = () => {};

  constructor(grix: Workspace, drops: RecordDrops) {
    this.#grix = grix;
    this.#drops = drops;
  }

  startRepositoryDrag(event: InputEvent, entry: HTMLElement, ids: readonly number[]): false | undefined {
    const { diagram, views } = this.#grix;
    // A start while a drag is still running cancels that drag instead of beginning a second one.
    if (this.#drag) {
      this.#end();
      return false;
    }
    if ((event as MouseEvent).button > 0 || activeTouches.ids.length > 1 || !views.shown.dropGround)
      return undefined;
    diagram.gestures.forget('relation');
    this.#drag = { entry, ids, start: pagePoint(event), last: undefined, moved: false };
    this.#unfollow = followDrag('repositoryDrag', {
      move: (moved) => this.#move(moved),
      end: (released) => this.#end(released),
      isMoving: () => this.#drag?.moved === true,
    });
    startDragAutoScroll(diagram.page, () => this.#drag?.last && this.#move(this.#drag.last));
    return undefined;
  }

  #move(event: InputEvent): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    // The distance counts only until the drag has begun, so coming back near the start does not
    // turn it into a click again.
    if (!drag.moved && pointDistance(pagePoint(event), drag.start) < dragThreshold) return undefined;
    const { diagram, views } = this.#grix;
    if (!drag.moved) {
      drag.moved = true;
      drag.entry.classList.add('tvl-gallery-item-dragging');
      diagram.gestures.begin('relation');
      diagram.hover.clear();
      tvltooltip.close();
    }
    // Set only past the threshold, so the auto-scroll callback does nothing for a press that has
    // not moved yet.
    drag.last = event;
    if (!this.#isOut(event)) {
      views.shown.dropGround?.clearLine();
      updateDragAutoScroll(getPageX(event), getPageY(event), true);
      return undefined;
    }
    views.shown.dropGround?.drawFromEntry(drag.entry, event);
    return false;
  }

  /** Over the diagram, and not over the panel or anything else that covers it. */
  #isOut(event: InputEvent): boolean {
    const x = getPageX(event) - window.scrollX;
    const y = getPageY(event) - window.scrollY;
    return this.#grix.diagram.page.contains(elementAt(x, y));
  }

  /** Without an event nothing is dropped. */
  #end(event?: InputEvent): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    // Forgotten before anything else, so a further call finds no drag and the clean-up below runs
    // once.
    this.#drag = undefined;
    stopDragAutoScroll();
    this.#unfollow();
    if (!drag.moved) return undefined;
    const { diagram, views } = this.#grix;
    drag.entry.classList.remove('tvl-gallery-item-dragging');
    views.shown.dropGround?.clearLine();
    diagram.gestures.end('relation');
    if (event && diagram.view.editMode && this.#isOut(event)) this.#drop(drag.ids, event);
    // False for the release of a real drag, undefined for a cancelled one.
    return event && false;
  }

  #drop(ids: readonly number[], event: InputEvent): void {
    const { diagram, views } = this.#grix;
    const { dropGround, traits } = views.shown;
    const target = dropGround?.itemAt(event) ?? -1;
    // Item 0 is a hit, too; -1 stands for no item or no drop ground.
    if (target >= 0) void this.#drops.attachRecordsToItem(ids, target);
    else if (traits.flat) void this.#drops.newItemWithAttachments(ids, placeIn(diagram.surface, event));
  }
}
