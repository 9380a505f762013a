import { isWhole } from '../../core';

/** How far the pointer has moved since the press, and where it is on the page. */
interface DragStep {
  dx: number;
  dy: number;
  pageX: number;
  pageY: number;
  event: Event;
}

interface DragOptions {
  /** The way in pixels from which a press counts as a drag; 0 starts with the press itself. */
  distance?: number;
  /** A finger that moves up or down scrolls the page; sideways it drags, and a tap counts when it ends. */
  sideways?: boolean;
  /** False leaves the press to others. */
  start?: (step: DragStep) => unknown;
  move?: (step: DragStep) => void;
  /** Also called when the browser takes the pointer away; then `cancelled` is true. */
  end?: (step: DragStep, cancelled: boolean) => void;
}

/** Pixels from which a finger is seen to move sideways. */
const SIDEWAYS = 4;

/** Some scripts move things with plain mouse events; all other input comes as pointer events. */
const TRACKS = {
  pointerdown: { move: 'pointermove', end: 'pointerup' },
  mousedown: { move: 'mousemove', end: 'mouseup' },
} as const;

function position(event: Event): { x: number; y: number } {
  const { pageX = 0, pageY = 0 } = event as Partial<MouseEvent>;
  return { x: pageX, y: pageY };
}

/**
 * Follows drags that begin on the handle, by mouse, touch, pen or script. Returns what ends the watch.
 * A handle that is to be dragged by touch has `touch-action: none` in its style sheet, or the page scrolls;
 * one that is dragged sideways has `pan-y`.
 */
export function onDrag(handle: HTMLElement, options: DragOptions): () => void {
  let stop: (() => void) | undefined;
  let dragging = false;
  // Browsers take a flick of the handle for a scroll that goes on, and spend the next tap on ending it.
  const holdPage = (event: TouchEvent) => {
    if (dragging && event.cancelable) event.preventDefault();
  };

  const press = (event: Event) => {
    const { button = 0, pointerId, pointerType, isPrimary = true } = event as Partial<PointerEvent>;
    const mayScroll = options.sideways === true && pointerType === 'touch';
    const type = event.type as keyof typeof TRACKS;
    if (stop || button !== 0 || !isPrimary || (type === 'mousedown' && isWhole(event))) return;
    const origin = position(event);
    const step = (at: Event): DragStep => {
      const { x, y } = position(at);
      return { dx: x - origin.x, dy: y - origin.y, pageX: x, pageY: y, event: at };
    };
    const begin = (at: Event): boolean => {
      if (options.start?.(step(at)) === false) {
        stop?.();
        return false;
      }
      dragging = true;
      if (pointerId !== undefined) handle.setPointerCapture(pointerId);
      return true;
    };
    const isShort = ({ dx, dy }: DragStep) =>
      mayScroll ? Math.abs(dx) < SIDEWAYS : Math.hypot(dx, dy) < (options.distance ?? 0);
    const move = (at: Event) => {
      const way = step(at);
      if (!dragging && (isShort(way) || !begin(event))) return;
      at.preventDefault();
      options.move?.(way);
    };
    const end = (at: Event) => {
      const cancelled = at.type === 'pointercancel';
      const dragged = dragging || (mayScroll && !cancelled && begin(event));
      stop?.();
      if (dragged) options.end?.(step(cancelled ? event : at), cancelled);
    };
    const track = TRACKS[type];
    document.addEventListener(track.move, move);
    document.addEventListener(track.end, end);
    document.addEventListener('pointercancel', end);
    stop = () => {
      stop = undefined;
      dragging = false;
      document.removeEventListener(track.move, move);
      document.removeEventListener(track.end, end);
      document.removeEventListener('pointercancel', end);
    };
    if (!options.distance && !mayScroll) begin(event);
  };

  handle.addEventListener('pointerdown', press);
  handle.addEventListener('mousedown', press);
  handle.addEventListener('touchmove', holdPage, { passive: false });
  return () => {
    stop?.();
    handle.removeEventListener('pointerdown', press);
    handle.removeEventListener('mousedown', press);
    handle.removeEventListener('touchmove', holdPage);
  };
}
