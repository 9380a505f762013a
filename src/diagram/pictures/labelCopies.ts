import type { Workspace } from '../../workspace';
import type { ItemLabel } from '../drawing/labels/itemLabels';
import { drawElements } from '../drawing/paintedCards/elementPicture';

interface Page {
  /** The part of the text layer that is drawn. */
  left: number;
  top: number;
  width: number;
  height: number;
  scale: number;
}

/** An item's label as it looks on a picture: without buttons. */
export function copyLabel({ element }: ItemLabel): HTMLElement {
  const copy = element.cloneNode(true) as HTMLElement;
  copy.style.visibility = '';
  copyCanvases(element, copy);
  for (const button of copy.querySelectorAll('.tvl-iconbtn')) button.remove();
  return copy;
}

/** Has the browser draw copies of labels where they stand. */
export async function drawLabelCopies(
  { diagram }: Workspace,
  copies: HTMLElement[],
  { left, top, width, height, scale }: Page,
  fast = true,
): Promise<HTMLCanvasElement> {
  const inner = diagram.drawing.elements.textLayer.cloneNode(false) as HTMLElement;
  inner.style.cssText += `;position:absolute;left:${-left}px;top:${-top}px`;
  inner.append(...copies);
  const fill = (layer: HTMLElement) => {
    Object.assign(layer.style, { width: `${width}px`, height: `${height}px` });
    layer.append(inner);
    for (const copy of copies) if (copy.dataset.tvlRecenterW !== undefined) widen(copy, diagram.view.zoom);
  };
  try {
    return await drawElements(fill, { scale, fast });
  } finally {
    diagram.drawing.settle();
  }
}

/**
 * A filter may have set the name larger or bolder and asked for room, with `data-tvl-recenter-w`, and the label's width
 * where that isn't what it has: the label grows until its text fits as before, and keeps its middle.
 */
function widen(copy: HTMLElement, zoom: number): void {
  const content = copy.querySelector<HTMLElement>('.itemcontent');
  const text = content?.querySelector<HTMLElement>('.itemheader > span');
  if (!content || !text) return;
  const { dataset, style } = copy;
  const width = Number(dataset.tvlRecenterW) || copy.offsetWidth;
  const { paddingLeft, paddingRight } = getComputedStyle(text.parentElement!);
  const padding = Number.parseFloat(paddingLeft) + Number.parseFloat(paddingRight);
  let needed = Math.max(width, text.scrollWidth + padding);
  style.width = `${needed}px`;
  // Lines that break anew may have become more.
  while (content.scrollHeight > content.clientHeight && needed < 2 * width) {
    needed *= 1.05;
    style.width = `${needed}px`;
  }
  const left = Number(dataset.tvlRecenterL) || Number.parseFloat(style.left) || 0;
  style.left = `${left - ((needed - width) / 2) * zoom}px`;
}

/** A copied canvas is empty: its pixels have to follow. */
export function copyCanvases(source: Element, copy: Element): void {
  const copies = copy.querySelectorAll('canvas');
  for (const [index, canvas] of source.querySelectorAll('canvas').entries()) {
    const target = copies[index];
    if (!target || canvas.width === 0 || canvas.height === 0) continue;
    target.width = canvas.width;
    target.height = canvas.height;
    target.getContext('2d')?.drawImage(canvas, 0, 0);
  }
}
