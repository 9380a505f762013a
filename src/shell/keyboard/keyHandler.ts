import { isInField, isProgressShown } from '../../core';
import type { Workspace } from '../../workspace';
import { findShortcut } from './shortcuts';

/** Those of the whole application; all others are for what has the focus. */
const isCommand = ({ ctrlKey, metaKey, altKey, keyCode, key }: KeyboardEvent): boolean =>
  ((ctrlKey || metaKey || altKey) && keyCode !== 8) || key === '?';

/** All keys that no control took for itself. False: the key was used. */
export function onDocumentKeyDown(grix: Workspace, event: KeyboardEvent): false | undefined {
  if (event.defaultPrevented || event.isComposing) return undefined;
  const shortcut = findShortcut(event);
  if (!shortcut || !(shortcut.keys.everywhere || reachesDiagram(grix, event))) return undefined;
  if (grix.shell.covers.blocks('keys') && !shortcut.keys.whileReading) return undefined;
  return shortcut.run(grix, event) ? false : undefined;
}

/** The diagram has the focus, or the key is for all but fields; and nothing covers the diagram. */
function reachesDiagram(grix: Workspace, event: KeyboardEvent): boolean {
  if (isInField()) return false;
  // The pointer reaches nothing either, and what is done now would become a part of the import.
  if (isProgressShown()) return false;
  if (!grix.diagram.hasFocus && !isCommand(event)) return false;
  return !grix.shell.covers.blocks('everything');
}
