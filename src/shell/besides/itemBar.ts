import type { Grix } from '../../component';
import { itemRights, listen, type Point, translate } from '../../core';
import { type Gallery, namedIconSvg, Toolbar, tvltooltip } from '../../widgets';
import type { Besides } from './besides';
import { placeBeside, type Surroundings, showButton } from './placement';

/** The item that the bar is for. */
export interface BarItem {
  id: number;
  /** What may be done with it. */
  rights: number;
  hasAttachments: boolean;
  /** The relation by which a table shows it there: it can be deleted alone. */
  relation?: { id: number; rights: number };
}

const marks = '.itemselector, .itemtoolbar';

/** The dark bar beside an item, with what can be done with it. */
export class ItemBar {
  readonly #grix: Grix;
  readonly #besides: Besides;
  readonly #element: HTMLElement;
  readonly #bar: Toolbar;
  #item: BarItem = { id: -1, rights: 0, hasAttachments: false };

  constructor(grix: Grix, besides: Besides) {
    this.#grix = grix;
    this.#besides = besides;
    this.#element = grix.element.querySelector<HTMLElement>(':scope > .itemtoolbar')!;
    this.#bar = new Toolbar(this.#element);
    this.#addCommands();
    this.#bar.addrow();
    grix.editing.addItemFormatButtons(this.#bar);
    this.#addMoreCommands();
    listen(this.#element, 'mouseenter.contextToolbar', () => this.#keepOpen());
  }

  get element(): HTMLElement {
    return this.#element;
  }
  get isOpen(): boolean {
    return this.#element.checkVisibility();
  }
  /** The item that it is, or was last, open for; -1 for none. */
  get item(): number {
    return this.#item.id;
  }

  /** Opens it for an item; undefined when nothing may be done with it. Tells whether it hangs below. */
  show(item: BarItem, around: Surroundings): boolean | undefined {
    const { newRelation, delete: remove, edit, format } = itemRights;
    const mayChange = (item.rights & (newRelation | remove | edit | format)) !== 0;
    const mayDetach = ((item.relation?.rights ?? 0) & remove) !== 0;
    if (!mayChange && !mayDetach) return undefined;
    this.#item = item;
    this.#offer(item);
    this.#element.dataset.pid = String(item.id);
    return placeBeside(this.#grix, this.#element, around);
  }

  /** Puts it back where it stood, for the next press of the same button. */
  moveTo({ x, y }: Point): void {
    Object.assign(this.#element.style, { left: `${x}px`, top: `${y}px` });
  }

  showButton(selector: string, shown: boolean): void {
    showButton(this.#element, selector, shown);
  }

  #offer({ id, rights, hasAttachments, relation }: BarItem): void {
    const { core, diagram, editing, views } = this.#grix;
    const { newItem, newRelation, delete: remove, edit } = itemRights;
    const { undoLabels, redoLabels } = core.session;
    const ascending = diagram.commands.isSortedAscending(id);
    const moves = views.shown.traits.flat;
    const may = (right: number) => (rights & right) !== 0;
    const commands: [string, boolean][] = [
      ['new-item', may(newItem) && may(newRelation)],
      ['new-relation', may(newRelation)],
      ['edit-item', may(edit)],
      ['delete-item', may(remove)],
      ['delete-relation', relation !== undefined && (relation.rights & remove) !== 0],
      ['open-attachments', hasAttachments],
      ['undo', undoLabels.length > 0],
      ['redo', redoLabels.length > 0],
      ['paste-item', editing.clipboard.items.length > 0],
      ['reset-item-shift', moves && editing.shifts.has(id)],
      ['reset-item-shifts', moves && editing.shifts.has(-1)],
      ['sort-relations-ascending', !ascending],
      ['sort-relations-descending', ascending],
    ];
    for (const [name, shown] of commands) this.showButton(`.id-${name}`, shown);
    editing.itemFormatButtons?.update(diagram.view.drawn?.getItem(id));
  }

  #selection(): number[] {
    return this.#grix.diagram.selection.getSelectedItemIDs(this.item);
  }

  #addCommands(): void {
    const { diagram, editing } = this.#grix;
    this.#add('id-new-item', 'new_item_btn', 'newitem', () =>
      editing.creation.createItem({ parent: this.item }),
    );
    this.#add('id-edit-item', 'edit_item_btn', 'edit', () => editing.items.editItem(this.item));
    this.#add('id-delete-item', 'delete_item_btn', 'trash', () =>
      diagram.commands.deleteItems(this.#selection(), translate('delete_item')),
    );
    this.#bar.addseparator();
    this.#add('id-new-relation', 'new_relation_btn', 'newrelation', () =>
      diagram.newRelations.showBar(this.item, -1),
    );
    this.#bar.addseparator();
    this.#add('id-copy-item', 'copy_item_btn', 'copy', () => editing.clipboard.copy(this.#selection()));
    this.#add('id-cut-item', 'cut_item_btn', 'cut', () => editing.clipboard.cut(this.#selection()));
    this.#add('id-paste-item', 'paste_item_btn', 'paste', () => diagram.commands.pasteItems(false));
    this.#bar.addseparator();
    this.#add('id-undo', 'undo_item_btn', 'undo', () => this.#travel(true));
    this.#add('id-redo', 'redo_item_btn', 'redo', () => this.#travel(false));
  }

  /** The bar stays where it is, for the next step. */
  async #travel(undo: boolean): Promise<void> {
    const { core, diagram } = this.#grix;
    const { offsetLeft: x, offsetTop: y } = this.#element;
    const { item } = this;
    await core.undoRedo(undo);
    diagram.itemHover.reopenToolbar(item, { x, y });
  }

  #add(id: string, key: string, icon: string, onClick: () => unknown): void {
    const svg = namedIconSvg(icon);
    this.#bar.addtoolbarbutton(id, '', translate(key), svg, svg, false, false, -1, false, () => {
      void onClick();
    });
  }

  #addMoreCommands(): void {
    const svg = namedIconSvg('dots');
    const tooltip = translate('more_commands_btn');
    // The card of the item may lie where the menu opens.
    const onOpen = () => tvltooltip.close(null, marks);
    const [, menu] = this.#bar.addpopupbutton('id-item-more', '', tooltip, svg, svg, -1, false, onOpen);
    menu.element.classList.add('tvl-format-popup', 'tvl-itemtoolbar-more');
    const { commands } = this.#grix.diagram;
    const { shifts } = this.#grix.editing;
    const entries = [
      ['id-reset-item-shift', 'reset_item_shift_btn', 'resetshift', () => shifts.reset(this.item)],
      ['id-reset-item-shifts', 'reset_item_shifts_btn', 'resetshifts', () => shifts.resetAll()],
      ['id-sort-relations-ascending', 'sort_relations_btn', 'sortaz', () => commands.sortRelations(false)],
      ['id-sort-relations-descending', 'sort_relations_btn', 'sortza', () => commands.sortRelations(true)],
    ] as const;
    for (const [id, key, icon, run] of entries) addEntry(menu, id, translate(key), icon, run);
  }

  /** The pointer came over from the item: its frame and this bar stay. */
  #keepOpen(): void {
    this.#besides.cancelHide();
    tvltooltip.close(null, marks);
    const frame = this.#grix.diagram.surface.querySelector<HTMLElement>('.itemselector');
    for (const element of [frame, this.#element]) if (element) element.style.display = 'block';
  }
}

function addEntry(menu: Gallery, id: string, text: string, icon: string, run: () => unknown): void {
  const svg = namedIconSvg(icon);
  menu.addgalleryitem(id, text, '', svg, svg, -1, true, true, () => {
    void run();
  });
}
