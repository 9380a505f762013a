/*
 * Builds a header bar from sibling divs: a title, an optional text button, an optional pin and a
 * close button. The constructor creates them in display order and connects each control to the
 * callback from its options. The pinned state is not kept here, as a click on the pin only runs
 * its callback; the owner has to call showPinned afterwards to change the icon.
 */
import { listen } from '../../core';
import { makePressable } from '../pressable';
import { type ButtonHandler, ToolbarBtn } from '../toolbar/toolbarBtn';
import { ToolbarIcon } from '../toolbar/toolbarIcon';

const drawIcon = (paths: string) =>
  `<svg width="19" height="19" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" focusable="false">${paths}</svg>`;
/**
 * Both pins share one drawing and differ only in the head, which is filled when the extra
 * attribute overrides the svg's fill of "none". That attribute text needs its leading space, since
 * it directly follows "<path".
 */
const drawPin = (head: string) =>
  drawIcon(`<path${head} d="M9 3.5h6l-1 6.5 3.5 3.5h-11L10 10z"/><path d="M12 13.5V21"/>`);

const pinIcon = drawPin('');
const pinnedIcon = drawPin(' fill="currentColor"');
const closeIcon = drawIcon('<path d="M6 6l12 12M18 6L6 18"/>');

export interface SideGalleryHeaderOptions {
  text: string;
  closeTooltip: string;
  onClose: () => void;
  pin?: { tooltip: string; onClick: () => void };
  textButton?: { text: string; tooltip: string; selected: number; onClick: ButtonHandler };
}

/** Title, text button, pin and close button of a side gallery. */
export class SideGalleryHeader {
  readonly element = document.createElement('div');
  /**
   * Set only if the textButton option is given; otherwise undefined.
   */
  readonly textButton: ToolbarBtn | undefined;
  readonly #title = document.createElement('div');
  readonly #pin: ToolbarIcon | undefined;

  constructor({ text, closeTooltip, onClose, pin, textButton }: SideGalleryHeaderOptions) {
    this.element.className = 'tvl-sidegalleryheader';
    this.#title.className = 'tvl-sidegalleryheader-title';
    this.#title.role = 'heading';
    this.#title.ariaLevel = '2';
    this.#title.innerHTML = text;
    this.element.append(this.#title);
    if (textButton) {
      this.textButton = new ToolbarBtn(this.#addCell('tvl-sidegalleryheader-text-btn'), {
        text: textButton.text,
        tooltip: textButton.tooltip,
        iconindex: -1,
        iconhilightindex: -1,
        selected: textButton.selected,
        'round-left': true,
        'round-right': true,
        onClick: textButton.onClick,
      });
    }
    if (pin) this.#pin = this.#addIcon('tvl-sidegalleryheader-pin', pinIcon, pin.tooltip, pin.onClick);
    // Every cell is appended at the end, so this call has to stay last to keep the close button
    // behind the others.
    this.#addIcon('tvl-sidegalleryheader-close', closeIcon, closeTooltip, onClose);
  }

  setText(text: string): void {
    this.#title.textContent = text;
  }

  showPinned(pinned: boolean): void {
    // A header without a pin accepts the call and changes nothing, so owners need not check first.
    if (!this.#pin) return;
    this.#pin.seticonindex(pinned ? pinnedIcon : pinIcon, -1);
    // The ARIA property takes text, so the flag becomes "true" or "false".
    this.#pin.element.ariaPressed = String(pinned);
  }

  /**
   * Appends to the bar at once, so the order of calls is the order on screen.
   */
  #addCell(className: string): HTMLElement {
    const cell = document.createElement('div');
    cell.className = className;
    this.element.append(cell);
    return cell;
  }

  #addIcon(className: string, icon: string, tooltip: string, onClick: () => void): ToolbarIcon {
    const element = this.#addCell(className);
    // The drawing has no text of its own; the tooltip gives the control its accessible name as
    // well.
    element.title = element.ariaLabel = tooltip;
    makePressable(element, onClick);
    listen(element, 'click', onClick);
    return new ToolbarIcon(element, { index: icon, hilightindex: -1, width: 19, height: 19 });
  }
}
