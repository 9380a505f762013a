import { htmlToText, isRichLabel, parsePage, textOfNode } from '../../core';

/** HTML as a document that runs and loads nothing. */
export const parseHtml = (html: string): HTMLElement => parsePage(html).body;

export const textOfHtml = (html: string): string =>
  /[<&]/.test(html) ? textOfNode(parseHtml(html)).trim() : html;

/** Markup whose text takes more than leaving out the tags. */
const needsParser =
  /<\/?(?:div|p|li|[uo]l|d[dlt]|h\d|hr|pre|t\w+|s[ct]\w+)\b|&(?!(?:nbsp|lt|gt|quot|amp|#39|#x27);)/i;

/** The text of a name or description, which is HTML only behind the marker "<html>". */
export const textOfLabel = (label: string): string =>
  isRichLabel(label) && needsParser.test(label) ? textOfHtml(label) : htmlToText(label);

/** On one line, without blanks around it. */
export const tidy = (text: string): string => text.replace(/\s+/g, ' ').trim();
