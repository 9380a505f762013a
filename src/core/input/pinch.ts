/** One turn of a wheel counts for more than that. */
const mostPinch = 50;

let isKeyDown = false;

/** To be called once, before the first wheel. */
export function watchControlKey(): void {
  // The pointer tells what a key did while another window had the focus.
  const watch = (event: KeyboardEvent | PointerEvent) => {
    isKeyDown = event.ctrlKey;
  };
  for (const type of ['keydown', 'keyup', 'pointermove'] as const)
    window.addEventListener(type, watch, { capture: true, passive: true });
}

/** Two fingers on a touchpad come as a wheel with Control, though nobody presses that key. */
export const isPinch = ({ ctrlKey, deltaY }: WheelEvent): boolean =>
  ctrlKey && !isKeyDown && Math.abs(deltaY) < mostPinch;
