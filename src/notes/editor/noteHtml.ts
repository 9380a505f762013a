import { cleanHtml, formatSourceOf, mathToText, restoreAddresses, trimEmptyHtml } from '../../core';
import { removeEmptyFormats } from './caret';
import { isBreak } from './lines';
import { isText } from './nodes';

/** Takes out what only dresses a note on the screen: highlighted names, selection marks, typeset formulas. */
export function removeDecoration(content: Element): void {
  restoreAddresses(content);
  for (const span of content.querySelectorAll('.autohilite')) {
    for (const link of span.querySelectorAll('a')) link.replaceWith(...link.childNodes);
    span.replaceWith(...span.childNodes);
  }
  for (const image of content.querySelectorAll('img.tvl-selected')) {
    image.classList.remove('tvl-selected');
    if (!image.classList.length) image.removeAttribute('class');
  }
  // Temporary addresses of pictures end with the page.
  for (const image of content.querySelectorAll('img[src^="blob:" i]')) image.remove();
  for (const link of content.querySelectorAll('a[target]')) link.removeAttribute('target');
  mathToText(content);
  content.normalize();
  removeMarks(content);
  keepFirstLines(content);
}

/** Browsers skip a line end at the start of a code block when they read it: an empty first line is stored as a break. */
export function keepFirstLines(content: Element): void {
  for (const { firstChild: text } of content.querySelectorAll('pre')) {
    if (!isText(text) || !text.data.startsWith('\n')) continue;
    text.before(text.ownerDocument.createElement('br'));
    text.deleteData(0, 1);
  }
}

/** In the editor all lines of code end in the same way. */
export function showFirstLines(content: ParentNode): void {
  for (const code of content.querySelectorAll('pre')) {
    const { firstChild: first } = code;
    if (!isBreak(first) || !first!.nextSibling) continue;
    first!.replaceWith('\n');
    code.normalize();
  }
}

/** Stands behind what an input method puts together, so that it stays in its format. Never part of a text. */
export const HOLD = '\ufeff';

/** Texts that only hold a format for what wasn't typed then, and what holds one for a word that isn't finished. */
function removeMarks(content: Element): void {
  const walker = content.ownerDocument.createTreeWalker(content, NodeFilter.SHOW_TEXT);
  const marks: Text[] = [];
  while (walker.nextNode()) {
    const text = walker.currentNode as Text;
    if (text.data.includes(HOLD)) text.data = text.data.replaceAll(HOLD, '');
    if (text.data === '\u200b') marks.push(text);
  }
  for (const mark of marks) mark.remove();
  if (marks.length) removeEmptyFormats(content);
}

/** Pictures are most of a note: written out and searched with its text they would make it slow to save. */
function toStored(content: Element): string {
  const mark = `picture-${Math.random()}-`;
  const pictures: string[] = [];
  for (const image of content.querySelectorAll('img[src^="data:"]')) {
    const source = image.getAttribute('src')!;
    if (/[^\w:;,+/=.-]/.test(source)) continue;
    image.setAttribute('src', mark + pictures.length);
    pictures.push(source);
  }
  const html = trimEmptyHtml(formatSourceOf(content));
  if (pictures.length === 0) return html;
  return html.replace(new RegExp(`${mark}(\\d+)`, 'g'), (_, number) => pictures[Number(number)]!);
}

/** HTML of a note as it is stored, from wherever it comes; "" when it shows nothing. */
export function storedHtml(html: string): string {
  const { body } = document.implementation.createHTMLDocument('');
  body.innerHTML = cleanHtml(html);
  removeDecoration(body);
  return toStored(body);
}

/** What stands in an editor, in a document where nothing runs or loads, without its decoration. */
export function copyContent(content: Element): HTMLElement {
  const { body } = document.implementation.createHTMLDocument('');
  for (const node of content.childNodes) body.append(body.ownerDocument.importNode(node, true));
  removeDecoration(body);
  return body;
}

/** HTML as it is stored, of what stands in an editor. */
export const readStoredHtml = (content: Element): string => toStored(copyContent(content));
