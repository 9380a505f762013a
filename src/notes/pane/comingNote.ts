import { holdKey, holdKeysUntil } from '../../widgets';
import type { NoteEditor } from '../editor/noteEditor';

/**
 * The note of an item that was just selected, until the host has sent it. The pane shows the one before, but what
 * somebody begins to write now is meant for the new one.
 */
export class ComingNote {
  readonly #editor: NoteEditor;
  #arrival: Promise<void> | undefined;
  #wasWriting = false;

  constructor(editor: NoteEditor) {
    this.#editor = editor;
    const hold = (event: KeyboardEvent) => {
      if (!this.#arrival || !this.isBegun) return;
      void holdKeysUntil(this.#arrival);
      holdKey(event);
    };
    editor.listen('keydown.comingNote', hold, { capture: true });
  }

  /** The promise ends when the note is shown, and also when it will not come. */
  expect(arrival: Promise<void>): void {
    this.#wasWriting = this.#isWriting;
    this.#arrival = arrival;
    void arrival.then(() => {
      if (this.#arrival === arrival) this.#arrival = undefined;
    });
  }

  /** Somebody has gone into the text since then, to write. */
  get isBegun(): boolean {
    return this.#arrival !== undefined && !this.#wasWriting && this.#isWriting;
  }

  get #isWriting(): boolean {
    return this.#editor.editable && this.#editor.document.hasFocus();
  }
}
