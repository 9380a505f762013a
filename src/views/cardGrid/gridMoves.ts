import { type Point, shortAnimationTime, translate, withWaitScreen } from '../../core';
import type { BoardMoves, LaidOutItem } from '../../diagram';
import type { Workspace } from '../../workspace';
import { type CardGrid, type GridCell, sortCards } from './cardGrid';
import { findSequences, type NewOrder } from './cardOrder';
import { GridPlaces } from './gridPlaces';
import { findOpenIndex, type StackedCard, stackCards } from './openPlace';
import './gridMoves.css';

/** Stores a part of what a drop changes. */
type Step = (undoText: string) => Promise<void>;

/** Where dragged cards would land. */
interface Aim {
  cell: GridCell;
  /** The dragged cards in the order of the board. */
  moving: number[];
  /** The numbers that put them in their order. */
  changes: NewOrder['changes'];
  /** How far each card gives way, by id, and where the dragged ones go from their places, in pixels. */
  ways: Map<number, Point>;
  /** The open place. */
  place: { left: number; top: number; width: number; height: number };
}

/** Moves cards from cell to cell. Their place opens while they are dragged. */
export class GridMoves implements BoardMoves {
  readonly #grix: Workspace;
  readonly #shown: () => CardGrid | undefined;
  readonly #putInto: (cell: GridCell, cards: readonly LaidOutItem[]) => Step;
  readonly #place = document.createElement('div');
  /** Elements of cards that gave way. */
  #shifted = new Set<HTMLElement>();
  /** Found last: most moves of the pointer lead to the same place. */
  #known: { grid: CardGrid; key: string; aim: Aim | undefined } | undefined;

  /**
   * `shown` gives nothing while something else is shown, `putInto` what stores, with one change, that cards belong into a
   * cell.
   */
  constructor(
    grix: Workspace,
    shown: () => CardGrid | undefined,
    putInto: (cell: GridCell, cards: readonly LaidOutItem[]) => Step,
  ) {
    this.#grix = grix;
    this.#shown = shown;
    this.#putInto = putInto;
    this.#place.className = 'tvl-kanban-place';
  }

  /** Opens the place on which they would land. */
  follow(ids: readonly number[], way: Point): void {
    const aim = this.#findAim(ids, way);
    const { drawing, surface } = this.#grix.diagram;
    surface.classList.add('tvl-kanban-open');
    this.#shift(aim?.ways ?? new Map(), new Set(ids));
    if (!aim) {
      this.#place.remove();
      return;
    }
    const { left, top, width, height } = aim.place;
    Object.assign(this.#place.style, {
      transform: `translate(${left}px, ${top}px)`,
      width: `${width}px`,
      height: `${height}px`,
    });
    if (!this.#place.isConnected) drawing.elements.textLayer.prepend(this.#place);
  }

  /** All cards stand where they belong again. */
  release(): void {
    this.#grix.diagram.surface.classList.remove('tvl-kanban-open');
    this.#place.remove();
    for (const { style } of this.#shifted) style.translate = '';
    this.#shifted.clear();
  }

  #shift(ways: ReadonlyMap<number, Point>, dragged: ReadonlySet<number>): void {
    const { labels } = this.#grix.diagram.drawing;
    const shifted = new Set<HTMLElement>();
    for (const [id, { y }] of ways) {
      const element = dragged.has(id) || y === 0 ? undefined : labels.get(id)?.made?.root;
      if (!element) continue;
      const way = `0 ${y}px`;
      if (element.style.translate !== way) element.style.translate = way;
      shifted.add(element);
    }
    for (const element of this.#shifted) if (!shifted.has(element)) element.style.translate = '';
    this.#shifted = shifted;
  }

  #findAim(ids: readonly number[], way: Point): Aim | undefined {
    const grid = this.#shown();
    const { drawing, view } = this.#grix.diagram;
    const [dragged] = ids;
    const from = view.drawn?.getItem(dragged)?.after;
    const label = drawing.labels.get(dragged);
    if (!grid || !view.drawn || !from || !label) return undefined;
    const [x, y] = [from.x + way.x, from.y + way.y];
    const places = new GridPlaces(view, grid);
    const cell = places.getCellUnder({ x, y: y - label.height / 2 });
    if (!cell) return undefined;
    const chosen = new Set(ids);
    const staying = grid.cells[cell.column][cell.lane].filter((id) => !chosen.has(id));
    const gap = grid.cardGap * view.zoom;
    const top = places.rows[cell.lane].start + gap;
    const index = findOpenIndex(this.#toStack(staying), top, gap, y - label.height);
    const key = [...ids, cell.column, cell.lane, index].join();
    if (this.#known?.grid !== grid || this.#known.key !== key) {
      const aim = this.#makeAim(grid, places, cell, chosen, index, dragged);
      this.#known = { grid, key, aim };
    }
    return this.#known.aim;
  }

  #toStack(ids: readonly number[]): StackedCard[] {
    const { labels } = this.#grix.diagram.drawing;
    return ids.map((id) => ({ id, height: labels.get(id)?.height ?? 0 }));
  }

