/*
 * Builds a combo box from gallery items: the entries live in the body, and the header shows the
 * chosen one. A click goes through #choose, which marks the entry with setselected and then calls
 * back, while a caller using setselected directly gets no callback. Entries are not kept in a list
 * of their own but read from the body's children whenever needed. In a modern gallery,
 * setpresentation can mirror them as buttons under the header; these share #choose and #selectedID
 * with the entries, so the entries must be added first.
 */
import { disableSelection, listen, type Rgb, toCssRgb } from '../../core';
import { closePopover, isPopoverOpen } from '../popover/popover';
import { makeClickable } from '../pressable';
import { controlOf } from '../registry';
import { type Caption, type IconReference, isIcon, ToolbarIcon } from '../toolbar/toolbarIcon';
import { ExpandableEntry } from './expandableEntry';
import { GalleryItem } from './galleryItem';

export type ChoiceHandler = ((id: string) => void) | null;
type ExpandHandler = (() => void) | null;
/** How the choices stand under the header in a modern side gallery, instead of in a list that opens. */
type ComboboxPresentation = 'segment' | 'tiles' | 'iconsegment';

interface ComboboxGalleryItemOptions {
  id?: string;
  text?: string;
  tooltip?: string;
  expanded?: boolean;
  selecteditemid?: string;
  synchron?: boolean;
  onitemselected?: ChoiceHandler;
  onexpand?: ExpandHandler;
}

/** A combo box as it is described to a gallery. */
export type ComboboxEntry = [
  id: string,
  text: string,
  tooltip: string,
  expanded: boolean,
  synchron: boolean,
  onItemSelected?: ChoiceHandler,
  onExpand?: ExpandHandler,
];

export function createComboboxEntry(element: HTMLElement, entry: ComboboxEntry): ComboboxGalleryItem {
  const [id, text, tooltip, expanded, synchron, onitemselected, onexpand] = entry;
  const options = { id, text, tooltip, expanded, synchron, onitemselected, onexpand };
  return new ComboboxGalleryItem(element, options);
}

/** A gallery entry that shows one choice of a list and opens the list. */
export class ComboboxGalleryItem extends ExpandableEntry {
  readonly #options: ComboboxGalleryItemOptions;
  readonly #value = document.createElement('span');
  /**
   * Ids whose entry stays clickable while chosen, so that a second click calls back again.
   */
  readonly #repeatable = new Set<string>();
  #icon: ToolbarIcon | undefined;
  #colorField: HTMLElement | undefined;
  #choices: HTMLElement | undefined;
  /**
   * While this is 'list' the body can open; with another value setexpanded does nothing.
   */
  #presentation: ComboboxPresentation | 'list' = 'list';
  #selectedID: string;

