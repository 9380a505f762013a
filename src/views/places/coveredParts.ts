import type { ScreenArea } from './screenArea';

/** What may lie over the page on which the knowledge base is shown. */
const covers = [
  '.tvl-sidegallery',
  '.tvl-sidegallerybar',
  '.quickaccesstoolbar',
  '.whiteboardtoolbar',
  '.presentationtoolbar',
  '.tvl-timeline',
  '.tvl-callout-card',
  '.tvl-ha-toolbar',
  '.tvl-collab-feed',
].join();
/** What leaves less than this share is put aside before one looks at something. */
const least = 0.2;

const sizeOf = ({ left, top, right, bottom }: ScreenArea): number =>
  Math.max(0, right - left) * Math.max(0, bottom - top);

/** How much of something can be seen at once. */
const seenOf = (wanted: ScreenArea, free: ScreenArea): number =>
  Math.min(wanted.right - wanted.left, free.right - free.left) *
  Math.min(wanted.bottom - wanted.top, free.bottom - free.top);

/** Cuts off what is covered, each time at the side that leaves more: of something that is to be seen, if given. */
export function uncoveredPart(area: ScreenArea, wanted?: ScreenArea): ScreenArea {
  let free = area;
  const isBetter = (one: ScreenArea, other: ScreenArea): boolean => {
    const gain = wanted ? seenOf(wanted, one) - seenOf(wanted, other) : 0;
    return gain ? gain > 0 : sizeOf(one) > sizeOf(other);
  };
  for (const element of document.querySelectorAll(covers)) {
    if (!element.checkVisibility({ visibilityProperty: true })) continue;
    const cover = element.getBoundingClientRect();
    const { left, top, right, bottom } = free;
    const overlaps = cover.left < right && cover.right > left && cover.top < bottom && cover.bottom > top;
    if (!overlaps) continue;
    const isBelow = cover.top + cover.bottom > top + bottom;
    const isRight = cover.left + cover.right > left + right;
    const upright = isBelow
      ? { ...free, bottom: Math.max(top, cover.top) }
      : { ...free, top: Math.min(bottom, cover.bottom) };
    const sideways = isRight
      ? { ...free, right: Math.max(left, cover.left) }
      : { ...free, left: Math.min(right, cover.right) };
    const rest = isBetter(sideways, upright) ? sideways : upright;
    if (sizeOf(rest) >= least * sizeOf(free)) free = rest;
  }
  return free;
}
