/*
 * Shows one current colour in a header swatch and offers colour fields in a body that is built by
 * fillBody and dropped by emptyBody. A press reads the colour back from the field's inline
 * background and hands it to the handler; it moves neither the swatch nor the mark, which is the
 * work of setcurrentcolor. The marked colour is kept outside the fields, so a rebuilt body can
 * mark it again.
 */
import {
  disableSelection,
  listen,
  makeElement,
  parseRgbColor,
  type Rgb,
  rgbComponentsToHex,
  toCssRgb,
  translate,
} from '../../../core';
import { closePopover, isPopoverOpen } from '../../popover/popover';
import { consume, makeClickable, runHandler } from '../../pressable';
import { ExpandableEntry } from '../expandableEntry';
import { type GalleryEntry, GalleryItem, readEntry } from '../galleryItem';
import { colorFieldsHtml, paletteFieldColors, rgbFieldColors, sameColor } from './colorFields';

export type ColorHandler = ((color: Rgb) => void) | null;

interface ColorPickerGalleryItemOptions {
  id?: string;
  text?: string;
  tooltip?: string;
  expanded?: boolean;
  currentcolor?: Rgb;
  /** The colours to choose from; without any there are a tab of all hues and one of colour schemes. */
  colorpalette?: Rgb[];
  synchron?: boolean;
  oncolorselected?: ColorHandler;
}

const fieldClass = 'tvl-colorpicker-color-field';
const selectedClass = 'tvl-colorpicker-color-field-selected';

/** A gallery entry that shows the current colour and opens a choice of colours. */
export class ColorPickerGalleryItem extends ExpandableEntry {
  readonly #options: ColorPickerGalleryItemOptions;
  readonly #swatch = document.createElement('span');
  #fields: HTMLElement | undefined;
  #customButtons: HTMLElement | undefined;
  /**
   * Undefined while the shown colour is not to be marked. #addPanel passes it to the markup, so
   * fields built later start with the right mark.
   */
  #selectedColor: Rgb | undefined;

