import { type InputEvent, isTouchEvent } from '../../../core';
import { tvltooltip } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { loadAsRoot } from '../../loading/navigation';
import type { DiagramItem } from '../../model/diagramItem';
import type { Selection } from '../../selection';
import type { Gestures } from '../gestures';
import { isInside } from '../pointerPlace';
import type { FrameInput } from './itemFrame';

/** A second tap within these milliseconds belongs to the one that brought the frame up. */
const secondTap = { shortest: 30, longest: 500 };
const doubleClickTime = 300;

/** What clicks and taps on an item do. */
export class ItemClicks implements FrameInput {
  readonly #grix: Workspace;
  readonly #gestures: Gestures;
  readonly #selection: Selection;
  /** Opens the bar and the card of an item that was chosen while editing. */
  readonly #open: (event: InputEvent, label: HTMLElement) => void;
  #pending = 0;
  /** When the frame came up that takes the clicks, and whether it still stands. */
  shownAt = 0;
  isFrameShown = () => false;

  constructor(
    grix: Workspace,
    gestures: Gestures,
    selection: Selection,
    open: (event: InputEvent, label: HTMLElement) => void,
  ) {
    this.#grix = grix;
    this.#gestures = gestures;
    this.#selection = selection;
    this.#open = open;
  }

  /** A single click: selects the item, and outside edit mode goes there. */
  choose(item: DiagramItem, event: InputEvent): void {
    const { shiftKey, ctrlKey, metaKey } = event;
    const { diagram, views } = this.#grix;
    const { view, drawing } = diagram;
    const label = drawing.labels.get(item.id);
    if (shiftKey) this.#selection.addSiblingRange(item.id);
    this.#selection.select(item.id, -1, { range: shiftKey, toggle: ctrlKey || metaKey, additive: false });
    if (!this.#selection.isSelected(item.id)) tvltooltip.close();
    else if (views.hiding.active) void views.hiding.toggle(item.id);
    else if (!view.editMode) void loadAsRoot(this.#grix, item.id);
    else if (label) this.#open(event, label.element);
  }

  click(item: DiagramItem, event: InputEvent, onButton: boolean): false {
    const { diagram, views } = this.#grix;
    if (!this.isFrameShown()) {
      diagram.relationDrag.end(event);
      return false;
    }
    if (this.#gestures.busy) return false;
    diagram.relationDrag.end();
    if (!onButton && this.openItemImageAttachments(item.id, event)) return false;
    const age = performance.now() - this.shownAt;
    const isSecondTap = isTouchEvent(event) && age > secondTap.shortest && age < secondTap.longest;
    if (isSecondTap && !views.hiding.active) this.#enter(item);
    else if (!this.#cancel()) {
      // A selected item waits for the second click of a double click.
      const wait = this.#selection.isSelected(item.id) ? doubleClickTime : 0;
      this.#pending = window.setTimeout(() => {
        this.#pending = 0;
        this.choose(item, event);
      }, wait);
    }
    return false;
  }

  doubleClick({ id }: DiagramItem): void {
    this.#cancel();
    if (this.#grix.diagram.view.editMode) void this.#grix.editing.items.editItem(id);
  }

  doubleTap(item: DiagramItem): void {
    if (!this.#grix.views.hiding.active) this.#enter(item);
  }

  /** Opens an item: its dialog while editing, else the diagram around it. */
  #enter({ id }: DiagramItem): void {
    const { diagram, editing } = this.#grix;
    if (diagram.view.editMode) void editing.items.editItem(id);
    else void loadAsRoot(this.#grix, id);
  }

  #cancel(): boolean {
    const wasPending = this.#pending !== 0;
    clearTimeout(this.#pending);
    this.#pending = 0;
    return wasPending;
  }

  /** A click into an item's picture opens its attachments. */
  openItemImageAttachments(id: number, event: Event): boolean {
    const { editing, diagram } = this.#grix;
    const picture = diagram.drawing.labels.get(id)?.element.querySelector('.itemimage');
    if (!diagram.view.drawn?.getItem(id)?.hasAttachments) return false;
    if (!picture || !isInside(picture, event)) return false;
    void editing.documents.openAttachments(id, false, -1);
    return true;
  }
}
