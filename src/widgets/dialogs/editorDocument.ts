import { listen } from '../../core';

/** What the tabbed dialog needs of an editable document in a frame. The notes bring a richer one. */
export interface EditorDocuments {
  initNoteEditorFrame(frame: HTMLIFrameElement, fontFamily: string, fontSize: string): [Window, Document];
  /** Name of the block that the selection is in (p, li, td, ...), "" for none. */
  getSelectionBlockTag(page: Document, view: Window): string;
}

const commands: Record<number, string> = { 66: 'bold', 73: 'italic', 83: 'strikeThrough', 85: 'underline' };

const styles = (fontFamily: string, fontSize: string) => `
html { height: 100%; color-scheme: light; background: #fff; }
body { box-sizing: border-box; min-height: 100%; margin: 0; padding: 10px 12px; overflow-wrap: break-word;
  color: #1b2433; font: ${fontSize}/1.65 ${fontFamily}; outline: none; }
p, div { margin: 0; }
img { max-width: 100%; }
a { color: #2563eb; }
.mathformula { background: #fff6c9; }`;

const simple: EditorDocuments = {
  initNoteEditorFrame(frame, fontFamily, fontSize) {
    const view = frame.contentWindow!;
    const page = frame.contentDocument!;
    page.open();
    page.write('<!DOCTYPE html><html><head><base target="_blank"></head><body></body></html>');
    page.close();
    const style = page.createElement('style');
    style.textContent = styles(fontFamily || 'system-ui, sans-serif', fontSize);
    page.head.append(style);
    page.body.contentEditable = 'true';
    listen(page, 'keydown.gxEvents', (event) => {
      const command = commands[event.keyCode];
      if (!command || !(event.ctrlKey || event.metaKey) || event.altKey || event.shiftKey) return undefined;
      page.execCommand(command);
      return false;
    });
    return [view, page];
  },

  getSelectionBlockTag(page, view) {
    const node = view.getSelection()?.anchorNode;
    const element = node instanceof (view as Window & typeof globalThis).Element ? node : node?.parentElement;
    const block = element?.closest('p, h1, h2, h3, h4, h5, h6, pre, blockquote, li, div, td, th');
    return block && page.body.contains(block) ? block.localName : '';
  },
};

let documents = simple;
export const editorDocuments = (): EditorDocuments => documents;

/** Lets the notes put their own editable documents into dialogs. */
export function setEditorDocuments(own: EditorDocuments): void {
  documents = own;
}
