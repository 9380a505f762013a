import { type Board, layoutIds } from '../diagram';
import type { Workspace } from '../workspace';

interface BoardKind {
  /** Its stored number. */
  layout: number;
  /** How it is offered among the layouts: id of the entry, key of the name and name of the icon. */
  choice: readonly [id: string, text: string, icon: string];
  load(): Promise<new (grix: Workspace) => Board>;
}

/** The layouts that are boards, beside the whiteboards, which open by their item. Each has a folder of its own. */
export const boards: readonly BoardKind[] = [
  {
    layout: layoutIds.kanban,
    choice: ['id-kanban', 'kb_kanban', 'kanban'],
    load: async () => (await import('./kanban/kanban')).Kanban,
  },
];
