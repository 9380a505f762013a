import { makeElement } from '../../core';
import './axisDialogs.css';

/** Adds a line of text: a hint, or the name of what follows. */
export function addText(container: Element, name: string, text: string): HTMLElement {
  const line = makeElement(`tvl-kanban-${name}`, text, 'p');
  container.append(line);
  return line;
}

export function addCheckbox(container: Element, text: string, ticked: boolean): HTMLInputElement {
  const row = document.createElement('label');
  row.className = 'tvl-kanban-check';
  const box = document.createElement('input');
  Object.assign(box, { type: 'checkbox', checked: ticked });
  row.append(box, text);
  container.append(row);
  return box;
}
