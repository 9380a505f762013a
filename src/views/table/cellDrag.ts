/*
 * Lets cells of the table, and entries of lists, be dragged to another place or onto a listed
 * item. A press starts a timer; when it runs out, a copy is picked up and follows the pointer.
 * Pointer events only record the position, while a loop once per frame scrolls, finds the place
 * and marks it. The release then reads that place and creates relations or moves cells, followed
 * by a load of the columns concerned. All state of one press lives in a single Drag object, and
 * every way out goes through onTableCellDragEnd.
 */
import {
  activeTouches,
  bindMouseOrTouchEvent,
  elementAt,
  followDrag,
  getPageX,
  getPageY,
  type InputEvent,
  listen,
  type Point,
  pointDistance,
  translate,
} from '../../core';
import { endsOf, loadAfterCut, onlyThrough } from '../../diagram';
import type { Workspace } from '../../workspace';
import { scrollAtEdge } from './edgeScrolling';
import { moveCells } from './moveCells';
import { TableCell } from './tableCell';
import type { TableColumn } from './tableColumn';
import type { TableColumns } from './tableColumns';

/** A press that is held so long picks the cell up; one that moves farther before scrolls. */
const holdTime = 250;
/**
 * In pixels; exactly 15 still counts as held in place.
 */
const slip = 15;
/** Between two frames no more time than this counts. */
const longestStep = 50;

/**
 * Relative to the window, as are elementAt and getBoundingClientRect, with which these points are
 * compared.
 */
const pointOf = (event: InputEvent): Point => ({
  x: getPageX(event) - window.scrollX,
  y: getPageY(event) - window.scrollY,
});

/** Where what is dragged would go: above or below a cell. */
interface Target {
  cell: TableCell;
  above: boolean;
}

/**
 * Exists from the press on, so it doesn't mean yet that something is being dragged; that is so
 * once `copy` is set.
 */
interface Drag {
  source: HTMLElement;
  /** Undefined for an entry of a list. */
  cell: TableCell | undefined;
  start: Point;
  pointer: Point;
  timer: number;
  /** What follows the pointer, once it is picked up. */
  copy: HTMLElement | undefined;
  /** Before it has moved, its release is a click, however late. */
  moved: boolean;
  /** Items whose columns don't take it. */
  refused: ReadonlySet<number>;
  target: Target | undefined;
  /** The listed item of a category that lies under the pointer: a relation would lead there. */
  entry: HTMLElement | undefined;
  /**
   * Time of the last frame; 0 before the first.
   */
  time: number;
  frame: number;
}

/** Moves cells, and entries of lists, to other places of the table. */
export class CellDrag {
  readonly #grix: Workspace;
  readonly #columns: TableColumns;
  #drag: Drag | undefined;
  #unfollow = () => {};

  constructor(grix: Workspace, columns: TableColumns) {
    this.#grix = grix;
    this.#columns = columns;
    // The root cell of a column can't be dragged, and a press on a control is left to that
    // control.
    bindMouseOrTouchEvent(columns.element, 'mousedown.dragTableCell', (event) => {
      const target = event.target as Element;
      const cell = columns.cellAt(target);
      const isControl = target.closest('button, input, .tvl-iconbtn, a') !== null;
      if (cell && !cell.isRoot && !isControl) this.onTableCellDragStart(event, cell.element);
    });
  }

  /**
   * Lists can call this too, with one of their entries as source. Touch events have no `button`,
   * and undefined > 0 is false, so they pass the check for the main button.
   */
  onTableCellDragStart(event: InputEvent, source: HTMLElement): void {
    this.onTableCellDragEnd();
    if (!this.#grix.diagram.view.editMode || (event as MouseEvent).button > 0) return;
    if (activeTouches.ids.length > 1) return;
    const start = pointOf(event);
    const timer = window.setTimeout(() => this.#pickUp(), holdTime);
    const cell = TableCell.of(source);
    this.#drag = {
      source,
      cell,
      start,
      timer,
      pointer: start,
      copy: undefined,
      moved: false,
      refused: new Set(),
      target: undefined,
      entry: undefined,
      time: 0,
      frame: 0,
    };
    this.#unfollow = followDrag('dragTableCell', {
      move: (moved) => this.#move(moved),
      end: (released) => (released ? this.#release() : this.onTableCellDragEnd()),
      isMoving: () => this.#drag?.copy !== undefined,
    });
    // A release outside a window that lost the focus may never be reported.
    listen(window, 'blur.dragTableCell', () => this.onTableCellDragEnd());
  }

