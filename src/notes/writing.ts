/** What is needed only when somebody reads a note or writes. */
export { NoteEditor } from './editor/noteEditor';
export { prepareForReading } from './editor/readingDocument';
export { attachFind } from './find/findPanel';
export { EditorMenusBuilder } from './menus/editorMenus';
export { attachFloatingBars } from './menus/floatingBars';
export { attachLinkDialogs } from './menus/linkDialogs';
export { NotePane } from './pane/notePane';
