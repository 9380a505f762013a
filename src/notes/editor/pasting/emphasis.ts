import { splitStyleDeclarations } from '../css';
import { hasBlockChild, unwrapElement } from '../nodes';

/** What a declaration says, and the element that says it in a note. */
const elements: Record<string, string> = {
  'font-weight:bold': 'b',
  'font-style:italic': 'i',
  'text-decoration:underline': 'u',
  'text-decoration:line-through': 's',
  'vertical-align:super': 'sup',
  'vertical-align:sub': 'sub',
};

/** Programs write emphasis as styles; as elements the editor's own commands find it. */
export function stylesToElements(content: Element): void {
  for (const span of content.querySelectorAll('span[style]')) {
    const kept: string[] = [];
    for (const [property, value] of splitStyleDeclarations(span.getAttribute('style')!)) {
      const said = value.split(' ').flatMap((part) => elements[`${property}:${part}`] ?? []);
      for (const tag of said) wrapContent(span, tag);
      if (said.length === 0) kept.push(`${property}:${value}`);
    }
    if (kept.length) span.setAttribute('style', kept.join(';'));
    else unwrapElement(span);
  }
  for (const element of content.querySelectorAll('sup[style], sub[style]')) element.removeAttribute('style');
}

/** What a page marks as deleted stays struck out. */
export function deletedToStruck(content: Element): void {
  for (const element of content.querySelectorAll('del')) {
    strike(element);
    unwrapElement(element);
  }
}

/** Where whole paragraphs are struck out, each of them is. */
function strike(element: Element): void {
  if (!hasBlockChild(element)) wrapContent(element, 's');
  else for (const child of element.children) strike(child);
}

function wrapContent(element: Element, tag: string): void {
  const inner = element.ownerDocument.createElement(tag);
  inner.append(...element.childNodes);
  element.append(inner);
}
