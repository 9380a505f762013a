import { isLayoutSpace } from './lines';
import { closestIn, hasVisibleContent, isBlockElement, isElement, isText, renameElement } from './nodes';

export const CHECKLIST = 'tvl-checklist';
export const CHECKED = 'tvl-checked';

export type ListKind = 'ul' | 'ol' | 'checklist';

const isList = (node: Node | null | undefined): node is HTMLElement =>
  isElement(node) && /^[uo]l$/.test(node.localName);

export const kindOf = (list: Element): ListKind =>
  list.localName === 'ol' ? 'ol' : list.classList.contains(CHECKLIST) ? 'checklist' : 'ul';

function createList(page: Document, kind: ListKind): HTMLElement {
  const list = page.createElement(kind === 'ol' ? 'ol' : 'ul');
  if (kind === 'checklist') list.className = CHECKLIST;
  return list;
}

/** Some programs put a nested list beside its item in place of inside: it goes into the item before it. */
function tidyNesting(list: Element): void {
  for (const child of [...list.children]) {
    if (!isList(child)) continue;
    const item = child.previousElementSibling;
    if (item?.localName === 'li') item.append(child);
  }
}

const listOf = (item: Element): HTMLElement | null =>
  isList(item.parentElement) ? item.parentElement : null;

/** The list that an item ends with; behind text it would stand elsewhere. */
function lastList(item: Element): HTMLElement | undefined {
  const last = [...item.childNodes].findLast((node) => !isLayoutSpace(node));
  return isList(last) ? last : undefined;
}

/** Where items lost their own text, what hangs below them goes below the item before them, or takes their place. */
export function closeGaps(body: HTMLElement, inside: Node): void {
  for (let item = closestIn(body, inside, 'li'); item; ) {
    const outer = closestIn(body, item.parentNode, 'li');
    const nested = [...item.childNodes].find((node) => !isLayoutSpace(node));
    const before = item.previousElementSibling;
    if (isList(nested) && item.parentNode) {
      const list = before && lastList(before);
      if (before) before.append(...item.childNodes);
      else item.before(...nested.childNodes);
      if (list) joinNextList(list);
      item.remove();
    }
    item = outer;
  }
}

/** Only the outermost of the items: the others go with them. */
const outermost = (items: Element[]): Element[] =>
  items.filter((item) => !items.some((other) => other !== item && other.contains(item)));

/** Makes items part of the list below the item before them; the first of a list has none and stays. */
export function indentItems(items: Element[]): void {
  for (const item of outermost(items)) {
    const list = listOf(item);
    if (!list) continue;
    tidyNesting(list);
    const before = item.previousElementSibling;
    if (before?.localName !== 'li') continue;
    const nested = lastList(before);
    if (nested) {
      nested.append(item);
    } else {
      const inner = createList(item.ownerDocument, kindOf(list));
      before.append(inner);
      inner.append(item);
    }
    // What was already nested in the item stays one level below it.
  }
}

/** Brings items one level up; those of the outermost list become paragraphs. */
export function outdentItems(items: Element[]): void {
  for (const item of outermost(items)) {
    const list = listOf(item);
    if (!list) continue;
    if (isList(list.parentElement)) tidyNesting(list.parentElement);
    const outer = closestIn(item.ownerDocument.body, list.parentNode, 'li, td, th');
    if (outer?.localName === 'li') raiseItem(item, list, outer);
    else if (isList(list.parentElement)) raiseItem(item, list, list);
    else liftItem(item);
  }
}

/** Makes an empty item above others a line of the item before it, and they hang below that one. */
export function joinBlankItem(item: Element): boolean {
  const before = item.previousElementSibling;
  if (before?.localName !== 'li' || lastList(before) || !lastList(item) || !isBlankItem(item)) return false;
  before.append(item.ownerDocument.createElement('br'), ...item.childNodes);
  item.remove();
  return true;
}

