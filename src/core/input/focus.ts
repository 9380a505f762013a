const openers = new WeakMap<Element, Element>();
let ground: HTMLElement | undefined;

/** Names the element that has the focus while nothing else has it: the diagram, whose keys then work. */
export function setFocusGround(element: HTMLElement): void {
  ground = element;
}

/** Takes the focus from what the user has left. The next key, Tab included, belongs to the diagram. */
export function dropFocus(): void {
  const focused = document.activeElement;
  if (ground?.checkVisibility()) ground.focus({ preventScroll: true });
  // Its place would be where the next Tab starts from.
  if (focused instanceof HTMLElement && document.activeElement === focused && focused !== ground)
    focused.blur();
}

/** To be called before something goes that has no opener: the focus would go with it. */
export function dropFocusIn(element: Element): void {
  if (element.contains(document.activeElement)) dropFocus();
}

/** Hands the focus on from what has done its work or goes: from the bare page, the next keys would reach the diagram. */
export function passFocus(from: Element, to: HTMLElement): void {
  if (from.contains(document.activeElement)) to.focus({ preventScroll: true });
}

/** To be called when something opens, before it takes the focus. */
export function rememberFocus(opened: Element, focused = document.activeElement): void {
  if (!focused || focused === document.body) openers.delete(opened);
  else if (!opened.contains(focused)) openers.set(opened, focused);
}

/**
 * Gives the focus back to where it was before something opened. What is gone or hidden meanwhile, such as the entry
 * of a menu, passes it on to what its own menu was opened from.
 */
export function returnFocus(closed: Element): void {
  let opener = openers.get(closed);
  openers.delete(closed);
  while (opener && !(opener.isConnected && opener.checkVisibility({ visibilityProperty: true }))) {
    let around: Element | null = opener;
    while (around && !openers.has(around)) around = around.parentElement;
    opener = around ? openers.get(around) : undefined;
    if (around) openers.delete(around);
  }
  if (opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  // A text that is written in a frame needs it there, too.
  if (opener instanceof HTMLIFrameElement) opener.contentDocument?.body.focus({ preventScroll: true });
  if (!opener || document.activeElement !== opener) dropFocus();
}

/**
 * Gives the focus to a field of which only the list or calendar was asked for, or to a text that one may only want to
 * see: the on-screen keyboard stays away.
 */
export function focusWithoutKeyboard(
  field: HTMLElement,
  focus = () => field.focus({ preventScroll: true }),
): void {
  const { inputMode } = field;
  if (!field.matches(':focus') && inputMode !== 'none') {
    field.inputMode = 'none';
    const restore = () => {
      field.inputMode = inputMode;
    };
    // Who then taps into it wants to type.
    for (const event of ['pointerdown', 'blur']) field.addEventListener(event, restore, { once: true });
  }
  focus();
}

const focusable =
  'input, select, textarea, button, a[href], iframe, [tabindex]:not([tabindex="-1"]), [contenteditable="true"]';

export const isSeen = (element: Element): boolean => element.checkVisibility({ visibilityProperty: true });

/** What the Tab key reaches in an element. */
export const findStops = (element: HTMLElement): HTMLElement[] =>
  [...element.querySelectorAll<HTMLElement>(focusable)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && isSeen(stop),
  );
