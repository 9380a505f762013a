const blockTags = new Set(
  (
    'p div hr h1 h2 h3 h4 h5 h6 blockquote pre ul ol li dl dt dd table thead tbody tfoot tr td th caption ' +
    'colgroup col section article header footer main nav aside details summary figure figcaption form ' +
    'fieldset legend center address hgroup'
  ).split(' '),
);

/** Also for nodes of other documents, which are no instances of this page's classes. */
export const isElement = (node: Node | null | undefined): node is HTMLElement => node?.nodeType === 1;
export const isText = (node: Node | null | undefined): node is Text => node?.nodeType === 3;
export const isBlockTag = (tag: string): boolean => blockTags.has(tag);
export const isBlockElement = (node: Node | null | undefined): node is HTMLElement =>
  isElement(node) && blockTags.has(node.localName);

export const hasBlockChild = (element: Node): boolean => [...element.childNodes].some(isBlockElement);

/** What shows something, but takes no text: the caret stands beside it. */
export const textless = 'img, hr, iframe, video, audio';

/** Formulas beside their source: the caret stands beside them, too. */
export const sealedFormula = ':is(math, fmath)[contenteditable="false"]';

/** A quote without its looks: so browsers indent. The editor itself moves a quote by its left margin alone. */
export const indentingQuote = 'blockquote:is([style*="margin:" i], [style*="margin-right" i])';

/** Shows something: more than blanks and line breaks. */
export const hasVisibleContent = (element: Element): boolean =>
  /\S/.test((element.textContent ?? '').replaceAll('\u200b', '')) ||
  !!element.querySelector(`${textless}, table`);

/** Puts the element's children in its place. */
export function unwrapElement(element: Element): void {
  if (element.parentNode) element.replaceWith(...element.childNodes);
}

/** Gives the children to a new element of another name, without attributes. */
export function renameElement(element: Element, tag: string): HTMLElement {
  const other = element.ownerDocument.createElement(tag);
  other.append(...element.childNodes);
  element.replaceWith(other);
  return other;
}

/** The nearest element of the selector from the node upwards, below the body. */
export function closestIn(body: Element, node: Node | null, selector: string): HTMLElement | null {
  const element = isElement(node) ? node : (node?.parentElement ?? null);
  const found = element?.closest<HTMLElement>(selector) ?? null;
  return found && found !== body && body.contains(found) ? found : null;
}
