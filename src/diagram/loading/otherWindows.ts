import type { Grix } from '../../component';
import { listen, nativeHost, overlayCount, sendAction } from '../../core';
import { settingsRequest } from './mapRequest';

/** Milliseconds until somebody who is busy is looked at again. */
const patience = 500;

/**
 * What was changed in another tab or window shows when the user comes back to this one: nobody is to undo or
 * edit what cannot be seen.
 */
export function watchOtherWindows(grix: Grix): void {
  if (nativeHost()) return;
  const { core, diagram, shell } = grix;
  // Whatever is stored or loaded under the wait screen shows its outcome itself.
  const isBusy = () =>
    overlayCount > 0 ||
    diagram.gestures.isMoving('item') ||
    diagram.gestures.isMoving('relation') ||
    shell.isEditing();
  let timer = 0;
  const lookLater = () => {
    timer = window.setTimeout(look, patience);
  };
  const look = () => {
    clearTimeout(timer);
    if (document.hidden || !diagram.view.reply) return;
    if (isBusy()) {
      lookLater();
      return;
    }
    const known = core.session.changeCounter;
    sendAction(
      settingsRequest(grix),
      ({ n, d, bm }) => {
        if (n !== 0 || d === known || known !== core.session.changeCounter) return;
        if (isBusy()) {
          lookLater();
          return;
        }
        core.readBookmarks(bm);
        void diagram.load();
      },
      () => true,
    );
  };
  listen(document, 'visibilitychange.otherWindows', look);
  listen(window, 'focus.otherWindows', look);
}
