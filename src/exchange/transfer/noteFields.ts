import type { ImportedItem } from '../../../protocol';
import { escapeHtml, formatHtmlSource, mathToText, trimEmptyHtml } from '../../core';
import { openingOf } from './opening';
import { parseHtml, textOfNode } from './plainText';

/** Text that is no HTML becomes a note with its lines, whatever characters it holds. */
export function noteOf(text: string): string {
  const elements = [...parseHtml(text).querySelectorAll('*')];
  const isText = elements.length
    ? elements.every((element) => element instanceof HTMLUnknownElement && element.localName !== 'fmath')
    : !/&#?\w+;/.test(text);
  return isText ? escapeHtml(text).replaceAll('\n', '<br>') : text;
}

/** What travels of a note: its HTML, its text, its first words and its first sentence. */
export function noteFields(html: string): Required<Pick<ImportedItem, 'a' | 'at' | 'an' | 'ad'>> | undefined {
  const body = parseHtml(html);
  for (const mark of body.querySelectorAll('span.autohilite')) mark.replaceWith(...mark.childNodes);
  mathToText(body);
  for (const link of body.querySelectorAll('a[target]')) link.removeAttribute('target');
  const note = trimEmptyHtml(formatHtmlSource(body.innerHTML));
  if (!note) return undefined;
  const text = textOfNode(body);
  const { words, sentence } = openingOf(text);
  return { a: note, at: text, an: words, ad: sentence };
}
