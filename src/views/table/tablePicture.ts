import { tellReason, translate } from '../../core';
import { copyCanvases, drawElements, type ScreenshotOptions } from '../../diagram';

const marks = ['tvl-tableviewcell-selected', 'tvl-tableviewcell-rootitem'];
const scrolled = '.tvl-tableviewheader, .tvl-tableviewbody';
const clamp = (value: number, low: number, high: number): number => Math.min(high, Math.max(low, value));

/**
 * Draws the columns as a picture, without what only serves to work with them: the whole table with all that stands in it,
 * or a part as it is on the screen.
 */
export async function takeTablePicture(
  columns: HTMLElement,
  { left, top, width, height, scale = 1 }: ScreenshotOptions = {},
): Promise<HTMLCanvasElement> {
  const isPart = [left, top, width, height].some((side) => side !== undefined);
  const copy = columns.cloneNode(true) as HTMLElement;
  copyCanvases(columns, copy);
  for (const part of copy.querySelectorAll('.tvl-iconbtn, .tvl-tableviewcolumnbtns, .tvl-action-trigger'))
    part.remove();
  for (const mark of marks) for (const cell of copy.querySelectorAll(`.${mark}`)) cell.classList.remove(mark);
  const fill = (layer: HTMLElement) => {
    // The text layer knows which chips are hidden.
    layer.className += ` ${columns.parentElement?.className ?? ''}`;
    layer.append(copy);
    if (isPart) showPart(layer, copy, columns, { left, top, width, height });
    else {
      copy.classList.add('tvl-whole');
      Object.assign(layer.style, { width: 'max-content', height: 'max-content' });
    }
    const seen = columns.querySelectorAll<HTMLElement>(scrolled);
    for (const [index, part] of copy.querySelectorAll<HTMLElement>(scrolled).entries()) {
      const { offsetWidth, clientWidth, scrollTop } = seen[index];
      // The room of the scroll bar stays: without it the texts would break elsewhere.
      part.style.borderRight = `${offsetWidth - clientWidth}px solid transparent`;
      part.style.overflowY = 'hidden';
      part.scrollTop = scrollTop;
    }
  };
  try {
    return await drawElements(fill, { scale });
  } catch (error) {
    tellReason(error, translate('no_picture'));
    throw error;
  }
}

/** Gives a layer the size of a part of the columns, as far as there are any, and moves their copy behind it. */
function showPart(
  { style }: HTMLElement,
  copy: HTMLElement,
  { offsetWidth: fullWidth, offsetHeight: fullHeight }: HTMLElement,
  part: Pick<ScreenshotOptions, 'left' | 'top' | 'width' | 'height'>,
): void {
  const left = clamp(part.left ?? 0, 0, Math.max(0, fullWidth - 1));
  const top = clamp(part.top ?? 0, 0, Math.max(0, fullHeight - 1));
  style.width = `${clamp(part.width ?? fullWidth, 1, Math.max(1, fullWidth - left))}px`;
  style.height = `${clamp(part.height ?? fullHeight, 1, Math.max(1, fullHeight - top))}px`;
  copy.style.cssText += `;position:absolute;left:${-left}px;top:${-top}px;width:${fullWidth}px;height:${fullHeight}px`;
}
