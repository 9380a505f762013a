import { itemRights } from '../../core';
import type { Workspace } from '../../workspace';

/** What a command is offered for. */
export interface Target {
  /** The item that a bar belongs to, else the one selected last, else the root; -1 for none. */
  item: number;
  /** Everything that the command works on. */
  items: readonly number[];
  /** What may be done with the item. */
  rights: number;
  relation: number;
  relationRights: number;
}

/** Something that one can do, described once for the panels, bars, menus and keys that offer it. */
export interface Command {
  /** Class of its button or entry, wherever that stands. */
  id: string;
  /** Keys of its name in a list, and of the hint on its button. */
  text: string;
  hint: string;
  /** Resting icon of its entry, the highlighted one being the next; and the icon on its button. */
  icon: number;
  symbol: string;
  isOffered(grix: Workspace, target: Target): boolean;
  run(grix: Workspace, target: Target): unknown;
}

export const may = (rights: number, wanted: number): boolean => (rights & wanted) === wanted;
export const mayAny = (rights: number, wanted: number): boolean => (rights & wanted) !== 0;

/** What is selected. A selected relation stands for the item at its start. */
export function selectedTarget({ diagram, session }: Workspace): Target {
  const { selection, view } = diagram;
  const relation = view.drawn?.getRelation(selection.relation);
  const item = selection.items.length ? selection.primary : (relation?.record.f ?? session.root);
  return {
    item,
    items: selection.items,
    rights: view.drawn?.getItem(item)?.rights ?? itemRights.all,
    relation: selection.relation,
    relationRights: relation?.rights ?? 0,
  };
}
