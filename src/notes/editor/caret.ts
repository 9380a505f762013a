import {
  blockOf,
  endsCode,
  isBreak,
  isHidden,
  isLayoutSpace,
  isLeaf,
  leafAt,
  nextInLine,
  nextSeen,
  placeInLine,
} from './lines';
import {
  closestIn,
  hasVisibleContent,
  isBlockElement,
  isElement,
  isText,
  sealedFormula,
  textless,
  unwrapElement,
} from './nodes';
import { getEditorRange, getEditorRanges, setCaret, setEditorRange } from './selection';

/** One end of a selection, by the node that it stands at: it stays right when that node is moved elsewhere. */
type Place =
  { text: Text; offset: number } | { before: ChildNode } | { behind: ChildNode } | { inside: Node };

/** Firefox selects everything by the blocks, which may be replaced: a place inside of them is remembered. */
function placeOf(range: Range, isEnd: boolean): Place {
  const { startContainer, startOffset, endContainer, endOffset, collapsed } = range;
  const place: [Node, number] = isEnd ? [endContainer, endOffset] : [startContainer, startOffset];
  const [node, offset] = (!collapsed && placeInLine(...place, isEnd)) || place;
  if (isText(node)) return { text: node, offset };
  const [last, child] = [node.childNodes[offset - 1], node.childNodes[offset]];
  if (child && !isBreak(child)) return { before: child };
  // A break goes when the lines on both sides become blocks, and a divided block ends elsewhere.
  if (isText(last)) return { text: last, offset: last.length };
  if (last && !isBreak(last)) return { behind: last };
  if (child) return { before: child };
  return last && !collapsed ? { behind: last } : { inside: node };
}

const indexOf = (node: Node): number => [...node.parentNode!.childNodes].indexOf(node as ChildNode);

function pointOf(place: Place): [Node, number] {
  if ('text' in place) {
    let { text, offset } = place;
    // Code that became ordinary text has breaks in place of its line ends.
    while (
      offset > text.length &&
      text.nextSibling?.nodeName === 'BR' &&
      isText(text.nextSibling.nextSibling)
    ) {
      offset -= text.length + 1;
      text = text.nextSibling.nextSibling;
    }
    return [text, Math.min(offset, text.length)];
  }
  if ('inside' in place) return [place.inside, place.inside.childNodes.length];
  const [node, shift] = 'behind' in place ? [place.behind, 1] : [place.before, 0];
  return node.parentNode ? [node.parentNode, indexOf(node) + shift] : [node, 0];
}

/** Does the work and selects again what was selected, wherever it was moved to. */
export function keepSelection<T>(page: Document, work: () => T): T {
  const [range, ...others] = getEditorRanges(page);
  // Several cells stay selected by themselves.
  if (!range || others.length > 0) return work();
  const [start, end] = [placeOf(range, false), placeOf(range, true)];
  const { collapsed } = range;
  const result = work();
  const [node, offset] = pointOf(start);
  const [endNode, endOffset] = collapsed ? [node, offset] : pointOf(end);
  const now = getEditorRange(page);
  const isSame =
    now?.startContainer === node &&
    now.startOffset === offset &&
    now.endContainer === endNode &&
    now.endOffset === endOffset;
  // Selecting makes the browser lay out the page.
  if (!isSame && page.body.contains(node) && page.body.contains(endNode)) {
    page.getSelection()?.setBaseAndExtent(node, offset, endNode, endOffset);
  }
  return result;
}

const isTextless = (node: Node): boolean => isElement(node) && node.matches(`${textless}, table, br`);

/** Puts the caret in front of everything in a block, or of a rule or a picture. */
export function setCaretToStart(page: Document, block: Node): void {
  let leaf = block;
  while (leaf.firstChild) leaf = leaf.firstChild;
  if (isText(leaf) || (leaf === block && !isTextless(leaf))) setCaret(page, leaf, 0);
  else setCaret(page, leaf.parentNode!, indexOf(leaf));
}

/** Puts the caret behind everything in a block, or behind a rule or a picture. */
export function setCaretToEnd(page: Document, block: Node): void {
  let leaf = block;
  while (leaf.lastChild) leaf = leaf.lastChild;
  if (isText(leaf)) setCaret(page, leaf, leaf.length);
  else if (leaf === block && !isTextless(leaf)) setCaret(page, leaf, 0);
  else setCaret(page, leaf.parentNode!, indexOf(leaf) + (leaf.nodeName === 'BR' ? 0 : 1));
}

/** Puts a node at the caret without leaving empty pieces of a divided text. */
export function insertAtCaret(range: Range, node: Node): void {
  const { startContainer: place, startOffset: offset } = range;
  if (!isText(place)) place.insertBefore(node, place.childNodes[offset] ?? null);
  else if (offset === 0) place.parentNode!.insertBefore(node, place);
  else
    place.parentNode!.insertBefore(node, offset < place.length ? place.splitText(offset) : place.nextSibling);
}

