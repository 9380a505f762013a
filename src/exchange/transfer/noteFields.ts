import type { ImportedItem } from '../../../protocol';
import { escapeHtml, formatHtmlSource, mathToText, trimEmptyHtml } from '../../core';
import { parseHtml, textOfNode, tidy } from './plainText';

/** A note is named after its first words, about this many characters. */
const nameLength = 40;

/** Text without markup becomes a note with its lines, whatever characters it holds. */
export function noteOf(text: string): string {
  const isText = [...parseHtml(text).querySelectorAll('*')].every(
    (element) => element instanceof HTMLUnknownElement,
  );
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
  const [sentence = ''] = /^[\s\S]*?(?:(?=\n)|[.!?;](?= )|$)/.exec(text) ?? [];
  const start = Math.max(0, Math.min(nameLength, sentence.length) - 1);
  const rest = text.slice(start).search(/[ !?;:\n]|[.,] |\.\n/);
  const words = rest < 0 ? text : text.slice(0, start + rest);
  const name = tidy(words).replace(/^[ '".,:;!?()[\]{}<>«»]+|[ '".,:;!?()[\]{}<>«»]+$/g, '');
  return { a: note, at: text, an: name, ad: tidy(sentence) };
}
