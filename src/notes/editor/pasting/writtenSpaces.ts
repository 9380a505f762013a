import { showBlanks } from '../blanks';
import { isBlockElement } from '../nodes';

const kept = /(?:^|;)\s*white-space(?:-collapse)?:\s*(?:pre|break-spaces)/i;
const stated = '[style*="white-space" i]';

/** Some pages show text as it was typed, by a style that notes don't have: its lines and indents become visible ones. */
export function keepWrittenSpaces(content: Element): void {
  const page = content.ownerDocument;
  for (const element of content.querySelectorAll(stated)) {
    if (!kept.test(element.getAttribute('style')!) || element.closest('pre')) continue;
    const walker = page.createTreeWalker(element, NodeFilter.SHOW_TEXT);
    const texts: Text[] = [];
    while (walker.nextNode()) texts.push(walker.currentNode as Text);
    for (const text of texts) {
      const isLayout = !text.data.trim() && [text.previousSibling, text.nextSibling].some(isBlockElement);
      if (isLayout || text.parentElement!.closest(`${stated}, pre`) !== element) continue;
      const lines = text.data.split(/\r?\n/).map((line, i) => showBlanks(line, i > 0));
      text.replaceWith(...lines.flatMap((line, i) => (i ? [page.createElement('br'), line] : [line])));
    }
  }
}
