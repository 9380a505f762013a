import { listen } from '../../core';
import { Gallery } from '../gallery/gallery';
import { moveFocusWithArrows } from '../pressable';
import { Control, controlOf } from '../registry';
import { findOpenFrames, hidePopupFrames, isShown, openPopupFrame } from './popupFrame';
import {
  type ButtonHandler,
  type ButtonHoverHandler,
  ToolbarBtn,
  type ToolbarBtnOptions,
  type ToolbarColors,
} from './toolbarBtn';
import { type Caption, isIcon } from './toolbarIcon';
import './toolbar.css';

export interface ToolbarOptions extends ToolbarColors {
  /** One column instead of rows. */
  vertical?: boolean;
  /** Popup frames look like a modern side gallery. */
  modernpopups?: boolean;
  /** Whoever writes goes on writing after a press on a button. */
  keepfocus?: boolean;
}

/** A button as it is described to a bar. */
type ToolbarButton = [...Caption, ...ToolbarButtonState];
type ToolbarTextButton = [id: string, text: string, tooltip: string, ...state: ToolbarButtonState];
type ToolbarButtonState = [
  roundLeft: boolean,
  roundRight: boolean,
  selected: number,
  scrollable: boolean,
  onClick?: ButtonHandler,
  onMouseDown?: ButtonHandler,
  onMouseEnter?: ButtonHoverHandler,
];

/** A button without round ends, as panels and dialogs have them. */
export type PanelButton = [
  ...caption: Caption,
  selected: number,
  onClick?: ButtonHandler,
  onMouseDown?: ButtonHandler,
];

let popupFrames = 0;

/**
 * So long the pointer rests on a button until its menu takes the place of the open one: on the way down into that it
 * passes others.
 */
const restTime = 200;

type PopupButton = [
  ...caption: Caption,
  selected: number,
  scrollable: boolean,
  onOpen?: ButtonHandler,
  onMouseDown?: ButtonHandler,
];

export function toBarButton(button: PanelButton, scrollable = true): ToolbarButton {
  const [id, text, tooltip, icon, hilightIcon, selected, ...handlers] = button;
  return [id, text, tooltip, icon, hilightIcon, false, false, selected, scrollable, ...handlers];
}

function readOptions(button: ToolbarButton): ToolbarBtnOptions {
  const [id, text, tooltip, iconindex, iconhilightindex, ...state] = button;
  const [roundLeft, roundRight, selected, scrollable, onClick, onMouseDown, onMouseEnter] = state;
  return {
    id,
    text,
    tooltip,
    iconindex,
    iconhilightindex,
    'round-left': roundLeft,
    'round-right': roundRight,
    selected,
    scrollable,
    onClick,
    onMouseDown,
    onMouseEnter,
  };
}

/** A bar of buttons in rows or in one column. It hands every button the colours of its states. */
export class Toolbar extends Control {
  readonly #colors: ToolbarColors;
  readonly #vertical: boolean;
  readonly #modernPopups: boolean;
  readonly #keepFocus: boolean;
  /** Where the next button goes: the current row, or the bar itself when it is vertical. */
  #row: HTMLElement;
  #rest = 0;

  constructor(element: HTMLElement, options: ToolbarOptions = {}) {
    super(element, '', 'tvl-toolbar');
    const { vertical = false, modernpopups = false, keepfocus = false, ...colors } = options;
    this.#colors = colors;
    this.#vertical = vertical;
    this.#modernPopups = modernpopups;
    this.#keepFocus = keepfocus;
    element.classList.toggle('tvl-toolbar-vertical', vertical);
    element.setAttribute('role', 'toolbar');
    element.ariaOrientation = vertical ? 'vertical' : 'horizontal';
    moveFocusWithArrows(element);
    this.#row = vertical ? element : this.#addTable('');
  }

  addtoolbarbutton(...button: ToolbarButton): ToolbarBtn {
    return this.#addButton(readOptions(button));
  }

