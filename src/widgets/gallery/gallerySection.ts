/*
 * Groups entries under a header that opens and closes their content. The header, callers and
 * `setenabled` all go through `setexpanded`, which lets an `onBeforeExpand` handler supply the
 * content first; `#change` then records the new state, shows it and folds the content. With such a
 * handler the content is temporary, emptied after closing and built anew for the next opening. No
 * separate list of entries is kept: the selection methods read them from the children of `content`
 * on each call.
 */
import { listen } from '../../core';
import { PropertySheet } from '../dialogs/propertySheet';
import { makePressable } from '../pressable';
import { Control, controlOf } from '../registry';
import { type Caption, ToolbarIcon } from '../toolbar/toolbarIcon';
import { type ComboboxEntry, type ComboboxGalleryItem, createComboboxEntry } from './comboboxGalleryItem';
import { type EntryHandler, GalleryItem, type GalleryItemOptions, readEntry } from './galleryItem';
import { type ColorHandler, ColorPickerGalleryItem } from './pickers/colorPickerGalleryItem';
import { IconPickerGalleryItem, type SymbolsHandler } from './pickers/iconPickerGalleryItem';
import { createSliderEntry, type SliderEntry, type SliderGalleryItem } from './sliderGalleryItem';
import { unfold } from './unfold';

/** Fills a section's content each time it opens; `expand` then opens it. */
export type BeforeExpandHandler = ((section: HTMLElement, expand: () => void) => void) | null;

interface GallerySectionOptions {
  id?: string;
  headertext?: string;
  expanded?: boolean;
  onBeforeExpand?: BeforeExpandHandler;
}

/** An entry as hosts and scripts describe it to a section. */
type SectionEntry = [
  ...caption: Caption,
  hilightAllAbove: boolean,
  selected: number,
  enabled: boolean,
  synchron: boolean,
  onClick?: EntryHandler,
];

/** A part of a gallery under a header that opens and closes it. */
export class GallerySection extends Control {
  readonly content = document.createElement('div');
  readonly #header = document.createElement('a');
  readonly #text = document.createElement('span');
  readonly #chevron: ToolbarIcon;
  readonly #onBeforeExpand: BeforeExpandHandler;
  #enabled = true;
  #expanded = false;

