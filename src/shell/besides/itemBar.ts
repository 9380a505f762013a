import { itemRights, listen, type Point, translate } from '../../core';
import type { ItemFormatButtons } from '../../editing';
import { namedIconSvg, Toolbar, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { Command, Target } from '../commands/command';
import {
  copyItem,
  cutItem,
  deleteItem,
  editItem,
  importImages,
  moreFormats,
  newItem,
  newRelation,
  openAttachments,
  pasteItem,
  redo,
  resetShift,
  resetShifts,
  sortAscending,
  sortDescending,
  undo,
} from '../commands/itemCommands';
import { deleteRelation } from '../commands/relationCommands';
import type { Besides } from './besides';
import { placeBeside, type Surroundings, showButton } from './placement';
import { letPressesThroughBar, takePresses } from './pressesThrough';

/** The item that the bar is for. */
interface BarItem {
  id: number;
  /** What may be done with it. */
  rights: number;
  hasAttachments: boolean;
  /** The relation by which a table shows it there: it can be deleted alone. */
  relation?: { id: number; rights: number };
}

const buttons: Command[][] = [
  [newItem, editItem, deleteItem],
  // Beside the basket of the item it must not look the same.
  [newRelation, { ...deleteRelation, symbol: 'linkminus' }],
  [copyItem, cutItem, pasteItem],
  [undo, redo],
];

const marks = '.itemselector, .itemtoolbar';

/** The dark bar beside an item, with what can be done with it. */
export class ItemBar {
  readonly #grix: Workspace;
  readonly #besides: Besides;
  readonly #element: HTMLElement;
  readonly #bar: Toolbar;
  readonly #menu: Command[];
  readonly #formats: ItemFormatButtons;
  #item: BarItem = { id: -1, rights: 0, hasAttachments: false };

  constructor(grix: Workspace, besides: Besides) {
    this.#grix = grix;
    this.#besides = besides;
    this.#element = grix.element.querySelector<HTMLElement>(':scope > .itemtoolbar')!;
    this.#bar = new Toolbar(this.#element);
    this.#menu = [
      importImages,
      ...grix.shell.offers.besideItem,
      openAttachments,
      resetShift,
      resetShifts,
      sortAscending,
      sortDescending,
      moreFormats,
    ];
    this.#addButtons();
    this.#bar.addrow();
    this.#formats = grix.editing.addItemFormatButtons(this.#bar);
    this.#addMenu();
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
    // It must not go with what the pointer has left on its way.
    this.#besides.cancelHide();
    this.#offer();
    this.#element.dataset.pid = String(item.id);
    const below = placeBeside(this.#grix, this.#element, around);
    letPressesThroughBar(this.#grix, this.#element, around);
    return below;
  }

  /** Puts it back where it stood, for the next press of the same button. */
  moveTo({ x, y }: Point): void {
    takePresses(this.#element);
    Object.assign(this.#element.style, { left: `${x}px`, top: `${y}px` });
  }

  showButton(selector: string, shown: boolean): void {
    showButton(this.#element, selector, shown);
  }

  get #target(): Target {
    const { id, rights, relation } = this.#item;
    const { selection } = this.#grix.diagram;
    return {
      item: id,
      items: selection.getSelectedItemIDs(id),
      rights,
      relation: relation?.id ?? -1,
      relationRights: relation?.rights ?? 0,
    };
  }

  #offer(): void {
    const grix = this.#grix;
    const target = this.#target;
    for (const command of [...buttons.flat(), ...this.#menu]) {
      this.showButton(`.${command.id}`, command.isOffered(grix, target));
    }
    this.showButton('.id-open-attachments', this.#item.hasAttachments);
    this.#formats.update(grix.diagram.view.drawn?.getItem(target.item));
  }

  #addButtons(): void {
    for (const [index, group] of buttons.entries()) {
      if (index > 0) this.#bar.addseparator();
      for (const command of group) {
        const svg = namedIconSvg(command.symbol);
        const hint = translate(command.hint);
        this.#bar.addtoolbarbutton(command.id, '', hint, svg, svg, false, false, -1, false, () => {
          void this.#run(command);
        });
      }
    }
  }

  /** After undoing the bar stays where it is, for the next step. */
  async #run(command: Command): Promise<void> {
    const { offsetLeft: x, offsetTop: y } = this.#element;
    const { item } = this;
    await command.run(this.#grix, this.#target);
    if (command === undo || command === redo) this.#grix.diagram.itemHover.reopenToolbar(item, { x, y });
  }

  #addMenu(): void {
    const dots = namedIconSvg('dots');
    const hint = translate('more_commands_btn');
    // The card of the item may lie where the menu opens.
    const onOpen = () => tvltooltip.close(null, marks);
    const [, list] = this.#bar.addpopupbutton('id-item-more', '', hint, dots, dots, -1, false, onOpen);
    list.element.classList.add('tvl-format-popup', 'tvl-itemtoolbar-more');
    // Scripts look for its entries in the bar.
    this.#element.append(list.element);
    for (const command of this.#menu) {
      const { id, hint, symbol } = command;
      const onClick = () => void this.#run(command);
      list.addEntry({ id, text: translate(hint), iconindex: namedIconSvg(symbol), onClick });
    }
  }

  /** The pointer came over from the item: its frame and this bar stay. */
  #keepOpen(): void {
    this.#besides.cancelHide();
    tvltooltip.close(null, marks);
    const { diagram, views } = this.#grix;
    this.#element.style.display = 'block';
    const frame = diagram.surface.querySelector<HTMLElement>('.itemselector');
    if (frame && views.shown.traits.flat) frame.style.display = 'block';
  }
}
