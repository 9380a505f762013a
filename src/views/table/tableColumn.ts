import { formatNumber, itemRights, makeElement, translate } from '../../core';
import { Diagram, type DiagramItem, type LaidOutReply } from '../../diagram';
import { iconSvg } from '../../widgets';
import type { Workspace } from '../../workspace';
import { type CellRelation, TableCell } from './tableCell';

export interface ColumnTop {
  item: number;
  hidden: number;
}

/** An item in a fixed header, and below it its description and everything that hangs on it. */
export class TableColumn {
  readonly element = makeElement('tvl-tableviewcolumn');
  readonly body = makeElement('tvl-tableviewbody');
  readonly #header = makeElement('tvl-tableviewheader');
  /** Says at the end how many items the limits of the view leave out. */
  readonly #more = makeElement('tvl-tableviewmore');
  readonly #grix: Workspace;
  root = -1;
  /** From top to bottom: the root's two cells first. */
  cells: TableCell[] = [];

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.element.append(this.#header, this.body);
  }

  get entries(): TableCell[] {
    return this.cells.slice(2);
  }

  /** Shows a reply. Cells that it has again stay as they are, with what changed in them. */
  show(reply: LaidOutReply): void {
    const items = itemsOf(this.#grix, reply);
    const [root, ...others] = items;
    const known = this.root === root.id ? this.cells : [];
    if (!known.length) this.body.scrollTop = 0;
    this.root = root.id;
    this.element.dataset.pid = String(root.id);
    const [header = this.#newHeader(), description = new TableCell('description'), ...entries] = known;
    header.update(root);
    description.update(root);
    description.expand(true);
    const before = new Map(entries.map((cell) => [keyOf(cell.item.id, cell.relation), cell]));
    const relations = relationsOf(reply);
    // Whoever hides items meets the best connected ones first.
    if (this.#grix.views.hiding.active) others.sort((one, other) => other.moreRelations - one.moreRelations);
    const now = others.map((item) => {
      const relation = relations.get(item.id);
      const cell = before.get(keyOf(item.id, relation)) ?? new TableCell('entry');
      cell.update(item, relation);
      return cell;
    });
    this.cells = [header, description, ...now];
    for (const cell of this.cells) cell.fit(this.#grix.diagram.view.zoom);
    place(this.#header, [header]);
    place(this.body, [description, ...now]);
    if (root.moreRelations > 0) this.#tellOfMore(root.moreRelations);
  }

  #tellOfMore(count: number): void {
    const [panel, section] = [translate('view_mode_header'), translate('visible_diagram')];
    this.#more.textContent = translate('tv_more', { count: formatNumber(count), panel, section });
    this.body.append(this.#more);
  }

  /** What stands below the last cell. */
  get remark(): string {
    return this.#more.isConnected ? this.#more.textContent : '';
  }

  /** The first cell that is seen, and how much of it is out of sight. */
  get top(): ColumnTop | undefined {
    if (this.body.scrollTop === 0) return undefined;
    const edge = this.body.getBoundingClientRect().top;
    const cell = this.cells.slice(1).find(({ element }) => element.getBoundingClientRect().bottom > edge);
    return cell && { item: cell.item.id, hidden: edge - cell.element.getBoundingClientRect().top };
  }
  scrollToTop({ item, hidden }: ColumnTop): void {
    const cell = this.cells.slice(1).find((one) => one.item.id === item);
    if (!cell) return;
    const { body } = this;
    // Cells out of sight have no real height of their own until they were laid out once.
    body.classList.add('tvl-laid-out');
    body.scrollTop += cell.element.getBoundingClientRect().top - body.getBoundingClientRect().top + hidden;
    requestAnimationFrame(() => requestAnimationFrame(() => body.classList.remove('tvl-laid-out')));
  }

  #newHeader(): TableCell {
    const cell = new TableCell('header');
    const buttons = makeElement('tvl-tableviewcolumnbtns');
    for (const [name, icon, text] of [
      ['expandbtn', 466, 'tv_open_all_columns'],
      ['closebtn', 80, 'tv_close_column'],
    ] as const) {
      const button = document.createElement('button');
      button.type = 'button';
      button.className = `tvl-tableviewcolumnbtn tvl-tableviewcolumn${name}`;
      button.title = button.ariaLabel = translate(text);
      button.innerHTML = iconSvg(icon);
      buttons.append(button);
    }
    cell.element.append(buttons);
    return cell;
  }
}

const keyOf = (item: number, relation: CellRelation | undefined): string => `${item} ${relation?.id ?? -1}`;

/** The relation by which each item hangs on the root. */
function relationsOf({ i: [root], r }: LaidOutReply): Map<number, CellRelation> {
  const relations = new Map<number, CellRelation>();
  for (const { r: id, f, t, ar = itemRights.all } of r) {
    const other = f === root.i ? t : f;
    if (!relations.has(other)) relations.set(other, { id, rights: ar });
  }
  return relations;
}

/** Brings the cells into their order, moving only those that stand elsewhere. */
function place(parent: HTMLElement, cells: readonly TableCell[]): void {
  let next = parent.firstElementChild;
  for (const { element } of cells) {
    if (element === next) next = next.nextElementSibling;
    else parent.insertBefore(element, next);
  }
  while (next) {
    const gone = next;
    next = next.nextElementSibling;
    gone.remove();
  }
}

/** The items of a reply with their looks, apart from what is on the screen. */
function itemsOf({ diagram: { view }, session }: Workspace, reply: LaidOutReply): DiagramItem[] {
  const diagram = new Diagram(view, session);
  diagram.updateFromMap(reply);
  for (const item of diagram.items) item.hidden = item.tags.includes(diagram.hiddenTagId);
  return diagram.items;
}