  #makeAim(
    { reply, cells, cardGap }: CardGrid,
    places: GridPlaces,
    cell: GridCell,
    chosen: ReadonlySet<number>,
    index: number,
    dragged: number,
  ): Aim | undefined {
    const { labels } = this.#grix.diagram.drawing;
    const gap = cardGap * this.#grix.diagram.view.zoom;
    const moving = cells.flat(2).filter((id) => chosen.has(id));
    if (!moving.length) return undefined;
    const wish = cells[cell.column][cell.lane].filter((id) => !chosen.has(id)).toSpliced(index, 0, ...moving);
    const cards = reply.i.map(({ i, p, sn }) => ({ id: i, parent: reply.i[p]?.i ?? -1, sequence: sn }));
    const { changes, sequences } = findSequences(wish, chosen, cards);
    // Cards below different parents are counted apart: not every wish can be met.
    const order = sortCards(
      reply.i.filter(({ i }) => wish.includes(i)).map(({ i, n }) => ({ i, n, sn: sequences.get(i)! })),
    ).map(({ i }) => i);

    const ways = new Map<number, Point>();
    for (const [column, lanes] of cells.entries()) {
      for (const [lane, ids] of lanes.entries()) {
        const isTarget = column === cell.column && lane === cell.lane;
        if (!isTarget && !ids.some((id) => chosen.has(id))) continue;
        const top = places.rows[lane].start + gap;
        const before = stackCards(this.#toStack(ids), top, gap);
        const after = isTarget ? order : ids.filter((id) => !chosen.has(id));
        for (const [id, y] of stackCards(this.#toStack(after), top, gap)) {
          const from = labels.get(id)!;
          if (!chosen.has(id)) ways.set(id, { x: 0, y: Math.round(y - before.get(id)!) });
          else {
            const { start, end } = places.columns[column];
            ways.set(id, {
              x: Math.round((start + end - from.width) / 2 - from.left),
              y: Math.round(y - from.top),
            });
          }
        }
      }
    }
    return { cell, moving, changes, ways, place: this.#placeOf(order, chosen, ways, dragged) };
  }

  /** Around the dragged card and those of the others that will stand beside it. */
  #placeOf(
    order: readonly number[],
    chosen: ReadonlySet<number>,
    ways: ReadonlyMap<number, Point>,
    dragged: number,
  ): Aim['place'] {
    const at = order.indexOf(dragged);
    let [first, last] = [at, at];
    while (chosen.has(order[first - 1])) first--;
    while (chosen.has(order[last + 1])) last++;
    const boxOf = (place: number) => {
      const { left, top, width, height } = this.#grix.diagram.drawing.labels.get(order[place])!;
      const { x, y } = ways.get(order[place])!;
      return { left: left + x, top: top + y, width, height };
    };
    const [start, end] = [boxOf(first), boxOf(last)];
    return { ...start, height: end.top + end.height - start.top };
  }

  /** They take the values of the cell and their place in its order, as one undo step. */
  async drop(
    ids: readonly number[],
    way: Point,
    landed: (ways: ReadonlyMap<number, Point>) => void,
  ): Promise<void> {
    const grid = this.#shown();
    const { diagram, editing } = this.#grix;
    const aim = this.#findAim(ids, way);
    const steps = grid && aim ? this.#findSteps(grid, aim) : [];
    if (!aim || !steps.length) {
      this.release();
      return;
    }
    landed(aim.ways);
    this.#place.remove();
    this.#takeOver(aim);
    const undoText = translate('kb_move_card');
    const run = async () => {
      for (const step of steps) await step(undoText);
    };
    await withWaitScreen(async () => {
      try {
        await (steps.length > 1 ? editing.undo.inOneUndoStep(undoText, run) : run());
      } catch {
        // The user was told; the board shows what is stored. After several steps it does already.
        if (steps.length === 1) await diagram.load({ force: true, duration: shortAnimationTime });
        return;
      }
      await diagram.load({ select: ids[0], force: true, duration: shortAnimationTime });
    });
  }

  /** The board that comes takes the cards up where they are seen now. */
  #takeOver({ ways }: Aim): void {
    for (const record of this.#grix.diagram.view.reply?.i ?? []) {
      const way = ways.get(record.i);
      if (!way) continue;
      record.x += way.x;
      record.y += way.y;
    }
  }

  #findSteps({ reply, cells }: CardGrid, { cell, moving, changes }: Aim): Step[] {
    const { editing } = this.#grix;
    const records = new Map(reply.i.map((item) => [item.i, item]));
    const before = new Set(cells[cell.column][cell.lane]);
    const quiet = { reload: false };
    const steps: Step[] = [];
    const newcomers = moving.filter((id) => !before.has(id)).map((id) => records.get(id)!);
    if (newcomers.length) steps.push(this.#putInto(cell, newcomers));
    for (const { id, sequence } of changes) {
      const parent = reply.i[records.get(id)!.p].i;
      const relation = reply.r.find(({ f, t }) => (f === parent && t === id) || (f === id && t === parent));
      if (!relation) continue;
      const ends = { idfrom: relation.f, idto: relation.t };
      const fields =
        relation.f === parent ? { ...ends, sequencefrom: sequence } : { ...ends, sequenceto: sequence };
      steps.push((undoText) => editing.relations.updateRelation(relation.r, fields, undoText, quiet));
    }
    return steps;
  }
}
