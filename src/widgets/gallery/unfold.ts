import { slide, stopAnimation } from '../toolkit/animation';

/** Opens or closes content beneath its header. With 0 ms nothing is measured, so that galleries build fast. */
export function unfold(content: HTMLElement, open: boolean, duration: number, done?: () => void): void {
  if (duration > 0 && content.isConnected) {
    slide(content, open, duration, done);
    return;
  }
  stopAnimation(content);
  for (const name of ['display', 'height', 'overflow']) content.style.removeProperty(name);
  if (!open) content.style.display = 'none';
  done?.();
}
