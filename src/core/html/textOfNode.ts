const blocks = new Set(
  (
    'ADDRESS BLOCKQUOTE BR CENTER DIR DIV DL FIELDSET FORM H1 H2 H3 H4 H5 H6 HR ISINDEX LABEL MENU NOFRAMES ' +
    'NOSCRIPT OL P PRE TABLE UL DD DT FRAMESET LI TBODY TD TFOOT TH THEAD TR'
  ).split(' '),
);
const silent = new Set(['SCRIPT', 'STYLE', 'NOSCRIPT']);

/**
 * The text of a document. Each block has lines of its own, and program text keeps those that it has.
 * @param pass is told where in it a text of the document begins, and where an element has its next child or its end
 */
export function textOfNode(root: Node, pass?: (node: Node, offset: number, place: number) => void): string {
  const parts: string[] = [];
  let length = 0;
  let isBehindBlock = false;
  const add = (text: string) => {
    parts.push(text);
    length += text.length;
  };
  const isInLine = () => length > 0 && !parts.at(-1)!.endsWith('\n');
  const endLine = () => {
    if (isInLine()) add('\n');
    isBehindBlock = false;
  };
  const visit = (node: Node, blanks: RegExp) => {
    if (node.nodeType === 3) {
      const { data } = node as Text;
      // Blanks between two blocks are no line.
      if (isBehindBlock && /[^ \n\r\t]/.test(data)) endLine();
      pass?.(node, 0, length);
      if (data) add(data.replace(blanks, ' '));
      return;
    }
    const isBlock = blocks.has(node.nodeName);
    if (isBlock) endLine();
    if (silent.has(node.nodeName) || (node as HTMLElement).style?.display === 'none') return;
    const inside = node.nodeName === 'PRE' ? /\u00a0/g : blanks;
    let offset = 0;
    for (const child of node.childNodes) {
      pass?.(node, offset++, length);
      visit(child, inside);
    }
    pass?.(node, offset, length);
    // What follows a label stands beside it.
    if (isBlock && node.nodeName !== 'LABEL' && isInLine()) isBehindBlock = true;
  };
  visit(root, /\s/g);
  return parts.join('');
}
