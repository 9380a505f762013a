import { cleanBoxedHtml, escapeHtml, isRichLabel, showMathMl, stripHtmlMarker } from '../../core';
import { elementText } from '../text/elementText';
import { parseHtml } from '../text/plainText';

export interface TextOptions {
  /** Notes are HTML without a marker. */
  isNote?: boolean;
  /** Keeps formats and pictures. */
  formatted: boolean;
  /** Stands in front of the text. */
  prefix?: string;
  highlight?: ((element: Element) => void) | undefined;
}

const outsideLinks = /^(?:https?|mailto|tel|ftp):/i;

/** A line of text as HTML that keeps its breaks. */
const toLines = (text: string): string =>
  escapeHtml(text).replace(/\r?\n/g, '<br>').replaceAll('\t', '&emsp;');

const parseText = (text: string, isNote: boolean): HTMLElement =>
  parseHtml(isNote || isRichLabel(text) ? cleanBoxedHtml(stripHtmlMarker(text) ?? text) : toLines(text));

/** What could ask the reader for something that it sends elsewhere; the text of it stays. */
function removeForms(body: HTMLElement): void {
  for (const field of body.querySelectorAll('input, select, textarea')) field.remove();
  for (const element of body.querySelectorAll('form, button')) element.replaceWith(...element.childNodes);
}

/** Brings formats down to what suits a document: sizes and fonts are its own. */
function unifyFormats(body: HTMLElement): void {
  for (const element of body.querySelectorAll<HTMLElement>('[style]')) {
    element.style.removeProperty('font-family');
    element.style.removeProperty('font-size');
  }
  for (const font of body.querySelectorAll('font')) font.replaceWith(...font.childNodes);
  for (const heading of body.querySelectorAll('h1, h2, h3, h4, h5, h6')) {
    const block = body.ownerDocument.createElement('div');
    block.className = 'innerheader';
    block.append(...heading.childNodes);
    heading.replaceWith(block);
  }
  // Links of the table of contents lead to the document's own.
  for (const element of body.querySelectorAll('[id]')) element.removeAttribute('id');
  for (const link of body.querySelectorAll('a[href]')) {
    if (!outsideLinks.test(link.getAttribute('href')!)) link.removeAttribute('href');
  }
}

function addPrefix(body: HTMLElement, prefix: string): void {
  const texts = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  let first = texts.nextNode();
  while (first && !first.nodeValue?.trim()) first = texts.nextNode();
  if (first) first.nodeValue = prefix + first.nodeValue!.trimStart();
  else body.prepend(prefix);
}

/**
 * A text of the knowledge base as it stands in a document, still without its pictures; undefined when it holds
 * nothing.
 */
export async function documentText(text: string, options: TextOptions): Promise<HTMLElement | undefined> {
  const { isNote = false, formatted, prefix = '', highlight } = options;
  let body = parseText(text, isNote);
  if (!formatted) body = parseHtml(toLines(elementText(body).trim()));
  const isEmpty = !body.textContent?.trim() && !body.querySelector('img, iframe, video, audio, hr');
  if (isEmpty && !prefix) return undefined;
  highlight?.(body);
  if (formatted) {
    removeForms(body);
    unifyFormats(body);
    await showMathMl(body);
  }
  if (prefix) addPrefix(body, prefix);
  return body;
}
