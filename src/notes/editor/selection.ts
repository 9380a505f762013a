const isElement = (node: Node): node is Element => node.nodeType === 1;

/** The selection, while it starts inside the document's body. */
function getEditorRange(page: Document, view: Window): Range | null {
  const selection = view.getSelection();
  const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
  return range && page.body.contains(range.startContainer) ? range : null;
}

/** The element at the start of what is selected; the body without a selection. */
function getSelectionElement(page: Document, view: Window): Element {
  const { body } = page;
  const range = getEditorRange(page, view);
  if (!range) return body;
  let node: Node = range.startContainer;
  if (!range.collapsed) {
    if (isElement(node)) node = node.childNodes[range.startOffset] ?? node;
    else if (range.startOffset >= (node.nodeValue ?? '').length) {
      // The selection begins behind this text: what follows it is meant.
      let last = node;
      while (last.parentNode && last.parentNode !== body && !last.nextSibling) last = last.parentNode;
      node = last.nextSibling ?? node;
    }
    while (isElement(node) && node.firstChild) node = node.firstChild;
  }
  return isElement(node) ? node : (node.parentElement ?? body);
}

/** Name of the block that the selection is in, "" for none. */
export function getSelectionBlockTag(page: Document, view: Window): string {
  const blocks = 'p, h1, h2, h3, h4, h5, h6, pre, blockquote, li, div, td, th';
  const block = getSelectionElement(page, view).closest(blocks);
  return block && page.body.contains(block) ? block.localName : '';
}
