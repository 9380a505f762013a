import type { Grix } from '../../component';
import { translate } from '../../core';
import type { GalleryItem, GallerySection, SideGallery } from '../../widgets';
import { addCommand, addSwitch, type Command, setShown } from './entries';
import { fillUndoRedoSection } from './undoSteps';

const itemSection = 'id-editmode-item';
const relationSection = 'id-editmode-relation';
const exchangeSection = 'id-import-export';

/** The panel with the undo steps and all commands on items and relations. */
export class EditGallery {
  readonly #grix: Grix;
  readonly #panel: SideGallery;
  readonly #undo: GallerySection;
  readonly #redo: GallerySection;
  readonly #forItems: GalleryItem[];
  readonly #pasting: GalleryItem[];
  readonly #sorting: { ascending: GalleryItem; descending: GalleryItem };
  readonly #newRelation: GalleryItem;
  readonly #forRelations: GalleryItem[];

  constructor(grix: Grix, panel: SideGallery) {
    this.#grix = grix;
    this.#panel = panel;
    panel.addgallery();
    this.#undo = panel.addgallerysection('id-editmode-undo', translate('undo'), false);
    this.#redo = panel.addgallerysection('id-editmode-redo', translate('redo'), false);

    const { diagram, editing } = grix;
    panel.addgallerysection(itemSection, translate('item'), true);
    addSwitch(panel, itemSection, {
      id: 'id-editmode-multiselect',
      text: 'multiselect',
      icon: 372,
      change: (on) => this.#setMultiselect(on),
    });
    const item = this.#adder(itemSection);
    item('id-new-item', 'new', 51, () => this.#newItem());
    this.#forItems = [
      item('id-edit-item', 'edit', 33, () => editing.items.editItem(this.#currentItem)),
      item('id-delete-item', 'delete', 69, () =>
        diagram.commands.deleteItems([...this.#selection], translate('delete_item')),
      ),
      item('id-copy-item', 'copy', 338, () => editing.clipboard.copy([...this.#selection])),
      item('id-cut-item', 'cut', 342, () => editing.clipboard.cut([...this.#selection])),
    ];
    this.#pasting = [
      item('id-paste-item', 'paste', 340, () => diagram.commands.pasteItems(false)),
      item('id-paste-item-as-child', 'paste_as_child', 340, () => diagram.commands.pasteItems(true)),
    ];
    this.#sorting = {
      ascending: item('id-sort-relations-ascending', 'sort_relations', 352, () =>
        diagram.commands.sortRelations(false),
      ),
      descending: item('id-sort-relations-descending', 'sort_relations', 354, () =>
        diagram.commands.sortRelations(true),
      ),
    };

    panel.addgallerysection(relationSection, translate('relation'), true);
    const relation = this.#adder(relationSection);
    this.#newRelation = relation('id-new-relation', 'new', 53, () =>
      diagram.newRelations.showBar(this.#currentItem, -1),
    );
    this.#forRelations = [
      relation('id-edit-relation', 'edit', 33, () => editing.relations.showRelationDialog(this.#relation)),
      relation('id-delete-relation', 'delete', 69, () => editing.relations.deleteRelation(this.#relation)),
    ];
    if (grix.options.importexport) this.#addExchange();
    this.update();
  }

  #addExchange(): void {
    const { exchange } = this.#grix;
    this.#panel.addgallerysection(exchangeSection, translate('import_export'), true);
    const entry = this.#adder(exchangeSection);
    entry('id-export-csv-data', 'export_csv_data', 418, () => exchange.showCsvExportDialog(false));
    entry('id-export-json-data', 'export_json_data', 418, () => exchange.showJsonExportDialog(false));
    entry('id-import-xml-data', 'import_xml_data', 420, () => exchange.showXmlImportDialog(true));
    entry('id-import-csv-data', 'import_csv_data', 420, () => exchange.showCsvImportDialog(true));
    entry('id-import-json-data', 'import_json_data', 420, () => exchange.showJsonImportDialog(true));
  }

  /** Offers what can be done with the present selection. */
  update(): void {
    const { diagram, editing } = this.#grix;
    fillUndoRedoSection(this.#grix, this.#undo, true);
    fillUndoRedoSection(this.#grix, this.#redo, false);
    const selected = this.#selection.length > 0;
    const hasItems = (diagram.view.reply?.i.length ?? 0) > 0;
    const canPaste = (selected || !hasItems) && editing.clipboard.items.length > 0;
    for (const entry of this.#forItems) entry.setenabled(selected);
    for (const entry of this.#pasting) entry.setenabled(canPaste);
    this.#newRelation.setenabled(hasItems);
    for (const entry of this.#forRelations) entry.setenabled(this.#relation >= 0);

    // A selected relation stands for the item at its start.
    const relation = diagram.view.drawn?.getRelation(this.#relation);
    const parent = this.#selection.at(-1) ?? relation?.record.f ?? -1;
    const sorted = diagram.commands.isSortedAscending(parent);
    setShown(this.#sorting.ascending, parent >= 0 && !sorted);
    setShown(this.#sorting.descending, parent >= 0 && sorted);
  }

  get #selection(): readonly number[] {
    return this.#grix.diagram.selection.items;
  }
  get #relation(): number {
    return this.#grix.diagram.selection.relation;
  }
  /** The item selected last, else the root. */
  get #currentItem(): number {
    return this.#selection.at(-1) ?? this.#grix.core.session.root;
  }

  #adder(section: string) {
    return (id: string, text: string, icon: number, run: Command['run']) =>
      addCommand(this.#panel, section, { id, text, icon, run });
  }

  #newItem(): unknown {
    const { editing, views } = this.#grix;
    return views.newItemAtViewCenter?.() || editing.creation.createItem({ parent: this.#currentItem });
  }

  #setMultiselect(on: boolean): void {
    const { diagram } = this.#grix;
    diagram.selection.multiSelect = on;
    if (!on) diagram.selection.select(-1, -1);
  }
}
