import type { NoteEditor } from './noteEditor';

/** The places in a code block where the lines begin that the range touches. */
function lineStarts(code: Element, range: Range): [text: Text, offset: number][] {
  const page = code.ownerDocument;
  const part = page.createRange();
  part.selectNodeContents(code);
  part.setEnd(range.startContainer, range.startOffset);
  const from = part.toString().lastIndexOf('\n') + 1;
  part.setEnd(range.endContainer, range.endOffset);
  // A selection that ends where a line begins doesn't touch it.
  const to = part.toString().length - (range.collapsed ? 0 : 1);
  const starts: [Text, number][] = [];
  const walker = page.createTreeWalker(code, NodeFilter.SHOW_TEXT);
  let before = '\n';
  for (let offset = 0; walker.nextNode(); offset += (walker.currentNode as Text).length) {
    const text = walker.currentNode as Text;
    for (let i = 0; i < text.length; i++) {
      if (before === '\n' && offset + i >= from && offset + i <= to) starts.push([text, i]);
      before = text.data[i]!;
    }
  }
  return starts;
}

/** Tab in code: a tab at the caret, or all selected lines further in; with Shift the lines go back. */
export function indentCode(editor: NoteEditor, code: Element, isBack: boolean): void {
  const { range } = editor;
  if (!range) return;
  if (!isBack && code.contains(range.endContainer) && !range.toString().includes('\n')) {
    editor.insertText('\t');
    return;
  }
  editor.change(() => {
    for (const [text, offset] of lineStarts(code, range).reverse()) {
      if (!isBack) text.insertData(offset, '\t');
      else text.deleteData(offset, /^(?:\t| {0,4})/.exec(text.data.slice(offset))![0].length);
    }
  });
}