/** Items that follow a raised one stay where they are seen: below it. */
function raiseItem(item: Element, list: HTMLElement, outer: Element): void {
  const following: Element[] = [];
  for (let next = item.nextElementSibling; next; next = next.nextElementSibling) following.push(next);
  if (following.length) {
    const nested = lastList(item) ?? createList(item.ownerDocument, kindOf(list));
    nested.append(...following);
    item.append(nested);
  }
  outer.after(item);
  if (list.parentNode === outer) {
    while (isList(list.nextSibling)) item.append(list.nextSibling);
    // Text behind the list would be joined to the text in front of it: it becomes an item.
    const rest = item.ownerDocument.createElement('li');
    while (list.nextSibling) rest.append(list.nextSibling);
    if (hasVisibleContent(rest)) item.after(rest);
  }
  if (!list.children.length) list.remove();
  // An item that held nothing else would stay as an empty line.
  if (!outer.hasChildNodes()) outer.remove();
}

/** Takes an item out of its list, which is divided around it; gives the blocks that it became. */
export function liftItem(item: Element): HTMLElement[] {
  const list = listOf(item);
  if (!list) return [];
  const page = item.ownerDocument;
  const rest = list.cloneNode(false) as HTMLElement;
  rest.removeAttribute('id');
  while (item.nextSibling) rest.append(item.nextSibling);
  const blocks: HTMLElement[] = [];
  let paragraph: HTMLElement | undefined;
  for (const node of [...item.childNodes]) {
    if (isBlockElement(node)) {
      blocks.push(node);
      paragraph = undefined;
    } else if (paragraph) {
      paragraph.append(node);
    } else if (!isText(node) || /\S/.test(node.data) || !item.children.length) {
      paragraph = page.createElement('p');
      for (const name of ['style', 'align', 'dir']) {
        const value = item.getAttribute(name);
        if (value) paragraph.setAttribute(name, value);
      }
      paragraph.append(node);
      blocks.push(paragraph);
    }
  }
  if (blocks.length === 0 || isList(blocks[0])) {
    const empty = page.createElement('p');
    empty.append(page.createElement('br'));
    blocks.unshift(empty);
  }
  list.after(...blocks, ...(rest.querySelector('li') || hasVisibleContent(rest) ? [rest] : []));
  item.remove();
  if (!list.children.length) list.remove();
  return blocks;
}

/** Makes items of blocks that follow one another, in a new list or in the one of the kind that stands before them. */
export function makeList(blocks: HTMLElement[], kind: ListKind): void {
  for (const block of blocks) {
    const page = block.ownerDocument;
    const item = page.createElement('li');
    const alignment = block.style.textAlign;
    if (alignment) item.style.textAlign = alignment;
    const before = block.previousElementSibling;
    const isBeside = !textBetween(before, block);
    if (isBeside && isList(before) && kindOf(before) === kind) {
      before.append(item);
      item.append(...block.childNodes);
      block.remove();
    } else {
      const list = createList(page, kind);
      block.replaceWith(list);
      list.append(item);
      item.append(...block.childNodes);
    }
    joinNextList(item.parentElement!);
  }
}

/** Takes over the items of a list of the same kind that follows at once. */
export function joinNextList(list: HTMLElement): void {
  const next = list.nextElementSibling;
  if (!isList(next) || kindOf(next) !== kindOf(list) || textBetween(list, next)) return;
  list.append(...next.childNodes);
  next.remove();
}

function textBetween(first: Element | null, second: Element): boolean {
  for (let node = second.previousSibling; node && node !== first; node = node.previousSibling) {
    if (!isText(node) || /\S/.test(node.data)) return true;
  }
  return false;
}

/** Gives a list another kind; ticks only mean something in a checklist. */
export function changeListKind(list: HTMLElement, kind: ListKind): void {
  if (kindOf(list) === kind) return;
  if (kind !== 'checklist') {
    for (const item of list.querySelectorAll(`:scope > .${CHECKED}`)) item.removeAttribute('class');
  }
  const other =
    (kind === 'ol') === (list.localName === 'ol') ? list : renameElement(list, kind === 'ol' ? 'ol' : 'ul');
  if (kind === 'checklist') other.className = CHECKLIST;
  else other.removeAttribute('class');
}

/** An item without anything of its own, whatever is nested below it. */
export function isBlankItem(item: Element): boolean {
  const own = item.cloneNode(true) as Element;
  for (const nested of own.querySelectorAll('ul, ol')) nested.remove();
  return !hasVisibleContent(own);
}
