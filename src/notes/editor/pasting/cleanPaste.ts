/*
 * Turns clipboard markup into the elements, attributes and styles that notes hold. The passes
 * share one detached tree and change it in place, so their order matters: those that read foreign
 * hints, such as list styles, tick boxes and deletions, come before the walk that takes these
 * hints away. The walk cleans children before their parent, so cleanElement judges an element by
 * what is left in it. The passes after the walk build on filtered attributes and normalized style
 * values.
 */
import { isBreak } from '../lines';
import { filterLinkUrl } from '../links';
import { CHECKED, CHECKLIST } from '../lists';
import {
  hasBlockChild,
  isBlockElement,
  isBlockTag,
  isElement,
  isText,
  renameElement,
  unwrapElement,
} from '../nodes';
import { keepFirstLines } from '../noteHtml';
import { normalizeDataImageUrl } from '../pictures/dataImages';
import { findFragment } from './clipboardHtml';
import { deletedToStruck, stylesToElements } from './emphasis';
import { cleanFormula, dropFormulaCopies } from './formulas';
import {
  attributesOf,
  containerTagSet,
  droppedPasteTags,
  inlinePasteTags,
  keptPasteTags,
} from './pasteRules';
import { filterInlineStyle } from './pasteStyles';
import { keepTicks } from './taskLists';
import { keepWeights } from './weights';
import { listFromParagraphs, tidyLists } from './wordLists';
import { keepWrittenSpaces } from './writtenSpaces';

/** Text from elsewhere as notes write it: its structure, tables and pictures, without its looks. */
export function cleanClipboardHtml(html: string): string {
  const content = findFragment(html);
  listFromParagraphs(content);
  // Line feeds must become breaks before the walk folds them into single spaces.
  keepWrittenSpaces(content);
  // Checkboxes are inputs, which the walk drops, so the ticks have to be on the list items by
  // then.
  keepTicks(content);
  dropFormulaCopies(content);
  keepWeights(content);
  // The walk doesn't keep del elements, so without this step their text would lose its strike.
  deletedToStruck(content);
  for (const node of [...content.childNodes]) cleanPastedNode(node, false);
  // Unwraps only paragraphs without attributes, so it needs the attributes filtered first.
  tidyLists(content);
  // Looks for exact declarations such as font-weight:bold, which filterInlineStyle also writes for
  // a pasted 700.
  stylesToElements(content);
  dropLayoutWhitespace(content);
  // A paragraph with a lone no-break space stands for an empty line, which is written with a break
  // here.
  for (const line of content.querySelectorAll('p, div')) {
    if (line.innerHTML === '&nbsp;') line.innerHTML = '<br>';
  }
  // Browsers end what they copy with a break that was never there.
  const last = content.lastElementChild;
  if (last?.localName === 'br' && isBlockElement(last.previousElementSibling)) last.remove();
  for (const side of ['firstChild', 'lastChild'] as const) {
    // Reads the end of the content anew after each removal, until something other than blank text
    // is there. A no-break space counts as content and stays.
    for (let node = content[side]; isText(node) && !/[^ \t\r\n]/.test(node.data); node = content[side])
      node.remove();
  }
  keepFirstLines(content);
  return content.innerHTML;
}

/**
 * Blank text is layout only if it holds a line feed and touches a block or an end of its parent. A
 * single space between two inline elements separates words and stays.
 */
const isLayoutBlank = (node: Node): boolean => {
  if (!isText(node) || !/^[ \t\r\n]*$/.test(node.data) || !/\n/.test(node.data)) return false;
  const { previousSibling, nextSibling } = node;
  return !previousSibling || !nextSibling || isBlockElement(previousSibling) || isBlockElement(nextSibling);
};

function dropLayoutWhitespace(element: Element): void {
  for (const container of [element, ...element.querySelectorAll('*')]) {
    // Inside pre, line feeds and indents are part of the text.
    if (!containerTagSet.has(container.localName) || container.closest('pre')) continue;
    for (const node of [...container.childNodes]) if (isLayoutBlank(node)) (node as Text).remove();
  }
}

/** Cleans a node and all below it in place; it may go, or its children may take its place. */
function cleanPastedNode(node: ChildNode, isCode: boolean): void {
  if (isText(node)) {
    if (isCode) return;
    // Top-level text is covered too, as its parent is the div that findFragment returns.
    if (isLayoutBlank(node) && containerTagSet.has(node.parentElement?.localName ?? '')) node.remove();
    // Sources are broken into lines anywhere.
    else node.data = node.data.replace(/[ \t\r\n]+/g, ' ');
    return;
  }
  if (!isElement(node)) {
    node.remove();
    return;
  }
  const tag = node.localName;
  // The HTML parser leaves prefixes in the local name. Prefixed elements go with their content,
  // but o:p may hold text of a paragraph and passes on to cleanElement.
  if (droppedPasteTags.has(tag) || tag === 'wbr' || (tag.includes(':') && tag !== 'o:p')) node.remove();
  else if (/^f?math$/.test(tag)) cleanFormula(node);
  else if (tag === 'span' && node.matches('.mathformula, .autohilite')) {
    // The typeset formula beside its source says the same once more.
    const next = node.matches('.mathformula') ? node.nextElementSibling : null;
    // The caller's copied list still holds the removed formula and visits it later; without a
    // parent, replacing it does nothing.
    if (next?.matches('math, fmath')) next.remove();
    node.replaceWith(node.textContent ?? '');
  } else if (tag === 'img') cleanImage(node as HTMLImageElement);
  else {
    // Works on a copy, since children vanish or are replaced during the loop. Once inside pre,
    // everything deeper counts as code.
    for (const child of [...node.childNodes]) cleanPastedNode(child, isCode || tag === 'pre');
    cleanElement(node, tag);
  }
}

