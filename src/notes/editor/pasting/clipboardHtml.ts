import { parsePage } from '../../../core';

/** Some systems put a description in front of the markup. */
const clipboardHeader = /^\s*Version:[\d.]+\s[^<]*(?=<)/i;

/** Stands around what was copied out of a note. */
const own = 'tvl-text';
/** What was copied last. Any page can put the same class around its text. */
let copied: string | undefined;

export function markText(html: string): string {
  copied = html;
  return `<span class="${own}">${html}</span>`;
}

/**
 * What was copied out of a note, in this window or another; undefined for anything else, also where another program has
 * text of its own beside it.
 */
export function readMarkedText(html: string): string | undefined {
  if (!html.includes(own)) return undefined;
  const { childNodes, firstElementChild: text } = findFragment(html);
  return childNodes.length === 1 && text?.className === own ? text.innerHTML : undefined;
}

/** Only what this page has copied itself needs no cleaning. */
export const isCopied = (text: string | undefined): text is string => text !== undefined && text === copied;

/**
 * What was copied, in a document where nothing runs or loads. Programs put the whole page around it and mark the part
 * that counts; from a spreadsheet that part lies inside its table.
 */
export function findFragment(html: string): HTMLElement {
  const page = document.implementation.createHTMLDocument('');
  const { body } = parsePage(html.replace(clipboardHeader, ''));
  const comments = body.ownerDocument.createTreeWalker(body.ownerDocument, NodeFilter.SHOW_COMMENT);
  const range = body.ownerDocument.createRange();
  range.selectNodeContents(body);
  let hasStart = false;
  while (comments.nextNode()) {
    const comment = comments.currentNode as Comment;
    const marker = comment.data.trim();
    if (marker === 'StartFragment' && body.contains(comment)) {
      range.setStartAfter(comment);
      hasStart = true;
    } else if (marker === 'EndFragment' && hasStart) {
      range.setEndBefore(comment);
      break;
    }
  }
  const around = range.commonAncestorContainer;
  const table = (around.nodeType === 1 ? (around as Element) : around.parentElement)?.closest('table');
  const content = page.createElement('div');
  if (
    table &&
    !range.intersectsNode(table.querySelector('caption') ?? body.ownerDocument.createComment(''))
  ) {
    const outer = table.cloneNode(false) as Element;
    outer.append(range.cloneContents());
    content.innerHTML = outer.outerHTML;
  } else {
    content.append(page.importNode(range.cloneContents(), true));
  }
  return content;
}
