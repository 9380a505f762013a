let webp: boolean | undefined;

/** Whether this browser can write WebP pictures. */
export function supportsWebp(): boolean {
  webp ??= document.createElement('canvas').toDataURL('image/webp').startsWith('data:image/webp');
  return webp;
}

/** Waits for pictures that are still loading, at most a second; undefined when there are none. */
export function waitForImages(images: readonly HTMLImageElement[]): Promise<unknown> | undefined {
  const missing = images.filter(({ complete }) => !complete);
  if (!missing.length) return undefined;
  const enough = new Promise((resolve) => setTimeout(resolve, 1000));
  return Promise.race([Promise.all(missing.map((image) => image.decode().catch(() => {}))), enough]);
}

/** Lets a picture keep its room in a text that is measured before it has arrived. One side that it tells stays. */
export function tellImageSize(image: HTMLImageElement, width: number, height: number): void {
  const [ownWidth, ownHeight] = [image.getAttribute('width'), image.getAttribute('height')];
  const scale = ownWidth ? Number(ownWidth) / width : ownHeight ? Number(ownHeight) / height : 1;
  // Parts of a line, "50%", say, are no size.
  if (!(scale > 0)) return;
  image.width = Math.round(scale * width);
  image.height = Math.round(scale * height);
}
