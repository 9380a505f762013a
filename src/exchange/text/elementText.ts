/**
 * Walks a DOM tree depth first and gathers its text in pieces. The last character added decides
 * whether a blank or a line break is still due, so nested blocks and repeated `br` elements give
 * one break, not several.
 */
const blocks = new Set(
  (
    'address article aside blockquote body br center dd details dir div dl dt fieldset figcaption figure footer ' +
    'form h1 h2 h3 h4 h5 h6 header hr li main nav ol p pre section table tbody tfoot thead tr ul'
  ).split(' '),
);
const hidden = new Set(['head', 'script', 'style', 'noscript', 'template', 'title']);

/**
 * The text of an element as it reads, also where nothing is shown: blanks collapsed, blocks on lines of their own,
 * table cells apart.
 */
export function elementText(root: Node, isLeftOut: (element: Element) => boolean = () => false): string {
  const pieces: string[] = [];
  let last = '\n';
  const add = (text: string) => {
    if (!text) return;
    pieces.push(text);
    last = text.at(-1)!;
  };
  const visit = (node: Node) => {
    if (node.nodeType === 3) {
      const text = (node as Text).data.replace(/[ \t\r\n\f]+/g, ' ');
      // A blank after a blank or break is dropped: "a " followed by " b" reads "a b".
      add(/\s/.test(last) ? text.replace(/^ /, '') : text);
      return;
    }
    const { localName } = node as Element;
    // The root is read even if its own tag is among the hidden ones.
    if (node !== root && node.nodeType === 1 && (hidden.has(localName) || isLeftOut(node as Element))) return;
    const isBlock = blocks.has(localName);
    const isCell = localName === 'td' || localName === 'th';
    if (isBlock && last !== '\n') add('\n');
    if (isCell && !/\s/.test(last)) add(' ');
    for (const child of node.childNodes) visit(child);
    if (isBlock && last !== '\n') add('\n');
  };
  visit(root);
  // A blank may have been added before a block's break was known, so it goes here.
  return pieces.join('').replace(/ *\n/g, '\n').replace(/\n+$/, '');
}
