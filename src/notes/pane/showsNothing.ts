const visible = 'img, table, hr, iframe, video, audio, math, fmath';

/** Whether a text has neither a word nor anything else to see. It looks no further than to the first. */
export function showsNothing(content: Element): boolean {
  if (content.querySelector(visible)) return false;
  const walker = content.ownerDocument.createTreeWalker(content, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) if (/[^\s\u200b]/.test(walker.currentNode.nodeValue ?? '')) return false;
  return true;
}
