import { type EditorDocuments, setEditorDocuments } from '../widgets';
import { initNoteEditorFrame } from './editor/editorFrame';
import { getSelectionBlockTag } from './editor/selection';

/** The editable documents of notes, as dialogs use them for their rich texts. */
export const editorDocuments: EditorDocuments = {
  initNoteEditorFrame,
  getSelectionBlockTag: (page) => getSelectionBlockTag(page),
};

/** Rich texts: their editable documents. */
export class Notes {
  constructor() {
    setEditorDocuments(editorDocuments);
  }
}
