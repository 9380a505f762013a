import { clampPopupPosition, keepAboveOnScreenKeyboard, touchInputActive } from '../../core';
import { controlOf } from '../registry';
import { Autocomplete } from '../toolkit';

/** Keeps the field that has the focus above an on-screen keyboard. Returns what ends the watch. */
export function liftFields(dialog: HTMLElement, container: HTMLElement): () => void {
  const view = window.visualViewport;
  const focusedField = (): HTMLElement | undefined => {
    const focused = document.activeElement as HTMLElement | null;
    const isField = focused?.matches('input[type=text], div[contenteditable="true"]');
    return isField && dialog.contains(focused) ? focused! : undefined;
  };
  const lift = () => {
    const field = focusedField();
    if (!field || !dialog.checkVisibility()) return;
    const suggests = controlOf(field, Autocomplete) !== undefined;
    keepAboveOnScreenKeyboard(dialog, field, suggests ? 150 : 10);
  };
  const onFocus = () => {
    if (!touchInputActive || !dialog.checkVisibility() || !focusedField()) return;
    if (view) {
      view.addEventListener('resize', lift);
      if (view.height < innerHeight) lift();
    } else if (screen.width < 700) {
      const [left, top] = clampPopupPosition(dialog.offsetParent, container, dialog, 0, 0);
      Object.assign(dialog.style, { left: `${left}px`, top: `${top}px` });
    }
  };
  dialog.addEventListener('focusin', onFocus);
  return () => {
    dialog.removeEventListener('focusin', onFocus);
    view?.removeEventListener('resize', lift);
  };
}
