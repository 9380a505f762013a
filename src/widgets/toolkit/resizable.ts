import { onDrag } from './drag';
import { pin } from './movable';

interface ResizeOptions {
  /** Smallest size in pixels, asked for at the start of each resize. */
  minimum?: () => { width: number; height: number };
  start?: () => void;
  resize?: () => void;
  stop?: () => void;
}

/** Lets the user resize an element at its right and lower edge and at the corner between them. */
export function makeResizable(element: HTMLElement, options: ResizeOptions = {}): void {
  element.classList.add('ui-resizable');
  for (const edge of ['e', 's', 'se']) {
    const grip = document.createElement('div');
    grip.className = `ui-resizable-handle ui-resizable-${edge}`;
    element.append(grip);
    let size = { width: 0, height: 0 };
    let least = { width: 0, height: 0 };
    onDrag(grip, {
      start: () => {
        pin(element);
        least = options.minimum?.() ?? { width: 100, height: 60 };
        size = { width: element.offsetWidth, height: element.offsetHeight };
        options.start?.();
      },
      move: ({ dx, dy }) => {
        const box = element.getBoundingClientRect();
        if (edge !== 's') {
          const width = Math.min(size.width + dx, innerWidth - box.left);
          element.style.width = `${Math.max(least.width, width)}px`;
        }
        if (edge !== 'e') {
          const height = Math.min(size.height + dy, innerHeight - box.top);
          element.style.height = `${Math.max(least.height, height)}px`;
        }
        options.resize?.();
      },
      end: () => options.stop?.(),
    });
  }
}
