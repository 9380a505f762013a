import type { NoteEditor } from '../editor/noteEditor';
import type { LoadedNote } from './storedNote';

/** Whether a key puts something into a text. On-screen keyboards and input methods don't tell which. */
function writes(event: KeyboardEvent): boolean {
  const { key, ctrlKey, metaKey } = event;
  if ((ctrlKey || metaKey) && !event.getModifierState('AltGraph')) return key.toLowerCase() === 'v';
  return [...key].length === 1 || ['Enter', 'Process', 'Unidentified'].includes(key);
}

/**
 * The note of an item that was just selected, until the host has sent it. The pane shows the one before, but what
 * somebody begins to write now is meant for the new one.
 */
export class ComingNote {
  readonly #editor: NoteEditor;
  #note: LoadedNote | undefined;
  #wasWriting = false;

  /** `begin` shows the note, as far as it is known, before the first key gets into the text. */
  constructor(editor: NoteEditor, begin: (note: LoadedNote) => void) {
    this.#editor = editor;
    const onKey = (event: KeyboardEvent) => {
      if (!this.#note || !this.isBegun || !writes(event)) return;
      begin(this.#note);
      this.#note = undefined;
    };
    editor.listen('keydown.comingNote', onKey, { capture: true });
  }

  /** Without a note none is on its way any more. */
  expect(note?: LoadedNote): void {
    this.#wasWriting = this.#isWriting;
    this.#note = note;
  }

  /** Somebody has gone into the text since then, to write. */
  get isBegun(): boolean {
    return this.#note !== undefined && !this.#wasWriting && this.#isWriting;
  }

  get #isWriting(): boolean {
    return this.#editor.editable && this.#editor.document.hasFocus();
  }
}
