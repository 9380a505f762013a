/*
 * Builds one gallery entry from its options and keeps its look in step with its state. The base
 * class holds whether the entry is enabled and selected, and `showState` turns that into classes,
 * the icon's state and a tick. Clicks and the presses reported by `makePressable` meet in
 * `#click`, which flips a switch before it runs the handler, so the handler learns the new state.
 * Hovering can also reach the entries above, which are found through the registry.
 */
import { bindMouseOrTouchEvent, listen, type Rgb, toCssRgb } from '../../core';
import { consume, makePressable, runHandler } from '../pressable';
import { PressableControl, type PressState } from '../pressableControl';
import { controlOf } from '../registry';
import { type Caption, type IconReference, isIcon, ToolbarIcon } from '../toolbar/toolbarIcon';

export type EntryHandler = ((entry: HTMLElement, selected: boolean, event: Event) => void) | null;

export interface GalleryItemOptions extends PressState {
  id?: string;
  /** Markup; names from the knowledge base come escaped. */
  text?: string;
  tooltip?: string;
  /** Without one the entry has no icon. */
  iconindex?: IconReference;
  /** The next icon when it is left out. */
  iconhilightindex?: IconReference;
  /** Hovering the entry highlights all entries above it too. */
  hilightallabove?: boolean;
  colorfield?: Rgb;
  notclickable?: boolean;
  scrollable?: boolean;
  /** False: the handler runs 25 ms after the click, when the new look is on the screen. */
  synchron?: boolean;
  onClick?: EntryHandler;
}

/** An entry as hosts and scripts describe it to a gallery. */
export type GalleryEntry = [
  ...caption: Caption,
  selected: number,
  enabled: boolean,
  synchron: boolean,
  onClick?: EntryHandler,
];

/**
 * Turns positional arguments into named options. `hilightallabove` and `scrollable` are not part
 * of the tuple, so callers that need them add them to the result.
 */
export function readEntry(entry: GalleryEntry): GalleryItemOptions {
  const [id, text, tooltip, iconindex, iconhilightindex, selected, enabled, synchron, onClick] = entry;
  return { id, text, tooltip, iconindex, iconhilightindex, selected, enabled, synchron, onClick };
}

/** An entry of a gallery: an action, a switch, or one choice of a list. */
export class GalleryItem extends PressableControl {
  readonly #options: GalleryItemOptions;
  readonly #icon: ToolbarIcon | undefined;
  /**
   * Made when the entry is first selected and kept after that, even while it is unselected.
   */
  #tick: ToolbarIcon | undefined;
  #notClickable: boolean;