/** Puts a mark at a place of the text, which holds it whatever happens around it. */
export function markPlace(page: Document, node: Node, offset: number): HTMLElement {
  const range = page.createRange();
  range.setStart(node, offset);
  const mark = page.createElement('wbr');
  insertAtCaret(range, mark);
  return mark;
}

/** A blank beside another one or at the edge of a line isn't shown, and what is typed there would take its place. */
function keepBlank(block: HTMLElement, mark: Node): void {
  if (block.localName === 'pre') return;
  const [last, next] = (['previousSibling', 'nextSibling'] as const).map((step) => {
    let leaf = nextInLine(block, mark, step);
    while (leaf && isHidden(leaf) && !leaf.textContent!.includes(' ')) leaf = nextInLine(block, leaf, step);
    return leaf;
  });
  const isBlankNext = isText(next) && next.data.startsWith(' ');
  if (isText(last) && last.data.endsWith(' ')) {
    if (next && !isBreak(next) && !isBlankNext) return;
    // In this order a caret stays behind the blank.
    last.insertData(last.length - 1, '\u00a0');
    last.deleteData(last.length - 1, 1);
  } else if (isBlankNext && (!last || isBreak(last))) {
    next.replaceData(0, 1, '\u00a0');
  }
}

/** Makes sure that blanks are seen where a node has come to stand beside others. */
export function showBlanksBeside(body: HTMLElement, node: ChildNode, side: 'before' | 'after'): void {
  const mark = body.ownerDocument.createElement('wbr');
  node[side](mark);
  keepBlank(blockOf(body, mark), mark);
  mark.remove();
}

/** Beside a word that went Firefox leaves blanks that aren't shown, and drops them once one writes on. */
export function showBlanksAtCaret(page: Document): void {
  const range = getEditorRange(page);
  if (!range?.collapsed) return;
  const { startContainer: node, startOffset: offset } = range;
  if (isText(node) && offset > 0 && offset < node.length) return;
  const mark = markPlace(page, node, offset);
  keepBlank(blockOf(page.body, mark), mark);
  mark.remove();
}

/** Puts the caret in the place of a mark, which goes. A line in which nothing else stands is held open. */
export function enterMark(body: HTMLElement, mark: HTMLElement): void {
  const page = body.ownerDocument;
  const block = blockOf(body, mark);
  // Behind one of them a blank wouldn't be seen to begin the line.
  removeEmptyFormats(block);
  const last = nextSeen(block, mark, 'previousSibling');
  // The last line end of code isn't shown.
  if (endsCode(last) && !nextSeen(block, mark, 'nextSibling')) mark.after('\n');
  if ((!last || isBreak(last)) && !nextSeen(block, mark, 'nextSibling')) {
    const br = page.createElement('br');
    mark.replaceWith(br);
    // What is written there is no longer what was linked.
    const link = closestIn(block, br, 'a');
    if (link) unwrapElement(link);
    setCaret(page, br.parentNode!, indexOf(br));
    return;
  }
  let around = mark.parentElement!;
  around.normalize();
  // A format that lost its text goes, and in Safari the caret with it.
  while (around !== block && around.childNodes.length === 1) {
    around.replaceWith(mark);
    around = mark.parentElement!;
    around.normalize();
  }
  keepBlank(block, mark);
  let before = mark.previousSibling;
  while (before && !isBlockElement(before) && !isLeaf(before)) before = before.lastChild;
  const next = mark.nextSibling;
  if (isText(before)) {
    const { length } = before;
    // Not by `normalize`, and before the caret comes: else Safari puts it elsewhere.
    if (isText(next) && before.nextSibling === mark) {
      before.appendData(next.data);
      next.remove();
    }
    setCaret(page, before, length);
  } else if (isText(next)) setCaret(page, next, 0);
  else setCaret(page, mark.parentNode!, indexOf(mark));
  mark.remove();
}

/** Formats that go on in the next line. */
const carried = 'b, strong, i, em, u, s, strike, sub, sup, span, font, code, small, big, mark';

/** An empty paragraph with a line for the caret. */
export function emptyParagraph(page: Document): HTMLElement {
  const paragraph = page.createElement('p');
  paragraph.append(page.createElement('br'));
  return paragraph;
}

/** Blocks that a caret may stand beside, but that hold no line for it there. */
const isClosed = (node: Node | undefined): boolean =>
  isElement(node) && /^(?:table|hr)$/.test(node.localName);

/** The table between whose parts a place lies, where nothing can be written. Firefox lets the caret stand there. */
export function tableAround(node: Node): Element | null {
  const isPart = isElement(node) && /^(?:table|thead|tbody|tfoot|tr|colgroup)$/.test(node.localName);
  return isPart ? node.closest('table') : null;
}

/**
 * Puts a caret that stands between the parts of a table or in a formula behind it, and one that stands in a rule or a
 * video in front of that. Firefox lets selections begin and end there, but nothing that comes into a rule is stored.
 */
