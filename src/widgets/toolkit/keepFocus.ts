import { controlOf } from '../registry';
import { Autocomplete } from './autocomplete';

/** What takes the focus, and texts to be copied. */
const takesPress =
  'input, textarea, select, button, a, [tabindex="0"], [contenteditable="true"], .ui-dialog-selectable';

/** Who presses beside the fields of a dialog, or moves it, goes on typing where they were. */
export function keepFocus(dialog: HTMLElement, event: MouseEvent): void {
  const focused = document.activeElement;
  const pressed = event.target as Element;
  if (focused === dialog || !dialog.contains(focused) || pressed.closest(takesPress)) return;
  event.preventDefault();
  controlOf(focused, Autocomplete)?.close();
}
