import { touchInputActive } from '../../core';

/** The words beside the pointer. They stay within the panel's sides, and above the pointer where there is no room below. */
export class Tip {
  readonly element = document.createElement('div');

  constructor() {
    this.element.className = 'tvl-timeline-tooltip';
    this.element.hidden = true;
  }

  /** @param x, y the pointer in the panel */
  show(text: string, x: number, y: number): void {
    const { element } = this;
    const panel = element.parentElement!;
    if (element.textContent !== text) element.textContent = text;
    element.hidden = false;
    const { offsetWidth, offsetHeight } = element;
    const left = Math.max(4, Math.min(x + 12, panel.clientWidth - offsetWidth - 4));
    // A finger hides what is below it.
    const isBelow = !touchInputActive && y + 18 + offsetHeight < panel.clientHeight;
    const top = isBelow ? y + 18 : y - offsetHeight - (touchInputActive ? 32 : 8);
    element.style.translate = `${left}px ${top}px`;
  }

  hide(): void {
    this.element.hidden = true;
  }
}