  constructor(element: HTMLElement, options: ColorPickerGalleryItemOptions = {}) {
    super(element, 'tvl-colorpicker', options);
    this.#options = options;
    this.#swatch.className = `tvl-colorpicker-header-left ${fieldClass}`;
    this.#swatch.role = 'img';
    // Without a given colour the swatch is mid-grey. This sets the swatch alone; #selectedColor
    // stays undefined until setcurrentcolor is called with `selected`.
    this.#showCurrent(options.currentcolor ?? [127, 127, 127]);
    this.header.prepend(this.#swatch);
    // Comes last because fillBody reads #options, which is not there until the lines above have
    // run.
    if (options.expanded && !this.modern) this.setexpanded(true, 0);
  }

  /** Shows a colour in the header and, when `selected`, marks it among the fields. */
  setcurrentcolor(color: Rgb, selected: boolean): void {
    this.#showCurrent(color);
    this.#selectedColor = selected ? color : undefined;
    // Before the body is built there is nothing to loop over, and the remembered colour does the
    // work later. The search covers both tabs, so a colour that occurs in each is marked in each,
    // also in the hidden one.
    for (const field of this.#fields?.querySelectorAll<HTMLElement>(`.${fieldClass}`) ?? []) {
      const isSelected = selected && sameColor(readFieldColor(field), color);
      field.classList.toggle(selectedClass, isSelected);
      field.ariaPressed = String(isSelected);
    }
  }

  /** Adds an entry above the colours, for example "Automatic". */
  addcustombutton(...entry: GalleryEntry): GalleryItem {
    // The box is made at the first call and shared by later ones. emptyBody leaves it alone, and
    // since fillBody appends, it stays above the colours.
    if (!this.#customButtons) {
      this.#customButtons = document.createElement('div');
      this.#customButtons.className = 'tvl-colorpicker-custom-buttons';
      this.body.prepend(this.#customButtons);
    }
    const element = document.createElement('div');
    this.#customButtons.append(element);
    const options = readEntry(entry);
    return new GalleryItem(element, {
      ...options,
      // Replaces the entry's own onClick from the spread. The popover closes before that handler
      // runs, so one that the handler opens is not closed again here.
      onClick: (button, isSelected, event) => {
        if (this.modern && isPopoverOpen(this.body)) closePopover();
        options.onClick?.(button, isSelected, event);
      },
    });
  }

  protected override fillBody(): void {
    this.emptyBody();
    const fields = document.createElement('div');
    fields.className = 'tvl-colorpicker-color-fields';
    // An empty palette counts as none and leads to the tabs.
    const palette = this.#options.colorpalette ?? [];
    if (palette.length > 0) this.#addPanel(fields, palette, false);
    else this.#addTabs(fields);
    listen(fields, 'click', (event) => this.#onPress(event));
    // Cancelling mousedown keeps the browser from moving the focus to the pressed field.
    listen(fields, 'mousedown', (event) => event.preventDefault());
    listen(fields, 'keydown', (event) => {
      if (event.key === 'Enter' || event.key === ' ') this.#onPress(event);
    });
    disableSelection(fields);
    this.body.append(fields);
    this.#fields = fields;
  }

  protected override emptyBody(): void {
    this.#fields?.remove();
    this.#fields = undefined;
  }

  protected override focusChoice(): void {
    this.#fields?.querySelector<HTMLElement>(`.${fieldClass}[tabindex="0"]`)?.focus();
  }

  #showCurrent(color: Rgb): void {
    this.#swatch.style.backgroundColor = toCssRgb(color);
    this.#swatch.ariaLabel = rgbComponentsToHex(...color);
  }

  #addTabs(fields: HTMLElement): void {
    const bar = document.createElement('div');
    bar.className = 'tvl-colorpicker-tabbar';
    fields.append(bar);
    // Both panels are built at once and later only shown or hidden, so changing tabs loses no
    // mark.
    const pages = [
      { title: 'rgb_colors', panel: this.#addPanel(fields, rgbFieldColors(), true) },
      { title: 'palette_colors', panel: this.#addPanel(fields, paletteFieldColors(), true) },
    ];
    const tabs = pages.map(({ title }) => {
      const tab = makeElement('tvl-colorpicker-tab', translate(title));
      bar.append(tab);
      return tab;
    });
    const show = (shown: number) => {
      pages.forEach(({ panel }, i) => {
        panel.style.display = i === shown ? '' : 'none';
        tabs[i]!.classList.toggle('tvl-colorpicker-active-tab', i === shown);
        tabs[i]!.ariaPressed = String(i === shown);
      });
    };
    tabs.forEach((tab, i) => {
      makeClickable(tab, () => show(i));
    });
    // Until this call both panels are visible.
    show(0);
  }

  #addPanel(fields: HTMLElement, colors: readonly Rgb[], inRows: boolean): HTMLElement {
    const panel = document.createElement('div');
    panel.className = 'tvl-colorpicker-panel';
    panel.innerHTML = colorFieldsHtml(colors, this.#selectedColor, inRows);
    fields.append(panel);
    return panel;
  }

  #onPress(event: Event): void {
    // The event may start at something inside a field, so the field is looked up from there. A
    // press in a gap finds none and is left unhandled.
    const field =
      event.target instanceof Element ? event.target.closest<HTMLElement>(`.${fieldClass}`) : null;
    if (!field) return;
    consume(event);
    const { oncolorselected, synchron = true } = this.#options;
    // A field that is already marked is not reported again, but pressing it still closes the
    // popover below.
    if (oncolorselected && !field.classList.contains(selectedClass)) {
      // Read before runHandler, so a handler that runs later still gets the colour as it was at
      // the press.
      const color = readFieldColor(field);
      runHandler(synchron, () => oncolorselected(color));
    }
    if (this.modern && isPopoverOpen(this.body)) {
      // Asked again after the 30 ms because the popover may have gone by then, and closePopover,
      // which takes no target, could hit another one.
      setTimeout(() => {
        if (isPopoverOpen(this.body)) closePopover();
      }, 30);
    }
  }
}

/**
 * A background that can't be parsed counts as white.
 */
function readFieldColor(field: HTMLElement): Rgb {
  return parseRgbColor(field.style.backgroundColor) ?? [255, 255, 255];
}
