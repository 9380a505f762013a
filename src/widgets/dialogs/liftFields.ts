import { clampPopupPosition, keepAboveOnScreenKeyboard, touchInputActive } from '../../core';
import { controlOf } from '../registry';
import { Autocomplete } from '../toolkit';

/** Keeps the field that has the focus above an on-screen keyboard. Returns what ends the watch. */
export function liftFields(dialog: HTMLElement, container: HTMLElement): () => void {
  const view = window.visualViewport;
  const fields = [...dialog.querySelectorAll<HTMLElement>('input[type=text], div[contenteditable="true"]')];
  const lift = () => {
    const field = fields.find((candidate) => candidate === document.activeElement);
    if (!field || !dialog.checkVisibility()) return;
    const suggests = controlOf(field, Autocomplete) !== undefined;
    keepAboveOnScreenKeyboard(dialog, field, suggests ? 150 : 10);
  };
  const onFocus = () => {
    if (!touchInputActive || !dialog.checkVisibility()) return;
    if (view) {
      view.addEventListener('resize', lift);
      if (view.height < innerHeight) lift();
    } else if (screen.width < 700) {
      const [left, top] = clampPopupPosition(dialog.offsetParent, container, dialog, 0, 0);
      Object.assign(dialog.style, { left: `${left}px`, top: `${top}px` });
    }
  };
  for (const field of fields) field.addEventListener('focus', onFocus);
  return () => view?.removeEventListener('resize', lift);
}