function acceptedSource(address: string): string | null {
  if (/^data:/i.test(address)) return normalizeDataImageUrl(address);
  // Passes http, https and blob addresses and those without a scheme, such as images/a.png. An
  // empty address or another scheme, such as file:, gives null, and the picture goes.
  return address && (/^(?:https?|blob):/i.test(address) || !/^[a-z][a-z\d+.-]*:/i.test(address))
    ? address
    : null;
}

function cleanImage(image: HTMLImageElement): void {
  const source = acceptedSource((image.getAttribute('src') ?? '').trim());
  // A missing size becomes NaN, which fails the comparison below, so pictures without sizes stay.
  // Both sides must be small: 1 by 1 goes, 1 by 200 stays.
  const [width, height] = ['width', 'height'].map((name) => Number(image.getAttribute(name) ?? Number.NaN));
  // Pictures of one dot only tell their sender that they were seen.
  if (!source || (width! <= 2 && height! <= 2)) {
    image.remove();
    return;
  }
  filterAttributes(image, 'img');
  // Writes back the trimmed address, for data pictures the one with the corrected type.
  image.setAttribute('src', source);
}

function filterAttributes(element: HTMLElement, tag: string): void {
  // Read before the loop below, which removes all three because no tag's list allows them.
  const [classes, style, color] = ['class', 'style', 'color'].map((name) => element.getAttribute(name) ?? '');
  const allowed = attributesOf(tag);
  for (const { name } of [...element.attributes]) if (!allowed.has(name)) element.removeAttribute(name);
  if (element.hasAttribute('href')) {
    const url = filterLinkUrl(element.getAttribute('href')!);
    // A link whose address is refused loses its href, and cleanElement then unwraps it to its
    // text.
    if (url) element.setAttribute('href', url);
    else element.removeAttribute('href');
  }
  if (!/^(?:left|right|center|justify)$/i.test(element.getAttribute('align') ?? 'left'))
    element.removeAttribute('align');
  // The style comes back only as far as filterInlineStyle rebuilds it; a color attribute counts on
  // font alone.
  const kept = filterInlineStyle(tag, style!, tag === 'font' ? color : null);
  if (kept) element.setAttribute('style', kept);
  // Of all classes only the two checklist marks return, which keepTicks may have set before.
  const old = classes!.split(/\s+/);
  if (tag === 'ul' && old.includes(CHECKLIST)) element.className = CHECKLIST;
  if (tag === 'li' && old.includes(CHECKED)) element.className = CHECKED;
}

function cleanElement(element: HTMLElement, tag: string): void {
  if (!keptPasteTags.has(tag) && tag !== 'font') {
    // An unknown inline element leaves its content in the line. With a block inside, or as a block
    // itself, it becomes a paragraph or division so that its text doesn't run into its neighbours.
    if (!isBlockTag(tag) && !hasBlockChild(element)) unwrapElement(element);
    else {
      const isLine = /^(?:dt|figcaption|summary|legend)$/.test(tag) && !hasBlockChild(element);
      const other = renameElement(element, isLine ? 'p' : 'div');
      if (!other.hasChildNodes()) other.remove();
      else if (!isLine) unwrapGroup(other);
    }
    return;
  }
  // Comes before the checks below, which ask whether a link still has its address and a span or
  // div any attribute.
  filterAttributes(element, tag);
  if (tag === 'font') {
    const style = element.getAttribute('style');
    // No font element remains: it becomes a span if some style was kept, otherwise only its
    // content stays.
    if (style) renameElement(element, 'span').setAttribute('style', style);
    else unwrapElement(element);
    return;
  }
  // A space counts as text, so bold around a single space stays, while empty bold goes.
  const isNothing =
    !element.hasChildNodes() || (!element.textContent && !element.querySelector('img, br, hr, table'));
  if ((tag === 'a' && !element.hasAttribute('href')) || (tag === 'span' && !element.attributes.length)) {
    unwrapElement(element);
  } else if (isNothing && inlinePasteTags.has(tag)) {
    element.remove();
  } else if (!element.hasChildNodes() && /^(?:p|div|h[1-6]|blockquote)$/.test(tag)) {
    // A paragraph holding a break isn't empty and stays as a blank line. Empty cells and list
    // items aren't named here, so tables keep their columns.
    element.remove();
  } else if (tag === 'div') {
    unwrapGroup(element);
  }
}

/** A division that only groups blocks says nothing in a note. */
function unwrapGroup(element: Element): void {
  if (element.attributes.length || !hasBlockChild(element)) return;
  // Loose text beside the blocks keeps the division, as unwrapping would let that text join the
  // line before or after it.
  const isGroup = [...element.childNodes].every(
    (child) => isBreak(child) || isBlockElement(child) || (isText(child) && !/\S/.test(child.data)),
  );
  if (isGroup) unwrapElement(element);
}