  #pickUp(): void {
    const drag = this.#drag;
    if (!drag) return;
    const { diagram, element, shell } = this.#grix;
    shell.besides.hideNow();
    // Ended in onTableCellDragEnd, which does so only when there is a copy; the two have to stay
    // paired.
    diagram.gestures.begin('item');
    const { left, top, width } = drag.source.getBoundingClientRect();
    const copy = document.createElement('div');
    copy.className = 'tvl-tableviewcell-drag';
    // The copy hangs outside the columns, so it wouldn't inherit their font size.
    const { fontSize } = getComputedStyle(this.#columns.element);
    Object.assign(copy.style, { left: `${left}px`, top: `${top}px`, width: `${width}px`, fontSize });
    const inner = drag.source.cloneNode(true) as HTMLElement;
    inner.classList.remove(
      'tvl-tableviewcell-selected',
      'tvl-tableviewcell-rootitem',
      'tvl-tableviewcell-hover',
    );
    // The source may be the selected cell, which holds the handle of the item bar; the clone has
    // one too.
    inner.querySelector('.tvl-action-trigger')?.remove();
    copy.append(inner);
    const count = this.#moved(drag).length;
    if (count > 1) copy.dataset.count = String(count);
    element.append(copy);
    drag.copy = copy;
    drag.refused = this.#refusing(drag);
    for (const { element } of this.#moved(drag)) element.classList.add('tvl-dragged');
    this.#columns.element.classList.add('tvl-dragging');
    drag.frame = requestAnimationFrame((time) => this.#advance(time));
  }

  /** Nothing hangs on itself, nor on what hangs on it. */
  #refusing(drag: Drag): ReadonlySet<number> {
    const moved = this.#moved(drag);
    const relations = moved.map(({ relation }) => relation.id);
    const below = moved.flatMap((cell) => {
      const { id } = cell.item;
      const items = onlyThrough(this.#grix, id, relations, this.#columns.columnOf(cell)!.root);
      return [...items].filter((item) => item !== id);
    });
    return new Set([...below, ...(drag.cell ? [drag.cell.item.id] : [])]);
  }

  /** All selected cells go along with one of them. */
  #moved({ cell }: Drag): readonly TableCell[] {
    const { selection, cells } = this.#columns;
    if (!cell) return [];
    return selection.has(cell) ? cells.filter((one) => !one.isRoot && selection.has(one)) : [cell];
  }

  #move(event: InputEvent): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    // Another finger wants something else.
    if (activeTouches.ids.length > 1) {
      this.onTableCellDragEnd();
      return undefined;
    }
    drag.pointer = pointOf(event);
    // Once true it stays true, even if the pointer comes back to the start.
    drag.moved ||= pointDistance(drag.pointer, drag.start) > slip;
    if (drag.copy) return false;
    // Moved before the time was up: this is scrolling, and the timer must not pick the cell up any
    // more.
    if (drag.moved) this.onTableCellDragEnd();
    return undefined;
  }

  /** Once a frame: the copy follows the pointer, edges scroll, and the place below opens. */
  #advance(time: number): void {
    const drag = this.#drag;
    if (!drag?.copy) return;
    const { pointer, start } = drag;
    drag.copy.style.transform = `translate(${pointer.x - start.x}px, ${pointer.y - start.y}px)`;
    // Milliseconds since the last frame: 0 at first, 16 for a usual frame, and 50 rather than 200
    // after a hitch, so that scrolling doesn't jump.
    const step = drag.time ? Math.min(time - drag.time, longestStep) : 0;
    drag.time = time;
    const under = elementAt(pointer.x, pointer.y);
    // Where it was picked up nothing is meant to scroll yet.
    if (drag.moved) {
      const body = under?.closest('.tvl-tableviewbody');
      if (body) scrollAtEdge(body, pointer, 'y', step);
      scrollAtEdge(this.#grix.diagram.page, pointer, 'x', step);
    }
    const entry = drag.cell && this.#grix.shell.galleries.itemsInCategory.entryOf(under);
    this.#markEntry(drag, entry);
    // A listed item under the pointer wins over a place between cells, so never both are set.
    this.#updateTableDropTarget(drag, entry ? undefined : this.#findTarget(drag, under));
    drag.frame = requestAnimationFrame((next) => this.#advance(next));
  }

  /** Between the cells, where a place is open already, the pointer still means that place. */
  #findTarget({ cell: dragged, pointer, refused, target }: Drag, under: Element | null): Target | undefined {
    const column = this.#columns.list.find(({ element }) => element.contains(under));
    if (!column) return target;
    if (refused.has(column.root)) return undefined;
    const cell = this.#columns.cellAt(under);
    // For an entry of a list `dragged` is undefined, and so is `cell` in a gap. Without the second
    // check the two would count as equal and the open place would close.
    if (cell === dragged && cell) return undefined;
    if (cell?.kind === 'header') return { cell: column.cells[1], above: false };
    if (cell) {
      const { top, height } = cell.element.getBoundingClientRect();
      // With a top at 200 and a height of 40, the pointer at 220 means above and at 221 below.
      // Nothing goes above the root.
      return { cell, above: !cell.isRoot && pointer.y - top <= height / 2 };
    }
    const last = column.cells.at(-1)!;
    const isBelow = pointer.y > last.element.getBoundingClientRect().bottom;
    return isBelow ? { cell: last, above: false } : target;
  }

