import { withWaitScreen } from '../../../core';
import type { SideGallery } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import type { RepositoryPanel } from './repositoryPanel';
import './repository.css';

/** All files of the knowledge base. Each is kept once, however often it is attached. */
export class Repository {
  readonly #grix: Workspace;
  #gallery!: SideGallery;
  /** What fills the panel, once it was opened. */
  #panel: RepositoryPanel | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    const { changes } = grix.core;
    changes.loaded.listen(({ changed }) => {
      if (changed && this.#panel?.isVisible) void this.#list();
    });
    changes.editMode.listen((on) => this.#panel?.setRepositoryGalleryEditable(on));
    changes.knowledgeBase.listen(() => {
      this.#panel?.close();
      this.#panel?.renderRepositoryGallery([]);
    });
  }

  /** Takes the panel that the shell has made for it. */
  takePanel(panel: SideGallery): void {
    this.#gallery = panel;
  }

  /** Lists the files as they are now; previews follow where one looks. */
  async refreshRepositoryGallery(): Promise<void> {
    await withWaitScreen(async () => {
      const { RepositoryPanel } = await this.#grix.editing.loadFiles().catch((error) => {
        this.#gallery.close(0);
        throw error;
      });
      this.#panel ??= new RepositoryPanel(this.#grix, this.#gallery);
      await this.#list();
    });
  }

  async #list(): Promise<void> {
    const records = await this.#grix.knowledge.attachments.records({ previews: false });
    this.#panel?.renderRepositoryGallery(records);
  }

  /** Marks the record that stands in the document view; -1 for none. */
  markCurrentRepositoryRecord(id: number): void {
    this.#panel?.markCurrentRepositoryRecord(id);
  }

  /** Asks before it deletes the selected records; false when there are none. */
  confirmDeleteSelected(): boolean {
    return this.#panel?.confirmDeleteSelectedRepositoryRecords() ?? false;
  }
}