  /** A button whose normal colours are the bar's selected ones, and the reverse. */
  addtoolbarbuttoninverse(...button: ToolbarButton): ToolbarBtn {
    const colors = this.#colors;
    const inverse = this.#addButton({
      ...readOptions(button),
      'text-color': colors['text-color-selected'],
      'text-color-selected': colors['text-color'],
      'text-color-hilighted': colors['text-color-selected-hilighted'],
      'text-color-selected-hilighted': colors['text-color-hilighted'],
      'background-color': colors['background-color-selected'],
      'background-color-selected': colors['background-color'],
      'background-color-hilighted': colors['background-color-selected-hilighted'],
      'background-color-selected-hilighted': colors['background-color-hilighted'],
    });
    inverse.element.classList.add('tvl-toolbarbtn-inverse');
    return inverse;
  }

  addtoolbartextbutton(...[id, text, tooltip, ...button]: ToolbarTextButton): ToolbarBtn {
    return this.addtoolbarbutton(id, text, tooltip, -1, -1, ...button);
  }

  /**
   * A button that opens a gallery beneath itself. `onOpen` runs at each opening, usually to fill the gallery;
   * a choice in the gallery closes it.
   */
  addpopupbutton(
    ...[id, text, tooltip, icon, hilightIcon, selected, scrollable, onOpen, onMouseDown]: PopupButton
  ): [button: ToolbarBtn, frame: Gallery] {
    const frameElement = document.createElement('div');
    frameElement.className = 'tvl-popup-frame';
    frameElement.id = `tvl-popup-frame-${++popupFrames}`;
    frameElement.style.display = 'none';
    this.#findPopupHost().append(frameElement);
    const frame = new Gallery(frameElement);
    const hide = () => hidePopupFrames(this.element);
    frame.setonclickhandler(hide);
    frame.setonitemselectedhandler(hide);
    frame.setoncolorselectedhandler(hide);

    const open: ButtonHandler = (button, isSelected, event) =>
      openPopupFrame(this.element, button, frameElement, event, () => onOpen?.(button, isSelected, event));
    const follow: ButtonHoverHandler = (button, event) => {
      clearTimeout(this.#rest);
      this.#rest = window.setTimeout(() => {
        const isThere = button.classList.contains('tvl-toolbarbtn-hover');
        const isOtherOpen = findOpenFrames(this.element).some((other) => other !== frameElement);
        if (isThere && isOtherOpen) open(button, true, event);
      }, restTime);
    };
    const button = this.addtoolbarbutton(
      id,
      text,
      tooltip,
      icon,
      hilightIcon,
      false,
      false,
      selected,
      scrollable,
      open,
      onMouseDown,
      follow,
    );
    listen(button.element, 'mousemove', (event) => follow(button.element, event));
    if (!isIcon(icon)) button.element.classList.add('tvl-toolbarbtn-like-icon');
    button.element.ariaHasPopup = 'true';
    button.element.setAttribute('aria-controls', frameElement.id);
    return [button, frame];
  }

  /** A cell for the caller to fill; a vertical bar gives its own element. */
  addemptycell(): HTMLElement {
    return this.#vertical ? this.element : this.#addCell();
  }

  /** Later buttons of a horizontal bar go into a new row. */
  addrow(): void {
    if (!this.#vertical) this.#row = this.#addTable('tvl-toolbar-row');
  }

  addseparator(): HTMLElement {
    const cell = this.#vertical ? document.createElement('div') : this.#addCell();
    cell.classList.add('tvl-toolbar-separator-cell');
    const line = document.createElement('div');
    line.className = 'tvl-toolbar-separator';
    line.role = 'separator';
    cell.append(line);
    if (this.#vertical) {
      cell.classList.add('tvl-toolbar-separator-vertical');
      this.element.append(cell);
    }
    return cell;
  }

  /** Shows only the separators that stand between two cells that are not hidden. */
  updateseparators(): void {
    const rows = this.#vertical ? [this.element] : this.element.querySelectorAll(':scope > table tr');
    for (const row of rows) {
      let pending: HTMLElement | undefined;
      let seen = false;
      for (const cell of row.children as Iterable<Element> as Iterable<HTMLElement>) {
        if (cell.classList.contains('tvl-toolbar-separator-cell')) {
          cell.style.display = 'none';
          if (seen) pending = cell;
        } else if (getComputedStyle(cell).display !== 'none') {
          pending?.style.removeProperty('display');
          pending = undefined;
          seen = true;
        }
      }
    }
  }

  setbtnselected(id: string, flag: boolean): void {
    for (const button of this.#find(id)) button.setselected(flag);
  }

  setbtnenabled(id: string, flag: boolean): void {
    for (const button of this.#find(id)) button.setenabled(flag);
  }

  showbtn(id: string, flag: boolean): this {
    for (const { element } of this.#find(id)) element.style.display = flag ? '' : 'none';
    return this;
  }

  /** Marks the last visible button, which has no margin after it. */
  setlast(): void {
    const buttons = [...this.element.querySelectorAll<HTMLElement>('.tvl-toolbarbtn')];
    const last = buttons.findLast(isShown);
    for (const button of buttons) button.classList.toggle('tvl-last', button === last);
  }

  #addTable(className: string): HTMLElement {
    const table = document.createElement('table');
    table.className = className;
    table.role = 'presentation';
    this.element.append(table);
    return table.insertRow();
  }

  #addCell(): HTMLElement {
    const cell = document.createElement('td');
    this.#row.append(cell);
    return cell;
  }

  #addButton(options: ToolbarBtnOptions): ToolbarBtn {
    const element = document.createElement('div');
    (this.#vertical ? this.element : this.#addCell()).append(element);
    return new ToolbarBtn(element, {
      ...this.#colors,
      ...options,
      vertical: this.#vertical,
      keepfocus: this.#keepFocus,
    });
  }

  #find(id: string): ToolbarBtn[] {
    return [...this.element.querySelectorAll(`.${CSS.escape(id)}`)].flatMap(
      (element) => controlOf(element, ToolbarBtn) ?? [],
    );
  }

  #findPopupHost(): HTMLElement {
    const parent = this.element.parentElement ?? document.body;
    if (!this.#modernPopups || parent.closest('.tvl-sidegallery-modern')) return parent;
    const existing = parent.querySelector<HTMLElement>(':scope > .tvl-popup-host');
    if (existing) return existing;
    const host = document.createElement('div');
    host.className = 'tvl-sidegallery-modern tvl-popup-host';
    parent.append(host);
    return host;
  }
}
