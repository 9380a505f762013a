import { cleanHtml, mathToText } from '../../core';

const kept =
  /^(?:a|b|blockquote|br|code|div|em|hr|i|img|li|math|ol|p|pre|s|strike|strong|su[bp]|table|tbody|t[dhr]|tfoot|thead|u|ul)$/;
/** Become plain lines. A heading could not be made one again by hand. */
const blocks =
  /^(?:article|aside|center|dd|dl|dt|figcaption|figure|footer|form|h[1-6]|header|main|nav|section|summary)$/;
const attributes = /^(?:alt|colspan|height|href|rowspan|src|start|width)$/;

/** Elements that say by their style what others say by their name. */
const emphases: [tag: string, isMeant: (style: CSSStyleDeclaration) => boolean][] = [
  ['b', ({ fontWeight }) => fontWeight === 'bold' || Number(fontWeight) >= 600],
  ['i', ({ fontStyle }) => fontStyle === 'italic'],
  ['u', ({ textDecoration }) => textDecoration.includes('underline')],
  ['s', ({ textDecoration }) => textDecoration.includes('line-through')],
];

/** Text from web pages and word processors with its structure and emphasis, but without their looks. */
export function cleanPastedMarkup(html: string): string {
  const [, fragment = html] = /<!--StartFragment-->([\s\S]*)<!--EndFragment-->/.exec(html) ?? [];
  const { body } = new DOMParser().parseFromString(cleanHtml(fragment), 'text/html');
  mathToText(body);
  const rename = (element: Element, tag: string) => {
    const other = body.ownerDocument.createElement(tag);
    other.append(...element.childNodes);
    element.replaceWith(other);
  };
  for (const element of [...body.querySelectorAll<HTMLElement>('*')]) {
    if (element.closest('math')) continue;
    const { localName, style } = element;
    const emphasis = emphases.find(([, isMeant]) => localName === 'span' && isMeant(style))?.[0];
    // Some word processors wrap whole documents in bold that is none.
    const isNone = /^(?:b|strong)$/.test(localName) && /^(?:normal|400)$/.test(style.fontWeight);
    for (const { name } of [...element.attributes]) if (!attributes.test(name)) element.removeAttribute(name);
    if (emphasis) rename(element, emphasis);
    else if (blocks.test(localName)) rename(element, 'div');
    else if (isNone || !kept.test(localName)) element.replaceWith(...element.childNodes);
  }
  return body.innerHTML;
}
