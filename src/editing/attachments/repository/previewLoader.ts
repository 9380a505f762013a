import type { Workspace } from '../../../workspace';

/** What shows the preview of a record, by the record's id; "" is for one that has none. */
export type WantedPreviews = Map<number, (preview: string) => unknown>;

/** Asks for previews together, and only for those that are still wanted when their turn comes. */
export class PreviewLoader {
  readonly #grix: Workspace;
  readonly #findWanted: () => WantedPreviews;
  #isLoading = false;

  constructor(grix: Workspace, findWanted: () => WantedPreviews) {
    this.#grix = grix;
    this.#findWanted = findWanted;
  }

  async load(): Promise<void> {
    if (this.#isLoading) return;
    this.#isLoading = true;
    try {
      for (let wanted = this.#findWanted(); wanted.size; wanted = this.#findWanted()) {
        const found = await this.#grix.knowledge.attachments.records({ ids: [...wanted.keys()] });
        const previews = new Map(found.map(({ id, p }) => [id, p]));
        // Of a record that is gone meanwhile the icon will do.
        await Promise.all([...wanted].map(([id, show]) => show(previews.get(id) ?? '')));
      }
    } catch {
      // The names stay; the next scroll tries again.
    } finally {
      this.#isLoading = false;
    }
  }
}
