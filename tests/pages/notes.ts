import '../../src/strings';
import '../../src/tokens.css';
import { NoteEditor } from '../../src/notes/editor/noteEditor';
import { attachFind } from '../../src/notes/find/findPanel';
import { highlightItemNames } from '../../src/notes/highlighting/highlights';
import { attachFloatingBars } from '../../src/notes/menus/floatingBars';

/** A rich text alone on the page; `editor` is there for tests. */
const frame = document.querySelector('iframe')!;
const editor = new NoteEditor(frame, { fontFamily: 'system-ui, sans-serif', fontSize: '15px' });
Object.assign(window, { editor, NoteEditor, attachFind, attachFloatingBars, highlightItemNames });
editor.focus();
