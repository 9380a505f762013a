import { onDrag } from './drag';

const REACHABLE = 48;

/** Fixes an element that its style sheet centres where it is now, so that it can be moved and resized. */
export function pin(element: HTMLElement): void {
  // Measured while it still rises into view, it would be placed beside its pointer.
  for (const movement of element.getAnimations()) movement.finish();
  const { offsetLeft, offsetTop, style } = element;
  Object.assign(style, {
    left: `${offsetLeft}px`,
    top: `${offsetTop}px`,
    right: 'auto',
    bottom: 'auto',
    margin: '0',
  });
}

/** Lets the user move an element by its handle. A part of the handle always stays in the window. */
export function makeMovable(element: HTMLElement, handle: HTMLElement, moved?: () => void): () => void {
  let left = 0;
  let top = 0;
  let room = { left: 0, right: 0, top: 0, bottom: 0 };
  handle.classList.add('ui-draggable-handle');
  return onDrag(handle, {
    distance: 3,
    start: ({ event }) => {
      if ((event.target as Element).closest('button, input, a, select, textarea')) return false;
      pin(element);
      const box = element.getBoundingClientRect();
      left = element.offsetLeft;
      top = element.offsetTop;
      room = {
        left: REACHABLE - box.right,
        right: innerWidth - REACHABLE - box.left,
        top: -box.top,
        bottom: innerHeight - REACHABLE - box.top,
      };
      return true;
    },
    move: ({ dx, dy }) => {
      element.style.left = `${left + Math.min(room.right, Math.max(room.left, dx))}px`;
      element.style.top = `${top + Math.min(room.bottom, Math.max(room.top, dy))}px`;
    },
    end: () => moved?.(),
  });
}
