/*
 * Fills a section of a side panel with one entry for each saved view and, if the workspace allows
 * editing, adds the commands to save, replace and delete views. A click goes to
 * `savedViews.choose`, and the new selection comes back through `onSelect`, which builds the list
 * again. A change of edit mode only refreshes the commands.
 */
import { escapeHtml, translate } from '../../core';
import { type GalleryItem, type GallerySection, holdKeysUntil, type SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addCommand, setShown } from '../galleries/entries';
import { showSaveViewDialog } from './saveViewDialog';

const section = 'id-viewmode-bookmarks';
/**
 * These stand in the same section as the views and must survive when it is refilled, so the ids
 * have to match those given in the constructor.
 */
const commandIds = ['id-update-bookmark', 'id-remove-bookmark'];

/** The list of saved views with what can be done to them. */
export class SavedViewsSection {
  readonly #grix: Workspace;
  readonly #list: GallerySection;
  /**
   * Commands that work on the selected view; they are in `#editing` as well.
   */
  readonly #ofSelected: GalleryItem[] = [];
  readonly #editing: GalleryItem[] = [];

  constructor(grix: Workspace, panel: SideGallery) {
    this.#grix = grix;
    const { options, shell } = grix;
    if (options.editmode) {
      const run = () => showSaveViewDialog(grix, false);
      this.#editing.push(addCommand(panel, { id: 'id-add-bookmark', text: 'save_view', icon: 67, run }));
    }
    this.#list = panel.addgallerysection(section, translate('bookmarks'), false);
    this.#list.element.classList.add('tvl-gallery-radiolist');
    if (options.editmode) {
      const update = () => showSaveViewDialog(grix, true);
      const remove = () => shell.savedViews.removeSelected();
      const add = (id: string, text: string, icon: number, run: () => void) =>
        addCommand(panel, { section, id, text, icon, run });
      this.#ofSelected.push(
        add('id-update-bookmark', 'update_view', 74, update),
        add('id-remove-bookmark', 'delete_view', 69, remove),
      );
      // Being in both lists, the two are shown by edit mode and enabled by the selection.
      this.#editing.push(...this.#ofSelected);
    }
    shell.savedViews.onSelect = () => this.#fill();
    grix.core.changes.editMode.listen(() => this.#showCommands());
    this.#fill();
  }

  #showCommands(): void {
    const { savedViews } = this.#grix.shell;
    const { editMode } = this.#grix.diagram.view;
    for (const entry of this.#editing) setShown(entry, editMode);
    // The first view has the index 0, so only -1 means that none is selected.
    for (const entry of this.#ofSelected) entry.setenabled(savedViews.selected >= 0);
    setShown(this.#list, savedViews.list.length > 0);
  }

  #fill(): void {
    const { savedViews } = this.#grix.shell;
    this.#list.clearexcept(commandIds);
    // Ids and clicks go by the place in the list. A newly saved view takes place 0 and moves the
    // others, so entries are valid only until the next fill.
    for (const [index, { n: name = '' }] of savedViews.list.entries()) {
      this.#list.addEntry({
        id: `id-bookmark-${index}`,
        text: escapeHtml(name) || '&nbsp;',
        iconindex: index === savedViews.initial ? 192 : 6,
        selected: Number(index === savedViews.selected),
        synchron: false,
        onClick: () => {
          // A view changes nearly all that is seen, and brings panels of its own.
          this.#grix.diagram.focus();
          this.#grix.shell.galleries.closeUnpinned();
          // Keys pressed meanwhile are meant for what it shows.
          void holdKeysUntil(savedViews.choose(index));
        },
      });
    }
    this.#showCommands();
  }
}