  constructor(element: HTMLElement, options: GalleryItemOptions = {}) {
    super(element, options.id, 'tvl-gallery-item', options);
    this.#options = options;
    const { colorfield, text = '' } = options;
    const iconindex = this.geticonindex();
    this.#notClickable = options.notclickable ?? false;
    if (options.tooltip) element.title = options.tooltip;
    // An icon takes precedence: the colour field is drawn only for an entry without one.
    if (isIcon(iconindex)) {
      const holder = this.#add('tvl-gallery-item-icon');
      this.#icon = new ToolbarIcon(holder, {
        index: iconindex,
        hilightindex: this.gethilighticonindex(),
        width: 23,
        height: 23,
        border: false,
        enabled: this.enabled,
        notclickable: this.#notClickable,
        hover: element,
      });
    } else if (colorfield) {
      this.#add('tvl-gallery-item-colorfield').style.backgroundColor = toCssRgb(colorfield);
    }
    this.#add('tvl-gallery-item-text').innerHTML = text;
    if (this.toggles) this.#add('tvl-gallery-item-switch').ariaHidden = 'true';
    element.classList.toggle('tvl-gallery-item-checkable', this.toggles);
    element.classList.toggle('tvl-gallery-item-hilightabove', options.hilightallabove ?? false);
    makePressable(element, (event) => this.#click(event));
    // Runs after the other parts are appended, so the tick of an entry that starts out selected
    // comes behind its text.
    this.showState();
    this.#bind();
  }

  setnotclickable(flag: boolean): void {
    if (flag === this.#notClickable) return;
    this.#notClickable = flag;
    this.#icon?.setnotclickable(flag);
    this.showState();
  }

  sethilighted(flag: boolean): void {
    if (!this.enabled || this.#notClickable) return;
    this.element.classList.toggle('tvl-gallery-item-hilighted', flag);
    const hilightIndex = this.gethilighticonindex();
    // With icon 10 and no highlight icon of its own, `true` shows 11 and `false` brings 10 back;
    // 11 remains the hover icon either way.
    this.#icon?.seticonindex(flag ? hilightIndex : this.geticonindex(), hilightIndex);
  }

  getid(): string {
    return this.#options.id ?? '';
  }

  geticonindex(): IconReference {
    return this.#options.iconindex ?? -1;
  }

  gethilighticonindex(): IconReference {
    const icon = this.geticonindex();
    // Icon 12 is highlighted as 13. The -1 of an entry without an icon stays -1, as adding one
    // would turn it into the valid index 0, and a reference that is not a number serves for both
    // looks.
    return this.#options.iconhilightindex ?? (typeof icon === 'number' && icon >= 0 ? icon + 1 : icon);
  }

  getcolorfield(): Rgb | undefined {
    return this.#options.colorfield;
  }

  #add(className: string): HTMLElement {
    const part = document.createElement('div');
    part.className = className;
    this.element.append(part);
    return part;
  }

  protected override showState(): void {
    super.showState();
    const { element } = this;
    this.#icon?.setenabled(this.enabled);
    // This method runs at every change of state, so the check keeps a second tick from being
    // added.
    if (this.selected && !this.#tick) {
      this.#add('tvl-gallery-item-check-background');
      this.#tick = new ToolbarIcon(this.#add('tvl-gallery-item-check-mark'), {
        index: 87,
        hilightindex: 86,
        width: 23,
        height: 23,
        border: false,
        hover: element,
      });
    }
    element.classList.toggle('tvl-gallery-item-selected', this.selected);
    element.classList.toggle('tvl-gallery-item-enabled', this.enabled);
    element.classList.toggle('tvl-gallery-item-notclickable', this.#notClickable);
  }

  #bind(): void {
    const { element } = this;
    bindMouseOrTouchEvent(element, 'mouseenter', () => this.#hover(true));
    bindMouseOrTouchEvent(element, 'mouseleave', () => this.#hover(false));
    const click = (event: Event) => {
      consume(event);
      this.#click(event);
    };
    // Entries count as scrollable unless told otherwise. They wait for the browser's own click,
    // which does not come after a touch that scrolled the list, so dragging chooses nothing. The
    // others handle the press themselves as well.
    if (this.#options.scrollable ?? true) {
      listen(element, 'click', click);
    } else {
      bindMouseOrTouchEvent(element, 'click', click);
      bindMouseOrTouchEvent(element, 'mousedown', consume);
    }
  }

  #click(event: Event): void {
    if (!this.enabled || this.#notClickable) return;
    this.#hover(false);
    if (this.toggles) this.setselected(!this.selected);
    const { onClick, synchron = true } = this.#options;
    // Read before the handler is scheduled: a delayed handler gets the state that this click
    // produced, even if the selection changes again in the meantime.
    const selected = this.selected;
    if (onClick) runHandler(synchron, () => onClick(this.element, selected, event));
  }

  #hover(hovered: boolean): void {
    this.element.classList.toggle('tvl-gallery-item-hover', hovered);
    if (!this.#options.hilightallabove) return;
    let above = this.element.previousElementSibling;
    // Walks back through the preceding siblings and skips those that are no `GalleryItem`.
    // Hovering the third of five entries highlights the first and second; the third itself only
    // gets the hover class.
    for (; above; above = above.previousElementSibling) controlOf(above, GalleryItem)?.sethilighted(hovered);
  }
}
