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
