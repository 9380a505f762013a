import type { SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { fillAgentTools } from './agentTools';
import { fillKanbanTools } from './kanbanTools';
import { fillLearningTools } from './learningTools';
import { fillPresentationTools } from './presentationTools';
import { fillWhiteboardTools } from './whiteboardTools';

/** Fills the panel from where the last one stopped; what it returns brings its entries up to date. */
export type ToolsFiller = (grix: Workspace, panel: SideGallery) => () => void;

/** From top to bottom. */
const fillers: ToolsFiller[] = [
  fillAgentTools,
  fillLearningTools,
  fillWhiteboardTools,
  fillKanbanTools,
  fillPresentationTools,
];

/** Without tools there is no button for them. */
export const hasTools = (): boolean => fillers.length > 0;

/** The panel with what works on the whole diagram: learning, boards and their cards, presentations. */
export class ToolsGallery {
  readonly #updates: (() => void)[];

  constructor(grix: Workspace, panel: SideGallery) {
    panel.addgallery();
    this.#updates = fillers.map((fill) => fill(grix, panel));
    this.update();
  }

  update(): void {
    for (const update of this.#updates) update();
  }
}
