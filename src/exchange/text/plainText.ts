import { htmlToText, isRichLabel, parsePage, textOfNode } from '../../core';

/** HTML as a document that runs and loads nothing. */
export const parseHtml = (html: string): HTMLElement => parsePage(html).body;

export const textOfHtml = (html: string): string =>
  /[<&]/.test(html) ? textOfNode(parseHtml(html)).trim() : html;

/** Anything else than formats within a line, whose text is what stands between the tags. */
const needsParser =
  /<(?!\/?(?:html|a|b|br|em|font|i|img|span|strong|sub|sup|u)(?: [\w-]+="[^"<>]*")*>)|display\s*:\s*none|&(?!(?:nbsp|lt|gt|quot|amp|#39|#x27);)/i;

/** The text of a name or description, which is HTML only behind the marker "<html>". */
export const textOfLabel = (label: string): string =>
  isRichLabel(label) && needsParser.test(label) ? textOfHtml(label) : htmlToText(label);

/** On one line, without blanks around it. */
export const tidy = (text: string): string => text.replace(/\s+/g, ' ').trim();