  constructor(element: HTMLElement, options: GallerySectionOptions = {}) {
    super(element, options.id, 'tvl-gallery-section tvl-gallery-section-enabled');
    // Has to be set before the section first opens further down, because `setexpanded` asks this
    // handler for the content.
    this.#onBeforeExpand = options.onBeforeExpand ?? null;
    this.#header.className = 'tvl-gallery-section-header';
    const chevron = document.createElement('span');
    this.#header.append(chevron, this.#text);
    this.#chevron = new ToolbarIcon(chevron, { width: 19, height: 19, hover: this.#header });
    this.setheadertext(options.headertext ?? '');
    this.content.className = 'tvl-gallery-section-content';
    element.append(this.#header, this.content);
    makePressable(this.#header, () => this.#toggle());
    listen(this.#header, 'click', (event) => {
      event.preventDefault();
      this.#toggle();
    });
    this.#change(false, 0);
    // Opening takes the ordinary way, so a handler fills the section this first time too. It is
    // called before the constructor returns, when the caller does not have the section yet.
    // Without the option the section starts open.
    if (options.expanded ?? true) this.setexpanded(true, 0);
  }

  addEntry(entry: GalleryItemOptions): GalleryItem {
    return new GalleryItem(this.#add(), entry);
  }

  addgalleryitem(
    ...[id, text, tooltip, icon, hilightIcon, hilightallabove, ...state]: SectionEntry
  ): GalleryItem {
    // `hilightallabove` sits in the middle of a section's arguments, while `readEntry` expects the
    // state right after the icons. It is therefore taken out here and put back by name.
    const entry = readEntry([id, text, tooltip, icon, hilightIcon, ...state]);
    return this.addEntry({ ...entry, hilightallabove });
  }

  addslidergalleryitem(...entry: SliderEntry): SliderGalleryItem {
    return createSliderEntry(this.#add(), entry);
  }

  addcolorpickergalleryitem(
    id: string,
    text: string,
    tooltip: string,
    synchron: boolean,
    onColorSelected?: ColorHandler,
  ): ColorPickerGalleryItem {
    return new ColorPickerGalleryItem(this.#add(), {
      id,
      text,
      tooltip,
      synchron,
      oncolorselected: onColorSelected,
    });
  }

  addiconpickergalleryitem(
    id: string,
    text: string,
    tooltip: string,
    synchron: boolean,
    onIconSelected?: SymbolsHandler,
  ): IconPickerGalleryItem {
    return new IconPickerGalleryItem(this.#add(), {
      id,
      text,
      tooltip,
      synchron,
      oniconselected: onIconSelected,
    });
  }

  addcomboboxgalleryitem(...entry: ComboboxEntry): ComboboxGalleryItem {
    return createComboboxEntry(this.#add(), entry);
  }

  addpropertysheet(id: string): PropertySheet {
    return new PropertySheet(this.#add(), { id });
  }

  /**
   * The header is set as plain text, so markup in it shows literally, unlike the text of an entry.
   */
  setheadertext(text: string): void {
    this.#text.textContent = text;
  }

  clear(): void {
    this.content.replaceChildren();
  }

  /** Removes every entry that carries none of the classes. */
  clearexcept(classNames: string[]): void {
    // `children` is a live collection: removing from it during the loop would skip the element
    // after each removed one, hence the copy. With an empty list of names everything goes.
    for (const child of [...this.content.children]) {
      if (!classNames.some((name) => child.classList.contains(name))) child.remove();
    }
  }

  isexpanded(): boolean {
    return this.#expanded;
  }

  setexpanded(expand: boolean, duration: number): void {
    if (expand && this.#onBeforeExpand) {
      // Opened again while it still closes, it holds its last content.
      if (!this.#expanded) this.clear();
      // The section opens only when the handler calls the function it is given, which may be later
      // or not at all. Until then a closed section stays closed, although its old content is
      // already gone.
      this.#onBeforeExpand(this.element, () => this.#change(true, duration));
    } else {
      this.#change(expand, duration);
    }
  }

  /** A disabled section is closed and stays so. */
  setenabled(flag: boolean): void {
    if (flag === this.#enabled) return;
    this.#enabled = flag;
    this.element.classList.toggle('tvl-gallery-section-enabled', flag);
    this.#header.ariaDisabled = String(!flag);
    // Nothing is undone when the section is enabled again: it stays closed until something opens
    // it.
    if (!flag) this.setexpanded(false, 0);
    this.#chevron.setenabled(flag);
  }

  /** Selects the entries with the id and unselects all others; no handler runs. */
  setselected(id: string): void {
    // Ids are matched against the class names of the entries, so several entries can be selected
    // at once. An id that none of them carries clears the selection.
    for (const entry of this.#entries()) entry.setselected(entry.element.classList.contains(id));
  }

  /**
   * Entries with one of the ids keep their state, whatever it is. An empty list gives the flag to
   * all.
   */
  setallselectedexcept(ids: string[], flag: boolean): void {
    for (const entry of this.#entries()) {
      if (!ids.some((id) => entry.element.classList.contains(id))) entry.setselected(flag);
    }
  }

  getselected(): GalleryItem[] {
    return this.#entries().filter((entry) => entry.isselected());
  }

  /**
   * Looks at direct children only. A child without a `GalleryItem` control yields an empty array,
   * which `flatMap` drops, so the result has no gaps.
   */
  #entries(): GalleryItem[] {
    return [...this.content.children].flatMap((child) => controlOf(child, GalleryItem) ?? []);
  }

  #add(): HTMLElement {
    const element = document.createElement('div');
    this.content.append(element);
    return element;
  }

  #toggle(): void {
    if (this.#enabled) this.setexpanded(!this.#expanded, 250);
  }

  #change(expand: boolean, duration: number): void {
    this.#expanded = expand;
    this.#chevron.seticonindex(expand ? 84 : 82, expand ? 85 : 83);
    this.#header.ariaExpanded = String(expand);
    this.element.classList.toggle('tvl-gallery-section-expanded', expand);
    unfold(this.content, expand, duration, () => {
      // Content from a handler is dropped only after folding, so it stays visible while the
      // section closes. Without a handler it is kept, since nothing would build it again.
      if (!expand && this.#onBeforeExpand) this.clear();
    });
    // Sent without waiting for the unfolding to finish, so a listener may find the content still
    // growing. It bubbles, which lets one listener on an ancestor serve many sections.
    if (expand) this.element.dispatchEvent(new CustomEvent('tvlsectionexpanded', { bubbles: true }));
  }
}
