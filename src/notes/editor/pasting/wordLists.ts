/*
 * Rebuilds nested lists from word processor paragraphs and later smooths the lists of the cleaned
 * tree. listFromParagraphs must run while the mso-list styles are still there, tidyLists after
 * attributes were filtered.
 */
import { isElement } from '../nodes';

/**
 * From mso-list:l0 level2 lfo1 it takes the 2. The bullet's own span says Ignore and doesn't
 * match.
 */
const listStyle = /mso-list:\s*(?!ignore|none)\S+\s+level(\d+)/i;
const numberSign = /^\s*(?:\d+|[a-z]{1,4})[.)]/i;

/** Word processors write lists as paragraphs whose bullets are text: they become lists again. */
export function listFromParagraphs(content: Element): void {
  let lists: HTMLElement[] = [];
  let last: Element | undefined;
  for (const paragraph of [...content.querySelectorAll<HTMLElement>('p, h1, h2, h3, h4, h5, h6')]) {
    const level = Number(listStyle.exec(paragraph.getAttribute('style') ?? '')?.[1] ?? 0);
    if (!level) continue;
    const sign = [...paragraph.querySelectorAll('span')].find((span) =>
      /mso-list:\s*ignore/i.test(span.getAttribute('style') ?? ''),
    );
    // Read before the sign is removed: 1. or iv) makes a numbered list, a bare bullet doesn't.
    const isNumbered = numberSign.test(sign?.textContent ?? '');
    sign?.remove();
    const page = content.ownerDocument;
    // A paragraph between two items ends the list.
    if (!last || nextElement(last) !== paragraph) lists = [];
    // Going back to a level forgets the deeper lists: after levels 1, 2, 1 the next level 2 opens
    // a new list.
    lists.length = Math.min(lists.length, level);
    let list = lists[level - 1];
    // A change between numbers and bullets opens a new list at level 1 only; deeper lists stay as
    // they began.
    if (!list || (level === 1 && (list.localName === 'ol') !== isNumbered)) {
      list = page.createElement(isNumbered ? 'ol' : 'ul');
      // Skipped levels leave gaps in the array. After level 1, a level 3 list goes into the last
      // item of level 1.
      const outer = lists.findLast(Boolean);
      if (level > 1 && outer?.lastElementChild) outer.lastElementChild.append(list);
      else paragraph.before(list);
      lists[level - 1] = list;
    }
    const item = page.createElement('li');
    item.append(...paragraph.childNodes);
    list.append(item);
    paragraph.remove();
    // The outermost list now stands where the paragraph was, so the next item has to follow it
    // directly.
    last = lists.find(Boolean);
  }
}

const nextElement = (element: Element): Element | null => element.nextElementSibling;

/** Lists beside items go into them, and a single paragraph in an item or a cell is its text. */
export function tidyLists(content: Element): void {
  for (const list of content.querySelectorAll('ul > ul, ul > ol, ol > ul, ol > ol')) {
    // A list without an item before it stays where it is.
    const item = list.previousElementSibling;
    if (item?.localName === 'li') item.append(list);
  }
  for (const item of content.querySelectorAll('li, td, th')) {
    const [first, ...others] = [...item.childNodes].filter(
      (node) => node.textContent?.trim() || isElement(node),
    );
    const isPlain = isElement(first) && /^(?:p|div)$/.test(first.localName) && !first.attributes.length;
    // Nested lists may follow the paragraph, but a second paragraph keeps both, or their texts
    // would run together.
    if (isPlain && others.every((node) => isElement(node) && /^[uo]l$/.test(node.localName))) {
      first.replaceWith(...first.childNodes);
    }
  }
}
