import type { TooltipPicture } from '../../../protocol';
import type { Grix } from '../../component';
import {
  bindMouseOrTouchEvent,
  type InputEvent,
  isTouchEvent,
  listen,
  type Point,
  touchInputActive,
  unbindMouseOrTouchEvent,
  unlisten,
} from '../../core';
import { tvltooltip } from '../../widgets';
import type { ItemLabel } from '../drawing/itemLabels';
import { isPair } from '../drawing/selectionFrameInput';
import type { DiagramItem } from '../model/diagramItem';
import type { Selection } from '../selection';
import type { Gestures } from './gestures';
import { loadAsRoot } from './loadAsRoot';
import { bottomOf, neighboursOf } from './neighbours';
import { isInside, pageOffset } from './pointerPlace';

/** A card that closes on the same event has this time to say so. */
const patience = 10;
/** A second tap within these milliseconds belongs to the one that brought the frame up. */
const secondTap = { shortest: 30, longest: 500 };
const doubleClickTime = 300;
const frameMargin = 16;
/** So far an item may move before its bar follows. */
const nearby = 60;

/** What happens when the pointer rests on an item's label or presses it. */
export class ItemHover {
  readonly #grix: Grix;
  readonly #gestures: Gestures;
  readonly #selection: Selection;
  /** Surrounds the hovered label, and takes its clicks. */
  #frame!: HTMLElement;
  /** The label on which the pointer was last seen. */
  #entered: HTMLElement | null = null;
  #shownAt = 0;
  /** Where in the window the item stood for which the bar was opened. */
  #middle: Point = { x: 0, y: 0 };
  #click = 0;
  /** What the pointer did last, until it is answered. */
  #pointer = 0;
  #pressed = false;

  constructor(grix: Grix, gestures: Gestures, selection: Selection) {
    this.#grix = grix;
    this.#gestures = gestures;
    this.#selection = selection;
  }

