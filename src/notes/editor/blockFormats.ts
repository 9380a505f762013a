import { showBlanks } from './blanks';
import { keepSelection } from './caret';
import { selectedBlocks } from './lines';
import {
  changeListKind,
  indentItems,
  kindOf,
  type ListKind,
  liftItem,
  makeList,
  outdentItems,
} from './lists';
import { closestIn, hasBlockChild, indentingQuote } from './nodes';
import type { NoteEditor } from './noteEditor';

export type BlockFormat = 'p' | 'h1' | 'h2' | 'h3' | 'h4' | 'h5' | 'h6' | 'blockquote' | 'pre' | ListKind;

/** Attributes that a block keeps when it becomes another one. */
const keptAttributes = ['style', 'align', 'dir'];

function rename(block: HTMLElement, tag: string): HTMLElement {
  if (block.localName === tag) return block;
  const other = block.ownerDocument.createElement(tag);
  for (const name of keptAttributes) {
    const value = block.getAttribute(name);
    if (value) other.setAttribute(name, value);
  }
  other.append(...block.childNodes);
  block.replaceWith(other);
  return other;
}

/** Lines of code are divided by line ends and laid out by blanks, which other blocks don't show. */
export function breakAtLineEnds(code: HTMLElement): void {
  const page = code.ownerDocument;
  const walker = page.createTreeWalker(code, NodeFilter.SHOW_TEXT);
  let isStart = true;
  while (walker.nextNode()) {
    let text = walker.currentNode as Text;
    for (let end = text.data.indexOf('\n'); ; end = text.data.indexOf('\n')) {
      const rest = end < 0 ? null : text.splitText(end);
      const shown = showBlanks(text.data, isStart);
      if (shown !== text.data) text.data = shown;
      isStart = rest !== null || (isStart && text.length === 0);
      if (!rest) break;
      rest.deleteData(0, 1);
      text.after(page.createElement('br'));
      text = rest;
    }
    walker.currentNode = text;
  }
}

/** Makes a heading or code block a paragraph. */
export function toParagraph(block: HTMLElement): HTMLElement {
  if (block.localName === 'pre') breakAtLineEnds(block);
  return rename(block, 'p');
}

/** Takes a line out of the quote around it, which is divided there. */
export function liftFromQuote(line: HTMLElement): HTMLElement {
  if (line.localName === 'blockquote') return rename(line, 'p');
  const quote = closestIn(line.ownerDocument.body, line.parentNode, 'blockquote, li, td, th');
  if (quote?.localName !== 'blockquote' || line.parentNode !== quote) return line;
  const rest = quote.cloneNode(false) as HTMLElement;
  rest.removeAttribute('id');
  while (line.nextSibling) rest.append(line.nextSibling);
  quote.after(line, ...(rest.childElementCount || rest.textContent?.trim() ? [rest] : []));
  if (!quote.childElementCount && !quote.textContent?.trim()) quote.remove();
  return line;
}

/** The lines of a quote that was in a list item, without the quote. */
function openQuote(block: HTMLElement): HTMLElement[] {
  if (block.localName !== 'blockquote' || !hasBlockChild(block)) return [block];
  const lines = [...block.children] as HTMLElement[];
  block.replaceWith(...block.childNodes);
  return lines.flatMap(openQuote);
}

/** Frees a block of lists, quotes, headings and code, so that it can become anything. */
function toPlainLines(block: HTMLElement): HTMLElement[] {
  const blocks = block.localName === 'li' ? liftItem(block).flatMap(openQuote) : [block];
  return blocks
    .filter((part) => !part.matches('ul, ol, table, hr'))
    .map((part) => liftFromQuote(toParagraph(part)));
}

function quoteTogether(lines: HTMLElement[]): void {
  if (lines.length === 1) {
    rename(lines[0]!, 'blockquote');
    return;
  }
  let wrapper: HTMLElement | undefined;
  for (const line of lines) {
    if (!wrapper || wrapper.nextElementSibling !== line) {
      wrapper = line.ownerDocument.createElement('blockquote');
      line.before(wrapper);
    }
    wrapper.append(line);
  }
}

