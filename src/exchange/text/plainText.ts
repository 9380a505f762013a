import { htmlToText, isRichLabel, parsePage } from '../../core';

const blocks = new Set(
  (
    'ADDRESS BLOCKQUOTE BR CENTER DIR DIV DL FIELDSET FORM H1 H2 H3 H4 H5 H6 HR ISINDEX LABEL MENU NOFRAMES ' +
    'NOSCRIPT OL P PRE TABLE UL DD DT FRAMESET LI TBODY TD TFOOT TH THEAD TR'
  ).split(' '),
);
const silent = new Set(['SCRIPT', 'STYLE', 'NOSCRIPT']);

/** HTML as a document that runs and loads nothing. */
export const parseHtml = (html: string): HTMLElement => parsePage(html).body;

/** The text of a document, each block on a line of its own. */
export function textOfNode(node: Node): string {
  const parts: string[] = [];
  collectText(node, parts);
  return parts.join('');
}

function collectText(node: Node, parts: string[]): void {
  if (node instanceof Text) {
    if (node.data) parts.push(node.data.replace(/\s/g, ' '));
    return;
  }
  if (blocks.has(node.nodeName) && parts.length && parts.at(-1) !== '\n') parts.push('\n');
  if (silent.has(node.nodeName)) return;
  for (const child of node.childNodes) collectText(child, parts);
}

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
