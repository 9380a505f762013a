import { isPageSeen, smoothEasing } from '../../core';

/** The movement of each element, with what puts the element at its end. */
const running = new Map<Element, { animation: Animation; finish: () => void }>();

/** Whether everything goes to its end at once: the system asks for that, or nobody sees the page. */
export const standsStill = (): boolean =>
  !isPageSeen() || matchMedia('(prefers-reduced-motion: reduce)').matches;

// Movements end only where frames are drawn, and somebody may be waiting for it.
globalThis.document?.addEventListener('visibilitychange', () => {
  if (!isPageSeen()) for (const element of [...running.keys()]) finishAnimation(element);
});

/** Stops an element's movement where it is. What was to follow its end does not run. */
export function stopAnimation(element: Element): void {
  const movement = running.get(element);
  if (!movement) return;
  running.delete(element);
  try {
    movement.animation.commitStyles();
  } catch {
    // An element that is not rendered has no place to keep.
  }
  movement.animation.cancel();
}

/** Brings an element's movement to its end at once; what was to follow runs now. */
export function finishAnimation(element: Element): void {
  const movement = running.get(element);
  if (!movement) return;
  running.delete(element);
  movement.finish();
  movement.animation.cancel();
}

interface AnimationOptions {
  /** A curve of the style sheet; the smooth ease-out when left out. */
  easing?: string;
  done?: () => void;
}

/**
 * Moves an element's styles (`left`, `width`, `opacity`, ...) from where they are to the given values, which
 * then stay on the element. A running movement of the element is stopped first; 0 ms finishes at once.
 */
export function animate(
  element: HTMLElement,
  styles: Record<string, string>,
  duration: number,
  { easing = smoothEasing, done }: AnimationOptions = {},
): void {
  stopAnimation(element);
  const finish = () => {
    for (const [name, value] of Object.entries(styles)) element.style.setProperty(name, value);
    done?.();
  };
  if (duration <= 0 || standsStill() || !element.isConnected) {
    finish();
    return;
  }
  const current = getComputedStyle(element);
  const from: Keyframe = {};
  const to: Keyframe = {};
  for (const [name, value] of Object.entries(styles)) {
    const key = name.replace(/-([a-z])/g, (_, letter: string) => letter.toUpperCase());
    from[key] = current.getPropertyValue(name);
    to[key] = value;
  }
  const animation = element.animate([from, to], { duration, easing, fill: 'forwards' });
  running.set(element, { animation, finish });
  animation.onfinish = () => {
    if (running.get(element)?.animation === animation) finishAnimation(element);
  };
}

/** Shows an element from, or hides it into, transparency. */
export function fade(element: HTMLElement, visible: boolean, duration: number, done?: () => void): void {
  const hidden = getComputedStyle(element).display === 'none';
  if (!visible && hidden) {
    stopAnimation(element);
    done?.();
    return;
  }
  if (visible && hidden) {
    reveal(element);
    element.style.opacity = '0';
  }
  animate(element, { opacity: visible ? '1' : '0' }, duration, {
    easing: 'ease',
    done: () => {
      if (!visible) element.style.display = 'none';
      element.style.removeProperty('opacity');
      done?.();
    },
  });
}

/** Opens an element to its full height, or closes it; it is not displayed while closed. */
export function slide(element: HTMLElement, open: boolean, duration: number, done?: () => void): void {
  const hidden = getComputedStyle(element).display === 'none';
  if (!open && hidden) {
    stopAnimation(element);
    done?.();
    return;
  }
  stopAnimation(element);
  const start = hidden ? 0 : element.getBoundingClientRect().height;
  if (hidden) reveal(element);
  element.style.removeProperty('height');
  const target = open ? element.offsetHeight : 0;
  element.style.height = `${start}px`;
  element.style.overflow = 'hidden';
  animate(element, { height: `${target}px` }, duration, {
    done: () => {
      if (!open) element.style.display = 'none';
      element.style.removeProperty('height');
      element.style.removeProperty('overflow');
      done?.();
    },
  });
}

/** Displays an element again, also one that its style sheet hides. */
export function reveal(element: HTMLElement): void {
  element.style.removeProperty('display');
  if (getComputedStyle(element).display === 'none') element.style.display = 'block';
}
