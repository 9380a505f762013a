interface ElementPictureOptions {
  /** Pixels of the picture for each one of the page. */
  scale: number;
  /** False lets the page go on meanwhile. */
  fast?: boolean;
}

/** Has the browser draw elements as a picture, on a layer outside the window that `fill` gives its content and size. */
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
    const { snapdom } = await import('@zumer/snapdom');
    // With a filter it does not keep the layer and its picture in memory for another time, which never comes.
    const filter = () => true;
    return await snapdom.toCanvas(layer, { scale, dpr: 1, fast, backgroundColor: 'transparent', filter });
  } finally {
    layer.remove();
  }
}
