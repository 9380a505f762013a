import { isTouchEvent, listen } from '../../core';

/** Pixels from which a finger is seen to move. */
const slack = 8;

const scrolledBy = ({ target }: Event): number => {
  let sum = 0;
  for (let at = target as Element | null; at; at = at.parentElement) sum += at.scrollTop;
  return sum;
};

/**
 * Lets the matching elements of a container be chosen by mouse, key and tap. The tap of a finger that moved or
 * scrolled chooses nothing.
 */
export function bindTapClick(
  container: HTMLElement,
  selector: string,
  run: (element: HTMLElement) => void,
): void {
  let tap: { x: number; y: number; scrolled: number; moved: boolean } | undefined;
  const chosen = ({ target }: Event) => (target as Element).closest<HTMLElement>(selector);
  const passive = { passive: true };
  listen(
    container,
    'touchstart',
    (event) => {
      const [{ pageX: x, pageY: y }, other] = event.touches;
      tap = { x, y, scrolled: scrolledBy(event), moved: other !== undefined };
    },
    passive,
  );
  listen(
    container,
    'touchmove',
    ({ touches: [{ pageX, pageY }] }) => {
      if (tap && Math.max(Math.abs(pageX - tap.x), Math.abs(pageY - tap.y)) > slack) tap.moved = true;
    },
    passive,
  );
  listen(container, 'click', (event) => {
    const element = chosen(event);
    if (!element) return;
    event.stopPropagation();
    const moved = tap && (tap.moved || tap.scrolled !== scrolledBy(event));
    tap = undefined;
    if (!moved || !isTouchEvent(event)) run(element);
  });
  listen(container, 'keydown', (event) => {
    const element = event.key === 'Enter' || event.key === ' ' ? chosen(event) : null;
    if (!element) return undefined;
    run(element);
    return false;
  });
  // The arrow keys still belong to the diagram after a choice.
  listen(container, 'mousedown', (event) => {
    if (chosen(event)) event.preventDefault();
  });
}
