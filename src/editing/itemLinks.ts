import { parsePage, stripHtmlMarker } from '../core';

/** Whether a link leads to an item. In another knowledge base it would lead to a stranger. */
export const isItemLink = (link: string): boolean => /^\s*itemid:/i.test(link);

/** HTML without links to items; their words stay. */
export function withoutItemLinks(html: string): string {
  if (!/itemid/i.test(html)) return html;
  const { body } = parsePage(`<body>${html}`);
  for (const link of body.querySelectorAll('a')) {
    if (isItemLink(link.getAttribute('href') ?? '')) link.replaceWith(...link.childNodes);
  }
  return body.innerHTML;
}

/** The same for a name or description, which may be plain text. */
export function labelWithoutItemLinks(label: string): string {
  const html = stripHtmlMarker(label);
  return html === null ? label : `<html>${withoutItemLinks(html)}</html>`;
}
