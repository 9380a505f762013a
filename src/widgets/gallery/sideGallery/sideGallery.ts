import {
  bindMouseOrTouchEvent,
  findStops,
  getStoredString,
  rememberFocus,
  returnFocus,
  storeValue,
} from '../../../core';
import { createEditOverlay } from '../../toolbar/editOverlay';
import { isShown } from '../../toolbar/popupFrame';
import type { ButtonHandler } from '../../toolbar/toolbarBtn';
import { animate, finishAnimation, stopAnimation } from '../../toolkit/animation';
import { tvltooltip } from '../../tooltip/itemTooltip';
import { PanelContents } from './panelContents';
import { clearOuterBorder, findRemainder, showWithBorder } from './remainder';
import { SideGalleryHeader } from './sideGalleryHeader';
import { addWidthGrip } from './widthGrip';
import './sideGallery.css';

type PanelHandler = (panel: HTMLElement) => void;

export interface SideGalleryOptions {
  id?: string;
  /** "auto", pixels or a percentage of the parent's width. */
  width?: string;
  /** Adds a grip; the width that the user chose is kept under the panel's id. */
  resizable?: boolean;
  minwidthpx?: number;
  /** CSS left border of the remainder while it shows no side gallery. */
  borderifhidden?: string;
  /** True: an unpinned panel lies over the remainder; false: it always pushes the remainder aside. */
  overlaymode?: boolean;
  toolbar?: boolean;
  /** Who writes in the panel goes on writing after a click on its toolbar. */
  toolbarkeepfocus?: boolean;
  'toolbar-background-color'?: string;
  'toolbar-css-colors'?: boolean;
  header?: boolean;
  headerText?: string;
  textBtnText?: string;
  textBtnTooltip?: string;
  textBtnSelected?: number;
  closeBtnTooltip?: string;
  pinBtnTooltip?: string;
  resizeTooltip?: string;
  /** Panels of which only one unpinned one is open at a time, this one included. It may still be filled later. */
  sideGalleryGroup?: SideGallery[];
  closeDiagramTooltipOnBody?: boolean;
  onClose?: PanelHandler | null;
  onClosed?: PanelHandler | null;
  onRemainderSizeChanged?: PanelHandler | null;
  onTextBtnClick?: ButtonHandler;
  onSideGalleryPin?: ((pinned: boolean) => void) | null;
  /** 0: panels move at once. */
  animateTransitions?: (() => unknown) | null;
  modern?: boolean;
  /** The panel never moves the remainder. */
  floating?: boolean;
}

const widthKey = 'tvl_sidegallery_width_';
/** The panel that moved each remainder last. */
const movers = new WeakMap<Element, SideGallery>();

/**
 * A panel at the left edge of its parent that slides in over its sibling, the remainder, or pushes it aside
 * while pinned.
 */
export class SideGallery extends PanelContents {
  readonly #options: SideGalleryOptions;
  readonly #overlayMode: boolean;
  readonly #header: SideGalleryHeader | undefined;
  #pinned = false;
  #width: string;
  /** A width that the user may change is never smaller, however narrow the window becomes. */
  readonly #leastWidth: number;

