/*
 * Shows a row for each file as soon as its name is known and completes it once the file was read.
 * The function that `add` returns links the two moments: its caller hands in the entry, or
 * undefined to drop the row. One map from row to entry holds order and state together, so deleting
 * a row there is enough to make a late answer do nothing.
 */
import { translate } from '../../../core';
import { getAttachmentIcon } from '../attachmentIcon';
import type { ImportEntry } from './importEntry';

const selected = 'tvl-preview-item-selected';

/** The files that are going to be imported, in the order in which they came. */
export class PreviewList {
  readonly element = document.createElement('div');
  /** Undefined while a file is being read. */
  readonly #entries = new Map<HTMLElement, ImportEntry | undefined>();

  constructor() {
    this.element.className = 'tvl-import-image-preview';
  }

  get entries(): ImportEntry[] {
    // Files still being read are left out, so the result can grow until each of them was answered.
    return [...this.#entries.values()].filter((entry) => entry !== undefined);
  }

  /** Keeps the place of a file until it was read; undefined takes it out again. */
  add(name: string): (entry: ImportEntry | undefined) => void {
    const item = document.createElement('div');
    item.className = 'tvl-preview-item tvl-preview-loading';
    const image = document.createElement('img');
    image.className = 'tvl-preview-image';
    image.alt = '';
    const label = document.createElement('span');
    label.textContent = item.title = name;
    const remove = document.createElement('button');
    remove.type = 'button';
    remove.className = 'tvl-preview-remove';
    remove.title = translate('import_remove_item');
    remove.setAttribute('aria-label', `${remove.title}: ${name}`);
    remove.textContent = '×';
    // This click also bubbles to the row's own listener, which no longer finds the row in the map
    // and so clears the selection of the others.
    remove.addEventListener('click', () => this.#remove(item));
    item.append(image, label, remove);
    item.addEventListener('click', () => this.#select(item));
    this.#entries.set(item, undefined);
    this.element.append(item);
    return (entry) => {
      // It may have been taken out meanwhile.
      if (!this.#entries.has(item)) return;
      if (!entry) {
        this.#remove(item);
        return;
      }
      // Setting a key that the map already has keeps its position, so a file that was read late
      // still stands where it was added.
      this.#entries.set(item, entry);
      item.classList.remove('tvl-preview-loading');
      label.textContent = item.title = entry.name;
      if (entry.preview) image.src = entry.preview;
      else
        void getAttachmentIcon({ n: entry.name }).then((source) => {
          image.src = source;
        });
    };
  }

  clear(): void {
    this.#entries.clear();
    this.element.replaceChildren();
  }

  #remove(item: HTMLElement): void {
    this.#entries.delete(item);
    item.remove();
  }

  #select(item: HTMLElement): void {
    // For a row that is already selected the condition is false throughout, so a second click
    // takes the selection off.
    for (const other of this.#entries.keys())
      other.classList.toggle(selected, other === item && !item.classList.contains(selected));
  }
}
