import type { SnapdomPlugin } from '@zumer/snapdom';

/** Browsers draw nothing at all on larger canvases. */
const longestSide = 16_384;
const largestArea = 2 ** 27;

/** How large something can be drawn, at most as large as wished. */
export const drawableScale = (width: number, height: number, wished: number): number =>
  Math.min(wished, longestSide / Math.max(width, height), Math.sqrt(largestArea / (width * height)));

interface ElementPictureOptions {
  /** Pixels of the picture for each one of the page. */
  scale: number;
  /** False lets the page go on meanwhile. */
  fast?: boolean;
}

/**
 * A text that is too long for its chip comes into the picture with its dots. On a zoomed page Firefox would put some on
 * all others, too: in the picture they are a trace wider than their room.
 */
export const wholeChips: SnapdomPlugin = {
  name: 'whole chips',
  afterClone({ clone }) {
    for (const { style } of clone?.querySelectorAll<HTMLElement>('.tvl-item-labels span') ?? [])
      style.overflow = 'visible';
  },
};

/**
 * Has the browser draw elements as a picture, on a layer outside the window that `fill` gives its content and size. What
 * would get too large is drawn smaller.
 */
export async function drawElements(
  fill: (layer: HTMLElement) => unknown,
  { scale, fast = true }: ElementPictureOptions,
): Promise<HTMLCanvasElement> {
  const layer = document.createElement('div');
  layer.className = 'screenshotlayer tvl-diagram';
  layer.style.cssText = 'position:fixed;left:-30000px;top:0;overflow:hidden';
  document.body.prepend(layer);
  try {
    await fill(layer);
    const drawable = drawableScale(layer.offsetWidth, layer.offsetHeight, scale);
    const { snapdom } = await import('@zumer/snapdom');
    // With a filter it does not keep the layer and its picture in memory for another time, which never comes.
    const filter = () => true;
    return await snapdom.toCanvas(layer, {
      scale: drawable,
      dpr: 1,
      fast,
      backgroundColor: 'transparent',
      filter,
      plugins: [wholeChips],
    });
  } finally {
    layer.remove();
  }
}
