import type { Named, TagList } from '../../../protocol';
import type { Grix } from '../../component';
import { emojiLabelToHtml, guardUnsavedWork, translate } from '../../core';
import { TabbedDialog } from '../../widgets';
import { CategoryPage, type ChosenCategory, changedCategory } from '../categories/categoryPage';
import { editItemCategory, removeItemCategory } from '../categories/itemCategories';
import { type DialogPlace, dialogElement, leaveDialog, showDialog } from '../dialogFrame';
import { LinkPage } from './linkPage';
import './itemDialog.css';

/** What the dialog opens with. */
export interface ItemContent {
  name: string;
  description: string;
  link: string;
  category: ChosenCategory;
  tags: readonly Named[];
}

/** What it holds when it ends, as the host takes it. */
export interface ItemEntry {
  itemname: string;
  itemdescription: string;
  itemdirectlinkurl: string;
  itemtags: string;
  category: ChosenCategory;
}

export interface ItemDialogOptions {
  /** The item to edit; -1 for a new one. */
  itemId: number;
  content: ItemContent;
  fontFamily: string;
  /** While it answers false the dialog stays, with everything in it. */
  end: (cancelled: boolean, dialog: ItemDialog) => unknown;
}

const NAME = 'id-edit-item-name';
const DESCRIPTION = 'id-edit-item-description';

/** The dialog in which a new item is filled in and an existing one is edited. */
export class ItemDialog {
  readonly #dialog: TabbedDialog;
  readonly #content: ItemContent;
  readonly #link: LinkPage;
  readonly #category: CategoryPage;
  /** What it held when it opened: a text may come back from its page written differently. */
  #before: ItemEntry;

  constructor(grix: Grix, place: DialogPlace, { itemId, content, fontFamily, end }: ItemDialogOptions) {
    const isNew = itemId < 0;
    const dialog = new TabbedDialog(dialogElement(grix), {
      id: 'id-edit-item-dialog',
      title: translate(isNew ? 'create_new_item' : 'edit_item'),
      editoktext: translate(isNew ? 'edit_create_btn' : 'edit_ok_btn'),
      editcanceltext: translate('cancel_btn'),
      withpin: isNew,
      onenddialog: (cancelled) => end(cancelled, this),
      resetdialog: () => this.reset(),
      onclose: () => {
        release();
        leaveDialog(grix);
      },
    });
    this.#dialog = dialog;
    this.#content = content;
    const { name, description } = content;
    dialog.addtexteditpage(NAME, translate('name'), name, true, true, false, false, fontFamily);
    const label = translate('description');
    dialog.addtexteditpage(DESCRIPTION, label, description, true, true, false, false, fontFamily);
    this.#link = new LinkPage(grix, dialog);
    this.#category = new CategoryPage(grix, dialog, {
      page: 'id-edit-item-category',
      category: 'id-edit-item-select-category',
      tags: 'id-edit-item-select-tags',
      tagsLabel: translate('tags_label'),
      kind: 0,
      canCreate: true,
      edit: (page) => editItemCategory(grix, page),
      remove: (page) => removeItemCategory(grix, page),
    });
    this.#fill();
    this.#before = this.read();
    const release = guardUnsavedWork(() => Object.keys(this.readChanges()).length > 0);
    showDialog(grix, dialog, NAME, place);
  }

  read(): ItemEntry {
    return {
      itemname: emojiLabelToHtml(this.#dialog.getcontent(NAME)),
      itemdescription: this.#dialog.getcontent(DESCRIPTION),
      itemdirectlinkurl: this.#link.link,
      itemtags: JSON.stringify(this.#category.tags satisfies TagList),
      category: this.#category.category,
    };
  }

  /** Only what the person changed, named as in the request. */
  readChanges() {
    const { category, ...texts } = this.read();
    const before: Record<string, unknown> = { ...this.#before };
    const changed = Object.entries(texts).filter(([key, text]) => text !== before[key]);
    const other = changedCategory(this.#before.category, category);
    return {
      ...Object.fromEntries(changed),
      ...(other && { itemtemplateid: other.id, itemtemplatename: other.name }),
    };
  }

  /** Ready for the next item. */
  reset(): void {
    this.#dialog.setcontent(NAME, this.#content.name);
    this.#dialog.setcontent(DESCRIPTION, this.#content.description);
    this.#fill();
    this.#dialog.activatetab(NAME);
  }

  #fill(): void {
    this.#link.link = this.#content.link;
    this.#category.setCategory(this.#content.category);
    this.#category.setTags(this.#content.tags);
  }
}
