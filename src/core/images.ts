type Drawable = HTMLImageElement | HTMLCanvasElement;

/** First stage of a good downscale: halves while even the half would be too large. */
export function halveUntilFits(image: Drawable, maxWidth: number, maxHeight: number): Drawable {
  let current = image;
  for (;;) {
    const width = Math.round(current.width / 2);
    const height = Math.round(current.height / 2);
    if (width <= maxWidth && height <= maxHeight) return current;
    const canvas = document.createElement('canvas');
    canvas.width = width;
    canvas.height = height;
    canvas.getContext('2d')!.drawImage(current, 0, 0, width, height);
    current = canvas;
  }
}

let webp: boolean | undefined;

/** Whether this browser can write WebP pictures. */
export function supportsWebp(): boolean {
  webp ??= document.createElement('canvas').toDataURL('image/webp').startsWith('data:image/webp');
  return webp;
}
