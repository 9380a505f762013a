// Style sheets come with the page, whatever loads later: their order counts.
import './attachments/documentView.css';
import './attachments/import/importDialog.css';
import './attachments/import/backgroundDialog.css';
import './attachments/repository/repository.css';
import './formats/formatPopup.css';
import './categories/tagsEditor.css';
import './categories/categoryForm.css';
import './userData/userDataPage.css';
import './items/itemDialog.css';

import type { Toolbar } from '../widgets';
import type { Workspace } from '../workspace';
import { Documents } from './attachments/documents';
import type { WebPicture } from './attachments/import/attachPictures';
import type { ImportDialogOptions } from './attachments/import/importDialog';
import { publishImportEntries, takeDroppedFiles } from './attachments/import/importEntries';
import { Repository } from './attachments/repository/repository';
import { EmptyState } from './emptyState/emptyState';
import { FormatChanges } from './formats/formatChanges';
import { ItemFormatButtons } from './formats/itemFormatButtons';
import { RelationFormatButtons } from './formats/relationFormatButtons';
import { ItemClipboard } from './items/itemClipboard';
import { ItemCreation } from './items/itemCreation';
import { ItemShifts } from './items/itemShifts';
import { ItemSorting } from './items/itemSorting';
import { Items } from './items/items';
import { Relations } from './relations/relations';
import { ItemTemplates } from './templates/itemTemplates';
import { RelationTemplates } from './templates/relationTemplates';
import { UndoSteps } from './undo';
import { UserData } from './userData/userData';
import { Zoom } from './zoom';

export { examine as examinePicture, shrink as shrinkPicture } from './attachments/import/pictures';
export {
  type FormatKind,
  getFormatOptionID,
  getFormatOptions,
  getFormatValue,
} from './formats/formatOptions';
export type { ItemFormatButtons } from './formats/itemFormatButtons';
export { getRelationColors } from './formats/relationColors';
export type { RelationFormatButtons } from './formats/relationFormatButtons';
export type { ChangeOptions } from './items/items';
export type { Templates } from './templates/templates';
export {
  isValidUserDataKey,
  type TimelineSpan,
  type UserDataField,
  type UserDataType,
} from './userData/definitions';
export { agentDateToTime, writeStoredDate } from './userData/storedDates';
export { getUserData, type UserDataValues } from './userData/storedValues';
export { getDefinitionLabel, hasValue } from './userData/valueTexts';

/**
 * How items, relations and their categories come to be and change. What changes something resolves when the
 * diagram shows it, and rejects when the host refused or failed: the user was told then.
 */
export class Editing {
  /** The way of a new item into the knowledge base. */
  readonly creation: ItemCreation;
  /** What is there already is opened for editing, changed and deleted. */
  readonly items: Items;
  readonly relations: Relations;
  /** Colours, shapes and fonts, given where they count: with a category there, else with the item or relation. */
  readonly formats: FormatChanges;
  /** Items that were copied or cut, also for another knowledge base. */
  readonly clipboard: ItemClipboard;
  readonly sorting: ItemSorting;
  /** What the person keeps in this browser to make others like it. */
  readonly itemTemplates: ItemTemplates;
  readonly relationTemplates: RelationTemplates;
  /** Places that the user gave to items. */
  readonly shifts: ItemShifts;
  /** The panel over a knowledge base without items. */
  readonly emptyState: EmptyState;
  /** Undoing with the screen: what was seen then is shown again. */
  readonly undo: UndoSteps;
  /** How large and wide the diagram is drawn, and how it is turned. */
  readonly zoom: Zoom;
  /** All files of the knowledge base, and what is open of them. */
  readonly repository: Repository;
  readonly documents: Documents;
  /** Dates, status, places and whatever else items carry in fields. */
  readonly userData: UserData;
  /** There once they were loaded. */
  dialogs: typeof import('./dialogs') | undefined;
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.creation = new ItemCreation(grix);
    this.items = new Items(grix);
    this.relations = new Relations(grix);
    this.formats = new FormatChanges(grix);
    this.clipboard = new ItemClipboard(grix);
    this.sorting = new ItemSorting(grix);
    this.itemTemplates = new ItemTemplates(grix);
    this.relationTemplates = new RelationTemplates(grix);
    this.shifts = new ItemShifts(grix);
    this.emptyState = new EmptyState(grix);
    this.undo = new UndoSteps(grix);
    this.zoom = new Zoom(grix);
    this.repository = new Repository(grix);
    this.documents = new Documents(grix);
    this.userData = new UserData(grix);
  }

  /** The dialogs for items and relations, with the editor for their texts. */
  async loadDialogs(): Promise<typeof import('./dialogs')> {
    const [dialogs] = await Promise.all([import('./dialogs'), this.#grix.notes.loadEditor()]);
    this.dialogs = dialogs;
    return dialogs;
  }

  /** All that takes files in, or shows them. */
  loadFiles(): Promise<typeof import('./files')> {
    return import('./files');
  }

  /** The buttons for formats on the bars beside items and relations. */
  addItemFormatButtons(bar: Toolbar): ItemFormatButtons {
    return new ItemFormatButtons(this.#grix, bar);
  }
  addRelationFormatButtons(bar: Toolbar): RelationFormatButtons {
    return new RelationFormatButtons(this.#grix, bar);
  }

  /** What hosts call to import files, and files that are dropped on the diagram. */
  bindFileImports(): void {
    publishImportEntries(this.#grix);
    takeDroppedFiles(this.#grix);
  }
  /** Lets the user choose a picture of the repository as the background; that in space is another one. */
  async showBackgroundImageDialog(inSpace: boolean): Promise<void> {
    await (await this.loadFiles()).showBackgroundImageDialog(this.#grix, inSpace);
  }
  /** Lets the user choose, drop or paste pictures and documents, for an item, for the repository or for a note. */
  async showImportImagesDialog(options: ImportDialogOptions): Promise<void> {
    const { ImportDialog } = await this.loadFiles();
    new ImportDialog(this.#grix, options);
  }

  /** Attaches pictures from the web to their items. */
  async attachPictures(pictures: readonly WebPicture[], undoText: string): Promise<void> {
    await (await this.loadFiles()).attachPictures(this.#grix, pictures, undoText);
  }
}
