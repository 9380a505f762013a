import { isShown } from '../../toolbar/popupFrame';
import { reveal } from '../../toolkit/animation';

const remainderClass = 'tvl-sidegalleryremainder';

const showsSideGallery = (remainder: HTMLElement): boolean =>
  [...remainder.querySelectorAll('.tvl-sidegallery')].some(isShown);

/** The sibling of a side gallery that takes what room the gallery leaves. */
export function findRemainder(panel: HTMLElement): HTMLElement | undefined {
  const siblings = [...(panel.parentElement?.children ?? [])];
  return siblings.find((sibling) => sibling.classList.contains(remainderClass)) as HTMLElement | undefined;
}

/** Shows a remainder with its left border, which only stands where no panel does. */
export function showWithBorder(
  remainder: HTMLElement,
  border: string | undefined,
  besidePanel: boolean,
): void {
  reveal(remainder);
  if (border) remainder.style.borderLeft = besidePanel || !showsSideGallery(remainder) ? 'none' : border;
}

/** Takes the border from the outermost remainder around a hidden panel that shows no other one. */
export function clearOuterBorder(panel: HTMLElement): void {
  let outermost: HTMLElement | undefined;
  for (let parent = panel.parentElement; parent; parent = parent.parentElement) {
    if (parent.classList.contains(remainderClass) && !showsSideGallery(parent)) outermost = parent;
  }
  if (outermost) outermost.style.borderLeft = 'none';
}
