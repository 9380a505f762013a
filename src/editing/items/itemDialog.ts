import type { ItemReply, Named } from '../../../protocol';
import { emojiLabelToHtml, emojiLabelToText, translate } from '../../core';
import type { ChosenCategory, ItemFields } from '../../knowledge';
import type { TabbedDialog } from '../../widgets';
import type { Workspace } from '../../workspace';
import { CategoryPage } from '../categories/categoryPage';
import { editItemCategory, removeItemCategory } from '../categories/itemCategories';
import { mergeTags, tagsToJson } from '../categories/tagsEditor';
import { type DialogPlace, forFingers } from '../dialogFrame';
import { changedTexts, createEditDialog, showDialog } from '../editDialog';
import type { UserDataValues } from '../userData/storedValues';
import { type UserDataDraft, UserDataPage } from '../userData/userDataPage';
import { LinkPage } from './linkPage';
import './itemDialog.css';

/** What the dialog opens with. */
export interface ItemContent {
  name: string;
  description: string;
  link: string;
  category: ChosenCategory;
  tags: readonly Named[];
  /** Its data fields; left out when its properties can't be read. */
  userData?: UserDataValues;
  /** What was entered there before. */
  userDataDraft?: UserDataDraft;
}

/** What it holds when it ends, as the host takes it. */
interface ItemTexts {
  itemname: string;
  itemdescription: string;
  itemdirectlinkurl: string;
  itemtags: string;
}
export interface ItemEntry extends ItemTexts {
  category: ChosenCategory;
}

interface ItemDialogOptions {
  /** The item to edit; -1 for a new one. */
  itemId: number;
  content: ItemContent;
  fontFamily: string;
  /** While it answers false the dialog stays, with everything in it. */
  end: (cancelled: boolean, dialog: ItemDialog) => unknown;
  /** What to go on with after the dialog was cancelled, and the texts from before. */
  draft?: { content: ItemContent; before: ItemTexts };
}

const NAME = 'id-edit-item-name';
const DESCRIPTION = 'id-edit-item-description';

/** The dialog in which a new item is filled in and an existing one is edited. */
export class ItemDialog {
  readonly #dialog: TabbedDialog;
  readonly #content: ItemContent;
  readonly #isNew: boolean;
  readonly #link: LinkPage;
  readonly #category: CategoryPage;
  readonly #userData: UserDataPage | undefined;
  /** What it held when it opened: a text may come back from its page written differently. */
  readonly #before: ItemTexts;

  constructor(grix: Workspace, place: DialogPlace, options: ItemDialogOptions) {
    const { itemId, content, draft, fontFamily, end } = options;
    const isNew = itemId < 0;
    const dialog = createEditDialog(grix, {
      id: 'id-edit-item-dialog',
      title: translate(isNew ? 'create_new_item' : 'edit_item'),
      editoktext: translate(isNew ? 'edit_create_btn' : 'edit_ok_btn'),
      withpin: isNew,
      onenddialog: (cancelled) => end(cancelled, this),
      resetdialog: () => this.reset(),
      isChanged: () => this.isChanged,
      keep: () => {
        const held = { content: this.#read(), before: this.#before };
        return () => {
          grix.editing.emptyState.hide();
          new ItemDialog(grix, place, { ...options, draft: held });
        };
      },
    });
    dialog.element.dataset.itemid = String(itemId);
    this.#dialog = dialog;
    this.#content = content;
    this.#isNew = isNew;
    for (const [page, label] of [
      [NAME, 'name'],
      [DESCRIPTION, 'description'],
    ] as const) {
      dialog.addtexteditpage(page, translate(label), '', { fontFamily, rich: true });
    }
    const keys = isNew && !forFingers ? `\n${translate('create_by_key_hint')}` : '';
    dialog.sethint(NAME, translate('name_hint') + keys);
    dialog.sethint(DESCRIPTION, translate('description_hint'));
    this.#link = new LinkPage(grix, dialog);
    this.#category = new CategoryPage(grix, dialog, {
      page: 'id-edit-item-category',
      category: 'id-edit-item-select-category',
      tags: 'id-edit-item-select-tags',
      tagsLabel: translate('tags_label'),
      kind: 0,
      stored: content.category,
      canCreate: true,
      edit: (page) => editItemCategory(grix, page),
      remove: (page) => removeItemCategory(grix, page),
      chosen: (id) => void this.#userData?.presetType(id),
    });
    if (content.userData) this.#userData = new UserDataPage(grix, dialog);
    this.#fill(draft?.content ?? content);
    this.#before = draft?.before ?? this.read();
    showDialog(grix, dialog, NAME, place);
    if (isNew && !draft) this.#offerName();
  }

  read(): ItemEntry {
    const { name, description, link, category, tags } = this.#read();
    return {
      itemname: emojiLabelToHtml(name),
      itemdescription: description,
      itemdirectlinkurl: link,
      itemtags: tagsToJson(tags),
      category,
    };
  }

  /** Only what the person changed, named as in the request. */
  readChanges() {
    const { category, ...texts } = this.read();
    const other = this.#category.changedCategory;
    return {
      ...changedTexts(this.#before, texts),
      ...(other && { itemtemplateid: other.id, itemtemplatename: other.name }),
    };
  }

  get isChanged(): boolean {
    return Object.keys(this.readChanges()).length > 0 || (this.#userData?.isChanged ?? false);
  }

  /** The same for what the item has now: tags and properties that it got meanwhile stay. */
  mergeChanges({ tg, o }: ItemReply): ItemFields {
    const { itemtags, ...changes } = this.readChanges();
    const itemproperties = this.#userData?.isChanged ? this.mergeUserData(o) : null;
    return {
      ...changes,
      ...(itemtags && { itemtags: mergeTags(this.#before.itemtags, itemtags, tg) }),
      ...(itemproperties !== null && { itemproperties }),
    };
  }

  /** The item's stored properties with what was entered in its data fields; null when nothing changes. */
  mergeUserData(properties: string): string | null {
    return this.#userData?.mergeInto(properties, this.#isNew) ?? null;
  }

  /** Ready for the next item. */
  reset(): void {
    this.#fill(this.#content);
    this.#dialog.activatetab(NAME);
    this.#offerName();
  }

  /** A name from a template gives way to what one types. */
  #offerName(): void {
    if (this.#content.name) this.#dialog.offertext(NAME);
  }

  #read(): ItemContent {
    return {
      name: this.#dialog.getcontent(NAME),
      description: this.#dialog.getcontent(DESCRIPTION),
      link: this.#link.link,
      category: this.#category.category,
      tags: this.#category.tags,
      userData: this.#content.userData,
      userDataDraft: this.#userData?.draft,
    };
  }

  #fill({ name, description, link, category, tags, userData = {}, userDataDraft }: ItemContent): void {
    this.#dialog.setcontent(NAME, emojiLabelToText(name));
    this.#dialog.setcontent(DESCRIPTION, description);
    this.#link.link = link;
    this.#category.setCategory(category);
    this.#category.setTags(tags);
    this.#userData?.fill(userData, category.id, userDataDraft);
  }
}
