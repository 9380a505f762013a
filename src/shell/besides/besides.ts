import { listen, type Point } from '../../core';
import { type TooltipAnchor, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { type CardOptions, type CardSurroundings, openCard } from './card';
import { ItemBar } from './itemBar';
import { placeAt } from './placement';
import { isClassShown, isFormatPopupOpen, isPointerOverPopup, placeOf, popupAt } from './popupArea';
import { letPicksThrough, takePress } from './pressesThrough';
import { RelationBar } from './relationBar';

const delay = 300;

const shown = (root: ParentNode, selector: string): HTMLElement[] =>
  [...root.querySelectorAll<HTMLElement>(selector)].filter((element) => element.checkVisibility());

/**
 * What opens beside an item or a relation: its bar, the panels of the bar, its card. Whoever draws the element says
 * what it is and where. They go a moment after the pointer left: it may be on its way to them.
 */
export class Besides {
  readonly itemBar: ItemBar;
  readonly relationBar: RelationBar;
  readonly #grix: Workspace;
  #timer: number | undefined;
  /** Where the mouse is. After a touch it is nowhere. */
  #pointer: PointerEvent | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.itemBar = new ItemBar(grix, this);
    this.relationBar = new RelationBar(grix, this);
    listen(
      document,
      // Of a mouse that goes into the text of a note only this is heard: it is over its frame.
      'pointerover.tvlContextToolbar pointermove.tvlContextToolbar pointerdown.tvlContextToolbar',
      (event) => {
        const pointer = event as PointerEvent;
        this.#pointer = pointer.pointerType === 'mouse' ? pointer : undefined;
        // Nothing tells later that a finger was there.
        if (event.type === 'pointerdown' && !this.#pointer && this.isPointerOver(event)) this.cancelHide();
      },
      { capture: true, passive: true },
    );
    // When the window is left nobody tells that a key was let go.
    const moves = 'pointermove.picksMore keydown.picksMore keyup.picksMore blur.picksMore';
    listen(window, moves, (event) => {
      const { shiftKey, ctrlKey, metaKey } = event as MouseEvent;
      const picksMore = shiftKey || ctrlKey || metaKey;
      // In space and in tables nobody would hand on a press that meets nothing.
      letPicksThrough(this.itemBar.element, picksMore === true && grix.views.shown.traits.flat);
    });
    const { editMode, loaded, selection } = grix.core.changes;
    for (const change of [editMode, loaded, selection]) change.listen(() => this.#follow());
    const parts = '.itemselector, .relationselector, .textselector, .itemtoolbar, .relationtoolbar';
    listen(grix.element.querySelectorAll(parts), 'mouseleave.contextToolbar', (event) => {
      if (this.isPointerOver(event)) return;
      const onRelation =
        (event.target as Element).matches('.relationselector') &&
        (grix.diagram.hitTest(event)?.relationIndex ?? -1) >= 0;
      if (!onRelation) this.scheduleHide();
    });
  }

  /** A bar goes with the selection that it works on: nobody is to delete what he doesn't see. */
  #follow(): void {
    const { itemBar, relationBar } = this;
    const { diagram } = this.#grix;
    const { selection, view } = diagram;
    const isLeft =
      (itemBar.isOpen && !(selection.isSelected(itemBar.item) && diagram.isInSight(itemBar.item))) ||
      (relationBar.isOpen && selection.relation !== relationBar.relation);
    if (isLeft || (this.visible && !view.editMode)) this.hideNow();
  }

  /** Where the mouse is in the window; undefined after a touch. */
  get mouse(): Point | undefined {
    return this.#pointer;
  }

  /** Asked with every move of the pointer: live lists spare the search through all labels. */
  get visible(): boolean {
    return ['itemtoolbar', 'relationtoolbar'].some((name) => isClassShown(this.#grix.element, name));
  }

  /** The frame around an item, or the spot on a relation, is shown. */
  get marksVisible(): boolean {
    return ['itemselector', 'relationselector'].some((name) => isClassShown(this.#grix.element, name));
  }
  get isFormatPopupOpen(): boolean {
    return isFormatPopupOpen();
  }

  /** Whether the pointer is over the card, a frame, its bar, or on the way between the two. */
  isPointerOver(event: Event): boolean {
    return isPointerOverPopup(this.#grix, event);
  }

  /** Whether a bar or the card is seen under the pointer, also while it lets presses through. */
  isPointerOn(event: MouseEvent): boolean {
    return popupAt(this.#grix, placeOf(event)) !== undefined;
  }

  /** Gives a press that met nothing under a bar or the card to these; false where none is seen. */
  takePress(event: Event): boolean {
    const place = placeOf(event);
    const popup = popupAt(this.#grix, place);
    if (popup) takePress(popup, place);
    return popup !== undefined;
  }

  /** Places any bar in the visible part of the diagram page: its top, or else its bottom, at the point. */
  placeAt(bar: HTMLElement, x: number, y: number, below: boolean): void {
    placeAt(this.#grix, bar, x, y, below);
  }

  /** Opens the card of an item or relation beside an element, on the side where there is room. */
  openCard(anchor: TooltipAnchor, options: CardOptions, around?: CardSurroundings): void {
    openCard(this.#grix, anchor, options, around);
  }

  /** They stay for a pointer that is over them or on its way there, and go soon after it has left. */
  followPointer(event: Event): void {
    if (this.isPointerOver(event)) this.cancelHide();
    else this.scheduleHide();
  }

  cancelHide(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  /** Hides the bars, unless the pointer is over them when the time is up. The first of several calls counts. */
  scheduleHide(): void {
    if (!this.visible) {
      this.cancelHide();
      this.closePopups();
      return;
    }
    this.#timer ??= window.setTimeout(() => {
      this.#timer = undefined;
      const pointer = this.#pointer;
      const { diagram } = this.#grix;
      if (pointer && this.isPointerOver(pointer)) return;
      this.closePopups();
      // What lies under the pointer now gets its own bar.
      if (pointer?.target === diagram.drawing.elements.marks) diagram.hover.onMouseMove(pointer, false);
    }, delay);
  }

  /** Closing the tooltip takes the frames and bars with it. */
  closePopups(): void {
    for (const popup of shown(document, '.tvl-format-popup')) popup.style.display = 'none';
    tvltooltip.close();
  }

  hideNow(): void {
    this.cancelHide();
    for (const bar of shown(this.#grix.element, '.itemtoolbar')) bar.style.display = 'none';
    tvltooltip.close();
  }
}
