/*
 * Deletes records, or takes them off items, one by one, and then loads the diagram again. The two
 * confirming methods only word the question and share `#askAndDelete`; `deleteRepositoryRecords`
 * itself asks nothing. Deleting and detaching differ just in the call for a single id and in their
 * labels, so both pass these to `#deleteEach`, which adds the wait screen and the undo step.
 */
import type { RepositoryLink } from '../../../../protocol';
import { translate, withWaitScreen } from '../../../core';
import { askQuestion } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { isBackground } from '../useAsBackground';
import { inTurn } from './inTurn';

/** A record as it is named in questions, with what it is attached to. */
export interface NamedRecord {
  id: number;
  name: string;
  links: readonly RepositoryLink[];
}

/** Deletes files from the repository, and links to them. Undoing brings them back. */
export class RecordDeletion {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  async confirmDeleteRepositoryRecord(record: NamedRecord): Promise<void> {
    const text = translate('confirm_delete_repository_item', { name: record.name });
    await this.#askAndDelete([record], 'delete_repository_item', text);
  }

  async confirmDeleteRepositoryRecords(records: readonly NamedRecord[]): Promise<void> {
    // Without this an empty choice would still bring up a question, about 0 records.
    if (!records.length) return;
    const text = translate('confirm_delete_repository_items', { count: String(records.length) });
    await this.#askAndDelete(records, 'delete_repository_items', text);
  }

  async #askAndDelete(records: readonly NamedRecord[], title: string, text: string): Promise<void> {
    // One background among the records is enough for the extra sentence in the question.
    const hasBackground = records.some(({ id }) => isBackground(this.#grix, id));
    const content = hasBackground ? `${text} ${translate('background_goes_too')}` : text;
    const answers = { yes: translate('ok'), no: translate('cancel') };
    const isWanted = await askQuestion({ title: translate(title), content, width: 400, ...answers });
    if (isWanted) await this.deleteRepositoryRecords(records);
  }

  async deleteRepositoryRecords(records: readonly NamedRecord[]): Promise<void> {
    const ids = records.map(({ id }) => id);
    const { attachments } = this.#grix.knowledge;
    await this.#deleteEach(
      ids,
      (id, label) => attachments.deleteRecord(id, label),
      'delete_repository_item',
      'delete_repository_items',
    );
    // Reached even when single deletions failed, because `inTurn` catches their errors; the
    // diagram then shows what was really deleted.
    await this.showChange();
  }

  /** Takes files off items; the files stay. */
  async deleteAttachments(links: readonly Omit<RepositoryLink, 'n'>[]): Promise<void> {
    const ids = links.map(({ a }) => a);
    const { attachments } = this.#grix.knowledge;
    const detach = (id: number, label: string) => attachments.detach(id, label);
    await this.#deleteEach(ids, detach, 'delete_attachment', 'delete_attachments');
    await this.showChange();
  }

  /** One that fails leaves the others to be deleted; the user is told. */
  async #deleteEach(
    ids: readonly number[],
    removeOne: (id: number, label: string) => Promise<void>,
    step: string,
    together: string,
  ): Promise<void> {
    const { editing } = this.#grix;
    // Only prepared here, since it may have to run inside an undo step. Each id gets the label for
    // a single one, also when many are deleted.
    const remove = () => inTurn(this.#grix, ids, (id) => removeOne(id, translate(step)));
    // Three ids become one undo step named by `together`, so that one undo brings all three back;
    // a single id needs no such bracket and keeps its own label.
    await withWaitScreen(() =>
      ids.length > 1 ? editing.undo.inOneUndoStep(translate(together), remove) : remove(),
    );
  }

  /** Shows items with the attachments that they have now. */
  async showChange(): Promise<void> {
    const { diagram, session } = this.#grix;
    // Emptied before the load: the other way round, the diagram could still be drawn with images
    // from before the change.
    session.itemImageCache.clear();
    await diagram.load();
  }
}
