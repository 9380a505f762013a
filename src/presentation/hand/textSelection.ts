import { boxInWindow, findTextRange } from '../../core';
import type { Hand } from './hand';
import { fieldOf } from './typing';

/** Selects the first place of a text, in any case of letters, as one drags over it. False when it isn't there. */
export async function screenplaySelectText(hand: Hand, element: HTMLElement, text: string): Promise<boolean> {
  const field = fieldOf(element);
  const wanted = text.toLowerCase();
  if ('setSelectionRange' in field) {
    const input = field as HTMLInputElement;
    const start = input.value.toLowerCase().indexOf(wanted);
    if (start < 0) return false;
    input.focus({ preventScroll: true });
    input.setSelectionRange(start, start + text.length);
    return true;
  }
  const page = field.ownerDocument;
  const start = field.textContent.toLowerCase().indexOf(wanted);
  if (start < 0) return false;
  const range = findTextRange(field, start, start + text.length);
  const select = () => {
    field.focus({ preventScroll: true });
    page
      .getSelection()
      ?.setBaseAndExtent(range.startContainer, range.startOffset, range.endContainer, range.endOffset);
  };
  // What a screenplay writes over the page is nothing to click on.
  if (field.closest('.tvl-screenplay-text-panel')) {
    select();
    return true;
  }
  range.startContainer.parentElement?.scrollIntoView({ block: 'nearest' });
  const corner = boxInWindow(page.documentElement);
  const own = page.documentElement.getBoundingClientRect();
  const { left, right, top, bottom } = range.getBoundingClientRect();
  const [dx, y] = [corner.left - own.left, corner.top - own.top + (top + bottom) / 2];
  if (!(await hand.reach({ x: left + dx, y }))) return false;
  await hand.drag({ x: right + dx, y }, { on: field, beforeRelease: select });
  return true;
}

export function moveCaretToEnd(element: HTMLElement): void {
  const field = fieldOf(element);
  field.focus({ preventScroll: true });
  const selection = field.ownerDocument.getSelection();
  selection?.selectAllChildren(field);
  selection?.collapseToEnd();
}
