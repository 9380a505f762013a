import type { Grix } from '../../component';
import { isApplePlatform, setCancelRequested } from '../../core';
import { isEditing } from '../toolbars/editOverlay';
import { closeTopmost } from './backButton';
import { findShortcut } from './shortcuts';

const field = 'input, textarea, select, iframe, [contenteditable="true"], [contenteditable=""]';
const control = 'button, .tvl-pressable, [role="slider"]';

/** All keys that no control took for itself. False: the key was used. */
export function onDocumentKeyDown(grix: Grix, event: KeyboardEvent): false | undefined {
  if (event.defaultPrevented || event.isComposing) return undefined;
  if (isEscape(event)) return leave(grix) ? false : undefined;
  if (!reachesDiagram(grix, event)) return undefined;
  return findShortcut(event)?.run(grix, event) ? false : undefined;
}

const isEscape = ({ keyCode, metaKey, ctrlKey, altKey }: KeyboardEvent): boolean =>
  keyCode === 27 || (keyCode === 190 && metaKey && !ctrlKey && !altKey && isApplePlatform());

function leave(grix: Grix): boolean {
  const { diagram } = grix;
  // Long loops watch this.
  setCancelRequested(true);
  const dragging = diagram.gestures.isMoving('item') || diagram.gestures.isMoving('relation');
  if (!dragging) return closeTopmost(grix, false);
  diagram.itemDrag.end();
  diagram.relationDrag.end();
  return true;
}

/** No field has the focus, and nothing covers the diagram. */
function reachesDiagram(grix: Grix, { keyCode }: KeyboardEvent): boolean {
  const focused = document.activeElement;
  if (focused?.matches(field)) return false;
  // These keys press a focused control, or lead on to the next one.
  if (focused?.matches(control) && [9, 13, 32].includes(keyCode)) return false;
  return !document.querySelector('.ui-dialog-backdrop') && !isEditing(grix.element);
}
