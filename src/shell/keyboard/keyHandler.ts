import type { Grix } from '../../component';
import { isApplePlatform, setCancelRequested } from '../../core';
import { isEditing } from '../toolbars/editOverlay';
import { closeTopmost } from './backButton';
import { findShortcut } from './shortcuts';

const field = 'input, textarea, select, iframe, [contenteditable="true"], [contenteditable=""]';
/** Those of the whole application; all others are for what has the focus. */
const isCommand = ({ ctrlKey, metaKey, altKey, keyCode }: KeyboardEvent): boolean =>
  (ctrlKey || metaKey || altKey) && keyCode !== 8;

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
  const { diagram, shell } = grix;
  // Long loops watch this.
  setCancelRequested(true);
  if (shell.galleries.search.running) return true;
  const dragging = diagram.gestures.isMoving('item') || diagram.gestures.isMoving('relation');
  if (!dragging) return closeTopmost(grix, false);
  diagram.itemDrag.end();
  diagram.relationDrag.end();
  return true;
}

/** The diagram has the focus, or the key is for all but fields; and nothing covers the diagram. */
function reachesDiagram(grix: Grix, event: KeyboardEvent): boolean {
  if (document.activeElement?.matches(field)) return false;
  if (!grix.diagram.hasFocus && !isCommand(event)) return false;
  return !document.querySelector('.ui-dialog-backdrop') && !isEditing(grix.element);
}
