/*
 * Corrects a card that is already placed and displayed: sideways first, then upward, then in
 * height. Whatever the card moves up, the arrow moves down inside it, so it keeps pointing at the
 * anchor.
 */
import type { Settings } from './tooltipOptions';

/** Keeps the card inside the window: it moves up, then its body scrolls. The arrow stays at the anchor. */
export function fitCard(
  card: HTMLElement,
  anchorBottom: number,
  { alignBottom, moveTop, border, gap }: Settings,
): void {
  const width = document.documentElement.clientWidth;
  const box = card.getBoundingClientRect();
  if (box.right > width - 8 || box.left < 8) {
    // `right` is released because a card on the left of its anchor was placed by it.
    const left = box.left < 8 ? 8 : Math.max(8, width - box.width - 8);
    Object.assign(card.style, { right: 'auto', left: `${left + scrollX}px` });
  }
  const top = box.top + scrollY;
  const height = card.offsetHeight;
  const limit = alignBottom ? anchorBottom : scrollY + innerHeight - 20;
  let shift = border - gap;
  if (alignBottom || top + height > limit) {
    // With a limit of 780, a card 200 high at 700 moves to 580, and the arrow gets 120 more.
    // Overflow remains only if the card may not move or reaches the window's top.
    const newTop = moveTop ? Math.max(scrollY, limit - height) : top;
    const overflow = newTop + height - limit;
    const body = card.querySelector<HTMLElement>('.ttbody');
    if (overflow > 0 && body) {
      body.style.height = `${Math.max(40, body.offsetHeight - overflow)}px`;
      body.style.overflowY = 'auto';
    }
    card.style.top = `${newTop}px`;
    shift += top - newTop;
  }
  const arrow = card.querySelector<HTMLElement>('.ttip-pointer')!;
  const first = Number.parseFloat(getComputedStyle(arrow).top) || 0;
  const last = card.clientHeight - arrow.offsetHeight - first;
  const place = Math.max(first, Math.min(first + shift, last));
  if (place !== first) arrow.style.top = `${place}px`;
}
