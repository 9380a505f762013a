import { formulaSources, isBehindSource, sourceOf, typesetFormulas } from '../../core';
import type { SavedRange } from './history';
import { isElement, isText } from './nodes';

/**
 * A place in a text, told by what its dressing leaves alone: an element, and how much stands before the place in it.
 * Characters count one each, those of a formula by its source; so does every other element.
 */
type Place = [around: Node, before: number];

/** Holds a part of the text that stands there without it, too. */
const holders = `${formulaSources}, .autohilite`;

const matches = (node: Node, selector: string): node is Element => isElement(node) && node.matches(selector);

/** Of a holder, or a part of it: besides its text, what has none. */
const lengthInside = (part: ParentNode & Node): number =>
  part.textContent!.length + part.querySelectorAll('br, img').length;

function lengthOf(node: Node): number {
  if (isText(node)) return node.length;
  if (!isElement(node) || isBehindSource(node)) return 0;
  if (matches(node, holders)) return lengthInside(node);
  return matches(node, typesetFormulas) ? sourceOf(node).length : 1;
}

const lengthOfAll = (nodes: Node[]): number => nodes.reduce((sum, node) => sum + lengthOf(node), 0);
const lengthBefore = (node: Node): number => {
  const siblings = [...node.parentNode!.childNodes];
  return lengthOfAll(siblings.slice(0, siblings.indexOf(node as ChildNode)));
};

function toPlace(node: Node, offset: number): Place {
  const element = (isText(node) ? node.parentElement : node) as Element;
  const part = element.closest(`${holders}, ${typesetFormulas}`);
  if (part) {
    let inside = lengthOf(part);
    if (matches(part, holders)) {
      const range = part.ownerDocument.createRange();
      range.setStart(part, 0);
      range.setEnd(node, offset);
      inside = lengthInside(range.cloneContents());
    }
    return [part.parentNode!, lengthBefore(part) + inside];
  }
  if (isText(node)) return [element, lengthBefore(node) + offset];
  return [node, lengthOfAll([...node.childNodes].slice(0, offset))];
}

/** Behind a source the place is behind the formula: whoever finished it goes on with the text. */
function fromPlace([around, before]: Place): [node: Node, offset: number] {
  let left = before;
  for (const [index, node] of around.childNodes.entries()) {
    const length = lengthOf(node);
    if (isText(node) && left <= length) return [node, left];
    if (left < length) {
      let text = node;
      while (matches(node, holders) && text.firstChild) text = text.firstChild as ChildNode;
      return isText(text) ? [text, left] : [around, index];
    }
    left -= length;
  }
  return [around, around.childNodes.length];
}

/** Gives a place back once the text is dressed otherwise. The other end of a selection may lie outside of it. */
function keepPlace(body: Element, node: Node, offset: number): () => [node: Node, offset: number] {
  if (!body.contains(node)) return () => [node, offset];
  const place = toPlace(node, offset);
  return () => fromPlace(place);
}

/**
 * Does what only dresses a text otherwise: it marks names, say, or typesets formulas. Other nodes may hold the same
 * letters then, but what was selected stays selected, and who wrote there goes on where he was. Saved selections are
 * brought in line.
 */
export function dress(body: Element, saved: SavedRange[], work: () => void): void {
  const moves = saved.map((range) => {
    const start = keepPlace(body, range.start, range.startOffset);
    const end = keepPlace(body, range.end, range.endOffset);
    return () => {
      [range.start, range.startOffset] = start();
      [range.end, range.endOffset] = end();
    };
  });
  const selection = body.ownerDocument.getSelection();
  const { anchorNode, anchorOffset = 0, focusNode, focusOffset = 0 } = selection ?? {};
  const isTouched = anchorNode && focusNode && (body.contains(anchorNode) || body.contains(focusNode));
  const anchor = isTouched && keepPlace(body, anchorNode, anchorOffset);
  const focus = isTouched && keepPlace(body, focusNode, focusOffset);
  work();
  if (anchor && focus) selection!.setBaseAndExtent(...anchor(), ...focus());
  for (const move of moves) move();
}
