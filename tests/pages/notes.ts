import '../../src/tokens.css';
import { NoteEditor } from '../../src/notes/editor/noteEditor';

/** A rich text alone on the page; `editor` is there for tests. */
const frame = document.querySelector('iframe')!;
const editor = new NoteEditor(frame, { fontFamily: 'system-ui, sans-serif', fontSize: '15px' });
Object.assign(window, { editor, NoteEditor });
editor.focus();
