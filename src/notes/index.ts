import { type EditorDocuments, setEditorDocuments } from '../widgets';
import { initNoteEditorFrame } from './editor/editorFrame';
import { getSelectionBlockTag } from './editor/selection';

/** The editable documents of notes, as dialogs use them for their rich texts. */
export const editorDocuments: EditorDocuments = { initNoteEditorFrame, getSelectionBlockTag };

/** Rich texts: their editable documents. */
export class Notes {
  constructor() {
    setEditorDocuments(editorDocuments);
  }

  /** Writes an empty editable document into a frame and gives its window and document. */
  initNoteEditorFrame(frame: HTMLIFrameElement, fontFamily: string, fontSize: string): [Window, Document] {
    return initNoteEditorFrame(frame, fontFamily, fontSize);
  }
}
