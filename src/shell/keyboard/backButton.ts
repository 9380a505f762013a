import { isAndroidHost, sendNativeAction } from '../../core';
import { controlOf, SideGallery, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { slideTime } from '../galleries/slideTime';
import { browse } from './browse';

/** What can be left, the topmost first. Each step does so and says whether there was something to leave. */
const steps: ((grix: Workspace) => boolean)[] = [
  ({ shell }) => shell.covers.closeTopmost(),
  () => {
    const open = tvltooltip.isvisible();
    if (open) tvltooltip.close();
    return open;
  },
  ({ shell }) => shell.quickAccess.search.leave(),
  ({ shell }) => shell.quickAccess.stopRotation(),
  ({ editing }) => editing.emptyState.collapse(),
  ({ diagram }) => {
    // In a panel Escape is for the panel.
    const selected = diagram.hasFocus && diagram.selection.select(-1);
    // The next Tab leads on from the diagram.
    if (selected) diagram.focus();
    return selected;
  },
  ({ shell }) => {
    const open = shell.besides.visible;
    if (open) shell.besides.hideNow();
    return open;
  },
  (grix) => {
    const panels = grix.element.querySelectorAll('.tvl-sidegalleryremainder > .tvl-sidegallery');
    const open = [...panels].find((panel) => panel.checkVisibility());
    return controlOf(open, SideGallery)?.close(slideTime(grix)) ?? false;
  },
];

/** Closes the topmost open thing; with nothing open it may go back to the item visited before. */
export function closeTopmost(grix: Workspace, mayGoBack: boolean): boolean {
  const { columns } = grix.views.shown;
  const goBack = () => (columns ? columns.closeLast() : browse(grix, 1));
  const handled = steps.some((close) => close(grix)) || (mayGoBack && goBack());
  if (isAndroidHost()) {
    sendNativeAction({ action: 'onbackbtnpressedcallback', backbtnhandled: Number(handled) });
  }
  return handled;
}
