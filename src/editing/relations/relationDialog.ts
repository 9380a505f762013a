import type { RelationReply } from '../../../protocol';
import type { Grix } from '../../component';
import { guardUnsavedWork, translate } from '../../core';
import { TabbedDialog } from '../../widgets';
import { CategoryPage, type ChosenCategory, changedCategory } from '../categories/categoryPage';
import { editRelationCategory, removeRelationCategory } from '../categories/relationCategories';
import { type DialogPlace, dialogElement, dialogFont, leaveDialog, showDialog } from '../dialogFrame';

export interface RelationDialogOptions {
  content: RelationReply;
  /** While it answers false the dialog stays, with everything in it. */
  end: (cancelled: boolean, dialog: RelationDialog) => unknown;
}

const NAME = 'id-edit-relation-name';
const BACK_NAME = 'id-edit-relation-backrelname';
const DESCRIPTION = 'id-edit-relation-description';
/** Stands before the names of relations that are shown as a table. */
const TABLE = 'T:';

/** The dialog in which a relation gets its names in both directions, a description, a category and tags. */
export class RelationDialog {
  readonly #dialog: TabbedDialog;
  readonly #category: CategoryPage;
  readonly #before: { texts: Record<string, string>; category: ChosenCategory };

  constructor(grix: Grix, place: DialogPlace, { content, end }: RelationDialogOptions) {
    const dialog = new TabbedDialog(dialogElement(grix), {
      id: 'id-edit-relation-dialog',
      title: translate('edit_relation'),
      editoktext: translate('edit_ok_btn'),
      editcanceltext: translate('cancel_btn'),
      astabletext: translate('as_table_btn'),
      onenddialog: (cancelled) => end(cancelled, this),
      onclose: () => {
        release();
        leaveDialog(grix);
      },
    });
    this.#dialog = dialog;
    const { n, nt, b, bt, t } = content;
    dialog.addtexteditpage(NAME, translate('tab_relation_name'), n, false, false, true, !!nt, dialogFont);
    const back = translate('tab_relation_back_rel_name');
    dialog.addtexteditpage(BACK_NAME, back, b, false, false, true, !!bt, dialogFont);
    const description = translate('description');
    dialog.addtexteditpage(DESCRIPTION, description, t, true, false, false, false, dialogFont);
    this.#category = new CategoryPage(grix, dialog, {
      page: 'id-edit-relation-category',
      category: 'id-edit-relation-select-category',
      tags: 'id-edit-relation-select-tags',
      tagsLabel: translate('relation_tags_label'),
      kind: 1,
      canCreate: false,
      edit: (page) => editRelationCategory(grix, page),
      remove: (page) => removeRelationCategory(grix, page),
    });
    this.#category.setCategory({ id: content.ti, name: content.tn });
    this.#category.setTags(content.tg ?? []);
    this.#before = { texts: this.#readTexts(), category: this.#category.category };
    const release = guardUnsavedWork(() => Object.keys(this.readChanges()).length > 0);
    showDialog(grix, dialog, NAME, place);
  }

  /** Only what the person changed, named as in the request. */
  readChanges() {
    const texts = Object.entries(this.#readTexts());
    const changed = texts.filter(([key, text]) => text !== this.#before.texts[key]);
    const category = changedCategory(this.#before.category, this.#category.category);
    return {
      ...Object.fromEntries(changed),
      ...(category && { relationtemplateid: category.id, relationtemplatename: category.name }),
    };
  }

  #readTexts() {
    return {
      relationname: this.#readName(NAME),
      relationbackrelname: this.#readName(BACK_NAME),
      relationdescription: this.#dialog.getcontent(DESCRIPTION),
      relationtags: JSON.stringify(this.#category.tags),
    };
  }

  #readName(page: string): string {
    const isTable = this.#dialog.getpagedata(page, 'astableselected');
    return (isTable ? TABLE : '') + this.#dialog.getcontent(page);
  }
}
