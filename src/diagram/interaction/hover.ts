import type { Grix } from '../../component';
import { type InputEvent, isTouchEvent } from '../../core';
import { controlOf, Selector, tvltooltip } from '../../widgets';
import type { HitResult } from '../model/hitResult';
import { display } from '../view';
import type { Gestures } from './gestures';
import { isSameHoverTarget } from './hitTest';
import { isClassShown, isFormatPopupOpen, isPointerOverPopup } from './popupArea';
import type { RelationHover } from './relationHover';

/** The pointer often only passes over relations. */
const relationDelay = 40;

/** Follows the pointer over the canvases: shapes get their frame, relations their mark, card and bar. */
export class Hover {
  readonly #grix: Grix;
  readonly #gestures: Gestures;
  readonly #relations: RelationHover;
  #timer = 0;

  constructor(grix: Grix, gestures: Gestures, relations: RelationHover) {
    this.#grix = grix;
    this.#gestures = gestures;
    this.#relations = relations;
  }

  onMouseMove(event: InputEvent, clicked: boolean): void {
    const { diagram, views } = this.#grix;
    if (isFormatPopupOpen()) return;
    // A click picks something else at once; a pointer on its way to the bar must not lose it.
    if (!clicked && views.isContextToolbarVisible()) {
      if (isPointerOverPopup(this.#grix, event)) views.cancelToolbarHideTimer();
      else views.scheduleContextToolbarHide();
      return;
    }
    const drawn = diagram.view.diagram;
    if (!drawn || this.#gestures.busy) return;
    const hit = diagram.hitTest(event);
    const { itemIndex = -1, relationIndex = -1, groupIndex = -1 } = hit ?? {};
    const opensGroup = groupIndex >= 0 && diagram.view.hideItemsMode !== undefined;
    const pointed = itemIndex >= 0 || relationIndex >= 0 || opensGroup;
    diagram.drawing.elements.marks.classList.toggle('cursorpointer', pointed);
    this.onHover(hit, event, clicked);
    const frames = ['itemselector', 'relationselector'];
    if (tvltooltip.isvisible() || frames.some((name) => isClassShown(this.#grix.element, name))) {
      if (isPointerOverPopup(this.#grix, event)) views.cancelToolbarHideTimer();
      else if (relationIndex < 0) views.scheduleContextToolbarHide();
    }
  }

  onHover(hit: HitResult | undefined, event?: InputEvent, clicked = false): void {
    const { diagram, element } = this.#grix;
    const drawn = diagram.view.diagram;
    if (!drawn) return;
    const before = drawn.lastHover;
    drawn.lastHover = hit;
    const relation = drawn.relations[hit?.relationIndex ?? -1];
    if (isSameHoverTarget(before, hit) && !(relation && clicked && !this.#relations.isOpen)) return;
    clearTimeout(this.#timer);
    const frame = element.getElementsByClassName('id-item-hover')[0] as HTMLElement;
    frame.style.display = 'none';
    if (hit && relation) {
      this.#timer = window.setTimeout(() => {
        const isCurrent = diagram.view.diagram === drawn && drawn.getRelation(relation.id) === relation;
        // Whoever opened a panel in the meantime has gone on to it.
        const isElsewhere = this.#grix.shell.isEditing() || isFormatPopupOpen();
        if (isCurrent && !isElsewhere) this.#relations.show(relation, hit, clicked);
      }, relationDelay);
      return;
    }
    this.#relations.unmark();
    const item = drawn.items[hit?.itemIndex ?? -1];
    if (!item || !event || isTouchEvent(event) || diagram.view.displayMode > display.diagram) return;
    tvltooltip.close();
    frame.dataset.pid = String(item.id);
    diagram.drawing.selection.positionItemSelectorHandle(controlOf(frame, Selector)!, item, 1000);
  }
}
