/*
 * Keeps a vertical list of entries and sections and passes their clicks and choices on to
 * handlers. Whatever is added to the gallery itself gets a new div at the end of the list, which a
 * control then takes over; the methods that name a section look it up and delegate to it. The
 * handlers of the whole gallery are read when an event arrives, so they may be set before or after
 * the entries are added. Expandable entries call back into the gallery when they open, so that the
 * others close.
 */
import { getPageX, getPageY, type Rgb } from '../../core';
import { moveFocusWithArrows } from '../pressable';
import { Control, callControl, controlOf } from '../registry';
import {
  type ChoiceHandler,
  type ComboboxEntry,
  type ComboboxGalleryItem,
  createComboboxEntry,
} from './comboboxGalleryItem';
import {
  type EntryHandler,
  type GalleryEntry,
  GalleryItem,
  type GalleryItemOptions,
  readEntry,
} from './galleryItem';
import { type BeforeExpandHandler, GallerySection } from './gallerySection';
import { type ColorHandler, ColorPickerGalleryItem } from './pickers/colorPickerGalleryItem';
import { createSliderEntry, type SliderEntry, type SliderGalleryItem } from './sliderGalleryItem';
import './gallery.css';
import './pickers/picker.css';

/**
 * These are the entries that get closed when another one opens. Sections are not among them and
 * stay as they are. A further kind of expandable entry has to be listed here, or it stays open
 * beside the others.
 */
const expandableEntries =
  '.tvl-colorpicker-gallery-item, .tvl-iconpicker-gallery-item, .tvl-combobox-gallery-item';

/** A vertical list of sections and entries, in a side gallery, a toolbar's popup frame or a dialog. */
export class Gallery extends Control {
  #onClick: EntryHandler = null;
  #onItemSelected: ChoiceHandler = null;
  #onColorSelected: ColorHandler = null;

  constructor(element: HTMLElement) {
    super(element, '', 'tvl-gallery');
    moveFocusWithArrows(element);
  }

