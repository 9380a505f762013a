import {
  bindMouseOrTouchEvent,
  type InputEvent,
  listen,
  unbindMouseOrTouchEvent,
  unlisten,
} from '../../../core';
import { tvltooltip } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import type { ItemLabel } from '../../drawing/labels/itemLabels';
import type { DiagramItem } from '../../model/diagramItem';
import { pageOffset } from '../pointerPlace';
import { isPair } from '../selectionFrameInput';

const margin = 16;
/** On a board the cards stand close. */
const boardMargin = 4;

/** What the frame is told of; a double tap comes in place of its second click. */
export interface FrameInput {
  click(item: DiagramItem, event: InputEvent, onButton: boolean): false;
  doubleClick(item: DiagramItem): void;
  doubleTap(item: DiagramItem): void;
}

/** The frame around the label that the pointer rests on. It takes the clicks for its item. */
export class ItemFrame {
  readonly element: HTMLElement;
  readonly #grix: Workspace;
  readonly #input: FrameInput;

  constructor(grix: Workspace, input: FrameInput) {
    this.#grix = grix;
    this.#input = input;
    this.element = grix.element.querySelector<HTMLElement>('.itemselector')!;
  }

  get isShown(): boolean {
    return this.element.checkVisibility();
  }
  get item(): number {
    return Number(this.element.dataset.pid);
  }
  /** Its distance from the label. */
  get margin(): number {
    const { view } = this.#grix.diagram;
    return (view.hasOnlyCards() ? boardMargin : margin) * Math.max(1, view.zoom);
  }

  show(item: DiagramItem, label: ItemLabel): void {
    this.#bind(item, label);
    // The card that it stands in is scaled.
    const space = this.margin / this.#grix.diagram.view.zoom;
    label.element.append(this.element);
    this.element.style.setProperty('--frame-margin', `${space}px`);
    Object.assign(this.element.style, {
      left: `${-space}px`,
      top: `${-space}px`,
      width: `${label.size.width + 2 * space}px`,
      height: `${label.size.height + 2 * space}px`,
      borderRadius: `${space}px`,
      display: 'block',
      pointerEvents: '',
    });
  }

  #bind(item: DiagramItem, label: ItemLabel): void {
    const link = this.element.querySelector('a')!;
    const button = this.element.querySelector<HTMLElement>('.tvl-selector-button')!;
    link.href = label.link.href;
    let lastTap = Number.NEGATIVE_INFINITY;
    for (const part of [this.element, link, button]) part.dataset.pid = String(item.id);
    for (const part of [link, button]) {
      unbindMouseOrTouchEvent(part, 'click.gxEvents');
      unlisten(part, '.gxEvents');
      bindMouseOrTouchEvent(part, 'click.gxEvents', (event) =>
        this.#input.click(item, event, part === button),
      );
      listen(part, 'dblclick.gxEvents', () => {
        this.#input.doubleClick(item);
        return false;
      });
      listen(part, 'touchstart.gxEvents', ({ timeStamp }) => {
        const isDouble = isPair(timeStamp - lastTap);
        lastTap = isDouble ? Number.NEGATIVE_INFINITY : timeStamp;
        if (isDouble) this.#input.doubleTap(item);
      });
    }
  }

  /** Takes it off the label, which may be on its way elsewhere. */
  hide(keepsBar = false): void {
    if (this.element.style.display === 'none') return;
    this.#grix.diagram.drawing.elements.textLayer.append(this.element);
    if (keepsBar) this.element.style.display = 'none';
    else tvltooltip.close();
  }

  /** Where it is in the window. */
  get box(): DOMRect {
    return this.element.getBoundingClientRect();
  }

  /** The same on the scrolled page of the diagram. */
  get place(): { x: number; top: number; width: number; height: number } {
    const { page } = this.#grix.diagram;
    const { left, top, width, height } = this.box;
    const origin = pageOffset(page);
    return {
      x: left + window.scrollX - origin.x + page.scrollLeft,
      top: top + window.scrollY - origin.y + page.scrollTop,
      width,
      height,
    };
  }
}