  constructor(element: HTMLElement, options: ComboboxGalleryItemOptions = {}) {
    super(element, 'tvl-combobox', options);
    this.#options = options;
    this.#selectedID = options.selecteditemid ?? '';
    this.body.classList.add('tvl-combobox-list');
    // A click on the chosen entry changes nothing, so it just closes an open popover. Capture lets
    // this run on the body before handlers on the entry itself. Repeatable entries are not made
    // unclickable by setselected and go through #choose instead.
    const keepChoice = ({ target }: Event) => {
      const isChosen = (target as Element).closest('.tvl-gallery-item-notclickable');
      if (isChosen && isPopoverOpen(this.body)) closePopover();
    };
    listen(this.body, 'click', keepChoice, { capture: true });
    if (this.modern) {
      this.#value.className = 'tvl-combobox-value';
      this.header.prepend(this.#value);
    } else if (options.expanded) {
      // Opening waits until here because the overrides read private fields, which exist only after
      // super has returned, and fillBody needs #options.
      this.setexpanded(true, 0);
    }
  }

  /** @param repeatable a click on the entry calls back even while it is the chosen one */
  addcomboboxitem(
    id: string,
    text: string,
    tooltip: string,
    icon: IconReference,
    hilightIcon: IconReference,
    repeatable = false,
  ): GalleryItem {
    if (repeatable) this.#repeatable.add(id);
    // The first entry with an icon creates the header's icon and shows there until a choice
    // replaces it. Later entries reuse the same holder.
    if (!this.#icon && isIcon(icon)) {
      const holder = document.createElement('span');
      holder.className = 'tvl-combobox-header-left';
      this.header.prepend(holder);
      this.#icon = new ToolbarIcon(holder, {
        index: icon,
        hilightindex: hilightIcon,
        width: 23,
        height: 23,
        border: false,
        hover: this.header,
      });
    }
    return this.#addEntry([id, text, tooltip, icon, hilightIcon]);
  }

  addcomboboxcoloritem(id: string, text: string, tooltip: string, color: Rgb): GalleryItem {
    if (!this.#colorField) {
      this.#colorField = document.createElement('span');
      this.#colorField.className = 'tvl-combobox-colorfield';
      this.header.prepend(this.#colorField);
    }
    // Both icons are -1 because the colour takes their place.
    return this.#addEntry([id, text, tooltip, -1, -1], color);
  }

  /** Chooses an entry without calling back. False: it was chosen already. */
  setselected(id: string): boolean {
    if (id === this.#selectedID) return false;
    // The id is kept even if no entry has it: then all entries are unmarked, the modern header
    // value becomes empty, and the result is still true.
    this.#selectedID = id;
    let chosen: GalleryItem | undefined;
    for (const entry of this.#entries()) {
      const isChosen = entry.getid() === id;
      if (isChosen) chosen = entry;
      entry.setselected(isChosen);
      entry.setnotclickable(isChosen && !this.#repeatable.has(id));
    }
    this.#showChosen(chosen);
    return true;
  }

  isexpanded(): boolean {
    return this.expanded;
  }

  override setexpanded(open: boolean, duration: number): void {
    if (this.#presentation === 'list') super.setexpanded(open, duration);
  }

  /** Shows all choices side by side under the header. Call it once, after adding the entries. */
  setpresentation(presentation: ComboboxPresentation): void {
    if (!this.modern || presentation === this.#presentation) return;
    // Closing must come before the new presentation is stored, since setexpanded ignores calls
    // once it is no longer 'list'.
    this.setexpanded(false, 0);
    this.#presentation = presentation;
    this.element.classList.add('tvl-combobox-presentation', `tvl-combobox-${presentation}`);
    // The header stops being a control: it leaves the tab order and loses its role and label, and
    // the group of choices carries the name instead.
    this.header.tabIndex = -1;
    this.header.removeAttribute('role');
    this.header.ariaExpanded = this.header.ariaLabel = null;
    this.#choices?.remove();
    this.#choices = document.createElement('div');
    this.#choices.className = 'tvl-combobox-choices';
    this.#choices.role = 'group';
    this.#choices.ariaLabel = this.#options.text ?? '';
    for (const entry of this.#entries()) this.#addChoice(entry);
    this.header.after(this.#choices);
  }

  clear(): void {
    this.body.replaceChildren();
  }

  protected override fillBody(): void {
    this.#options.onexpand?.();
  }

  protected override onOpened(): void {
    this.body.querySelector('.tvl-gallery-item-selected')?.scrollIntoView({ block: 'nearest' });
  }

  #addEntry([id, text, tooltip, iconindex, iconhilightindex]: Caption, colorfield?: Rgb): GalleryItem {
    const element = document.createElement('div');
    this.body.append(element);
    // The click handler refers to the entry being built, which works because it runs only after
    // the assignment. The written type is needed for that self-reference.
    const entry: GalleryItem = new GalleryItem(element, {
      id,
      text,
      tooltip,
      iconindex,
      iconhilightindex,
      colorfield,
      synchron: this.#options.synchron ?? true,
      onClick: () => this.#choose(entry),
    });
    return entry;
  }

  #entries(): GalleryItem[] {
    // Children without a GalleryItem give an empty array, which flatMap drops.
    return [...this.body.children].flatMap((child) => controlOf(child, GalleryItem) ?? []);
  }

  #choose(entry: GalleryItem): void {
    const id = entry.getid();
    // False means the entry was chosen already: an ordinary one stops here, a repeatable one
    // closes the popover and calls back again. For a new choice the marks and header are updated
    // before the callback runs.
    if (!this.setselected(id)) {
      if (!this.#repeatable.has(id)) return;
      if (isPopoverOpen(this.body)) closePopover();
    }
    this.#options.onitemselected?.(id);
  }

  #showChosen(entry: GalleryItem | undefined): void {
    const icon = entry?.geticonindex() ?? -1;
    const color = entry?.getcolorfield();
    // An entry with neither icon nor colour leaves the colour field as it was.
    if (this.#icon && isIcon(icon)) this.#icon.seticonindex(icon, icon);
    else if (this.#colorField && color) this.#colorField.style.backgroundColor = toCssRgb(color);
    if (!this.modern) return;
    const value = entry?.element.textContent?.trim() ?? '';
    this.#value.textContent = value;
    // Text 'Size' and value '12' give 'Size: 12'; if one is empty, the other stands alone without
    // a colon.
    const name = [this.#options.text, value].filter(Boolean).join(': ');
    this.header.ariaLabel = this.#choices ? null : name;
    for (const choice of this.#choices?.children ?? []) {
      const isChosen = choice.classList.contains(this.#selectedID || 'none');
      choice.classList.toggle('tvl-selected', isChosen);
      choice.ariaPressed = String(isChosen);
    }
    if (isPopoverOpen(this.body)) closePopover();
  }

  #addChoice(entry: GalleryItem): void {
    const choice = document.createElement('div');
    const icon = entry.geticonindex();
    const name = entry.element.textContent?.trim() ?? '';
    const isChosen = entry.getid() === this.#selectedID;
    // The id becomes class names, by which #showChosen finds the chosen button. It is split
    // because classList.add throws on an empty name or one with whitespace.
    choice.classList.add('tvl-combobox-choice', ...entry.getid().split(/\s+/).filter(Boolean));
    choice.classList.toggle('tvl-selected', isChosen);
    choice.title = choice.ariaLabel = name;
    choice.ariaPressed = String(isChosen);
    // Segments show text even when the entry has an icon; the other presentations fall back to
    // text only without one.
    if (this.#presentation === 'segment' || !isIcon(icon)) {
      choice.textContent = name;
    } else {
      const holder = document.createElement('span');
      choice.append(holder);
      new ToolbarIcon(holder, {
        index: icon,
        hilightindex: icon,
        width: 23,
        height: 23,
        border: false,
        hover: choice,
      });
    }
    makeClickable(choice, () => this.#choose(entry));
    disableSelection(choice);
    // setpresentation creates #choices before calling this, so it is present here.
    this.#choices!.append(choice);
  }
}