  addgallerysection(
    sectionID: string,
    headerText: string,
    expanded: boolean,
    onBeforeExpand: BeforeExpandHandler = null,
  ): GallerySection {
    return new GallerySection(this.#add(), {
      id: sectionID,
      headertext: headerText,
      expanded,
      onBeforeExpand,
    });
  }

  /** Undefined when there is no such section. */
  addEntry(entry: GalleryItemOptions): GalleryItem;
  addEntry(entry: GalleryItemOptions, section: string | undefined): GalleryItem | undefined;
  addEntry(entry: GalleryItemOptions, section?: string): GalleryItem | undefined {
    if (section !== undefined) return this.#section(section)?.addEntry(entry);
    return new GalleryItem(this.#add(), {
      ...entry,
      // Stands after the spread so that it replaces the entry's own `onClick`, which it calls
      // itself once the gallery's handler is done. In the other order the gallery's handler would
      // be lost for entries that bring their own.
      onClick: (element, isSelected, event) => {
        this.#onClick?.(element, isSelected, event);
        entry.onClick?.(element, isSelected, event);
      },
    });
  }

  addgalleryitem(...entry: GalleryEntry): GalleryItem {
    return this.addEntry(readEntry(entry));
  }

  addgalleryitemnotscrollable(...entry: GalleryEntry): GalleryItem {
    return this.addEntry({ ...readEntry(entry), scrollable: false });
  }

  addslidergalleryitem(...entry: SliderEntry): SliderGalleryItem {
    return createSliderEntry(this.#add(), entry);
  }

  addcomboboxgalleryitem(
    ...[id, text, tooltip, expanded, synchron, onItemSelected, onExpand]: ComboboxEntry
  ): ComboboxGalleryItem {
    // The gallery's handler comes first, then the entry's own, and then the combobox closes
    // without animation. `combobox` is assigned only further down, so this function must not run
    // while the entry is still being created: reading the constant that early would throw.
    const choose: ChoiceHandler = (chosen) => {
      this.#onItemSelected?.(chosen);
      onItemSelected?.(chosen);
      combobox.setexpanded(false, 0);
    };
    const entry: ComboboxEntry = [id, text, tooltip, expanded, synchron, choose, onExpand];
    const combobox = createComboboxEntry(this.#add(), entry);
    return combobox;
  }

  addcolorpickergalleryitem(
    id: string,
    text: string,
    tooltip: string,
    palette: Rgb[],
    synchron: boolean,
    onColorSelected?: ColorHandler,
  ): ColorPickerGalleryItem {
    // The type is written out because the callback below refers to `picker` inside its own
    // initializer, where TypeScript cannot infer it.
    const picker: ColorPickerGalleryItem = new ColorPickerGalleryItem(this.#add(), {
      id,
      text,
      tooltip,
      colorpalette: palette,
      synchron,
      oncolorselected: (color) => {
        this.#onColorSelected?.(color);
        onColorSelected?.(color);
        picker.setexpanded(false, 0);
      },
    });
    return picker;
  }

  /** The operations that name a section do nothing when the gallery has none of that id. */
  addgalleryitemtosection(sectionID: string, ...entry: GalleryEntry): GalleryItem | undefined {
    return this.addEntry(readEntry(entry), sectionID);
  }

  addslidergalleryitemtosection(sectionID: string, ...entry: SliderEntry): SliderGalleryItem | undefined {
    return this.#section(sectionID)?.addslidergalleryitem(...entry);
  }

  addcolorpickergalleryitemtosection(
    sectionID: string,
    ...entry: Parameters<GallerySection['addcolorpickergalleryitem']>
  ) {
    return this.#section(sectionID)?.addcolorpickergalleryitem(...entry);
  }

  addiconpickergalleryitemtosection(
    sectionID: string,
    ...entry: Parameters<GallerySection['addiconpickergalleryitem']>
  ) {
    return this.#section(sectionID)?.addiconpickergalleryitem(...entry);
  }

  addcomboboxgalleryitemtosection(sectionID: string, ...entry: ComboboxEntry) {
    return this.#section(sectionID)?.addcomboboxgalleryitem(...entry);
  }

  addpropertysheettosection(sectionID: string, id: string) {
    return this.#section(sectionID)?.addpropertysheet(id);
  }

  /** Sees the clicks of all entries that are not in a section, before their own handlers. */
  setonclickhandler(handler: EntryHandler): void {
    this.#onClick = handler;
  }

  /**
   * Hears only of comboboxes added directly to the gallery; those in a section report to the
   * handler they were created with.
   */
  setonitemselectedhandler(handler: ChoiceHandler): void {
    this.#onItemSelected = handler;
  }

  setoncolorselectedhandler(handler: ColorHandler): void {
    this.#onColorSelected = handler;
  }

  /** The entry under a point of the page, or up to 3 px above or below it. */
  hitgalleryitem(point: Event | { pageX: number; pageY: number }): HTMLElement | undefined {
    // Page coordinates become viewport coordinates, which `getBoundingClientRect` uses: a `pageY`
    // of 500 with the page scrolled by 300 gives 200.
    const x = (point instanceof Event ? getPageX(point) : point.pageX) - scrollX;
    const y = (point instanceof Event ? getPageY(point) : point.pageY) - scrollY;
    return [...this.element.querySelectorAll<HTMLElement>('.tvl-gallery-item')].find((element) => {
      const { left, right, top, bottom } = element.getBoundingClientRect();
      // An entry from 100 to 130 is hit by any `y` between 97 and 133, both excluded. Where the
      // margins of two neighbours overlap, the earlier one in the document wins.
      return x > left && x < right && y > top - 3 && y < bottom + 3;
    });
  }

  closeallexpandablesectionsexceptme(element: Element): void {
    for (const other of this.element.querySelectorAll(expandableEntries)) {
      if (other !== element) callControl(other, 'setexpanded', false, 200);
    }
  }

  #add(): HTMLElement {
    const element = document.createElement('div');
    this.element.append(element);
    return element;
  }

  #section(id: string): GallerySection | undefined {
    // The id is looked up as a class name, and escaping it allows characters such as dots or a
    // leading digit. An empty id is sorted out beforehand because a lone dot is no valid selector
    // and would throw. Other elements may carry the same class, so the search goes on until one is
    // controlled by a `GallerySection`.
    for (const element of id ? this.element.querySelectorAll(`.${CSS.escape(id)}`) : []) {
      const section = controlOf(element, GallerySection);
      if (section) return section;
    }
    return undefined;
  }
}