/** Lines of one code block, divided by line ends. */
function joinAsCode(lines: HTMLElement[]): void {
  let code: HTMLElement | undefined;
  for (const line of lines) {
    if (code?.nextElementSibling === line) {
      code.append('\n', ...line.childNodes);
      line.remove();
    } else {
      code = rename(line, 'pre');
    }
    for (const br of code.querySelectorAll('br')) {
      if (code.textContent) br.remove();
    }
  }
}

/** Gives the selected lines a format. */
export function setBlockFormat(editor: NoteEditor, format: BlockFormat): void {
  const { body, document: page, ranges } = editor;
  keepSelection(page, () => {
    const blocks = selectedBlocks(body, ranges);
    if (format === 'ul' || format === 'ol' || format === 'checklist') {
      setListKind(blocks, format, ranges);
      return;
    }
    const lines = blocks.flatMap(toPlainLines);
    if (format === 'blockquote') quoteTogether(lines);
    else if (format === 'pre') joinAsCode(lines);
    else for (const line of lines) rename(line, format);
  });
}

function setListKind(blocks: HTMLElement[], kind: ListKind, ranges: Range[]): void {
  const items = blocks.filter(({ localName }) => localName === 'li');
  const nested = items.flatMap((item) => [...item.querySelectorAll<HTMLElement>('ul, ol')]);
  const lists = new Set([
    ...nested.filter((list) => ranges.some((range) => range.intersectsNode(list))),
    ...items.map((item) => item.parentElement!),
  ]);
  for (const list of lists) changeListKind(list, kind);
  const others = blocks.filter(({ localName }) => localName !== 'li');
  makeList(others.flatMap(toPlainLines), kind);
}

/** Makes a list of the selected lines, or paragraphs when they all are items of such a list. */
export function toggleList(editor: NoteEditor, kind: ListKind): void {
  const { body, document: page, ranges } = editor;
  const blocks = keepSelection(page, () => selectedBlocks(body, ranges));
  const isList = blocks.every((block) => block.localName === 'li' && kindOf(block.parentElement!) === kind);
  setBlockFormat(editor, isList ? 'p' : kind);
}

export function alignBlocks(editor: NoteEditor, alignment: string): void {
  const { body, document: page, ranges } = editor;
  keepSelection(page, () => {
    for (const block of selectedBlocks(body, ranges)) {
      block.removeAttribute('align');
      block.style.textAlign = alignment;
      if (!block.getAttribute('style')) block.removeAttribute('style');
    }
  });
}

/** Makes the text of a quote a paragraph in it. */
export function wrapText(quote: HTMLElement): HTMLElement {
  const paragraph = quote.ownerDocument.createElement('p');
  paragraph.append(...quote.childNodes);
  quote.append(paragraph);
  return paragraph;
}

const indentation = 40;

/** Moves the selected lines to the right or back; items of lists go one level down or up. */
export function indentBlocks(editor: NoteEditor, by: 1 | -1): void {
  const { body, document: page, ranges } = editor;
  keepSelection(page, () => {
    const blocks = selectedBlocks(body, ranges);
    const items = blocks.filter(({ localName }) => localName === 'li');
    if (by > 0) indentItems(items);
    else outdentItems(items);
    const moved = blocks.flatMap((block) => {
      if (block.localName === 'li') return [];
      const line = block.matches(indentingQuote) ? wrapText(block) : block;
      // What isn't indented by itself goes back with the quote around it.
      const isQuoteMoved = by < 0 && !line.style.marginLeft;
      return (isQuoteMoved && closestIn(body, line, 'blockquote[style*="margin" i]')) || line;
    });
    for (const block of new Set(moved)) {
      if (block.matches(indentingQuote)) {
        block.replaceWith(...block.childNodes);
        continue;
      }
      const margin = Math.max(0, (Number.parseFloat(block.style.marginLeft) || 0) + by * indentation);
      block.style.marginLeft = margin ? `${margin}px` : '';
      if (!block.getAttribute('style')) block.removeAttribute('style');
    }
  });
}
