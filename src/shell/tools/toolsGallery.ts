import type { SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';

/** The panel with what works on the whole diagram: learning, boards and their cards, presentations. */
export class ToolsGallery {
  readonly #updates: (() => void)[];

  constructor({ shell }: Workspace, panel: SideGallery) {
    panel.addgallery();
    this.#updates = shell.offers.tools.map((fill) => fill(panel));
    this.update();
  }

  update(): void {
    for (const update of this.#updates) update();
  }
}
