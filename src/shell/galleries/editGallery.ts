/*
 * Builds the panel for editing and keeps its entries in step with the selection. The constructor
 * adds the sections one after the other, remembers each item and relation command together with
 * its gallery entry, and ends with a first `update`. Each later `update` works out the target
 * once, asks the remembered commands whether they are offered for it, and then enables, disables,
 * shows or hides their entries. A click goes through `#run`, which looks the target up anew
 * instead of using the one from the last update.
 */
import { translate } from '../../core';
import type { GalleryItem, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { type Command, selectedTarget } from '../commands/command';
import * as itemCommands from '../commands/itemCommands';
import * as relationCommands from '../commands/relationCommands';
import { addCommand, addSwitch, setShown } from './entries';
import { TemplateSection } from './templateSection';
import { UndoSection } from './undoSection';

const itemSection = 'id-editmode-item';
const relationSection = 'id-editmode-relation';
const insertSection = 'id-insert';
const exchangeSection = 'id-import-export';

const ofItems: Command[] = [
  itemCommands.newItem,
  itemCommands.editItem,
  itemCommands.deleteItem,
  itemCommands.copyItem,
  itemCommands.cutItem,
  itemCommands.pasteItem,
  itemCommands.pasteItemAsChild,
  itemCommands.sortAscending,
  itemCommands.sortDescending,
  itemCommands.importImages,
];
const ofRelations: Command[] = [
  itemCommands.newRelation,
  relationCommands.editRelation,
  relationCommands.deleteRelation,
];
/** Shown only when they are offered; of the two orders one stands in the place of the other. */
const notAlways: Command[] = [
  itemCommands.sortAscending,
  itemCommands.sortDescending,
  itemCommands.openAttachments,
];

/** The panel with the undo steps and all commands on items and relations. */
export class EditGallery {
  readonly #grix: Workspace;
  readonly #steps: UndoSection[];
  readonly #templates: TemplateSection[];
  readonly #entries: [command: Command, entry: GalleryItem][];

  constructor(grix: Workspace, panel: SideGallery) {
    this.#grix = grix;
    panel.addgallery();
    this.#steps = [
      new UndoSection(grix, panel, 'id-editmode-undo', translate('undo'), true),
      new UndoSection(grix, panel, 'id-editmode-redo', translate('redo'), false),
    ];
    panel.addgallerysection(itemSection, translate('item'), true);
    addSwitch(panel, {
      section: itemSection,
      id: 'id-editmode-multiselect',
      text: 'multiselect',
      icon: 372,
      change: (on) => this.#setMultiselect(on),
    });
    // An entry calls its `run` without arguments, while a command needs the workspace and the
    // target. So `run` is replaced after the spread by a closure over the command, and the pair is
    // returned for `update`.
    const add = (section: string, commands: Command[]) =>
      commands.map((command): [Command, GalleryItem] => {
        const run = () => this.#run(command);
        return [command, addCommand(panel, { ...command, run, section })];
      });
    // The shell's list is read once, here: commands that join `onItems` later get no entry.
    // Attachments stay last, behind whatever the shell brings.
    const items = add(itemSection, [...ofItems, ...grix.shell.offers.onItems, itemCommands.openAttachments]);
    const ofItemTemplates = new TemplateSection(grix, panel, 'items');
    panel.addgallerysection(relationSection, translate('relation'), true);
    this.#entries = [...items, ...add(relationSection, ofRelations)];
    this.#templates = [ofItemTemplates, new TemplateSection(grix, panel, 'relations')];
    panel.addgallerysection(insertSection, translate('insert'), true);
    // These entries and those for files are not remembered in `#entries`, so `update` leaves them
    // as they are.
    for (const entry of grix.shell.offers.insert) addCommand(panel, { ...entry, section: insertSection });
    if (grix.options.importexport) {
      panel.addgallerysection(exchangeSection, translate('import_export'), true);
      for (const entry of grix.shell.offers.files) addCommand(panel, { ...entry, section: exchangeSection });
    }
    // Has to come last, as it goes through the steps, the templates and the entries assigned
    // above.
    this.update();
  }

  /** Offers what can be done with the present selection. */
  update(): void {
    for (const section of this.#steps) section.update();
    for (const section of this.#templates) section.update();
    const target = selectedTarget(this.#grix);
    for (const [command, entry] of this.#entries) {
      const isOffered = command.isOffered(this.#grix, target);
      // The lookup compares objects, so it works because both lists hold the very same command.
      // When nothing can be sorted, `sortAscending` vanishes from the panel, while `deleteItem`
      // without a fitting target stays visible but disabled.
      if (notAlways.includes(command)) setShown(entry, isOffered);
      else entry.setenabled(isOffered);
    }
  }

  #run(command: Command): unknown {
    const { diagram, editing, session } = this.#grix;
    // Free cards come into the middle of the window.
    if (command === itemCommands.newItem && diagram.view.rootIsGround())
      return editing.creation.createItem({ parent: session.root });
    return command.run(this.#grix, selectedTarget(this.#grix));
  }

  #setMultiselect(on: boolean): void {
    const { selection } = this.#grix.diagram;
    selection.multiSelect = on;
    // Turning the mode on keeps what is selected; only turning it off replaces the selection, and
    // by then the flag is already cleared.
    if (!on) selection.select(-1, -1);
  }
}
