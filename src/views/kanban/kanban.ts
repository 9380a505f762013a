import type { CategoryProperties, TagList } from '../../../protocol';
import { hsvToRgb, type Rgb, readColor, readFormats, shortAnimationTime, translate } from '../../core';
import { type Board, type KanbanSettings, type LaidOutReply, layoutIds, type NewCard } from '../../diagram';
import type { Workspace } from '../../workspace';
import { Axes } from './axes';
import { type AxisChoice, getAxisChoices, toggleAxisValue } from './axisChoices';
import { getAxisHeaderHeight, getAxisHeaderWidth } from './axisLabels';
import {
  type CategoryNames,
  type KanbanAxisEntry,
  type KanbanBand,
  normalizeName,
  readAxisValues,
  resolveAxis,
  toAxisValue,
} from './axisValues';
import { type AxisRoles, findNoValueIndex, getAxisRoles, getCategoryAxis, getItemCell } from './cardCells';
import { CardMoves } from './cardMoves';
import type { OrderedCard } from './cardOrder';
import { showHandoverDialog } from './handoverDialog';
import { type BoardBand, computeKanbanLayout, type KanbanLayout } from './kanbanLayout';
import { KnownCategories } from './knownCategories';
import { ensureNoValueAxisEntries, getCellCategoryAndTags, getKanbanCellAt } from './newCards';
import { getReachableItems, itemHasTag } from './shownCards';

/** The board that is shown, with everything that follows from its cards. */
export interface KanbanBoard {
  reply: LaidOutReply;
  names: CategoryNames;
  columns: KanbanBand[];
  lanes: KanbanBand[];
  roles: AxisRoles;
  /** The axis that carries the categories: 0 columns, 1 lanes, -1 neither. */
  categoryAxis: 0 | 1 | -1;
  layout: KanbanLayout;
  /** Its cards with their numbers below their parents. */
  order: OrderedCard[];
}

