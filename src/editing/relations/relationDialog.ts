import type { RelationReply } from '../../../protocol';
import { translate } from '../../core';
import type { TabbedDialog } from '../../widgets';
import type { Workspace } from '../../workspace';
import { CategoryPage } from '../categories/categoryPage';
import { editRelationCategory, removeRelationCategory } from '../categories/relationCategories';
import { mergeTags, tagsToJson } from '../categories/tagsEditor';
import { type DialogPlace, dialogFont } from '../dialogFrame';
import { changedTexts, createEditDialog, showDialog } from '../editDialog';

interface RelationTexts {
  relationname: string;
  relationbackrelname: string;
  relationdescription: string;
  relationtags: string;
}

type RelationContent = Pick<RelationReply, 'n' | 'nt' | 'b' | 'bt' | 't' | 'ti' | 'tn' | 'tg'>;

interface RelationDialogOptions {
  content: RelationContent;
  /** Names of the items that it leads from and to. */
  ends: [from: string, to: string];
  /** While it answers false the dialog stays, with everything in it. */
  end: (cancelled: boolean, dialog: RelationDialog) => unknown;
  /** What to go on with after the dialog was cancelled, and the texts from before. */
  draft?: { content: RelationContent; before: RelationTexts };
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
  readonly #before: RelationTexts;

  constructor(grix: Workspace, place: DialogPlace, options: RelationDialogOptions) {
    const { content, ends, end, draft } = options;
    const dialog = createEditDialog(grix, {
      id: 'id-edit-relation-dialog',
      title: translate('edit_relation'),
      editoktext: translate('edit_ok_btn'),
      astabletext: translate('as_table_btn'),
      onenddialog: (cancelled) => end(cancelled, this),
      isChanged: () => Object.keys(this.readChanges()).length > 0,
      keep: () => {
        const held = { content: this.#readContent(), before: this.#before };
        return () => new RelationDialog(grix, place, { ...options, draft: held });
      },
    });
    this.#dialog = dialog;
    const { n, nt, b, bt, t, ti, tn, tg } = draft?.content ?? content;
    const asName = (asTable: unknown) => ({ fontFamily: dialogFont, asTable: Boolean(asTable) });
    dialog.addtexteditpage(NAME, translate('tab_relation_name'), n, asName(nt));
    const back = translate('tab_relation_back_rel_name');
    dialog.addtexteditpage(BACK_NAME, back, b, asName(bt));
    const description = translate('description');
    dialog.addtexteditpage(DESCRIPTION, description, t, { fontFamily: dialogFont, rich: true });
    const [from, to] = ends;
    dialog.sethint(NAME, translate('relation_name_hint', { from, to }));
    dialog.sethint(BACK_NAME, translate('relation_name_hint', { from: to, to: from }));
    dialog.sethint(DESCRIPTION, translate('description_hint'));
    this.#category = new CategoryPage(grix, dialog, {
      page: 'id-edit-relation-category',
      category: 'id-edit-relation-select-category',
      tags: 'id-edit-relation-select-tags',
      tagsLabel: translate('relation_tags_label'),
      kind: 1,
      stored: { id: content.ti, name: content.tn },
      canCreate: false,
      edit: (page) => editRelationCategory(grix, page),
      remove: (page) => removeRelationCategory(grix, page),
    });
    this.#category.setCategory({ id: ti, name: tn });
    this.#category.setTags(tg);
    this.#before = draft?.before ?? this.#readTexts();
    showDialog(grix, dialog, NAME, place);
  }

  /** Only what the person changed, named as in the request. */
  readChanges() {
    const category = this.#category.changedCategory;
    return {
      ...changedTexts(this.#before, this.#readTexts()),
      ...(category && { relationtemplateid: category.id, relationtemplatename: category.name }),
    };
  }

  /** The same for what the relation has now: tags that it got meanwhile stay. */
  mergeChanges({ tg }: RelationReply) {
    const { relationtags, ...changes } = this.readChanges();
    const tags = relationtags && mergeTags(this.#before.relationtags, relationtags, tg);
    return { ...changes, ...(tags && { relationtags: tags }) };
  }

  #readTexts(): RelationTexts {
    const { n, nt, b, bt, t, tg } = this.#readContent();
    return {
      relationname: (nt ? TABLE : '') + n,
      relationbackrelname: (bt ? TABLE : '') + b,
      relationdescription: t,
      relationtags: tagsToJson(tg),
    };
  }

  #readContent(): RelationContent {
    const text = (page: string) => this.#dialog.getcontent(page);
    const isTable = (page: string) => Number(this.#dialog.isastable(page));
    const { id: ti, name: tn } = this.#category.category;
    return {
      n: text(NAME),
      nt: isTable(NAME),
      b: text(BACK_NAME),
      bt: isTable(BACK_NAME),
      t: text(DESCRIPTION),
      ti,
      tn,
      tg: this.#category.tags,
    };
  }
}