  #updateTableDropTarget(drag: Drag, target: Target | undefined): void {
    const { target: before } = drag;
    // A new object comes with every frame, so cell and side are compared; otherwise the marks
    // would be taken off and set again each time.
    if (before?.cell === target?.cell && before?.above === target?.above) return;
    this.#clearTableDropMarks(before);
    drag.target = target;
    target?.cell.element.classList.add(`tvl-tableviewcell-dragover-${target.above ? 'top' : 'bottom'}`);
    const { height } = drag.source.getBoundingClientRect();
    // The gap is as tall as the source, up to a limit: 80px for a cell of 80, 120px for one of
    // 300.
    this.#columns.element.style.setProperty('--place', `${Math.min(height, 120)}px`);
  }

  /**
   * Without an entry it only takes the mark away.
   */
  #markEntry(drag: Drag, entry?: HTMLElement): void {
    drag.entry?.classList.remove('tvl-gallery-item-dragging');
    drag.entry = entry;
    entry?.classList.add('tvl-gallery-item-dragging');
  }

  #clearTableDropMarks(target: Target | undefined): void {
    target?.cell.element.classList.remove(
      'tvl-tableviewcell-dragover-top',
      'tvl-tableviewcell-dragover-bottom',
    );
  }

  #release(): void {
    const drag = this.#drag;
    const moved = drag ? this.#moved(drag) : [];
    // Has to be read before the drag is ended, which clears it. The target isn't cleared there and
    // can be read later.
    const entry = drag?.entry;
    this.onTableCellDragEnd();
    // Released before pick-up: an ordinary click, handled elsewhere.
    if (!drag?.copy) return;
    if (!drag.moved) {
      this.#grix.diagram.gestures.forget('item');
      return;
    }
    // The edit mode may have been left during the drag.
    if (!this.#grix.diagram.view.editMode) return;
    if (entry) void this.#relate(moved, Number(entry.dataset.itemid));
    if (!drag.target) return;
    const { cell, above } = drag.target;
    const column = this.#columns.columnOf(cell);
    if (!column) return;
    // Next to a cell with sequence 20 this gives 19 above and 21 below.
    const sequence = above ? cell.sequence - 1 : cell.sequence + 1;
    const { root } = column;
    const item = Number(drag.source.dataset.itemid);
    // An entry of a list isn't moved; the root of the column gets a new relation to its item.
    if (!drag.cell) void this.#grix.diagram.newRelations.create({ from: root, to: item, sequence });
    else if (!this.#stays(moved, drag.target, column)) void this.#drop(column, moved, sequence);
  }

  /** It was let go beside where it stands. */
  #stays([only, ...others]: readonly TableCell[], { cell, above }: Target, { cells }: TableColumn): boolean {
    // In r, a, b, c the cell b is at 2: above c or below a is where it stands already. A cell from
    // another column gives -1 and always moves, as do several cells together.
    const at = cells.indexOf(only);
    return others.length === 0 && at > 0 && cells[above ? at + 1 : at - 1] === cell;
  }

  /** Leads a relation from each of the cells to another item. */
  async #relate(cells: readonly TableCell[], to: number): Promise<void> {
    const { diagram, editing } = this.#grix;
    const relate = async () => {
      // One after the other; several are undone in a single step.
      for (const { item } of cells) await diagram.newRelations.create({ from: item.id, to });
    };
    await (cells.length > 1 ? editing.undo.inOneUndoStep(translate('new_relation'), relate) : relate());
  }

  async #drop(column: TableColumn, moved: readonly TableCell[], sequence: number): Promise<void> {
    const { list } = this.#columns;
    const changed = new Set([column, ...moved.map((cell) => this.#columns.columnOf(cell))]);
    // Only the columns that lose or gain cells are loaded, each at its position: a move from the
    // first of three to the last gives positions 0 and 2.
    const next = list.flatMap((one, at) => (changed.has(one) ? [{ root: one.root, at }] : []));
    const relations = moved.map(({ relation }) => relation.id);
    // Asked for before the move, which changes these relations.
    const joined = endsOf(this.#grix, relations);
    await moveCells(this.#grix, moved, { parent: column.root, sequence });
    const load = () => this.#grix.diagram.load({ root: next[0].root, columns: { next } });
    await loadAfterCut(this.#grix, { joined }, load);
  }

  /** Puts everything back where it was. */
  onTableCellDragEnd(): void {
    const drag = this.#drag;
    if (!drag) return;
    // Cleared first, so that a second call, or a timer or frame that still comes, finds nothing to
    // do.
    this.#drag = undefined;
    clearTimeout(drag.timer);
    cancelAnimationFrame(drag.frame);
    this.#unfollow();
    if (!drag.copy) return;
    drag.copy.remove();
    this.#clearTableDropMarks(drag.target);
    this.#markEntry(drag);
    // Found by their class, as the selection may be another one by now.
    for (const element of this.#columns.element.querySelectorAll('.tvl-dragged')) {
      element.classList.remove('tvl-dragged');
    }
    this.#columns.element.classList.remove('tvl-dragging');
    this.#grix.diagram.gestures.end('item');
  }
}
