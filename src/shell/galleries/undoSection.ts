import { escapeHtml } from '../../core';
import type { GallerySection, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { uncoverDiagram } from './uncoverDiagram';

/** A knowledge base keeps all its steps, thousands of them: so many entries are made at a time. */
const batch = 100;

/** Lists the steps that can be undone or redone; a click takes all steps down to the one clicked. */
export class UndoSection {
  readonly #grix: Workspace;
  readonly #undo: boolean;
  readonly #section: GallerySection;
  /** More entries are made when the last one comes into sight. */
  readonly #end = new IntersectionObserver((changes) => {
    if (changes.at(-1)?.isIntersecting) this.#addEntries();
  });
  #listed: readonly string[] = [];

  constructor(grix: Workspace, panel: SideGallery, id: string, header: string, undo: boolean) {
    this.#grix = grix;
    this.#undo = undo;
    this.#section = panel.addgallerysection(id, header, false, (_, expand) => {
      this.#fill();
      expand();
    });
  }

  update(): void {
    this.#section.setenabled(this.#labels.length > 0);
    if (this.#section.isexpanded() && this.#labels !== this.#listed) this.#fill();
  }

  get #labels(): readonly string[] {
    const { undoLabels, redoLabels } = this.#grix.session;
    return this.#undo ? undoLabels : redoLabels;
  }

  #fill(): void {
    this.#listed = this.#labels;
    this.#section.clear();
    this.#addEntries();
  }

  #addEntries(): void {
    const { children } = this.#section.content;
    const kind = this.#undo ? 'undo' : 'redo';
    const icon = this.#undo ? 90 : 92;
    const first = children.length;
    for (const [place, label] of this.#listed.slice(first, first + batch).entries()) {
      const index = first + place;
      this.#section.addEntry({
        id: `id-${kind}-item-${index}`,
        text: escapeHtml(label),
        iconindex: icon,
        hilightallabove: true,
        synchron: false,
        onClick: () => {
          uncoverDiagram(this.#grix);
          void this.#grix.editing.undo.undoRedo(this.#undo, index + 1);
        },
      });
    }
    this.#end.disconnect();
    if (children.length < this.#listed.length) this.#end.observe(children[children.length - 1]!);
  }
}
