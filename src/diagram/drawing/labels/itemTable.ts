/*
 * Turns an item's table rows into elements inside the header of its label. Rows without chip data
 * become a table of names and values, the others a flow of coloured chips below it, and both share
 * one container that is appended last. Texts of the table go through the same routine as other
 * label texts, so they may be rich, while chips take plain text.
 */
import type { TableRow } from '../../../../protocol';
import {
  hexToRgb,
  htmlToText,
  initials,
  mixColor,
  shownHtml,
  stripHtmlMarker,
  toCssRgb,
} from '../../../core';
import { tellEmbeddedSizes } from '../../model/imageSize';

/** A user data field drawn as a chip. */
interface DataChip {
  /** Kind. */
  t: 'text' | 'dot' | 'square' | 'person' | 'skip';
  /** Label, value and colour ("#rrggbb"). */
  l?: string;
  v: string;
  col?: string;
  /** 1: the value is a date. */
  d?: number;
}

export type DataRow = TableRow & { c?: DataChip };

const white = [255, 255, 255];
const black = [0, 0, 0];

/** Puts text into an element, a rich label as HTML. */
export function setLabelContent(element: HTMLElement, label: string): void {
  // Null means plain text, which goes in as textContent so that a "<" shows as typed. An empty
  // string still counts as HTML.
  const html = stripHtmlMarker(label);
  if (html === null) {
    element.textContent = label;
    return;
  }
  element.innerHTML = shownHtml(html);
  tellEmbeddedSizes(element);
}

/** Appends the item's table rows to its header: names and values first, then the chips. */
export function renderItemTable(header: HTMLElement, rows: DataRow[]): HTMLElement | undefined {
  // A row with chip data stays out of the table even if its kind is "skip", so such a row shows up
  // nowhere.
  const plain = rows.filter((row) => !row.c && (row.n?.trim() || row.v?.trim()));
  const chips = rows.flatMap((row) => (row.c && row.c.t !== 'skip' ? [row.c] : []));
  // Leaves the header untouched; the caller tells from undefined that there is no table.
  if (!plain.length && !chips.length) return undefined;
  const container = document.createElement('span');
  container.className = 'tvl-itemtable';
  if (plain.length) {
    const table = document.createElement('table');
    for (const { n, v } of plain) {
      const row = table.insertRow();
      // A row with only a name or only a value yields one text, whose cell spans both columns:
      // "Total" with a value of " " gives ["Total"].
      const texts = [n, v].map((text) => (text ?? '').trim()).filter((text) => text);
      for (const text of texts) {
        const cell = row.insertCell();
        if (texts.length === 1) cell.colSpan = 2;
        setLabelContent(cell, text);
        // Tested on the text without markup, so a rich number counts too: "-1,250.5 %" matches,
        // "12 kg" does not.
        if (/^-?[\d.,\s]+%?$/.test(htmlToText(text))) cell.className = 'tvl-number';
      }
    }
    container.append(table);
  }
  if (chips.length) {
    header.classList.add('tvl-with-chips');
    renderItemChips(container, chips);
  }
  header.append(container);
  return container;
}

function renderItemChips(container: HTMLElement, chips: DataChip[]): void {
  const flow = addSpan(container, 'tvl-itemchips');
  for (const { t, l, v, col, d } of chips) {
    const chip = addSpan(flow, 'tvl-chip');
    // With a colour that cannot be read the chip keeps the colours of the style sheet.
    if (col && hexToRgb(col)) {
      chip.style.background = mixColor(col, white, 0.86);
      chip.style.borderColor = mixColor(col, white, 0.6);
      chip.style.color = mixColor(col, black, 0.3);
    }
    if (t === 'person') addSpan(chip, 'tvl-chip-avatar', initials(v));
    else if (t === 'dot' || t === 'square') {
      const dot = addSpan(chip, t === 'dot' ? 'tvl-chip-dot' : 'tvl-chip-dot tvl-chip-square');
      if (col) dot.style.background = toCssRgb(col);
    }
    if (l) addSpan(chip, 'tvl-chip-label', l);
    addSpan(chip, d === 1 ? 'tvl-chip-date' : '', v);
  }
}

function addSpan(parent: HTMLElement, className: string, text = ''): HTMLSpanElement {
  const span = document.createElement('span');
  if (className) span.className = className;
  span.textContent = text;
  parent.append(span);
  return span;
}
