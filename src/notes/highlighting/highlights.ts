import { findFormulas, hasFormula, type Rgb, rgbComponentsToHex } from '../../core';
import { type FoundName, type HighlightTerm, NameIndex } from './nameIndex';

interface HighlightOptions {
  /** Names of items become links to them; links that the text has stay as they are. */
  links?: boolean;
  /** Resting on the name of an item shows its card. */
  hover?: boolean;
  /** Only the texts as they were given, with their common words and without other endings. */
  exact?: boolean;
}

const yellow: Rgb = [255, 255, 0];
const darkText = '#14233A';
/** Typeset formulas and what is no text for readers. */
const untouched = 'math, fmath, script, style, textarea';

const indices = { exact: new WeakMap<object, NameIndex>(), loose: new WeakMap<object, NameIndex>() };

/** The index of a list of terms is made once, for as long as the list is kept. */
function indexOf(terms: readonly (HighlightTerm | string)[], exact: boolean): NameIndex {
  const known = indices[exact ? 'exact' : 'loose'];
  let index = known.get(terms);
  if (!index) {
    const complete = terms.map((term) => (typeof term === 'string' ? { t: term, c: yellow, i: -1 } : term));
    index = new NameIndex(complete, exact);
    known.set(terms, index);
  }
  return index;
}

/**
 * Marks every occurrence of the terms in the texts of the elements, in place of the marks that were there. Without
 * terms the marks only go.
 */
export function highlightItemNames(
  elements: Element | Iterable<Element>,
  terms: readonly (HighlightTerm | string)[] = [],
  options: HighlightOptions = {},
): void {
  for (const element of Symbol.iterator in elements ? elements : [elements]) {
    removeHighlights(element);
    if (terms.length) highlight(element, indexOf(terms, options.exact ?? false), options);
  }
}

/** Takes the marks out and joins the texts on both sides again. */
function removeHighlights(element: Element): void {
  const parents = new Set<Node>();
  for (const mark of element.querySelectorAll('span.autohilite')) {
    for (const link of mark.querySelectorAll('a[data-pid]')) link.replaceWith(...link.childNodes);
    if (mark.parentNode) parents.add(mark.parentNode);
    mark.replaceWith(...mark.childNodes);
  }
  for (const parent of parents) parent.normalize();
}

function highlight(element: Element, index: NameIndex, options: HighlightOptions): void {
  const skipped = options.links ? `a, ${untouched}` : untouched;
  const filter = (node: Node) => {
    if (node.nodeType === 3) return NodeFilter.FILTER_ACCEPT;
    return (node as Element).matches(skipped) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_SKIP;
  };
  const shown = NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT;
  const walker = element.ownerDocument.createTreeWalker(element, shown, filter);
  const found: [Text, FoundName[]][] = [];
  while (walker.nextNode()) {
    const node = walker.currentNode as Text;
    // A formula that is cut into pieces can't be typeset any more.
    const formulas = hasFormula(node.data) ? [...findFormulas(node.data)] : [];
    const names = index
      .find(node.data)
      .filter((name) => !formulas.some(({ start, end }) => name.start < end && name.end > start))
      .filter((name) => !options.links || !isBesideLink(node, name));
    if (names.length) found.push([node, names]);
  }
  for (const [node, names] of found) mark(node, names, options);
}

/** Whether a link next to a part of a name gives the rest of it: the two belong together. */
function isBesideLink(node: Text, { lacks, start, end }: FoundName): boolean {
  if (!lacks) return false;
  const between = lacks === 'start' ? node.data.slice(0, start) : node.data.slice(end);
  const step = lacks === 'start' ? 'previousSibling' : 'nextSibling';
  if (between.trim()) return false;
  let beside = node[step];
  while (beside?.nodeType === 3 && !beside.nodeValue?.trim()) beside = beside[step];
  return beside?.nodeName === 'A';
}

function mark(node: Text, names: FoundName[], options: HighlightOptions): void {
  const { data, ownerDocument: page } = node;
  const parts: (string | Element)[] = [];
  let done = 0;
  for (const { start, end, term } of names) {
    parts.push(data.slice(done, start), createHighlight(page, data.slice(start, end), term, options));
    done = end;
  }
  node.replaceWith(...parts.filter(Boolean), data.slice(done));
}

function createHighlight(
  page: Document,
  text: string,
  { c: color, i: id }: HighlightTerm,
  { links, hover }: HighlightOptions,
): HTMLElement {
  const span = page.createElement('span');
  span.className = 'autohilite';
  const isLight = 0.299 * color[0] + 0.587 * color[1] + 0.114 * color[2] > 150;
  span.setAttribute(
    'style',
    `background-color:${rgbComponentsToHex(...color)}${isLight ? `;color:${darkText}` : ''}`,
  );
  if (id < 0 || !(links || hover)) {
    span.textContent = text;
    return span;
  }
  if (hover) span.dataset.card = String(id);
  if (!links) {
    span.textContent = text;
    return span;
  }
  const link = page.createElement('a');
  link.href = '';
  link.dataset.pid = String(id);
  link.style.color = '#000';
  link.textContent = text;
  span.append(link);
  return span;
}
