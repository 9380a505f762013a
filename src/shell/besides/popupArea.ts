import { getPageX, getPageY, type Point, pointInPolygon } from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';

/** Frames on the diagram with the bars that open beside them. */
const pairs = [
  ['itemselector', 'itemtoolbar'],
  ['relationselector', 'relationtoolbar'],
  ['textselector', undefined],
] as const;

const isShown = (element: Element | null | undefined): element is HTMLElement =>
  element?.checkVisibility() ?? false;

/** Whether an element of the class is shown. Live lists spare the search through all labels. */
export const isClassShown = (root: Element | Document, name: string): boolean =>
  [...root.getElementsByClassName(name)].some(isShown);

export const isFormatPopupOpen = (): boolean => isClassShown(document, 'tvl-format-popup');

/** The bar or card that is seen in a place of the window, also while it lets presses through. */
export function popupAt({ element }: Workspace, { x, y }: Point): HTMLElement | undefined {
  const bars = pairs.flatMap(([, bar]) => (bar ? [...element.getElementsByClassName(bar)] : []));
  return [...bars, tvltooltip.obj]
    .filter(isShown)
    .find((popup) => isInside(popup.getBoundingClientRect(), x, y));
}

/** Where an event of a mouse or finger is in the window. */
export const placeOf = (event: Event): Point => ({
  x: getPageX(event) - window.scrollX,
  y: getPageY(event) - window.scrollY,
});

/** Whether the pointer is over the card, a frame, its bar, or on the way between the two. */
export function isPointerOverPopup({ element }: Workspace, event: Event): boolean {
  if (isFormatPopupOpen()) return true;
  const { x, y } = placeOf(event);
  const card = tvltooltip.obj;
  if (tvltooltip.isvisible() && card) {
    const parts = [card, ...card.querySelectorAll('.ttip-pointer, .tvl-popupmenu ul')];
    if (parts.some((part) => isShown(part) && isInside(part.getBoundingClientRect(), x, y))) return true;
  }
  return pairs.some(([frame, bar]) => {
    const outline = joinBoxes(
      boxOf(element.getElementsByClassName(frame)[0]),
      bar && boxOf(element.getElementsByClassName(bar)[0]),
    );
    return pointInPolygon(x, y, outline);
  });
}

const boxOf = (element: Element | undefined): DOMRect | undefined =>
  isShown(element) ? element.getBoundingClientRect() : undefined;

type Box = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>;

/** The outline of two boxes one above the other and of what lies between them. */
function joinBoxes(frame: Box | undefined, bar: Box | undefined): Point[] {
  const only = frame ?? bar;
  if (!only) return [];
  if (!frame || !bar) {
    const { left, top, right, bottom } = only;
    return [left, right, right, left].map((x, i) => ({ x, y: i < 2 ? top : bottom }));
  }
  const above = bar.top < frame.top;
  const [far, near, barNear, barFar] = above
    ? [frame.bottom, frame.top, bar.bottom, bar.top]
    : [frame.top, frame.bottom, bar.top, bar.bottom];
  return [
    { x: frame.left, y: far },
    { x: frame.right, y: far },
    bar.right > frame.right ? { x: bar.right, y: barNear } : { x: frame.right, y: near },
    { x: bar.right, y: barFar },
    { x: bar.left, y: barFar },
    bar.left < frame.left ? { x: bar.left, y: barNear } : { x: frame.left, y: near },
  ];
}

const isInside = ({ left, top, right, bottom }: Box, x: number, y: number): boolean =>
  x >= left && y >= top && x < right && y < bottom;