/** Cards around the root in columns and lanes, which are item categories or tags. */
export class Kanban implements Board {
  readonly #grix: Workspace;
  readonly categories: KnownCategories;
  readonly moves: CardMoves;
  readonly axes: Axes;
  #board: KanbanBoard | undefined;
  #layoutBefore = 0;
  /** Columns and lanes keep the colour of their category when the last card has left them. */
  readonly #categoryColors = new Map<number, Rgb | undefined>();
  /** Numbers of the colours of bands without a category's colour, in order of their first use. */
  #colors = new Map<string, number>();
  #colored: KanbanSettings | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.categories = new KnownCategories(grix);
    this.moves = new CardMoves(grix, this);
    this.axes = new Axes(grix, this);
    grix.core.changes.knowledgeBase.listen(() => {
      this.#board = undefined;
      this.#layoutBefore = 0;
      this.#categoryColors.clear();
    });
    this.axes.follow(grix.session.diagramProperties);
  }

  /** Undefined while something else is shown. */
  get board(): KanbanBoard | undefined {
    return this.#grix.views.board === this ? this.#board : undefined;
  }

  /** Category and tags of the cell at a point; nothing beside the board. */
  valuesOfNew({ x, y }: { x?: number; y?: number }): NewCard | undefined {
    const { board } = this;
    if (!board || x === undefined || y === undefined) return undefined;
    const cell = getKanbanCellAt(this.#grix, board, x, y);
    return cell && getCellCategoryAndTags(board, cell);
  }

  /** Those of the card's cell. */
  valuesBehind(card: number): NewCard {
    const { board } = this;
    const column = board?.layout.cells.findIndex((lanes) => lanes.flat().includes(card)) ?? -1;
    if (!board || column < 0) return {};
    const lane = board.layout.cells[column].findIndex((ids) => ids.includes(card));
    return getCellCategoryAndTags(board, { column, lane });
  }

  /** An item with another category and other tags needs a column or lane, too. */
  aroundNew<Stored>(
    { category, tags }: { category: string; tags: TagList },
    store: () => Promise<Stored>,
  ): Promise<Stored> {
    const { board } = this;
    if (!board) return store();
    const names = tags.map((tag) => (typeof tag === 'number' ? board.names.byId.get(tag) : tag));
    return ensureNoValueAxisEntries(this.#grix, board, [category, ...names], store);
  }

  /** Shows the diagram as a board, or again as it was before. */
  async showBoard(on: boolean): Promise<void> {
    const { diagram, views } = this.#grix;
    if (on && views.board !== this) {
      this.#layoutBefore = views.whiteboards.open < 0 ? diagram.view.layout : views.storedSettings.layout;
    }
    await views.switching.setLayout(on ? layoutIds.kanban : this.#layoutBefore);
  }

  /** Numbers the cards of each column. */
  showRank(on: boolean): Promise<void> {
    const reload = { duration: shortAnimationTime, force: true };
    return this.#grix.views.changeSettings({ kanbanRank: on ? '1' : null }, reload);
  }

  /** What can become a column or lane; the newest categories count. */
  async getAxisChoices(lanes: boolean): Promise<AxisChoice[]> {
    await this.categories.load();
    const { board } = this;
    if (!board) return [];
    const names = this.categories.getCategoryNameMaps(board.reply);
    return getAxisChoices({ ...board, names }, lanes, translate('kb_no_value'));
  }
  async toggleAxisValue(lanes: boolean, choice: AxisChoice, on: boolean): Promise<void> {
    const { board } = this;
    if (board) await this.axes.setAxisValues(lanes, toggleAxisValue(board, lanes, choice, on));
  }

  showHandoverDialog(): void {
    showHandoverDialog(this.#grix);
  }

  async layOut(reply: LaidOutReply): Promise<void> {
    await this.categories.load();
    const { view } = this.#grix.diagram;
    const names = this.categories.getCategoryNameMaps(reply);
    const columns = this.#getColumns(reply, names);
    const lanes = resolveAxis(readAxisValues(view.kanban?.lv ?? null) ?? [], names, translate('kb_no_value'));
    const toDrawn =
      (axis: string) =>
      (band: KanbanBand): BoardBand => ({
        id: `kb_${axis}_${idOf(band)}`,
        label: band.name,
        color: this.#getAxisColor(reply, band),
      });
    const plan = {
      columns: columns.map(toDrawn('col')),
      lanes: lanes.map(toDrawn('lane')),
      laneHeaderWidth: lanes.length ? getAxisHeaderWidth(lanes.map(({ name }) => name)) : 0,
      headerHeight: getAxisHeaderHeight,
      cells: placeCards(reply, names, columns, lanes),
    };
    const layout = computeKanbanLayout(reply, plan, view.stretch);
    const roles = getAxisRoles(reply.i.slice(1), [...columns, ...lanes]);
    const categoryAxis = getCategoryAxis(columns, lanes, roles);
    const order = reply.i.map(({ i, p, sn }) => ({ id: i, parent: reply.i[p]?.i ?? -1, sequence: sn }));
    this.#board = { reply, names, columns, lanes, roles, categoryAxis, layout, order };
  }

  /** Without columns of its own a board has one for each category of its cards. */
  #getColumns(reply: LaidOutReply, names: CategoryNames): KanbanBand[] {
    const { diagram, session } = this.#grix;
    const settings = diagram.view.kanban;
    const noValue = translate('kb_no_value');
    const stored = readAxisValues(settings?.cv ?? null);
    const columns = resolveAxis(stored ?? [], names, noValue);
    if (columns.length) return columns;
    const used = [...new Set(reply.i.slice(1).flatMap(({ ti }) => (ti >= 0 ? [ti] : [])))];
    const values: KanbanAxisEntry[] = [...used.sort((a, b) => a - b), null];
    const found = resolveAxis(values, names, noValue);
    if (!stored && settings) {
      settings.cv = JSON.stringify(found.map(toAxisValue));
      session.diagramProperties.kbcv = settings.cv;
      this.axes.setOwnColumns(settings.cv);
    }
    return found;
  }

  #getAxisColor(reply: LaidOutReply, band: KanbanBand): Rgb {
    const category = band.id >= 0 ? reply.it?.find(({ ti }) => ti === band.id) : undefined;
    if (category)
      this.#categoryColors.set(band.id, readColor(readFormats<CategoryProperties>(category.o)?.ic));
    const own = this.#categoryColors.get(band.id);
    if (own) return own;
    const { kanban } = this.#grix.diagram.view;
    if (kanban !== this.#colored) this.#colors.clear();
    this.#colored = kanban;
    const key = idOf(band);
    const number = this.#colors.get(key) ?? this.#colors.size;
    this.#colors.set(key, number);
    return hsvToRgb((110 + 151 * number) % 360, 80, 100);
  }
}

const idOf = ({ id, name, none }: KanbanBand): string =>
  none ? 'none' : id >= 0 ? `${id}` : `n_${normalizeName(name)}`;

function placeCards(
  reply: LaidOutReply,
  names: CategoryNames,
  columns: KanbanBand[],
  lanes: KanbanBand[],
): ({ column: number; lane: number } | undefined)[] {
  const hidden = names.byName.get('#hidden') ?? -1;
  const reached = getReachableItems(reply, 0, hidden);
  const collecting = { column: findNoValueIndex(columns), lane: findNoValueIndex(lanes) };
  return reply.i.map((item, index) => {
    if (index === 0 || !reached[index] || itemHasTag(item, hidden)) return undefined;
    const found = getItemCell(item, columns, lanes);
    const column = found.column < 0 ? collecting.column : found.column;
    const lane = !lanes.length ? 0 : found.lane < 0 ? collecting.lane : found.lane;
    return column < 0 || lane < 0 ? undefined : { column, lane };
  });
}
