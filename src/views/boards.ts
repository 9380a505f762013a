import { type Board, layoutIds } from '../diagram';
import type { Workspace } from '../workspace';

interface BoardKind {
  /** Its stored number, above those of all other layouts. Assistants read of it in `relay/tools/view.ts`. */
  layout: number;
  /** How it is offered: id of the entry, key of the name and name of the icon. */
  id: string;
  text: string;
  icon: string;
  load(): Promise<new (grix: Workspace) => Board>;
}

/**
 * The layouts that are boards, each with a folder of its own. `cardGrid/` puts the cards of any of them into columns and
 * lanes, and drags them there. Whiteboards are not among them: they open by their item.
 */
export const boards: readonly BoardKind[] = [
  {
    layout: layoutIds.kanban,
    id: 'id-kanban',
    text: 'kb_kanban',
    icon: 'kanban',
    load: async () => (await import('./kanban/kanban')).Kanban,
  },
];
