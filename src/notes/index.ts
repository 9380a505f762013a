import { holdKey, setTextEditor } from '../widgets';
import { NoteEditor } from './editor/noteEditor';

/** Rich texts: their editor, which dialogs use too. */
export class Notes {
  constructor() {
    setTextEditor((frame, options) => new NoteEditor(frame, options));
    NoteEditor.extensions.push((editor) => editor.listen('keydown.tvlHeldKeys', holdKey, { capture: true }));
  }
}
