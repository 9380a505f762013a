import type { Grix } from '../../component';
import { listen, nativeHost, overlayCount, sendAction } from '../../core';
import { settingsRequest } from './mapRequest';

/**
 * What was changed in another tab or window shows when the user comes back to this one: nobody is to undo or
 * edit what cannot be seen.
 */
export function watchOtherWindows(grix: Grix): void {
  if (nativeHost()) return;
  const { core, diagram, shell } = grix;
  // Whatever is stored or loaded under the wait screen shows its outcome itself.
  const isBusy = () =>
    document.hidden ||
    !diagram.view.reply ||
    overlayCount > 0 ||
    diagram.gestures.isMoving('item') ||
    diagram.gestures.isMoving('relation') ||
    shell.isEditing();
  const look = () => {
    if (isBusy()) return;
    const known = core.session.changeCounter;
    sendAction(
      settingsRequest(grix),
      ({ n, d }) => {
        if (n === 0 && d !== known && known === core.session.changeCounter && !isBusy()) void diagram.load();
      },
      () => true,
    );
  };
  listen(document, 'visibilitychange.otherWindows', look);
  listen(window, 'focus.otherWindows', look);
}
