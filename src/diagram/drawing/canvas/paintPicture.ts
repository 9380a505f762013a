import type { Area } from '../frame';

type Box = Pick<Area, 'left' | 'top'> & { width: number; height: number };

/**
 * Paints a picture that has as many pixels as the place for it, pixel on pixel: where they lie between those of the
 * canvas, browsers take four times as long.
 */
export function paintPicture(
  context: CanvasRenderingContext2D,
  picture: ImageBitmap,
  { left, top, width, height }: Box,
  ratio: number,
): void {
  const onPixel = (place: number) => Math.round(place * ratio) / ratio;
  const length = (pixels: number, wanted: number) =>
    Math.abs(pixels - wanted * ratio) < 1 ? pixels / ratio : wanted;
  context.drawImage(
    picture,
    onPixel(left),
    onPixel(top),
    length(picture.width, width),
    length(picture.height, height),
  );
}
