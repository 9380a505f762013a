import { tellReason, translate } from '../../core';
import { copyCanvases, drawElements, type ScreenshotOptions } from '../../diagram';

const marks = ['tvl-tableviewcell-selected', 'tvl-tableviewcell-rootitem'];
const scrolled = '.tvl-tableviewheader, .tvl-tableviewbody';
const clamp = (value: number, low: number, high: number): number => Math.min(high, Math.max(low, value));

/** Draws the columns, or a part of them, as a picture: without what only serves to work with them. */
export async function takeTablePicture(
  columns: HTMLElement,
  options: ScreenshotOptions = {},
): Promise<HTMLCanvasElement> {
  const { offsetWidth: fullWidth, offsetHeight: fullHeight } = columns;
  const left = clamp(options.left ?? 0, 0, Math.max(0, fullWidth - 1));
  const top = clamp(options.top ?? 0, 0, Math.max(0, fullHeight - 1));
  const width = clamp(options.width ?? fullWidth, 1, Math.max(1, fullWidth - left));
  const height = clamp(options.height ?? fullHeight, 1, Math.max(1, fullHeight - top));
  const copy = columns.cloneNode(true) as HTMLElement;
  copyCanvases(columns, copy);
  copy.style.cssText += `;position:absolute;left:${-left}px;top:${-top}px;width:${fullWidth}px;height:${fullHeight}px`;
  for (const part of copy.querySelectorAll('.tvl-iconbtn, .tvl-tableviewcolumnbtns, .tvl-action-trigger'))
    part.remove();
  for (const mark of marks) for (const cell of copy.querySelectorAll(`.${mark}`)) cell.classList.remove(mark);
  const fill = (layer: HTMLElement) => {
    // The text layer knows which chips are hidden.
    layer.className += ` ${columns.parentElement?.className ?? ''}`;
    Object.assign(layer.style, { width: `${width}px`, height: `${height}px` });
    layer.append(copy);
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
    return await drawElements(fill, { scale: options.scale ?? 1 });
  } catch (error) {
    tellReason(error, translate('no_picture'));
    throw error;
  }
}
