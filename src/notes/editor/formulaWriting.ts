import {
  formulaSources,
  isBehindSource,
  showMissingSources,
  sourceOf,
  typesetFormulas,
  typesetNewFormulas,
} from '../../core';
import { isText } from './nodes';

/**
 * A place in a written text, told by what typesetting leaves alone: an element, and how much stands before the
 * place in it. Characters count one each, those of a formula by its source; so does every other element.
 */
type Place = [around: Node, before: number];

const matches = (node: Node, selector: string): node is Element =>
  node.nodeType === 1 && (node as Element).matches(selector);
const isSource = (node: Node) => matches(node, formulaSources);

function lengthOf(node: Node): number {
  if (isText(node)) return node.length;
  if (node.nodeType !== 1 || isBehindSource(node)) return 0;
  if (isSource(node)) return node.textContent!.length;
  return matches(node, typesetFormulas) ? sourceOf(node).length : 1;
}

const lengthOfAll = (nodes: Node[]): number => nodes.reduce((sum, node) => sum + lengthOf(node), 0);
const lengthBefore = (node: Node): number => {
  const siblings = [...node.parentNode!.childNodes];
  return lengthOfAll(siblings.slice(0, siblings.indexOf(node as ChildNode)));
};

function toPlace(node: Node, offset: number): Place {
  const element = (isText(node) ? node.parentElement : node) as Element;
  const formula = element.closest(`${formulaSources}, ${typesetFormulas}`);
  if (formula) {
    let inside = lengthOf(formula);
    if (isSource(formula)) {
      const range = formula.ownerDocument.createRange();
      range.setStart(formula, 0);
      range.setEnd(node, offset);
      inside = range.toString().length;
    }
    return [formula.parentNode!, lengthBefore(formula) + inside];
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
    if (isSource(node) && left < length) return [node.firstChild!, left];
    if (left === 0 && length > 0) return [around, index];
    left -= length;
  }
  return [around, around.childNodes.length];
}

/** Takes apart the formulas whose source was changed or is not there. False: there were none. */
function takeChangedApart(body: Element): boolean {
  const whole = new Set<Node>();
  let found = false;
  for (const formula of body.querySelectorAll(typesetFormulas)) {
    const source = formula.previousSibling;
    if (source && isSource(source) && source.textContent === sourceOf(formula)) {
      whole.add(source);
      continue;
    }
    if (isBehindSource(formula)) formula.remove();
    else formula.replaceWith(sourceOf(formula));
    found = true;
  }
  for (const source of body.querySelectorAll(formulaSources)) {
    if (whole.has(source)) continue;
    source.replaceWith(source.textContent ?? '');
    found = true;
  }
  return found;
}

/**
 * Typesets the formulas of a text that is being written, each behind its source. Those that stand there already stay
 * the same elements, and the selection stays where it is. Wait for `loadTypesetter` first.
 */
export function typesetWritten(body: HTMLElement): void {
  const selection = body.ownerDocument.getSelection();
  const { anchorNode, anchorOffset = 0, focusNode, focusOffset = 0 } = selection ?? {};
  const inside = anchorNode && focusNode && body.contains(anchorNode) && body.contains(focusNode);
  const anchor = inside ? toPlace(anchorNode, anchorOffset) : undefined;
  const focus = inside ? toPlace(focusNode, focusOffset) : undefined;
  const changed = takeChangedApart(body);
  if (!typesetNewFormulas(body) && !changed) return;
  showMissingSources(body);
  if (anchor && focus) selection!.setBaseAndExtent(...fromPlace(anchor), ...fromPlace(focus));
}

/** What stands directly in front of the caret; null inside a text. */
function findBefore(node: Node, offset: number): Node | null {
  if (isText(node) && offset > 0) return null;
  let before = isText(node) ? node.previousSibling : (node.childNodes[offset - 1] ?? null);
  while (before && isText(before) && !before.data) before = before.previousSibling;
  return before;
}

/**
 * To be called before Backspace or Delete does its work: it meets the source of a formula or what follows it, not
 * the typeset one, which would only come back.
 */
export function passTypeset(page: Document, back: boolean): void {
  const selection = page.getSelection();
  if (!selection?.isCollapsed || !selection.anchorNode) return;
  const { anchorNode, anchorOffset } = selection;
  if (back) {
    const before = findBefore(anchorNode, anchorOffset);
    if (!before || !isBehindSource(before)) return;
    selection.selectAllChildren((before as Element).previousElementSibling!);
    selection.collapseToEnd();
    return;
  }
  const formula = anchorNode.parentElement?.nextSibling;
  const isAtEnd = isText(anchorNode) && anchorOffset === anchorNode.length;
  if (!isAtEnd || !formula || !isBehindSource(formula)) return;
  const siblings = [...formula.parentNode!.childNodes];
  selection.collapse(formula.parentNode, siblings.indexOf(formula) + 1);
}
