import { translate, withWaitScreen } from '../../core';
import type { Workspace } from '../../workspace';
import type { TableCell } from './tableCell';

/** Where cells are dropped: in the list of an item, behind those whose order numbers are at most the given one. */
interface Drop {
  parent: number;
  sequence: number;
}

/** Entries of a list are numbered in steps of ten. */
const step = 10;

/**
 * Hangs the items of cells on another item, one after the other at the place given: the relations by which they stand
 * where they are lead there then. All of that is one step to undo.
 */
export async function moveCells(
  grix: Workspace,
  cells: readonly TableCell[],
  { parent, sequence }: Drop,
): Promise<void> {
  // Nothing hangs on itself, and the root of a column hangs on nothing there.
  const moved = cells.filter(({ item, relation }) => item.id !== parent && relation.id >= 0);
  const move = async () => {
    let place = sequence;
    for (const cell of moved) {
      await moveRelationToParent(grix, cell, parent, place);
      // One that was taken from further up in the same list leaves the numbers as they are.
      if (!(isIn(cell, parent) && cell.sequence <= sequence)) place += step;
      place = Math.floor(place / step) * step + 1;
    }
  };
  await withWaitScreen(() =>
    moved.length > 1 ? grix.editing.undo.inOneUndoStep(translate('move_item'), move) : move(),
  );
}

const isIn = ({ element }: TableCell, root: number): boolean =>
  element.closest<HTMLElement>('.tvl-tableviewcolumn')?.dataset.pid === String(root);

/** The relation keeps its direction. */
async function moveRelationToParent(
  grix: Workspace,
  { item, relation }: TableCell,
  parent: number,
  sequence: number,
): Promise<void> {
  const { r, fr, to } = await grix.knowledge.relations.get(relation.id);
  if (r === 0 || (fr !== item.id && to !== item.id)) return;
  const fields =
    to === item.id
      ? { idfrom: parent, sequencefrom: sequence, idto: item.id }
      : { idfrom: item.id, idto: parent, sequenceto: sequence };
  const options = { reload: false };
  await grix.editing.relations.updateRelation(relation.id, fields, translate('move_item'), options);
}
