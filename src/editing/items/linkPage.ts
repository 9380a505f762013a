import { htmlToText, makeElement, nativeHost, sendNativeAction, translate } from '../../core';
import type { Picker } from '../../shell';
import type { TabbedDialog } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addLabel } from '../categories/categoryPage';

/** Ending of links that open inside the application. */
const INSIDE = '§if';

declare global {
  interface Window {
    /** Called by native hosts with the path of the file that was chosen. */
    selectfilecallback?: (path: string) => void;
    /** Native hosts may set it to ask for a file in their own way. */
    selectfile?: () => void;
  }
}

/** The id of the item to which an address leads; -1 for any other address. */
const itemIn = (address: string): number => Number(/^itemid:\/\/(\d+)/i.exec(address.trim())?.[1] ?? -1);

/** The page of the item dialog on which the item gets a link: to a web page, a file or another item. */
export class LinkPage {
  readonly #grix: Workspace;
  readonly #address = document.createElement('input');
  readonly #item: Picker;
  /** Off: the link opens inside the application. */
  readonly #newWindow = document.createElement('input');

  constructor(grix: Workspace, dialog: TabbedDialog) {
    this.#grix = grix;
    const page = dialog.addpropertypage('id-edit-item-hyperlink', translate('tab_hyperlink'));
    addLabel(page, translate('hyperlink_label'));
    const address = this.#address;
    address.type = 'text';
    address.className = 'id-edit-item-hyperlink';
    address.maxLength = 500;
    address.spellcheck = false;
    address.placeholder = 'https://';
    address.setAttribute('aria-label', translate('hyperlink_label'));
    // What is entered last counts.
    address.addEventListener('input', () => this.#item.set(-1, ''));
    const row = document.createElement('div');
    row.className = 'tvl-link-row id-edit-item-hyperlink';
    row.append(address);
    if (nativeHost()) row.append(this.#fileButton());
    page.append(row);

    const newWindow = this.#newWindow;
    newWindow.type = 'checkbox';
    newWindow.className = 'id-edit-item-hyperlink-new-window';
    newWindow.checked = true;
    const choice = document.createElement('label');
    choice.className = 'tvl-link-choice';
    choice.append(newWindow, translate('hyperlink_new_window'));
    page.append(choice);

    addLabel(page, translate('select_item_label'));
    this.#item = grix.shell.createSelectItemControl(page, 'id-edit-item-select-item', {
      hint: translate('select_item_hint'),
      select: (id) => {
        address.value = `itemid://${id}`;
      },
    });
  }

  get link(): string {
    const { id } = this.#item;
    // Its name may have been written out instead of being chosen from the list.
    const isNamed = id >= 0 && id !== itemIn(this.#address.value);
    const address = isNamed ? `itemid://${id}` : this.#address.value.trim();
    return address && !this.#newWindow.checked ? address + INSIDE : address;
  }

  set link(link: string) {
    const inside = link.length > INSIDE.length && link.endsWith(INSIDE);
    this.#newWindow.checked = !inside;
    this.#address.value = inside ? link.slice(0, -INSIDE.length) : link;
    this.#showLinkedItem();
  }

  /** Names the item that the link leads to. */
  async #showLinkedItem(): Promise<void> {
    const address = this.#address.value;
    const id = itemIn(address);
    this.#item.set(-1, '');
    if (id < 0) return;
    const reply = await this.#grix.knowledge.items.get(id);
    // Somebody may be looking for another one already.
    const isWanted = address === this.#address.value && !this.#item.field.value;
    if (reply.r && isWanted) this.#item.set(id, htmlToText(reply.n).trim());
  }

  #fileButton(): HTMLElement {
    const button = makeElement('ui-button tvl-open-file id-edit-item-select-file', '...', 'button');
    button.type = 'button';
    button.title = translate('select_file');
    button.addEventListener('click', () => {
      window.selectfilecallback = (path) => {
        this.#address.value = path;
        this.#item.set(-1, '');
      };
      if (window.selectfile) window.selectfile();
      else sendNativeAction({ action: 'selectfile' });
    });
    return button;
  }
}
