import type { NoteEditor } from '../editor/noteEditor';
import type { LoadedNote } from './storedNote';

/** Whether a key puts something into a text. On-screen keyboards and input methods don't tell which. */
function writes(event: KeyboardEvent): boolean {
  const { key, ctrlKey, metaKey } = event;
  if ((ctrlKey || metaKey) && !event.getModifierState('AltGraph')) return key.toLowerCase() === 'v';
  return [...key].length === 1 || ['Enter', 'Process', 'Unidentified'].includes(key);
}

/** Takes over what an input would do to a text; false for what can't wait. */
function keep(held: { text: string }, { inputType, data }: InputEvent): boolean {
  if (inputType === 'insertText') held.text += data ?? '';
  else if (/^insert(?:Paragraph|LineBreak)$/.test(inputType)) held.text += '\n';
  else if (inputType === 'deleteContentBackward') held.text = [...held.text].slice(0, -1).join('');
  else return false;
  return true;
}

/**
 * The note of an item that was just selected, until the host has sent it. The pane shows the one before, but what
 * somebody begins to write now is meant for the new one.
 */
export class ComingNote {
  readonly #editor: NoteEditor;
  #note: LoadedNote | undefined;
  #wasWriting = false;
  /** What is written for the note while the one before is still being saved. */
  #held: { text: string } | undefined;

  /** `begin` shows the note, as far as it is known, before the first key gets into the text. */
  constructor(editor: NoteEditor, begin: (note: LoadedNote) => void) {
    this.#editor = editor;
    const onKey = (event: KeyboardEvent) => {
      if (!this.#note || this.#held || !writes(event)) return;
      // While the one before is only read, a blank page is all that can be written on.
      if (!this.isBegun && (editor.editable || !this.#note.isBlank)) return;
      begin(this.#note);
      this.#note = undefined;
    };
    editor.listen('keydown.comingNote', onKey, { capture: true });
    const onInput = (event: InputEvent) =>
      this.#held && this.isBegun ? !keep(this.#held, event) : undefined;
    editor.listen('beforeinput.comingNote', onInput, { capture: true });
  }

  /** Without a note none is on its way any more. */
  expect(note?: LoadedNote): void {
    if (!note || note.itemId !== this.#note?.itemId) this.#wasWriting = this.#isWriting;
    this.#note = note;
    this.#held = undefined;
  }

  /** Keeps what is written for the note out of the one before. The function that it returns ends that and gives it. */
  hold(note: LoadedNote): () => string {
    this.expect(note);
    const held = { text: '' };
    this.#held = held;
    return () => {
      if (this.#held === held) {
        this.#held = undefined;
        // It is begun with what it is given here.
        if (held.text) this.#note = undefined;
      }
      return held.text;
    };
  }

  get isExpected(): boolean {
    return this.#note !== undefined;
  }

  /** Somebody has gone into the text since then, to write. */
  get isBegun(): boolean {
    return this.isExpected && !this.#wasWriting && this.#isWriting;
  }

  get #isWriting(): boolean {
    return this.#editor.editable && this.#editor.document.hasFocus();
  }
}
