import { isBreak, isLayoutSpace } from './lines';
import { isBlockElement, isText } from './nodes';

/** The text of a content as other programs take it: its lines as they are seen, cells divided by tabs. */
export function plainText(content: Element): string {
  const lines = [''];
  let isBegun = false;
  const add = (text: string) => {
    lines[lines.length - 1] += text;
    isBegun ||= text !== '';
  };
  const endLine = () => {
    if (isBegun) lines.push('');
    isBegun = false;
  };
  const visit = (node: Node, isInCell: boolean) => {
    if (isLayoutSpace(node)) return;
    if (isText(node)) {
      const text = node.data.replace(/[ \t\r\n]+/g, ' ');
      if (node.parentElement!.closest('pre')) add(node.data);
      // What was selected may begin with a blank in the middle of a line.
      else add(isBegun || lines.length === 1 ? text : text.trimStart());
      return;
    }
    const isCell = /^t[dh]$/i.test(node.nodeName);
    if (isCell && node.previousSibling) add('\t');
    // A row of cells is one line, whatever they hold.
    const isLine = isBlockElement(node) && !isCell;
    if (isInCell && (isLine || isBreak(node))) {
      if (node.previousSibling && (isLine || node.nextSibling)) add(' ');
    } else if (isBreak(node)) {
      isBegun = true;
      endLine();
    } else if (isLine) endLine();
    for (const child of node.childNodes) visit(child, isInCell || isCell);
    if (isLine && !isInCell) endLine();
  };
  visit(content, false);
  // The end of a block is none of its text, but a break in a line is.
  if (!isBegun && isBlockElement(content.lastChild)) lines.pop();
  return lines.join('\n').replaceAll('\u00a0', ' ');
}
