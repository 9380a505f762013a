import { plainSigns } from '../../core';
import { isBlockElement } from '../editor/nodes';
import { foldText } from '../foldText';

/** A piece of a text node that stands in the text without gaps. */
interface Piece {
  /** Place in the text. */
  at: number;
  node: Text;
  /** Place in the node. */
  from: number;
  length: number;
}

/** The text of a document as one string, and where each piece of it comes from. */
export interface TextIndex {
  text: string;
  pieces: Piece[];
}

export interface Match {
  start: number;
  end: number;
}

/** Stands where a match must not pass: between blocks and lines, and for what is no text. */
const border = '\0';
const untouchable = 'img, hr, iframe, math, fmath, [contenteditable="false"]';
const silent = 'script, style, template';

function buildFindTextIndex(body: Element): TextIndex {
  const pieces: Piece[] = [];
  const parts: string[] = [];
  let at = 0;
  const add = (text: string) => {
    parts.push(text);
    at += text.length;
  };
  const addText = (node: Text, keepsLines: boolean) => {
    // The editor leaves characters without width behind, which nobody can search for.
    for (const { 0: piece, index } of node.data.matchAll(/[^\u200b]+/g)) {
      pieces.push({ at, node, from: index, length: piece.length });
      add(keepsLines ? piece.replaceAll('\n', border) : piece);
    }
  };
  const visit = (element: Element, keepsLines: boolean) => {
    for (let node = element.firstChild; node; node = node.nextSibling) {
      if (node.nodeType === 3) addText(node as Text, keepsLines);
      if (node.nodeType !== 1) continue;
      const child = node as Element;
      if (child.matches(silent)) continue;
      const divides = isBlockElement(child) || child.localName === 'br' || child.matches(untouchable);
      if (divides) add(border);
      if (!child.matches(untouchable)) visit(child, keepsLines || child.localName === 'pre');
      if (divides) add(border);
    }
  };
  visit(body, false);
  return { text: parts.join(''), pieces };
}

/** The places of a text in another one, from left to right and none over another. */
function findMatches(text: string, query: string, matchCase: boolean): Match[] {
  if (!query) return [];
  const normalize = matchCase ? plainSigns : foldText;
  const [all, wanted] = [normalize(text), normalize(query)];
  const matches: Match[] = [];
  for (let at = all.indexOf(wanted); at >= 0; at = all.indexOf(wanted, at + wanted.length)) {
    matches.push({ start: at, end: at + wanted.length });
  }
  return matches;
}

export function searchFindText(
  body: Element,
  query: string,
  matchCase: boolean,
): { index: TextIndex; matches: Match[] } {
  const index = buildFindTextIndex(body);
  return { index, matches: findMatches(index.text, query, matchCase) };
}

/** Node and offset of a place in the text. An end stays with the text before it. */
function findTextPosition({ pieces }: TextIndex, place: number, isEnd: boolean): [Text, number] | null {
  const reaches = ({ at }: Piece) => (isEnd ? at < place : at <= place);
  let low = 0;
  let high = pieces.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (reaches(pieces[middle]!)) low = middle + 1;
    else high = middle;
  }
  const piece = pieces[Math.max(0, low - 1)];
  return piece ? [piece.node, piece.from + Math.min(piece.length, Math.max(0, place - piece.at))] : null;
}

/** Puts a range around a match; false when there is none. Each range that exists slows down every change. */
export function moveToMatch(range: Range, index: TextIndex, { start, end }: Match): boolean {
  const [first, last] = [findTextPosition(index, start, false), findTextPosition(index, end, true)];
  if (!first || !last) return false;
  range.setStart(...first);
  range.setEnd(...last);
  return true;
}

/** Puts plain text in the place of a range; it looks like the text that stood there. */
export function replaceRangeText(range: Range, text: string): void {
  const { startContainer: node, startOffset: offset, commonAncestorContainer: around } = range;
  range.deleteContents();
  if (text && node.nodeType === 3) (node as Text).insertData(offset, text);
  else if (text) range.insertNode(node.ownerDocument!.createTextNode(text));
  let block = around.nodeType === 1 ? (around as Element) : around.parentElement;
  while (block && !isBlockElement(block) && block.localName !== 'body') block = block.parentElement;
  // A line without content would close up.
  if (block && !block.textContent && !block.querySelector('br, img, hr')) {
    block.append(block.ownerDocument.createElement('br'));
  }
}
