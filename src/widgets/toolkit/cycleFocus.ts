const FOCUSABLE =
  'input, select, textarea, button, a[href], iframe, [tabindex]:not([tabindex="-1"]), [contenteditable="true"]';

export const isSeen = (element: Element): boolean => element.checkVisibility({ visibilityProperty: true });

/** Lets the Tab key go round inside of an element, instead of to what lies beneath it. */
export function cycleFocus(element: HTMLElement, event: KeyboardEvent): void {
  if (event.keyCode !== 9 || event.defaultPrevented) return;
  const stops = [...element.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && isSeen(stop),
  );
  const end = event.shiftKey ? stops[0] : stops.at(-1);
  if (document.activeElement !== end && document.activeElement !== element) return;
  event.preventDefault();
  (event.shiftKey ? stops.at(-1) : stops[0])?.focus();
}
