import { indentCode } from './codeIndent';
import type { CommandName } from './commands';
import { deleteAtStart } from './deleting';
import { leavesIn } from './lines';
import { closestIn } from './nodes';
import type { NoteEditor } from './noteEditor';
import { intoCells } from './tables/cellParts';
import { tableCommand } from './tables/tableCommands';

/** On Apple's systems Cmd takes the place of Ctrl. */
const isMacPlatform = (): boolean => /Mac|iPhone|iPad|iPod/.test(navigator.platform || navigator.userAgent);

/** The letter of a key, lower-case, whatever the keyboard writes with it; "" for other keys. */
export const keyLetter = ({ keyCode, key }: KeyboardEvent): string =>
  keyCode >= 65 && keyCode <= 90
    ? String.fromCharCode(keyCode + 32)
    : key.length === 1
      ? key.toLowerCase()
      : '';

/** The digit of a key, also when Shift makes it write a sign; -1 for other keys. */
function digitKey({ code, keyCode }: KeyboardEvent): number {
  if (code) return Number(/^(?:Digit|Numpad)(\d)$/.exec(code)?.[1] ?? -1);
  if (keyCode >= 48 && keyCode <= 57) return keyCode - 48;
  return keyCode >= 96 && keyCode <= 105 ? keyCode - 96 : -1;
}

export function undoKeyCommand(event: KeyboardEvent): 'undo' | 'redo' | undefined {
  const { ctrlKey, metaKey, shiftKey, altKey } = event;
  if (altKey || !(ctrlKey || metaKey)) return undefined;
  const letter = keyLetter(event);
  if (letter === 'z') return shiftKey ? 'redo' : 'undo';
  return letter === 'y' && ctrlKey && !metaKey && !shiftKey ? 'redo' : undefined;
}

const formatKeys: Record<string, CommandName> = { b: 'bold', i: 'italic', u: 'underline' };
const digitCommands: Record<number, CommandName> = { 0: 'p', 1: 'h2', 2: 'h3' };
const listCommands: Record<number, CommandName> = { 7: 'insertOrderedList', 8: 'insertUnorderedList' };

/** The command of a key that is pressed with Ctrl, or Cmd on a Mac. */
function commandOf(event: KeyboardEvent): CommandName | undefined {
  const { shiftKey, altKey } = event;
  const digit = digitKey(event);
  const letter = keyLetter(event);
  if (isMacPlatform() ? altKey && !shiftKey : shiftKey && !altKey) {
    if (digitCommands[digit]) return digitCommands[digit];
  }
  if (altKey) return undefined;
  if (shiftKey) return listCommands[digit] ?? (letter === 'x' ? 'strikeThrough' : undefined);
  return formatKeys[letter];
}

/** In a note Tab never leads away from the text; dialogs turn their pages with it. */
function handleTab(editor: NoteEditor, isBack: boolean): boolean {
  const { body, range } = editor;
  const around = closestIn(body, range && intoCells(range).startContainer, 'li, td, th, pre');
  if (around?.matches('td, th')) return tableCommand(editor, isBack ? 'previousCell' : 'nextCell');
  const isNote = editor.frame.closest('.textnote') !== null;
  if (around?.localName !== 'li' && !isNote) return false;
  // Together with other text a code block is moved as a whole.
  const isCode = around?.localName === 'pre' && around.contains(leavesIn(body, range!).at(-1)!);
  if (isCode) indentCode(editor, around, isBack);
  else editor.run(isBack ? 'outdent' : 'indent');
  return true;
}

/** Runs what a key does in an editable text. False leaves the key to the browser. */
export function handleEditorKey(editor: NoteEditor, event: KeyboardEvent): boolean {
  const { ctrlKey, metaKey, shiftKey, altKey } = event;
  if (event.keyCode === 229 || event.isComposing) return false;
  const undoOrRedo = undoKeyCommand(event);
  if (undoOrRedo) {
    editor[undoOrRedo]();
    return true;
  }
  if (!ctrlKey && !metaKey && !altKey) {
    if (event.key === 'Tab') return handleTab(editor, shiftKey);
    if (event.key === 'Backspace') return deleteAtStart(editor);
  }
  if (!(isMacPlatform() ? metaKey : ctrlKey)) return false;
  const command = commandOf(event);
  if (command) {
    editor.run(command);
    return true;
  }
  const letter = shiftKey || altKey ? '' : keyLetter(event);
  if (letter === 'k' && editor.dialogs.link) {
    editor.history.commit();
    editor.dialogs.link();
    return true;
  }
  if (letter === 's') {
    // The browser never offers to save the page as a file.
    editor.history.commit();
    editor.save?.();
    return true;
  }
  return false;
}