  bind(): void {
    const { element, diagram } = this.#grix;
    this.#frame = element.querySelector<HTMLElement>('.itemselector')!;
    const { textLayer } = diagram.drawing.elements;
    // Labels that move under a resting pointer are not meant: only a pointer that moves enters them.
    listen(textLayer, 'mousemove.itemText', (event) => {
      const label = this.#gestures.busy ? null : labelOf(event.target);
      if (label === this.#entered || touchInputActive) return;
      this.#entered = label;
      if (label) this.onItemPointer(event, false);
    });
    listen(textLayer, 'mouseout.itemText', ({ relatedTarget }) => {
      if (labelOf(relatedTarget) === this.#entered) return;
      this.#entered = null;
      // What it only passed must not take the place of what it points at by now.
      if (!this.#pressed) clearTimeout(this.#pointer);
    });
    listen(textLayer, 'mousedown.itemText', (event) => {
      if (isOnLabel(event.target) && !touchInputActive) this.onItemPointer(event, true);
    });
    // A finger may still begin to move the page: only its tap counts.
    bindMouseOrTouchEvent(textLayer, 'click.itemText', (event) => {
      if (!isOnLabel(event.target)) return undefined;
      const item = diagram.view.drawn?.getItem(Number(labelOf(event.target)?.dataset.pid));
      if (!item || touchInputActive || !event.isTrusted || this.#gestures.busy) {
        return this.onItemPointer(event, true);
      }
      // The mouse was quicker than the frame, which takes the clicks of items.
      this.#choose(item, event, event.shiftKey, event.ctrlKey || event.metaKey);
      return false;
    });
    listen(textLayer, 'dblclick.itemText', ({ target }) => {
      if (!isOnLabel(target) || touchInputActive || !diagram.view.editMode || this.#gestures.busy) return;
      void this.#grix.editing.items.editItem(Number(labelOf(target)?.dataset.pid));
    });
    // As on the ground, a right click is a click; while browsing it would lead away.
    listen(textLayer, 'contextmenu.itemText', (event) => {
      const item = diagram.view.drawn?.getItem(Number(labelOf(event.target)?.dataset.pid));
      if (!item || touchInputActive || !diagram.view.editMode || this.#gestures.busy) return undefined;
      this.#choose(item, event, event.shiftKey, event.ctrlKey || event.metaKey);
      return false;
    });
  }

  onItemPointer(event: InputEvent, pressed: boolean, box = labelOf(event.target)): false | undefined {
    if (!pressed && this.#grix.shell.besides.isFormatPopupOpen) return undefined;
    if (event.cancelable) event.preventDefault();
    if (this.#gestures.busy) return undefined;
    tvltooltip.closedelayed = false;
    clearTimeout(this.#pointer);
    this.#pressed = pressed;
    this.#pointer = window.setTimeout(() => {
      if (!tvltooltip.closedelayed) this.onItemHover(event, pressed, box);
    }, patience);
    return pressed ? false : undefined;
  }

  onItemHover(event: InputEvent, pressed: boolean, box = labelOf(event.target)): void {
    const { view, drawing } = this.#grix.diagram;
    const id = Number(box?.dataset.pid ?? -1);
    const item = view.drawn?.getItem(id);
    const label = drawing.labels.get(id);
    if (!item || !label || this.#gestures.busy) return;
    const shown = this.#frame.checkVisibility() && Number(this.#frame.dataset.pid) === id;
    if (shown && (!pressed || tvltooltip.isvisible() || this.#bar.isOpen)) return;

    tvltooltip.close();
    this.#grix.diagram.hover.clear();
    this.#shownAt = performance.now();
    this.#bind(item, label);
    this.#showFrame(label);
    const selected = this.#selection.isSelected(id);
    const wanted = (selected || pressed) && !this.#grix.views.hiding.active;
    const below = (view.editMode && wanted && this.#showBar(item)) || false;
    // Whoever picks several items must see the next one.
    const picksMore = this.#selection.multiSelect || event.shiftKey || event.ctrlKey || event.metaKey;
    if (!view.editMode || (wanted && !picksMore)) this.#openCard(item, below);
    // A press that was passed on from the frame of a relation's end is a tap, too.
    const tapped = isTouchEvent(event) || (touchInputActive && !event.isTrusted);
    if (tapped && pressed && !selected) this.#selection.clickItem(id, false, false, true);
  }

  /**
   * Brings the bar back after a change that was made from it, for the next one. Where the item has hardly moved it
   * stands as before, with the pressed button under the pointer.
   */
  reopenToolbar(id: number, before: Point): void {
    // Where the page scrolled to the change, its event still takes the bar away, before the next frame.
    requestAnimationFrame(() => this.#reopenToolbar(id, before));
  }

  #reopenToolbar(id: number, before: Point): void {
    const { view, drawing } = this.#grix.diagram;
    const item = view.drawn?.getItem(id);
    const label = drawing.labels.get(id);
    if (!item || !label || !view.editMode || this.#grix.views.hiding.active || this.#gestures.busy) return;
    if (this.#frame.checkVisibility() || this.#grix.shell.isEditing()) return;
    // The next tap is a first one.
    this.#shownAt = Number.NEGATIVE_INFINITY;
    const stood = this.#middle;
    this.#bind(item, label);
    this.#showFrame(label);
    this.#showBar(item);
    if (Math.hypot(this.#middle.x - stood.x, this.#middle.y - stood.y) <= nearby) this.#bar.moveTo(before);
  }

  /** Takes the frame off the label, which may be on its way elsewhere. */
  reset(): void {
    this.#entered = null;
    if (this.#frame.style.display === 'none') return;
    this.#grix.diagram.drawing.elements.textLayer.append(this.#frame);
    tvltooltip.close();
  }

  #bind(item: DiagramItem, label: ItemLabel): void {
    const link = this.#frame.querySelector('a')!;
    const button = this.#frame.querySelector<HTMLElement>('.tvl-selector-button')!;
    link.href = label.link.href;
    let lastTap = Number.NEGATIVE_INFINITY;
    for (const part of [this.#frame, link, button]) part.dataset.pid = String(item.id);
    for (const part of [link, button]) {
      unbindMouseOrTouchEvent(part, 'click.gxEvents');
      unlisten(part, '.gxEvents');
      bindMouseOrTouchEvent(part, 'click.gxEvents', (event) => this.#onClick(item, event, part === button));
      listen(part, 'dblclick.gxEvents', () => {
        this.#cancelClick();
        if (this.#grix.diagram.view.editMode) void this.#grix.editing.items.editItem(item.id);
        return false;
      });
      listen(part, 'touchstart.gxEvents', ({ timeStamp }) => {
        const isDouble = isPair(timeStamp - lastTap);
        lastTap = isDouble ? Number.NEGATIVE_INFINITY : timeStamp;
        if (isDouble && !this.#grix.views.hiding.active) this.#enter(item);
      });
    }
  }

  /** Opens an item: its dialog while editing, else the diagram around it. */
  #enter({ id }: DiagramItem): void {
    const { diagram, editing } = this.#grix;
    if (diagram.view.editMode) void editing.items.editItem(id);
    else void loadAsRoot(this.#grix, id);
  }

  #cancelClick(): boolean {
    const pending = this.#click !== 0;
    clearTimeout(this.#click);
    this.#click = 0;
    return pending;
  }

  #onClick(item: DiagramItem, event: InputEvent, onButton: boolean): false {
    const { diagram } = this.#grix;
    if (!this.#frame.checkVisibility()) {
      diagram.relationDrag.end(event);
      return false;
    }
    if (this.#gestures.busy) return false;
    diagram.relationDrag.end();
    if (!onButton && this.openItemImageAttachments(item.id, event)) return false;
    const age = performance.now() - this.#shownAt;
    const isSecondTap = isTouchEvent(event) && age > secondTap.shortest && age < secondTap.longest;
    if (isSecondTap && !this.#grix.views.hiding.active) this.#enter(item);
    else if (!this.#cancelClick()) {
      const { shiftKey, ctrlKey, metaKey } = event;
      const wait = this.#selection.isSelected(item.id) ? doubleClickTime : 0;
      this.#click = window.setTimeout(() => {
        this.#click = 0;
        this.#choose(item, event, shiftKey, ctrlKey || metaKey);
      }, wait);
    }
    return false;
  }

  /** A single click: selects the item, and outside edit mode goes there. */
  #choose(item: DiagramItem, event: InputEvent, range: boolean, toggle: boolean): void {
    const { view, drawing } = this.#grix.diagram;
    const label = drawing.labels.get(item.id);
    if (range) this.#selection.addSiblingRange(item.id);
    // Whoever goes to an item is given its note on arrival.
    const { core, views } = this.#grix;
    const loadNote = view.editMode || views.hiding.active || item.id === core.session.root;
    this.#selection.select(item.id, -1, { range, toggle, additive: false, loadNote });
    if (!this.#selection.isSelected(item.id)) tvltooltip.close();
    else if (views.hiding.active) void views.hiding.toggle(item.id);
    else if (!view.editMode) void loadAsRoot(this.#grix, item.id);
    else if (label) this.onItemPointer(event, true, label.element);
  }

  #showFrame(label: ItemLabel): void {
    const { zoom } = this.#grix.diagram.view;
    const margin = frameMargin * Math.max(1, zoom);
    const button = this.#frame.querySelector<HTMLElement>('.tvl-selector-button')!;
    button.style.transform = `scale(${zoom})`;
    label.element.append(this.#frame);
    this.#frame.style.setProperty('--frame-margin', `${margin}px`);
    Object.assign(this.#frame.style, {
      left: `${-margin}px`,
      top: `${-margin}px`,
      width: `${label.width + 2 * margin}px`,
      height: `${label.height + 2 * margin}px`,
      borderRadius: `${margin}px`,
      display: 'block',
    });
  }

  get #bar() {
    return this.#grix.shell.besides.itemBar;
  }

  /** Tells whether the bar hangs below the item. */
  #showBar(item: DiagramItem): boolean | undefined {
    const { page } = this.#grix.diagram;
    const frame = this.#frame.getBoundingClientRect();
    this.#middle = { x: frame.left + frame.width / 2, y: frame.top + frame.height / 2 };
    const origin = pageOffset(page);
    const x = frame.left + window.scrollX - origin.x + page.scrollLeft;
    const top = frame.top + window.scrollY - origin.y + page.scrollTop;
    const { id, rights, hasAttachments } = item;
    return this.#bar.show(
      { id, rights, hasAttachments },
      {
        x,
        width: frame.width,
        top: top + 1,
        bottom: Math.max(top + frame.height - 1, bottomOf(item)),
        neighbours: neighboursOf(this.#grix, item),
      },
    );
  }

  #openCard(item: DiagramItem, below: boolean): void {
    const { diagram } = this.#grix;
    const margin = frameMargin * Math.max(1, diagram.view.zoom);
    const hasBar = this.#bar.isOpen;
    const options = {
      action: 'tooltip' as const,
      id: item.id,
      filterAttachments: ({ a = [] }: { a?: TooltipPicture[] }) =>
        diagram.drawing.withoutItemImageAttachment(item.id, a),
      hOffset: 13,
      vOffset: 0,
      border: margin,
      gap: hasBar ? 8 : 0,
      alignBottom: below,
      moveTop: !diagram.view.editMode || below,
    };
    const beside = { frame: this.#frame, bar: hasBar ? this.#bar.element : undefined };
    this.#grix.shell.besides.openCard(this.#frame.parentElement!, options, beside);
  }

  /** A click into an item's picture opens its attachments. */
  openItemImageAttachments(id: number, event: Event): boolean {
    const { editing, diagram } = this.#grix;
    const picture = diagram.drawing.labels.get(id)?.element.querySelector('.itemimage');
    if (!editing.openAttachments || !diagram.view.drawn?.getItem(id)?.hasAttachments) return false;
    if (!picture || !isInside(picture, event)) return false;
    editing.openAttachments(id, false, -1);
    return true;
  }
}

const labelOf = (target: EventTarget | null): HTMLElement | null =>
  target instanceof Element ? target.closest<HTMLElement>('.itemtext') : null;

/** On the label itself and not on what stands over it. */
const isOnLabel = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest('.itemtext > a') !== null;
