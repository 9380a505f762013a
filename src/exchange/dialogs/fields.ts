import { escapeHtml, getStoredString, makeElement, parseProperties, storeValue } from '../../core';
import type { Dialog, DialogOptions } from '../../widgets';
import './dialogs.css';
import './fields.css';

/** A control with its label above it. */
export function labelled(text: string, control: HTMLElement): HTMLLabelElement {
  const label = document.createElement('label');
  label.className = 'tvl-exchange-field';
  label.append(text, control);
  return label;
}

/** Explains the fields of a row; stands below them. */
export const hintBelow = (text: string): HTMLElement =>
  Object.assign(document.createElement('small'), { textContent: text });

export function textInput(id: string, value: string): HTMLInputElement {
  const input = document.createElement('input');
  input.type = 'text';
  input.className = id;
  input.value = value;
  return input;
}

export function selectList(
  id: string,
  entries: readonly [value: string, text: string][],
  value: string,
): HTMLSelectElement {
  const select = document.createElement('select');
  select.className = id;
  for (const [each, text] of entries) select.append(new Option(text, each, false, each === value));
  return select;
}

/** Puts another text into a field and shows its beginning. Undo brings back what was typed there. */
export function replaceText(area: HTMLTextAreaElement, text: string): void {
  area.focus();
  area.select();
  // As text, browsers type it line by line, which holds up the page for minutes when there are thousands.
  const isReplaced =
    document.execCommand('insertHTML', false, escapeHtml(text)) ||
    document.execCommand('insertText', false, text);
  if (!isReplaced) area.value = text;
  area.setSelectionRange(0, 0);
  area.scrollTo(0, 0);
}

/** A button beside the field that it fills, or changes. */
export function toolButton(id: string, text: string, click: () => unknown): HTMLButtonElement {
  const button = makeElement(`ui-button ${id}`, text, 'button');
  button.type = 'button';
  button.addEventListener('click', click);
  return button;
}

export function checkBox(id: string, label: string, checked: boolean): [HTMLLabelElement, HTMLInputElement] {
  const box = document.createElement('input');
  box.type = 'checkbox';
  box.className = id;
  box.checked = checked;
  const line = document.createElement('label');
  line.className = 'tvl-exchange-choice';
  line.append(box, label);
  return [line, box];
}

/** Fields side by side where there is room. */
export function fieldRow(...fields: HTMLElement[]): HTMLElement {
  const row = document.createElement('div');
  row.className = 'tvl-exchange-row';
  row.append(...fields);
  return row;
}

/** A line that says what went wrong; empty it is not there. */
export function messageLine(...classes: string[]): HTMLElement {
  const line = document.createElement('p');
  line.classList.add('tvl-exchange-message', ...classes);
  line.setAttribute('role', 'alert');
  return line;
}

interface Size {
  w?: number;
  h?: number;
}

/** Lets a dialog be resized and remembers its size on this device. */
export function keptSize(key: string): Pick<DialogOptions, 'width' | 'height' | 'resizable' | 'onresized'> {
  const { w, h } = parseProperties<Size>(getStoredString(key, '')) ?? {};
  const atLeast = (smallest: number, value: number) => Math.max(200, Math.min(smallest, value));
  // On a phone there is no room to spare.
  if (innerWidth < 600) return { width: innerWidth, height: innerHeight };
  return {
    width: Number(w) || 600,
    height: Number(h) || 450,
    resizable: { width: 600, height: 300 },
    onresized: ({ element }: Dialog) => {
      const size = {
        w: atLeast(innerWidth - 200, element.offsetWidth),
        h: atLeast(innerHeight - 50, element.offsetHeight),
      };
      storeValue(key, JSON.stringify(size));
    },
  };
}
