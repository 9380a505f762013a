/*
 * Gives a gallery entry a header that opens and closes a body holding a choice. Requests to open
 * or close go through `setexpanded`, which unfolds the body in place or, in the modern look, hands
 * it to a popover. Opening has a fixed order: the other entries close, the state is shown,
 * `fillBody` builds the content, the body is revealed and `onOpened` follows. Subclasses supply
 * the content through these hooks and drop it in `emptyBody`.
 */
import { listen, makeElement } from '../../core';
import { closePopover, isPopoverOpen, openPopover } from '../popover/popover';
import { makePressable, moveFocusWithArrows } from '../pressable';
import { Control, callControl } from '../registry';
import { ToolbarIcon } from '../toolbar/toolbarIcon';
import { unfold } from './unfold';

interface ExpandableEntryOptions {
  id?: string;
  text?: string;
  /** Where the popover opens; by default at the header. */
  anchor?: Element | null;
}

/**
 * A gallery entry whose header opens a choice: beneath itself, or as a popover inside a modern side gallery. At
 * most one of a gallery is open.
 */
export abstract class ExpandableEntry extends Control {
  protected readonly header = document.createElement('a');
  protected readonly body = document.createElement('div');
  protected expanded = false;
  readonly #anchor: Element;
  readonly #chevron: ToolbarIcon;
  readonly #expandedClass: string;

  /** @param kind beginning of the entry's class names, for example "tvl-combobox" */
  constructor(element: HTMLElement, kind: string, options: ExpandableEntryOptions) {
    super(element, options.id, `tvl-expandable-entry ${kind}-gallery-item`);
    element.classList.toggle(`${kind}-modern`, this.modern);
    this.#expandedClass = `${kind}-gallery-item-expanded`;
    this.#anchor = options.anchor ?? this.header;
    this.header.className = 'tvl-expandable-header';
    const caption = makeElement('tvl-expandable-caption', options.text ?? '', 'span');
    const chevron = document.createElement('span');
    chevron.className = `tvl-expandable-chevron ${kind}-header-right`;
    this.header.append(caption, chevron);
    this.#chevron = new ToolbarIcon(chevron, {
      index: 82,
      hilightindex: 83,
      width: 19,
      height: 19,
      hover: this.header,
    });
    this.header.ariaExpanded = 'false';
    this.body.className = 'tvl-expandable-body';
    this.body.style.display = 'none';
    element.append(this.header, this.body);
    moveFocusWithArrows(this.body);
    makePressable(this.header, () => {
      this.setexpanded(!this.expanded, 250);
      // `setexpanded` can leave the entry closed, so the state is read again before the focus
      // moves into the choice.
      if (this.expanded) this.focusChoice();
    });
    listen(this.header, 'click', (event) => {
      event.preventDefault();
      event.stopPropagation();
      this.setexpanded(!this.expanded, 250);
    });
  }

  setexpanded(open: boolean, duration: number): void {
    if (!open) {
      this.#close(duration);
      return;
    }
    // A popover that already shows this body is left alone, so a repeated call neither refills it
    // nor disturbs the other entries.
    if (this.modern && isPopoverOpen(this.body)) return;
    const gallery = this.element.closest('.tvl-gallery');
    callControl(gallery, 'closeallexpandablesectionsexceptme', this.element);
    this.#show(true);
    this.fillBody();
    // `fillBody` is open to subclasses and may end with the entry closed again; the body is then
    // not revealed and `onOpened` is not called.
    if (!this.expanded) return;
    if (this.modern) openPopover(this.body, this.#anchor, () => this.#closed());
    else unfold(this.body, true, duration);
    this.onOpened();
  }

  /** Makes the choice, before it is shown. */
  protected fillBody(): void {}

  protected onOpened(): void {}

  /** Drops what `fillBody` made, once it is hidden. */
  protected emptyBody(): void {}

  /**
   * Prefers the pressed choice, falls back to the first one, and does nothing when the body holds
   * none.
   */
  protected focusChoice(): void {
    const selected = this.body.querySelector<HTMLElement>('.tvl-pressable[aria-pressed="true"]');
    (selected ?? this.body.querySelector<HTMLElement>('.tvl-pressable'))?.focus();
  }

  #close(duration: number): void {
    if (!this.modern) {
      this.#show(false);
      unfold(this.body, false, duration, () => this.emptyBody());
    } else if (isPopoverOpen(this.body)) {
      // The state is not reset here: `#closed`, handed to `openPopover` as its callback, does that
      // and empties the body.
      closePopover();
    } else {
      this.body.style.display = 'none';
    }
  }

  #closed(): void {
    this.#show(false);
    this.emptyBody();
  }

  #show(expanded: boolean): void {
    this.expanded = expanded;
    this.header.ariaExpanded = String(expanded);
    this.#chevron.seticonindex(expanded ? 84 : 82, expanded ? 85 : 83);
    this.element.classList.toggle(this.#expandedClass, expanded);
  }
}
