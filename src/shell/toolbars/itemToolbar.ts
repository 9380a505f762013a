/*
 * Fills the toolbar beside an item with its commands and hands each click on to the diagram or the
 * editing part of the component. The bar stores no item: every command reads the marked item from
 * the frame on the diagram at the moment of the click, so one bar serves all items in turn.
 * Entering the bar with the pointer stops the timer that would hide it.
 */
import type { Grix } from '../../component';
import { listen, translate } from '../../core';
import { type Gallery, namedIconSvg, Toolbar, tvltooltip } from '../../widgets';

/** The dark bar beside the item that the pointer rests on. Whoever places it decides what its buttons offer. */
export class ItemToolbar {
  readonly #grix: Grix;
  readonly #element: HTMLElement;
  readonly #bar: Toolbar;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#element = grix.element.querySelector<HTMLElement>(':scope > .itemtoolbar')!;
    this.#bar = new Toolbar(this.#element);
    this.#addCommands();
    this.#bar.addrow();
    grix.editing.addItemFormatButtons(this.#bar);
    this.#addMoreCommands();
    listen(this.#element, 'mouseenter.contextToolbar', () => this.#keepOpen());
  }

  /** The item that the frame on the diagram marks. */
  get #item(): number {
    // Without a frame, or without an id on its link, this gives -1.
    const link = this.#grix.diagram.drawing.elements.surface.querySelector<HTMLElement>('.itemselector > a');
    return Number(link?.dataset.pid ?? -1);
  }

  #selection(): number[] {
    // Delete, copy and cut go through here and take the ids that the diagram returns for the
    // marked item, while edit and new relation use the marked item alone.
    return this.#grix.diagram.getSelectedItemIDs(this.#item);
  }

  #addCommands(): void {
    const { diagram, editing } = this.#grix;
    // The item is read inside the handler. Read outside, it would stay the one marked while the
    // bar was built.
    this.#add('id-new-item', 'new_item_btn', 'newitem', () => editing.createItem({ parent: this.#item }));
    this.#add('id-edit-item', 'edit_item_btn', 'edit', () => editing.editItem(this.#item));
    this.#add('id-delete-item', 'delete_item_btn', 'trash', () =>
      diagram.deleteItems(this.#selection(), translate('delete_item')),
    );
    this.#bar.addseparator();
    this.#add('id-new-relation', 'new_relation_btn', 'newrelation', () =>
      diagram.showNewRelationBar(this.#item, -1),
    );
    this.#bar.addseparator();
    this.#add('id-copy-item', 'copy_item_btn', 'copy', () => editing.copyItems(this.#selection()));
    this.#add('id-cut-item', 'cut_item_btn', 'cut', () => editing.cutItems(this.#selection()));
    this.#add('id-paste-item', 'paste_item_btn', 'paste', () => diagram.pasteItems(false));
    this.#bar.addseparator();
    this.#add('id-undo', 'undo_item_btn', 'undo', () => this.#travel(true));
    this.#add('id-redo', 'redo_item_btn', 'redo', () => this.#travel(false));
  }

  /** The bar stays where it is, for the next step. */
  async #travel(undo: boolean): Promise<void> {
    const { core, diagram } = this.#grix;
    // Position and item are read before the wait, since the frame and the bar may have changed
    // once the step is done. The bar then reopens for the same item at the same place.
    const { offsetLeft: x, offsetTop: y } = this.#element;
    const item = this.#item;
    await core.undoRedo(undo);
    diagram.reopenItemToolbar(item, { x, y });
  }

  #add(id: string, key: string, icon: string, onClick: () => unknown): void {
    const svg = namedIconSvg(icon);
    // Handlers may return a promise; it is dropped here, so nothing waits for a command to finish.
    this.#bar.addtoolbarbutton(id, '', translate(key), svg, svg, false, false, -1, false, () => {
      void onClick();
    });
  }

  #addMoreCommands(): void {
    const svg = namedIconSvg('dots');
    const tooltip = translate('more_commands_btn');
    // The card of the item may lie where the menu opens.
    const onOpen = () => tvltooltip.close(null, '.itemselector, .itemtoolbar');
    const [, menu] = this.#bar.addpopupbutton('id-item-more', '', tooltip, svg, svg, -1, false, onOpen);
    menu.element.classList.add('tvl-format-popup', 'tvl-itemtoolbar-more');
    const { diagram, editing } = this.#grix;
    const entries = [
      ['id-reset-item-shift', 'reset_item_shift_btn', 'resetshift', () => editing.resetItemShift(this.#item)],
      ['id-reset-item-shifts', 'reset_item_shifts_btn', 'resetshifts', () => editing.resetAllShifts()],
      ['id-sort-relations-ascending', 'sort_relations_btn', 'sortaz', () => diagram.sortRelations(false)],
      ['id-sort-relations-descending', 'sort_relations_btn', 'sortza', () => diagram.sortRelations(true)],
    ] as const;
    // The two sort entries share one label; their icons and the flag passed to sortRelations tell
    // them apart.
    for (const [id, key, icon, run] of entries) addEntry(menu, id, translate(key), icon, run);
  }

  /** The pointer came over from the item: its frame and this bar stay. */
  #keepOpen(): void {
    const { diagram, views } = this.#grix;
    // The timer has to be cancelled first, or a hide already scheduled would still close the bar
    // under the pointer.
    views.cancelToolbarHideTimer();
    tvltooltip.close(null, '.itemselector, .itemtoolbar');
    const selector = diagram.drawing.elements.surface.querySelector<HTMLElement>('.itemselector');
    // The frame is missing when no item is marked; then the bar alone is shown.
    for (const element of [selector, this.#element]) if (element) element.style.display = 'block';
  }
}

function addEntry(menu: Gallery, id: string, text: string, icon: string, run: () => unknown): void {
  const svg = namedIconSvg(icon);
  menu.addgalleryitem(id, text, '', svg, svg, -1, true, true, () => {
    void run();
  });
}