  constructor(element: HTMLElement, options: SideGalleryOptions = {}) {
    super(element, options.id, 'tvl-sidegallery');
    this.#options = options;
    this.#overlayMode = options.overlaymode ?? true;
    element.classList.toggle('tvl-sidegallery-modern', options.modern ?? false);
    element.classList.toggle('tvl-sidegallery-floating', options.floating ?? false);
    element.classList.toggle('tvl-sidegallery-beside', this.standsbeside());
    const stored = options.resizable ? readPercent(getStoredString(widthKey + this.getid(), '')) : undefined;
    this.#width = stored === undefined ? (options.width ?? '200px') : `${stored}%`;
    this.#leastWidth = options.resizable ? (options.minwidthpx ?? 200) : 0;
    element.style.width = this.#width;
    if (this.#leastWidth) element.style.minWidth = `min(100%, ${this.#leastWidth}px)`;
    element.append(createEditOverlay());
    if (options.header ?? true) {
      this.#header = this.#makeHeader();
      element.append(this.#header.element);
    }
    const ownColors = options.modern || options['toolbar-css-colors'];
    const color = ownColors ? '' : options['toolbar-background-color'];
    const keepfocus = options.toolbarkeepfocus ?? false;
    this.appendContents(options.toolbar ? { 'background-color': color, keepfocus } : undefined);
    if (options.resizable) {
      addWidthGrip(element, {
        tooltip: options.resizeTooltip ?? '',
        minimum: this.#leastWidth,
        apply: (percent) => this.#applyWidth(percent),
        notify: () => options.onRemainderSizeChanged?.(element),
        store: (percent) => storeValue(widthKey + this.getid(), percent),
      });
    }
    const covering = [this.#header?.element, this.gettoolbar()?.element];
    if (options.closeDiagramTooltipOnBody ?? true) covering.push(this.body);
    for (const part of covering) {
      if (!part) continue;
      bindMouseOrTouchEvent(part, 'mousemove', () => {
        tvltooltip.close();
      });
    }
  }

  /** Goes to the first control below the header. */
  focuscontents(): void {
    const stops = findStops(this.element);
    stops.find((stop) => !this.#header?.element.contains(stop))?.focus({ preventScroll: true });
  }

  /** @param callback learns whether the remainder moved */
  show(visible: boolean, duration: number, callback?: ((remainderMoved: boolean) => void) | null): void {
    const { element } = this;
    const { floating = false, sideGalleryGroup = [] } = this.#options;
    // A floating bar leaves the remainder to the panels that may be moving it.
    const remainder = floating ? undefined : findRemainder(element);
    // Another panel that is still on its way out would otherwise stay where it is.
    if (remainder && movers.get(remainder) !== this) finishAnimation(remainder);
    const wasVisible = this.isvisible();
    stopAnimation(element);
    if (remainder) stopAnimation(remainder);

    const left = remainder ? Number.parseFloat(getComputedStyle(remainder).left) || 0 : 0;
    const pushes = visible && this.standsbeside();
    const target = pushes ? this.#edge : '0px';
    const moves = remainder !== undefined && Math.abs((pushes ? this.#widthInPixels : 0) - left) > 0.5;

    const openMembers = sideGalleryGroup.filter(
      (member) => member !== this && !member.ispinned() && member.isvisible(),
    );
    const first = openMembers.find((member) => member === sideGalleryGroup[0]);
    const firstWidth = first?.element.offsetWidth ?? 0;
    const otherOpen = openMembers.some((member) => member !== first);

    if (visible && !wasVisible) rememberFocus(element);
    if (!visible && wasVisible) {
      if (element.contains(document.activeElement)) returnFocus(element);
      this.#options.onClose?.(element);
    }

    const remainderSlides =
      moves && (!this.#overlayMode || (this.#pinned && (!visible || !wasVisible || left > 0.5)));
    (remainderSlides ? remainder : element)?.classList.add('tvl-resizing');

    const slidesIn = visible && this.#overlayMode && !wasVisible && !moves && !otherOpen;
    if (visible) {
      element.style.display = 'flex';
      // What nobody saw may have been left empty.
      if (!wasVisible) element.dispatchEvent(new CustomEvent('tvlpanelopen'));
      element.style.left = slidesIn ? `${firstWidth - element.offsetWidth}px` : '0px';
      const memberTime = this.#overlayMode || this.#transitionTime() === 0 ? 0 : 500;
      for (const member of openMembers) member.show(false, memberTime);
    }
    if (remainder) showWithBorder(remainder, this.#options.borderifhidden, visible);

    const finish = () => {
      if (visible) {
        element.style.width = this.#width;
        this.adjustlayout();
      } else {
        element.style.display = 'none';
        if (this.#pinned && this.#options.onSideGalleryPin) this.#setPinned(false);
        if (this.#options.borderifhidden) clearOuterBorder(element);
      }
      element.classList.remove('tvl-resizing');
      remainder?.classList.remove('tvl-resizing');
      const hid = wasVisible && !visible;
      if (hid && moves) this.#options.onRemainderSizeChanged?.(element);
      callback?.(moves);
      if (hid) this.#options.onClosed?.(element);
    };
    if (visible) this.adjustlayout();
    if (moves) {
      movers.set(remainder, this);
      animate(remainder, { left: target }, duration, { done: finish });
    } else if (slidesIn) animate(element, { left: '0px' }, duration, { done: finish });
    else if (!visible && wasVisible && this.#overlayMode) {
      animate(element, { left: `${-element.offsetWidth}px` }, duration, { done: finish });
    } else finish();
  }

  /** Loads what the panel shows when it is opened. Where that fails it does not stay open, empty as it is. */
  loadonopen(load: () => Promise<unknown>): void {
    const fill = async () => {
      try {
        await load();
      } catch (error) {
        this.close(0);
        throw error;
      }
    };
    this.element.addEventListener('tvlpanelopen', () => void fill());
  }

  showpinned(visible: boolean): void {
    this.#setPinned(visible);
    this.show(visible, 0);
  }

  /** False: the panel was closed already. */
  close(duration: number): boolean {
    if (!this.isvisible()) return false;
    this.show(false, duration);
    return true;
  }

  closeifnotpinned(): void {
    if (this.#overlayMode && !this.#pinned && this.isvisible()) this.show(false, 0);
  }

  setpinned(pinned: boolean): void {
    this.#setPinned(pinned);
    if (!this.#overlayMode) return;
    this.show(true, this.#transitionTime(), (moved) => {
      if (moved) this.#options.onRemainderSizeChanged?.(this.element);
    });
  }

  ispinned(): boolean {
    return this.#pinned;
  }

  /** While it is open the remainder has less room. */
  standsbeside(): boolean {
    return this.#pinned || !this.#overlayMode;
  }

  isvisible(): boolean {
    return isShown(this.element);
  }

  getwidth(): string {
    return this.#width;
  }

  /** Sets the width of a resizable panel, in percent or as `getwidth` gives it; what is no width is ignored. */
  setwidth(width: number | string): void {
    const { offsetWidth = 0 } = this.element.parentElement ?? {};
    const isInPixels = typeof width === 'string' && width.endsWith('px');
    const wanted = isInPixels ? (Number.parseFloat(width) / offsetWidth) * 100 : width;
    const percent = this.#options.resizable ? readPercent(wanted) : undefined;
    if (percent === undefined) return;
    this.#applyWidth(percent);
    storeValue(widthKey + this.getid(), percent);
  }

  setheadertext(text: string): void {
    this.#header?.setText(text);
    this.#nameRegion(text);
  }

  settextbtnselected(flag: boolean): void {
    this.#header?.textButton?.setselected(flag);
  }

  getid(): string {
    return this.#options.id ?? '';
  }

  #makeHeader(): SideGalleryHeader {
    const { onSideGalleryPin, onTextBtnClick, headerText = '' } = this.#options;
    const header = new SideGalleryHeader({
      text: headerText,
      closeTooltip: this.#options.closeBtnTooltip ?? '',
      onClose: () => this.close(this.#transitionTime()),
      pin: onSideGalleryPin
        ? {
            tooltip: this.#options.pinBtnTooltip ?? '',
            onClick: () => {
              this.setpinned(!this.#pinned);
              onSideGalleryPin(this.#pinned);
            },
          }
        : undefined,
      textButton: onTextBtnClick
        ? {
            text: this.#options.textBtnText ?? '',
            tooltip: this.#options.textBtnTooltip ?? '',
            selected: this.#options.textBtnSelected ?? -1,
            onClick: onTextBtnClick,
          }
        : undefined,
    });
    this.#nameRegion(header.text);
    return header;
  }

  /** Screen readers offer only named regions to their users. */
  #nameRegion(name: string): void {
    this.element.role = name ? 'region' : null;
    this.element.ariaLabel = name || null;
  }

  #transitionTime(): number {
    return this.#options.animateTransitions?.() === 0 ? 0 : 500;
  }

  /** Where the remainder begins beside the panel. */
  get #edge(): string {
    const { minWidth } = this.element.style;
    return minWidth ? `max(${this.#width}, ${minWidth})` : this.#width;
  }

  get #widthInPixels(): number {
    const available = this.element.parentElement?.offsetWidth ?? 0;
    const width = Number.parseFloat(this.#width) || 0;
    const wanted = this.#width.endsWith('%') ? (width * available) / 100 : width;
    return Math.max(wanted, Math.min(available, this.#leastWidth));
  }

  #setPinned(pinned: boolean): void {
    this.#pinned = pinned;
    this.element.classList.toggle('tvl-sidegallery-beside', this.standsbeside());
    this.#header?.showPinned(pinned);
  }

  #applyWidth(percent: number): void {
    this.#width = `${percent}%`;
    this.element.style.width = this.#width;
    const remainder = findRemainder(this.element);
    const pushes = !this.#options.floating && this.standsbeside();
    if (remainder && pushes && this.isvisible()) {
      stopAnimation(remainder);
      remainder.style.left = this.#edge;
    }
    this.adjustlayout();
  }

  protected override closeGroup(): void {
    for (const member of this.#options.sideGalleryGroup ?? []) member.closeifnotpinned();
  }
}

/** A stored or given width: 1 to 100 percent, undefined for anything that is no number above 0. */
function readPercent(width: number | string): number | undefined {
  const percent = typeof width === 'number' ? width : Number.parseFloat(width);
  return percent > 0 && Number.isFinite(percent) ? Math.min(100, Math.max(1, percent)) : undefined;
}
