import { escapeHtml, isRichLabel } from '../../core';

const isElement = (node: Node): node is Element => node.nodeType === 1;
const isBreak = (node: Node): boolean => isElement(node) && /^br$/i.test(node.tagName);
const isParagraph = (node: Node): boolean => isElement(node) && /^(?:p|div)$/i.test(node.tagName);
const holdsParagraph = (node: Node): boolean => isElement(node) && node.querySelector('p, div') !== null;
const isOtherBlock = (node: Node): boolean =>
  isElement(node) &&
  /^(?:h[1-6]|ul|ol|li|dl|dd|dt|table|thead|tbody|tfoot|tr|td|th|pre|blockquote|hr)$/i.test(node.tagName);

/** Lines as they are seen; a line that only a block end or a trailing `br` opened is there to be filled. */
class Lines {
  readonly all: Node[][] = [[]];

  get current(): Node[] {
    return this.all.at(-1)!;
  }

  begin(): void {
    if (this.current.length > 0) this.all.push([]);
  }

  add(node: Node): void {
    if (node.nodeType === 3 && this.current.length === 0 && /^[ \t\r\n]*$/.test((node as Text).data)) return;
    this.current.push(node);
  }

  break(): void {
    this.all.push([]);
  }
}

function collect(container: Node, lines: Lines): void {
  for (const node of [...container.childNodes]) {
    if (isParagraph(node)) {
      lines.begin();
      collect(node, lines);
      lines.begin();
    } else if (isBreak(node)) {
      lines.break();
    } else if (isOtherBlock(node)) {
      lines.begin();
      if (holdsParagraph(node)) flattenParagraphs(node as Element);
      lines.add(node);
      lines.begin();
    } else if (holdsParagraph(node)) {
      // Paragraphs inside a bold passage, say: the passage becomes lines of its own.
      lines.begin();
      flattenParagraphs(node as Element);
      lines.add(node);
      lines.begin();
    } else {
      lines.add(node);
    }
  }
}

/** Turns the paragraphs that browsers make of typed lines into lines with `br`, losing and adding none. */
function flattenParagraphs(container: Element): void {
  if (!holdsParagraph(container)) return;
  const lines = new Lines();
  collect(container, lines);
  if (lines.all.length > 1 && lines.current.length === 0) lines.all.pop();
  container.replaceChildren();
  lines.all.forEach((line, index) => {
    const previous = lines.all[index - 1];
    // Lists, tables and headings stand on lines of their own anyway.
    const ownLine =
      previous?.length && (isOtherBlock(previous.at(-1)!) || (line[0] && isOtherBlock(line[0])));
    if (previous && !ownLine) container.append(container.ownerDocument.createElement('br'));
    container.append(...line);
  });
  // A break at the very end shows nothing: an empty last line needs one more.
  if (lines.all.length > 1 && lines.current.length === 0) {
    container.append(container.ownerDocument.createElement('br'));
  }
}

/** Text that looks like the marker of rich labels stays text. */
const asPlain = (text: string): string =>
  isRichLabel(text) ? `<html>${escapeHtml(text).replaceAll('\n', '<br>')}</html>` : text;

/** Emptied documents keep the formats of what stood there. */
export const showsNothing = (content: Element): boolean =>
  (content.textContent ?? '').trim() === '' && !content.querySelector('img, hr, table, iframe, math');

/** Browsers write a blank beside a format as one at which no line may break. */
function freeBlanks(content: Element): void {
  const walker = content.ownerDocument.createTreeWalker(content, NodeFilter.SHOW_TEXT);
  let before = ' ';
  for (let node = walker.nextNode() as Text | null; node; node = walker.nextNode() as Text | null) {
    node.data = (before + node.data).replace(/(?<=\S)\u00a0(?=\S)/g, ' ').slice(1);
    before = node.data.at(-1) ?? before;
  }
}

/** Takes off the empty lines at the end: who presses Enter there only means that the text is done. */
function dropLastLines(content: Element): void {
  for (let last = content.lastChild; last; last = content.lastChild) {
    const isBlank = last.nodeType === 3 && !last.textContent?.trim();
    if (isElement(last) && last.firstChild && !isOtherBlock(last)) {
      dropLastLines(last);
      if (last.firstChild) return;
    } else if (!isBlank && !isBreak(last)) return;
    last.remove();
  }
}

/** The label that stands for an editor's content: plain text when it has no formatting, else marked markup. */
export function readLabel(content: Element): string {
  if (showsNothing(content)) return '';
  flattenParagraphs(content);
  dropLastLines(content);
  freeBlanks(content);
  const markup = content.innerHTML.trim();
  if (content.childElementCount > 0) return `<html>${markup}</html>`;
  return asPlain((content.textContent ?? '').replaceAll('\u00a0', ' ').trim());
}

/** The label of a page for plain text, one text line for each line seen. */
export function readPlainLabel(content: Element): string {
  flattenParagraphs(content);
  for (const br of content.querySelectorAll('br')) br.replaceWith('\n');
  return asPlain((content.textContent ?? '').replaceAll('\u00a0', ' ').replace(/\n+$/, ''));
}
