import './fields.css';

/** The arrow button of a `tvl-combo` frame. The keyboard opens the list from the field itself. */
export function comboButton(id: string): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.tabIndex = -1;
  button.className = `tvl-combo-button ${id}`;
  button.setAttribute('aria-hidden', 'true');
  button.innerHTML =
    '<svg viewBox="0 0 24 24" width="16" height="16" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><path d="M6 9.5l6 6 6-6"/></svg>';
  return button;
}
