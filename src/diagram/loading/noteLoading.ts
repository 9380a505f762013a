import {
  Announcement,
  escapeHtml,
  type FailureCallback,
  getSetting,
  HostError,
  htmlToText,
  requestAction,
  setSetting,
  translate,
} from '../../core';
import type { LoadedNote, NotePane } from '../../notes';
import { Dialog } from '../../widgets';
import type { Workspace } from '../../workspace';
import { noteRequest } from './mapRequest';

interface RootWithNote {
  i: { i: number; n: string }[];
  a?: { r: number; h?: string } | null;
}

function noteOf(reply: RootWithNote): LoadedNote {
  const [item] = reply.i;
  const recordId = reply.a && reply.a.r >= 0 ? reply.a.r : -1;
  return {
    itemId: item?.i ?? -1,
    itemName: item ? htmlToText(item.n).trim() : '',
    recordId,
    html: recordId < 0 ? '' : (reply.a?.h ?? ''),
  };
}

/** Brings notes to the note pane, and asks before a changed one gives way. */
export class NoteLoading {
  readonly #grix: Workspace;
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** How often another note was asked for: only the last one is shown. */
  #wishes = 0;
  #question: Promise<boolean> | undefined;
  /** The user is being asked about a note. */
  readonly #asked = new Announcement();
  #openQuestions = 0;
  /** The newest change when the user last chose not to save. */
  #declined = 0;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** An item's note as it is stored now. Rejects when the host did not answer, or has no such item. */
  async readNote(id: number, failure?: FailureCallback): Promise<LoadedNote> {
    const reply = await requestAction(noteRequest(this.#grix, id), failure);
    if (reply.n !== 0 || reply.i[0]?.i !== id) throw new HostError('refused', 'There is no such item.', 404);
    return noteOf(reply);
  }

  /** The HTML of an item's note as the user sees it, "" when it has none. */
  async fetchTextNote(id: number): Promise<string> {
    const { pane } = this.#grix.notes;
    return pane?.itemId === id && pane.changes ? pane.html : (await this.readNote(id)).html;
  }

  /** Whether a load brings the note of its root, in place of the one shown. */
  isBroughtBy({ root, search }: { root: number; search: string }): boolean {
    const { notes, diagram, views, session } = this.#grix;
    const { pane } = notes;
    if (!pane || views.shown.traits.columns) return false;
    if (search) return true;
    const changes = !diagram.view.drawn || (pane.followsSelection && root !== session.root);
    return changes && (root < 0 || root !== pane.itemId);
  }

  /** Shows an item's note after a moment, so that walking through items doesn't ask for every note. */
  async loadTextNote(id: number, force = false): Promise<void> {
    const { pane } = this.#grix.notes;
    this.cancel();
    if (!pane || (!force && pane.itemId === id && !pane.isUnread)) return;
    const wish = this.#wishes;
    const { session } = this.#grix;
    const { stay } = session;
    const itemName = this.#grix.diagram.view.drawn?.getItem(id)?.text ?? '';
    const note = { itemId: id, itemName, recordId: -1, html: '', isUnread: true };
    const release = pane.coming.hold(note);
    let isFree = await this.confirmSaveTextNote();
    // What was written for another note meanwhile comes first.
    while (isFree && this.#isAtRisk(pane)) isFree = await this.confirmSaveTextNote();
    const written = release();
    const isHere = stay === session.stay;
    if (written && isHere && isFree) pane.show(note);
    if (written && isHere) pane.editor.insertText(written);
    if (wish !== this.#wishes) return;
    if (!isFree || !isHere) {
      pane.coming.expect();
      return;
    }
    const { changes } = pane;
    const timer = setTimeout(
      async () => {
        // A failure leaves the pane as it is; the user was told.
        const ask = () => requestAction(noteRequest(this.#grix, id)).catch(() => undefined);
        const reply = stay === session.stay ? await ask() : undefined;
        if (timer !== this.#timer) return;
        if (reply?.n === 0) await pane.receive(noteOf(reply), changes);
        this.cancel();
      },
      pane.visible ? 100 : 2000,
    );
    this.#timer = timer;
    pane.coming.expect(note);
  }

  /** Shows the note of a reply's first item. What was typed while it was on its way is saved. */
  async showTextNote(reply: RootWithNote): Promise<void> {
    if (await this.saveUnasked()) this.#grix.notes.pane.show(noteOf(reply));
  }

  /** Another note comes first: one that is still on its way is not shown any more. */
  cancel(): void {
    this.#wishes++;
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#grix.notes.pane?.coming.expect();
  }

  /**
   * Saves a changed note, or asks whether to. False when it could not be saved: whatever would replace it must
   * not go on.
   */
  async confirmSaveTextNote(condition = true): Promise<boolean> {
    const { pane } = this.#grix.notes;
    if (!pane || !condition || !this.#isAtRisk(pane)) return true;
    this.#question ??= this.#saveOrDecline(pane).finally(() => {
      this.#question = undefined;
    });
    return this.#question;
  }

  /**
   * Saves a changed note for whoever can't wait for an answer. False when it could not be saved, or when the user has to
   * say what becomes of it.
   */
  async saveUnasked(): Promise<boolean> {
    const { pane } = this.#grix.notes;
    if (!pane || !this.#isAtRisk(pane)) return true;
    return !this.#openQuestions && (await this.untilAsked(pane.saveAll())) === true;
  }

  /** Asks the user about a note. */
  async ask<Answer>(question: () => Promise<Answer>): Promise<Answer> {
    this.#openQuestions++;
    this.#asked.announce();
    try {
      return await question();
    } finally {
      this.#openQuestions--;
    }
  }

  /** Gives what the work gives, and undefined once the user is asked about a note: the answer may take long. */
  untilAsked<Result>(work: Promise<Result>): Promise<Result | undefined> {
    return new Promise((resolve) => {
      const end = (result?: Result) => {
        unlisten();
        resolve(result);
      };
      const unlisten = this.#asked.listen(() => end());
      work.then(end, () => end());
      if (this.#openQuestions) end();
    });
  }

  /** The pane holds changes that are neither saved nor given up. */
  #isAtRisk({ changes }: NotePane): boolean {
    return changes > 0 && changes !== this.#declined && this.#grix.diagram.view.editMode;
  }

  async #saveOrDecline(pane: NotePane): Promise<boolean> {
    const isWanted = pane.isSaving || getSetting('autosavetextnote');
    if (isWanted || (await this.ask(() => this.#wantsToSave(pane.itemName)))) return pane.saveAll();
    this.#declined = pane.changes;
    pane.drafts.drop();
    return true;
  }

  #wantsToSave(name: string): Promise<boolean> {
    return new Promise((resolve) => {
      // Who only closes the question has not said that the text may go.
      let save = true;
      const confirm = ({ content }: Dialog) => {
        const box = content.querySelector<HTMLInputElement>('.tvl-save-textnote-automatically');
        if (box?.checked) setSetting('autosavetextnote', true);
      };
      const decline = () => {
        save = false;
      };
      const dialog = new Dialog({
        id: 'id-save-text-note-dialog',
        title: translate('save_changes'),
        markup: translate('update_text_note_dlg', { note: escapeHtml(name) }),
        width: 400,
        buttons: [
          { text: translate('yes'), click: confirm },
          { text: translate('no'), click: decline },
        ],
        onclose: () => resolve(save),
      });
      dialog.element.addEventListener('keydown', (event) => {
        if (event.key === 'Escape') event.stopPropagation();
      });
      dialog.buttons[0]?.focus();
    });
  }
}
