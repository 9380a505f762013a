import {
  isProgressShown,
  isWaitCover,
  listen,
  pause,
  ScriptedHand,
  touchInputActive,
  untilUncovered,
} from '../../core';
import { doBetweenKeys } from '../../widgets';
import type { Workspace } from '../../workspace';

const ownControls = '.tvl-pressable, button, input, textarea, .ui-slider, a[target]';

/** What is pressed there by itself; undefined where a view knows better what is meant. */
export function controlAt({ diagram }: Workspace, event: MouseEvent): Element | undefined {
  const beneath = elementBeneath(event);
  const isDrawn = diagram.surface.contains(beneath ?? null) || beneath?.localName === 'canvas';
  return beneath?.closest(ownControls) ?? (isDrawn ? undefined : beneath);
}

/** A dialog whose item is being stored is as good as closed. */
export const elementBeneath = ({ clientX, clientY }: MouseEvent): Element | undefined =>
  document
    .elementsFromPoint(clientX, clientY)
    .find((one) => !isWaitCover(one) && !one.matches('.editoverlay'));

/**
 * While something loads or moves a cover lies over all controls. Who presses one then means it all the same: it is pressed
 * once everything rests, unless it has gone by then, and keys that follow go where that leads.
 */
export function bindPressesAhead(grix: Workspace): void {
  let press: { on: Element; isCovered: boolean } | undefined;
  let last: Element | undefined;
  /** It was pressed last, and that is still to be done. */
  let waiting: Element | undefined;
  const begin = (event: MouseEvent) => {
    // One that waited is played while the user may hold the next.
    if (!event.isTrusted) return;
    const on = controlAt(grix, event);
    // The second of two quick clicks was meant for what the first one was on.
    const isMeant = event.button === 0 && (event.detail < 2 || on === last);
    last = on;
    press = on && isMeant && !isProgressShown() ? { on, isCovered: isWaitCover(event.target) } : undefined;
    // The button may go up in the frame, which tells nobody here.
    if (press?.isCovered && on?.localName === 'iframe') end(event);
  };
  const end = (event: MouseEvent) => {
    if (!event.isTrusted) return;
    const { on, isCovered } = press ?? {};
    press = undefined;
    if (!on || !(isCovered || isWaitCover(event.target)) || controlAt(grix, event) !== on) return;
    // Once more, because nothing seems to happen.
    if (on === waiting && event.detail < 2) return;
    waiting = on;
    const box = on.getBoundingClientRect();
    const [x, y] = [event.clientX - box.left, event.clientY - box.top];
    doBetweenKeys(async () => {
      // What a key before it has opened lies over it a task later.
      await pause();
      await untilUncovered();
      if (waiting === on) waiting = undefined;
      const { left, top } = on.getBoundingClientRect();
      const place = { x: left + x, y: top + y };
      if (!on.contains(document.elementFromPoint(place.x, place.y))) return;
      // A cover that came during the press has only kept the click from it.
      if (!isCovered) (on as HTMLElement).click();
      else new ScriptedHand({ finger: touchInputActive, place }).click();
    });
  };
  const first = { capture: true, passive: true };
  listen(document, 'mousedown.pressesAhead', begin, first);
  listen(document, 'mouseup.pressesAhead', end, first);
}
