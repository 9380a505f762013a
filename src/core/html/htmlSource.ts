import { escapeHtml } from '../text/text';

const blocks = new Set(
  (
    'address blockquote body br center dir div dl fieldset form h1 h2 h3 h4 h5 h6 hr isindex menu noframes ' +
    'noscript ol p pre table ul dd dt frameset li tbody td tfoot th thead tr html'
  ).split(' '),
);
const preformatted = new Set(['pre', 'code', 'samp']);
const keepsBlanks = /white-space(?:-collapse)?\s*:\s*(?:pre|break-spaces)/i;
const lineWidth = 40;

const isBlock = (node: Node | undefined): boolean => node instanceof Element && blocks.has(node.localName);
const isInline = (node: Node | undefined): boolean => node instanceof Element && !isBlock(node);
const isText = (node: Node | undefined): node is Text => node?.nodeType === 3;
const isPreformatted = (node: Node): boolean =>
  node instanceof Element &&
  (preformatted.has(node.localName) || keepsBlanks.test(node.getAttribute('style') ?? ''));
/** Stands in a line like a word. */
const isShownWithoutText = (node: Node): boolean =>
  node instanceof Element && node.matches('img, iframe, video, audio, input');

/** Collapses blanks as a browser shows them: those at the edges of lines go, those inside a line stay. */
function collapseBlanks(container: Element): void {
  let isBegun = false;
  /** The texts from the last thing on that the line shows. */
  let last: Text[] = [];
  const show = () => {
    isBegun = true;
    last = [];
  };
  const endLine = () => {
    for (const text of last) if (text.data.endsWith(' ')) text.data = text.data.slice(0, -1);
    isBegun = false;
    last = [];
  };
  const visit = (node: Node) => {
    if (isText(node)) {
      let text = node.data.replace(/[\n\r\t ]+/g, ' ');
      if (!isBegun) text = text.replace(/^ /, '');
      if (text !== node.data) node.data = text;
      if (/[^ ]/.test(text)) show();
      last.push(node);
      return;
    }
    if (isBlock(node)) endLine();
    const isCode = isPreformatted(node);
    if (isCode ? node.hasChildNodes() : isShownWithoutText(node)) show();
    if (!isCode) for (const child of node.childNodes) visit(child);
    if (isBlock(node)) endLine();
  };
  for (const child of container.childNodes) visit(child);
  endLine();
  container.normalize();
}

function wrapLines(text: Text, indentation: string): void {
  let data = text.data;
  let from = lineWidth;
  while (from < data.length - 1) {
    const blank = data.indexOf(' ', from);
    if (blank < 0) break;
    data = `${data.slice(0, blank)}\n${indentation}${data.slice(blank + 1)}`;
    from = blank + lineWidth + indentation.length;
  }
  text.data = data;
}

function indentChildren(parent: Element, level: number): void {
  const indentation = '  '.repeat(level);
  const newLine = () => parent.ownerDocument.createTextNode(`\n${indentation}`);
  const children = [...parent.childNodes];
  for (const [i, child] of children.entries()) {
    if (isText(child)) wrapLines(child, indentation);
    const previous = children[i - 1];
    if (isBlock(child)) {
      if (previous || level > 0) child.before(newLine());
      if (!isPreformatted(child) && child.hasChildNodes()) {
        indentChildren(child as Element, level + 1);
        (child as Element).append(newLine());
      }
    } else {
      const startsLine = previous ? isBlock(previous) : isBlock(parent);
      if (startsLine && level > 0) child.before(newLine());
      if (isInline(child) && !isPreformatted(child)) indentChildren(child as Element, level + 1);
    }
  }
}

/** HTML as people like to read and edit it. */
export function formatHtmlSource(html: string, indent = false): string {
  const container = document.implementation.createHTMLDocument('').createElement('div');
  container.innerHTML = html;
  return formatSourceOf(container, indent);
}

/** The same for an element of an inert document, which is changed on the way. */
export function formatSourceOf(container: Element, indent = false): string {
  container.normalize();
  collapseBlanks(container);
  if (indent) indentChildren(container, 0);
  return container.innerHTML;
}

const stashes = new WeakMap<Element, string[]>();

/** Replaces embedded pictures by short placeholders and keeps them with the element. */
export function stashInlineImages(element: Element, html: string): string {
  const stash: string[] = [];
  stashes.set(element, stash);
  return html.replace(/\bsrc\s*=\s*(?:"data:image[^"]*"|'data:image[^']*')/gi, (attribute) => {
    stash.push(attribute);
    return `src="#imageRef${stash.length}"`;
  });
}

export function restoreInlineImages(element: Element, html: string): string {
  const stash = stashes.get(element);
  if (!stash) return html;
  return html.replace(
    /\bsrc\s*=\s*(["'])#imageRef(\d*)\1/gi,
    (_, _quote, number) => stash[Number(number) - 1] ?? '',
  );
}

/** Tab and Shift+Tab indent the selected lines of a text area. */
export function handleTabIndent(event: KeyboardEvent): void {
  if (event.key !== 'Tab' || event.isComposing || event.keyCode === 229) return;
  event.preventDefault();
  const area = event.currentTarget as HTMLTextAreaElement;
  const { selectionStart: start, selectionEnd: end, value } = area;
  const text = value.slice(start, end);
  const selected = event.shiftKey ? text.replace(/\n+$/, '') : text;
  const changed = event.shiftKey ? selected.replace(/^\t/gm, '') : selected.replace(/^/gm, '\t');
  const difference = changed.length - selected.length;
  if (difference === 0) return;
  // The browser edits: what is set from outside spoils its undo. Only as markup many lines go in at once, except in
  // Firefox, which takes none there; Safari would drop a line end at the end.
  area.setSelectionRange(start, start + selected.length);
  if (!changed) document.execCommand('delete');
  else if (changed.endsWith('\n') || !document.execCommand('insertHTML', false, escapeHtml(changed)))
    document.execCommand('insertText', false, changed);
  area.setSelectionRange(start === end ? end + difference : start, end + difference);
}
