/** What the tabbed dialog needs of an editable document in a frame. */
export interface EditorDocuments {
  /** Writes an empty editable document into the frame. */
  initNoteEditorFrame(frame: HTMLIFrameElement, fontFamily: string, fontSize: string): [Window, Document];
  /** Name of the block that the selection is in (p, li, td, ...), "" for none. */
  getSelectionBlockTag(page: Document, view: Window): string;
}

let documents: EditorDocuments | undefined;

export function editorDocuments(): EditorDocuments {
  if (!documents) throw new Error('The notes have not brought their editable documents yet.');
  return documents;
}

/** The notes, which stand above this room, put their editable documents into dialogs. */
export function setEditorDocuments(own: EditorDocuments): void {
  documents = own;
}
