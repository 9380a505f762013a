import { isAnimatedGif } from './animatedGif';
import { getJpegOrientation } from './jpegOrientation';
import { resample } from './resample';

/** What is known of a picture file once it was read. Width and height are those of the upright picture. */
export interface PictureFacts {
  width: number;
  height: number;
  preview: Blob;
}

export interface FittedPicture {
  file: Blob;
  width: number;
  height: number;
}

export interface FitOptions {
  largestSide: number;
  /** Brings also smaller pictures to that size. */
  force?: boolean;
  /** Most bytes that the result may have, as far as a side of 512 pixels allows. */
  limit?: number;
}

const previewSide = 150;
const leastSide = 512;
const headLength = 2 ** 18;

/** Draws a picture so that its larger side gets the length; without `force` a smaller one keeps its size. */
function scale(picture: ImageBitmap, side: number, force: boolean): OffscreenCanvas {
  const factor = side / Math.max(picture.width, picture.height);
  const width = Math.max(1, Math.round(picture.width * factor));
  const height = Math.max(1, Math.round(picture.height * factor));
  let surface: ImageBitmap | OffscreenCanvas = picture;
  for (;;) {
    const [halfWidth, halfHeight] = [Math.round(surface.width / 2), Math.round(surface.height / 2)];
    if (halfWidth <= width && halfHeight <= height) break;
    surface = draw(surface, halfWidth, halfHeight);
  }
  if (!(surface instanceof OffscreenCanvas)) surface = draw(picture, picture.width, picture.height);
  if (!force && surface.width <= width && surface.height <= height) return surface;
  const pixels = surface.getContext('2d')!.getImageData(0, 0, surface.width, surface.height);
  const result = new OffscreenCanvas(width, height);
  result.getContext('2d')!.putImageData(new ImageData(resample(pixels, width, height), width, height), 0, 0);
  return result;
}

function draw(source: ImageBitmap | OffscreenCanvas, width: number, height: number): OffscreenCanvas {
  const surface = new OffscreenCanvas(width, height);
  surface.getContext('2d', { willReadFrequently: true })!.drawImage(source, 0, 0, width, height);
  return surface;
}

export async function examinePicture(file: Blob): Promise<PictureFacts> {
  // Browsers turn it upright.
  const picture = await createImageBitmap(file);
  try {
    const { width, height } = picture;
    const preview = await scale(picture, previewSide, true).convertToBlob({ type: 'image/png' });
    return { width, height, preview };
  } finally {
    picture.close();
  }
}

/**
 * Turns a picture upright for good and makes it as small as is asked for. One that fits stays as it is, and so does an
 * animation, of which only the first picture would be left, unless a size is forced.
 */
export async function fitPicture(
  file: Blob,
  { largestSide, force = false, limit = Infinity }: FitOptions,
): Promise<FittedPicture> {
  const picture = await createImageBitmap(file);
  try {
    const { width, height } = picture;
    const ownSide = Math.max(width, height);
    const fits = async () => {
      const head = new Uint8Array(await file.slice(0, headLength).arrayBuffer());
      return ownSide <= largestSide && file.size <= limit && getJpegOrientation(head) <= 1;
    };
    const moves = async () => isAnimatedGif(new Uint8Array(await file.arrayBuffer()));
    if (!force && ((await fits()) || (await moves()))) return { file, width, height };
    const type = /^image\/jpe?g$/.test(file.type) ? 'image/jpeg' : 'image/png';
    let side = force ? largestSide : Math.min(largestSide, ownSide);
    let quality = 1;
    for (;;) {
      const surface = scale(picture, side, force);
      const result = await surface.convertToBlob({ type, quality });
      const isDone = result.size <= limit || (side <= leastSide && (type === 'image/png' || quality < 1));
      if (isDone) return { file: result, width: surface.width, height: surface.height };
      if (type === 'image/jpeg' && quality === 1) quality = 0.8;
      else side = Math.max(leastSide, Math.round(side * 0.7));
    }
  } finally {
    picture.close();
  }
}
