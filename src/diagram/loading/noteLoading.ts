import type { Grix } from '../../component';
import { escapeHtml, getSetting, htmlToText, requestAction, setSetting, translate } from '../../core';
import { Dialog } from '../../widgets';
import { noteRequest } from './mapRequest';

/** A note as the host keeps it; without an id the item has none. */
export interface LoadedNote {
  itemId: number;
  /** Its name as one line of text. */
  itemName: string;
  recordId: number;
  html: string;
}

/** The reply's root with its note. */
export function noteOf(reply: {
  i: { i: number; n: string }[];
  a?: { r: number; h?: string } | null;
}): LoadedNote {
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
  readonly #grix: Grix;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** The HTML of an item's note, "" when it has none. Rejects when the host did not answer. */
  async fetchTextNote(id: number): Promise<string> {
    const reply = await requestAction(noteRequest(this.#grix, id));
    if (reply.n !== 0 || reply.i[0]?.i !== id) throw new Error('The note could not be read.');
    return noteOf(reply).html;
  }

  /** Shows an item's note after a moment, so that walking through items doesn't ask for every note. */
  async loadTextNote(id: number, force = false): Promise<void> {
    const { pane } = this.#grix.notes;
    if (!pane || (!force && pane.itemId === id)) return;
    if (!(await this.confirmSaveTextNote())) return;
    this.cancel();
    this.#timer = setTimeout(
      async () => {
        try {
          pane.show(noteOf(await requestAction(noteRequest(this.#grix, id))));
        } catch {
          // The pane keeps what it shows; the user was told.
        }
      },
      pane.visible ? 100 : 2000,
    );
  }

  /** A load that brings the root's note makes a waiting one needless. */
  cancel(): void {
    clearTimeout(this.#timer);
  }

  /**
   * Saves a changed note, or asks whether to. False when it could not be saved: whatever would replace it must
   * not go on.
   */
  async confirmSaveTextNote(condition = true): Promise<boolean> {
    const { notes, diagram } = this.#grix;
    const { pane } = notes;
    if (!pane?.changed || !diagram.view.editMode || !condition) return true;
    if (!getSetting('autosavetextnote') && !(await this.#wantsToSave(pane.itemName))) return true;
    return pane.save();
  }

  #wantsToSave(name: string): Promise<boolean> {
    return new Promise((resolve) => {
      let save = false;
      const confirm = ({ content }: Dialog) => {
        save = true;
        const box = content.querySelector<HTMLInputElement>('.tvl-save-textnote-automatically');
        if (box?.checked) setSetting('autosavetextnote', true);
      };
      new Dialog({
        id: 'id-save-text-note-dialog',
        title: translate('save_changes'),
        markup: translate('update_text_note_dlg', { note: escapeHtml(name) }),
        width: 400,
        buttons: [{ text: translate('yes'), click: confirm }, { text: translate('no') }],
        onclose: () => resolve(save),
      });
    });
  }
}
