import { parseCssColor } from './css';
import { closestIn, indentingQuote, isElement, isText } from './nodes';

/** Sizes that the editor offers, level 1 to 7; level 3 is the body's own. */
export const fontSizeSteps = [0.63, 0.82, 1, 1.13, 1.5, 2, 3] as const;

/** The selection, while it starts inside the document's body. */
export function getEditorRange(page: Document): Range | null {
  const selection = page.defaultView?.getSelection();
  const range = selection?.rangeCount ? selection.getRangeAt(0) : null;
  return range && page.body?.contains(range.startContainer) ? range : null;
}

/** All that is selected: Firefox gives each cell that was selected with the mouse a range of its own. */
export function getEditorRanges(page: Document): Range[] {
  const selection = page.getSelection();
  const ranges = Array.from({ length: selection?.rangeCount ?? 0 }, (_, i) => selection!.getRangeAt(i));
  return ranges.filter(({ startContainer }) => page.body?.contains(startContainer));
}

export function setEditorRange(page: Document, range: Range): void {
  const selection = page.defaultView?.getSelection();
  selection?.removeAllRanges();
  selection?.addRange(range);
}

/** Does what would leave only the texts of selected cells selected. */
export function keepCells<T>(page: Document, work: () => T): T {
  const ranges = getEditorRanges(page).map((range) => range.cloneRange());
  const result = work();
  if (ranges.length > 1 && ranges.every(({ startContainer }) => startContainer.nodeName === 'TR')) {
    page.getSelection()!.removeAllRanges();
    for (const range of ranges) page.getSelection()!.addRange(range);
  }
  return result;
}

/** Puts the caret at an offset of a node. */
export function setCaret(page: Document, node: Node, offset = 0): void {
  page.defaultView?.getSelection()?.collapse(node, offset);
}

/** The element at the start of what is selected; the body without a selection. */
export function getSelectionElement(page: Document): HTMLElement {
  const { body } = page;
  const range = getEditorRange(page);
  if (!range) return body;
  let node: Node = range.startContainer;
  if (!range.collapsed) {
    if (isElement(node)) node = node.childNodes[range.startOffset] ?? node;
    else if (isText(node) && range.startOffset >= node.length) {
      // The selection begins behind this text: what follows it is meant.
      let last: Node = node;
      while (last.parentNode && last.parentNode !== body && !last.nextSibling) last = last.parentNode;
      node = last.nextSibling ?? node;
    }
    while (isElement(node) && node.firstChild) node = node.firstChild;
  }
  return isElement(node) ? node : (node.parentElement ?? body);
}

/** Name of the block that the selection is in, "" for none. A paragraph of a quote is quoted. */
export function getSelectionBlockTag(page: Document): string {
  const blocks = 'p, h1, h2, h3, h4, h5, h6, pre, blockquote, li, div, td, th';
  const block = closestIn(page.body, getSelectionElement(page), blocks);
  const isQuoted = block?.matches(`blockquote:not(${indentingQuote}) > :is(p, div)`);
  return isQuoted ? 'blockquote' : (block?.localName ?? '');
}

/** The list around the selection. */
export const getSelectionList = (page: Document): HTMLElement | null =>
  closestIn(page.body, getSelectionElement(page), 'li')?.closest<HTMLElement>('ul, ol') ?? null;

/** "left", "center", "right" or "justify". */
export function getSelectionAlignment(page: Document): string {
  const { textAlign = '', direction = '' } = styleOf(getSelectionElement(page)) ?? {};
  const [start, end] = direction === 'rtl' ? ['right', 'left'] : ['left', 'right'];
  return textAlign === 'start' ? start! : textAlign === 'end' ? end! : textAlign.replace('-webkit-', '');
}

const styleOf = (element: Element): CSSStyleDeclaration | undefined =>
  element.ownerDocument.defaultView?.getComputedStyle(element);

/** Colour of the text at the selection, or of what lies behind it. */
export function getSelectionColor(page: Document, background = false): [number, number, number] | null {
  const start = getSelectionElement(page);
  if (!background) return parseCssColor(styleOf(start)?.color ?? '')?.slice(0, 3) as [number, number, number];
  for (let element: Element | null = start; element; element = element.parentElement) {
    const color = parseCssColor(styleOf(element)?.backgroundColor ?? '');
    if (color && color[3] > 0) return [color[0], color[1], color[2]];
    if (element === page.body) break;
  }
  return [255, 255, 255];
}

/** How many times as large as the body's letters those of an element are. */
function fontSizeRatio(element: Element): number {
  const size = (one: Element) => Number.parseFloat(styleOf(one)?.fontSize ?? '') || 0;
  const ratio = size(element) / size(element.ownerDocument.body);
  return ratio > 0 && Number.isFinite(ratio) ? ratio : 1;
}

function fontSizeLevel(ratio: number): number {
  let level = 3;
  for (const [i, factor] of fontSizeSteps.entries()) {
    if (Math.abs(factor - ratio) < Math.abs(fontSizeSteps[level - 1]! - ratio)) level = i + 1;
  }
  return level;
}

export const getSelectionFontSizeLevel = (page: Document): number =>
  fontSizeLevel(fontSizeRatio(getSelectionElement(page)));

/** The size that gives letters a level inside an element, such as a heading; "" for the size that they have there. */
export function fontSizeIn(parent: Element, level: number): string {
  const own = fontSizeRatio(parent);
  return fontSizeLevel(own) === level ? '' : `${Number((fontSizeSteps[level - 1]! / own).toFixed(3))}em`;
}

export function getSelectionFontFamily(page: Document): string {
  const family = styleOf(getSelectionElement(page))?.fontFamily ?? '';
  return family.split(',')[0]!.replace(/["']/g, '').trim();
}
