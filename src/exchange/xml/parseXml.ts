import { translate } from '../../core';
import { UnreadableText } from '../dialogs/unreadableText';
import { entityLength } from './entities';

/** The line in which a text breaks; undefined when the parser doesn't say. */
export const errorLine = (message: string): number | undefined => {
  const [, line] = /line(?: number)?:? (\d+)/i.exec(message) ?? [];
  return line === undefined ? undefined : Number(line);
};

/** More would hold up the page, in characters. */
const mostUnfolded = 10_000_000;

/**
 * An XML document, or what the parser has to say against the text. Throws an `UnreadableText` when a short text would
 * become an endless one.
 */
export function parseXml(text: string): Document | string {
  if (entityLength(text) > mostUnfolded) throw new UnreadableText(translate('import_xml_unfolds'));
  const document = new DOMParser().parseFromString(text.trimStart(), 'application/xml');
  const error = document.querySelector('parsererror');
  return error ? (error.textContent ?? '') : document;
}