export function leaveClosed(page: Document): void {
  const range = getEditorRange(page);
  if (!range) return;
  const { startContainer, endContainer, collapsed } = range;
  const table = tableAround(startContainer);
  const [first, last] = [startContainer, endContainer].map((node) =>
    closestIn(page.body, node, `${textless}, ${sealedFormula}`),
  );
  const before = table ?? closestIn(page.body, startContainer, sealedFormula);
  if (collapsed) {
    if (before) setCaret(page, before.parentNode!, indexOf(before) + 1);
    else if (first) setCaret(page, first.parentNode!, indexOf(first));
  } else if (first || last) {
    if (first) range.setStartAfter(first);
    if (last) range.setEndBefore(last);
    setEditorRange(page, range);
  }
}

/**
 * Prepares a caret that stands between blocks for writing: it goes into the line that it means. Beside a table or a
 * rule a line is opened for it, which is told.
 */
export function enterLine(page: Document): boolean {
  leaveClosed(page);
  const range = getEditorRange(page);
  if (!range?.collapsed || isText(range.startContainer)) return false;
  const { startContainer: around, startOffset } = range;
  const [before, next] = [around.childNodes[startOffset - 1], around.childNodes[startOffset]];
  const isInLine = before && !isBlockElement(before) && !isBreak(before) && !isLayoutSpace(before);
  if (!isInLine && (isClosed(next) || (!next && isClosed(before)))) {
    const paragraph = emptyParagraph(page);
    around.insertBefore(paragraph, next ?? null);
    setCaretToStart(page, paragraph);
    return true;
  }
  // Behind a last paragraph there is no line to write in: its end is meant.
  const isBehindAll = startOffset === around.childNodes.length && isBlockElement(before);
  const end = isBehindAll && placeInLine(around, startOffset, true);
  if (end) {
    setCaret(page, ...end);
    return false;
  }
  const block = blockOf(page.body, leafAt(page.body, around, startOffset));
  if (!block.contains(around)) setCaretToStart(page, block);
  return false;
}

/** Gives a block that shows nothing a line for the caret, inside the formats that go on there. */
export function holdOpen(block: HTMLElement): void {
  if (
    hasVisibleContent(block) ||
    block.querySelector('br, fmath, math') ||
    block.textContent?.includes('\u00a0')
  )
    return;
  let inner: Element = block;
  const formats: Element[] = [];
  for (let child = inner.firstElementChild; child?.matches(carried); child = inner.firstElementChild) {
    if (child.matches('.mathformula, .autohilite')) break;
    formats.push(child);
    inner = child;
  }
  inner.replaceChildren(block.ownerDocument.createElement('br'));
  for (const [i, format] of formats.entries()) (formats[i - 1] ?? block).replaceChildren(format);
}

/** Takes out formats that have lost all their text. Typeset formulas need theirs. */
export function removeEmptyFormats(block: Element): void {
  const formats = ':is(a, b, strong, i, em, u, s, strike, sub, sup, span, font, code):not(math *, fmath *)';
  for (const element of [...block.querySelectorAll(formats)].reverse()) {
    if (!element.textContent && !element.querySelector(`${textless}, table, br, wbr`)) element.remove();
  }
}

/** Where the caret stands in the frame; empty lines have no text that tells it. */
export function caretBox(page: Document): DOMRect | undefined {
  const range = getEditorRange(page);
  if (!range) return undefined;
  const { startContainer: node, startOffset } = range;
  const box = range.getClientRects()[0];
  if (box && !(isText(node) && node.data[startOffset - 1] === '\n')) return box;
  // Behind a line end some browsers measure the line before, others nothing: the next letter stands where the caret is,
  // perhaps in a text of its own.
  let next: Node | null | undefined = isText(node) ? node : node.childNodes[startOffset];
  let offset = isText(node) ? startOffset : 0;
  while (isText(next) && offset === next.length) {
    next = nextInLine(blockOf(page.body, node), next, 'nextSibling');
    offset = 0;
  }
  if (isText(next)) {
    const letter = page.createRange();
    letter.setStart(next, offset);
    letter.setEnd(next, offset + 1);
    return [...letter.getClientRects()].at(-1);
  }
  const beside = isElement(node) ? (node.childNodes[startOffset] ?? node.lastChild ?? node) : node;
  return box ?? (isElement(beside) ? beside.getBoundingClientRect() : undefined);
}

/** Scrolls the caret into sight after a change that the browser didn't make itself. */
export function revealCaret(page: Document): void {
  const box = caretBox(page);
  const view = page.defaultView;
  if (!box || !view) return;
  const margin = 8;
  if (box.top < margin) view.scrollBy(0, box.top - margin);
  else if (box.bottom > view.innerHeight - margin) view.scrollBy(0, box.bottom - view.innerHeight + margin);
}
