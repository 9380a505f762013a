import { copySelection } from './clipboard';
import type { SavedRange } from './history';
import type { NoteEditor } from './noteEditor';

/** What the Android application offers for its own menu over selected text. */
interface AndroidEditMenu {
  setEditMenuSuppressed?(on: boolean): void;
  setClipboard?(text: string, html: string): void;
  getClipboardHtml?(): string | null;
  getClipboardText?(): string | null;
}
interface AppleEditMenu {
  postMessage(message: string): void;
}

const android = (): AndroidEditMenu => (window.JSInterface ?? {}) as AndroidEditMenu;
const apple = (): AppleEditMenu | undefined =>
  (window.webkit?.messageHandlers as { tvlEditMenu?: AppleEditMenu } | undefined)?.tvlEditMenu;

/** The application around the page that can hide its menu over selected text, if there is one. */
export function nativeEditMenuHost(): 'android' | 'apple' | undefined {
  if ('setEditMenuSuppressed' in android()) return 'android';
  return apple() ? 'apple' : undefined;
}

/** A host that fails to answer leaves its own menu and clipboard in place. */
function ask<T>(question: () => T): T | undefined {
  try {
    return question();
  } catch {
    return undefined;
  }
}

let isSuppressed = false;

/** While text is edited the bars of the page take the place of the host's menu. */
function suppressNativeEditMenu(on: boolean): void {
  const host = nativeEditMenuHost();
  if (!host || on === isSuppressed) return;
  isSuppressed = on;
  if (host === 'android') ask(() => android().setEditMenuSuppressed?.(on));
  else ask(() => apple()?.postMessage(JSON.stringify({ cmd: 'suppress', on })));
}

interface CaretTap {
  /** Where the caret stood when the finger came down, and whether it has been lifted since. */
  before: SavedRange | null;
  isLifted: boolean;
  /** The caret that was tapped again. */
  caret: SavedRange | null;
}
const taps = new WeakMap<NoteEditor, CaretTap>();

const isAt = (range: Range | null, caret: SavedRange | null): boolean =>
  !!range?.collapsed && range.startContainer === caret?.start && range.startOffset === caret.startOffset;

/** The caret was tapped where it stood already: there the page offers Paste and Select all. */
export function isCaretTapped(editor: NoteEditor): boolean {
  const tap = taps.get(editor);
  if (!tap) return false;
  if (tap.isLifted) {
    tap.isLifted = false;
    tap.caret = isAt(editor.range, tap.before) ? tap.before : null;
  }
  if (!isAt(editor.range, tap.caret)) tap.caret = null;
  return tap.caret !== null;
}

export type ClipboardCommand = 'tvlCut' | 'tvlCopy' | 'tvlPaste' | 'tvlSelectAll';

/** Cut, copy and paste by way of the host, whose clipboard the page can't reach itself. */
export function runClipboardCommand(editor: NoteEditor, command: ClipboardCommand): void {
  const tap = taps.get(editor);
  if (tap) tap.caret = null;
  if (!editor.editable) return;
  if (command === 'tvlSelectAll') {
    editor.run('selectAll');
    return;
  }
  if (command !== 'tvlPaste' && editor.range?.collapsed !== false) return;
  if (nativeEditMenuHost() === 'apple') {
    const action = command.slice(3).toLowerCase();
    ask(() => apple()?.postMessage(JSON.stringify({ cmd: 'perform', action })));
  } else if (command === 'tvlPaste') {
    const html = ask(() => android().getClipboardHtml?.()) ?? '';
    editor.paste(html, ask(() => android().getClipboardText?.()) ?? '');
  } else {
    const { html, text } = copySelection(editor);
    ask(() => android().setClipboard?.(text, html));
    if (command === 'tvlCut') editor.deleteSelection();
  }
}

/** Keeps the host's menu away while the text is edited. */
export function bindNativeEditMenu(editor: NoteEditor): void {
  if (!nativeEditMenuHost()) return;
  const tap: CaretTap = { before: null, isLifted: false, caret: null };
  taps.set(editor, tap);
  const update = () => suppressNativeEditMenu(editor.editable);
  editor.listen('focusin.tvlEditMenu', update);
  editor.listen('focusout.tvlEditMenu', () => suppressNativeEditMenu(false));
  editor.on('editable', () => {
    if (editor.document.hasFocus()) update();
  });
  editor.on('typed', () => {
    tap.caret = null;
  });
  editor.listen('touchstart.tvlEditMenu', () => {
    const isCaret = editor.editable && editor.range?.collapsed === true;
    tap.before = isCaret ? editor.saveSelection() : null;
  });
  editor.listen('touchend.tvlEditMenu', () => {
    tap.isLifted = tap.before !== null;
  });
}
