/*
 * Builds a dialog from the options it is given and reports only the differences from them. The
 * name is always there; the rows for type and symbols appear only if their options are passed. The
 * chosen symbols are kept in #symbols, which the picker replaces, while the name and type are read
 * from their fields on saving. #save collects the changes and hands them to the caller's save
 * function, whose answer decides whether the dialog closes.
 */
import type { SymbolValue } from '../../../protocol';
import { listen, makeElement, translate } from '../../core';
import {
  closePopover,
  createSelectList,
  Dialog,
  getSelectListValue,
  openSymbolPickerPopover,
  type SelectEntry,
  setSelectListValue,
  symbolHtml,
} from '../../widgets';
import './categoryForm.css';

/**
 * A key that is missing means unchanged, which differs from an empty value: symbols as [] means
 * that all were taken away.
 */
export interface CategoryChanges {
  name?: string;
  /** Type of data that its items get; "" for none. */
  type?: string;
  symbols?: SymbolValue[];
}

interface CategoryFormOptions {
  id: string;
  title: string;
  name: string;
  /** Left out, the category has no symbols to choose. */
  symbols?: SymbolValue[];
  /** The type of data that its items get, and those to choose from. */
  type?: { value: string; options: SelectEntry[] };
  hint?: string;
  /** Gets what was changed. The dialog closes then, unless this answers false or rejects. */
  save: (changes: CategoryChanges) => Promise<unknown>;
}

/** The small dialog in which a category gets its name and symbols. */
export class CategoryForm {
  readonly #options: CategoryFormOptions;
  readonly #name = document.createElement('input');
  readonly #dialog: Dialog;
  readonly #type: HTMLInputElement | undefined;
  #symbols: SymbolValue[];

  constructor(options: CategoryFormOptions) {
    this.#options = options;
    this.#symbols = options.symbols ?? [];
    const form = document.createElement('form');
    this.#name.type = 'text';
    this.#name.className = 'tvl-category-name';
    this.#name.maxLength = 500;
    this.#name.value = options.name;
    form.append(row(translate('category_name'), this.#name));
    if (options.type) {
      const frame = document.createElement('div');
      this.#type = createSelectList(frame, 'id-edit-category-udtype', options.type.options);
      setSelectListValue(this.#type, options.type.value);
      form.append(row(translate('category_udtype'), frame, translate('category_udtype_hint')));
    }
    if (options.symbols) {
      form.append(row(translate('category_symbols'), this.#strip(), translate('category_symbols_hint')));
    }
    if (options.hint) form.append(row('', undefined, options.hint));
    this.#dialog = new Dialog({
      id: options.id,
      title: options.title,
      content: form,
      width: 400,
      buttons: [{ text: translate('ok'), click: () => this.#save() }, { text: translate('cancel') }],
      // The symbol picker is a popover of its own and would otherwise outlive the dialog.
      onclose: () => closePopover(),
    });
  }

  #strip(): HTMLElement {
    const strip = document.createElement('div');
    strip.className = 'tvl-category-symbols';
    strip.tabIndex = 0;
    strip.setAttribute('role', 'button');
    strip.setAttribute('aria-label', translate('category_symbols'));
    const draw = () => {
      const none = `<span class="tvl-category-symbols-none">${translate('category_symbols_none')}</span>`;
      // With no symbols the joined text is empty, so the placeholder is shown instead.
      strip.innerHTML = this.#symbols.map((symbol) => symbolHtml(symbol, 20)).join('') || none;
    };
    const choose = () =>
      openSymbolPickerPopover(strip, this.#symbols, (symbols) => {
        this.#symbols = symbols;
        draw();
      });
    strip.addEventListener('click', choose);
    listen(strip, 'keydown.tvlCategory', (event) => {
      // Enter and Space open the picker, as the strip is a div and gets no clicks from the
      // keyboard by itself.
      if (event.keyCode !== 13 && event.keyCode !== 32) return undefined;
      choose();
      return false;
    });
    draw();
    return strip;
  }

  #save(): boolean {
    const name = this.#name.value.trim();
    const changes: CategoryChanges = {};
    // An emptied name counts as unchanged, and so does one that differs only by spaces around it:
    // " Tools " for "Tools" adds no key.
    if (name !== '' && name !== this.#options.name) changes.name = name;
    const type = this.#type && getSelectListValue(this.#type);
    // Without a type row both sides are undefined, so no type is reported.
    if (type !== this.#options.type?.value) changes.type = type;
    // Compared as text, so the same symbols in another order count as a change.
    if (JSON.stringify(this.#symbols) !== JSON.stringify(this.#options.symbols ?? [])) {
      changes.symbols = this.#symbols;
    }
    return this.#dialog.closeAfter(() => this.#options.save(changes));
  }
}

/**
 * The row is a label element, so a press on its text goes to the input inside it. Empty texts add
 * no span, which lets a row consist of a hint alone.
 */
function row(label: string, field?: HTMLElement, hint = ''): HTMLElement {
  const element = document.createElement('label');
  element.className = 'tvl-category-row';
  const add = (className: string, text: string) => {
    if (!text) return;
    const part = makeElement(className, text, 'span');
    element.append(part);
  };
  add('tvl-category-label', label);
  if (field) element.append(field);
  add('tvl-category-hint', hint);
  return element;
}
