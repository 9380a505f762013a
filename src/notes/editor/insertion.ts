import { hasVisibleContent, isElement, isText, nodeTagName } from './nodes';
import type { NoteEditor } from './noteEditor';
import { setCaret } from './selection';

/** Containers in which blocks can stand beside paragraphs. */
const blockSplitStopTags = /^(?:body|td|th|li|blockquote|div)$/;

/** Puts blocks at the caret, splitting the paragraph around it. */
export function insertBlocks(editor: NoteEditor, html: string): boolean {
  const { body, document: page, range } = editor;
  if (!range) return false;
  range.deleteContents();
  const holder = page.createElement('div');
  holder.innerHTML = html;
  const nodes = [...holder.childNodes].filter((node) => !isText(node) || /\S/.test(node.data));
  if (nodes.length === 0) return false;

  let split: Node | null = null;
  let container: Node = range.startContainer;
  while (container !== body && !blockSplitStopTags.test(nodeTagName(container))) {
    split = container;
    container = container.parentNode!;
  }
  if (split && (isElement(split) || isText(split))) {
    const rest = page.createRange();
    rest.setStart(range.startContainer, range.startOffset);
    rest.setEndAfter(split);
    const after = page.createElement('div');
    after.append(rest.extractContents());
    split.after(...nodes, ...(hasVisibleContent(after) ? after.childNodes : []));
    if (isElement(split) ? !hasVisibleContent(split) : split.length === 0) split.remove();
  } else {
    container.insertBefore(holder, container.childNodes[range.startOffset] ?? null);
    holder.replaceWith(...nodes);
  }
  const last = nodes.at(-1)!;
  if (isElement(last) && last.localName === 'table' && !last.nextElementSibling && !last.nextSibling) {
    const paragraph = page.createElement('p');
    paragraph.append(page.createElement('br'));
    last.after(paragraph);
  }
  const first = nodes[0]!;
  const cell = isElement(first) && first.querySelector('td, th');
  if (cell) setCaret(page, cell);
  else setCaret(page, last.parentNode!, [...last.parentNode!.childNodes].indexOf(last as ChildNode) + 1);
  return true;
}
