import { listen, unlisten } from '../../core';
import { controlOf } from '../registry';
import { Autocomplete, DatePicker } from '../toolkit';
import type { TextEditor } from './editorDocument';

const ENTER = [10, 13];

export interface DialogEnds {
  ok: (shift: boolean) => void;
  cancel: () => unknown;
}

export const isCancelKey = (event: KeyboardEvent) =>
  event.keyCode === 27 || (event.keyCode === 190 && event.metaKey && !event.ctrlKey && !event.altKey);

export const isOkKey = (event: KeyboardEvent) =>
  ENTER.includes(event.keyCode) && (event.ctrlKey || event.metaKey);

/** Nothing is left to choose in the open list. Of several items with one name, one has to be chosen. */
function isWrittenOut(input: HTMLInputElement): boolean {
  const list = controlOf(input, Autocomplete);
  return !input.matches('.tvl-selectitem') && list?.isentry() === true && !list.highlighted;
}

/** Enter and Escape in the fields of a page end the dialog, before the fields themselves see them. */
export function bindFieldKeys(area: HTMLElement, { ok, cancel }: DialogEnds): void {
  const onKey = (event: KeyboardEvent) => {
    const input = event.target;
    const isEnter = ENTER.includes(event.keyCode);
    if (!(input instanceof HTMLInputElement) || event.isComposing || !(isEnter || isCancelKey(event))) return;
    const isOk = isOkKey(event);
    if (input.classList.contains('tvl-selecttag') && !(event.ctrlKey || event.metaKey)) return;
    // The key is meant for the open list or calendar.
    const isChoosing = input.ariaExpanded === 'true' || controlOf(input, Autocomplete)?.isChoosing;
    if (isChoosing && !isOk && !(isEnter && isWrittenOut(input))) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (isOk) {
      controlOf(input, Autocomplete)?.finish();
      controlOf(input, DatePicker)?.close();
    }
    if (isEnter) ok(event.shiftKey);
    else cancel();
  };
  unlisten(area, 'keydown.tvlTabbedDialog');
  listen(area, 'keydown.tvlTabbedDialog', onKey, { capture: true });
}

/** The keys of a text page; false for those that were used. `turn` goes to the next or the previous page. */
export function useEditorKey(
  event: KeyboardEvent,
  { body, blockTag }: TextEditor,
  { ok, cancel, turn }: DialogEnds & { turn: (step: 1 | -1) => void },
): false | undefined {
  if (event.isComposing || event.defaultPrevented) return undefined;
  if (isOkKey(event)) {
    ok(event.shiftKey);
    return false;
  }
  if (isCancelKey(event)) {
    cancel();
    return false;
  }
  if (event.keyCode !== 9 || event.ctrlKey || event.metaKey || event.altKey) return undefined;
  // Lists and tables use the key themselves.
  const inDocument = event.currentTarget === body;
  if (inDocument && ['li', 'td', 'th'].includes(blockTag)) {
    return undefined;
  }
  turn(event.shiftKey ? -1 : 1);
  return false;
}
