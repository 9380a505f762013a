import type { MapItemRecord } from '../../../protocol';
import type { Session } from '../../core';
import { getImageSizeFromBase64 } from './imageSize';

interface ItemPicture {
  image: HTMLImageElement;
  /** Marks of the reply that brought it: border, attachments. */
  f?: number;
  s?: number;
}

/** How the data of pictures end: with a check sum, which tells apart those of one size. */
const ends = new WeakMap<HTMLImageElement, string>();
export const pictureEnd = (image: HTMLImageElement): string => ends.get(image) ?? '';

/** The record's picture. The page keeps it, so that the host leaves it out of later replies. */
export function takePicture(
  session: Session,
  record: Pick<MapItemRecord, 'i' | 'k' | 's' | 'f'>,
): ItemPicture | undefined {
  const kept = session.itemImageCache.get(record.i);
  if (!record.k) return kept && typeof kept.image !== 'string' ? (kept as ItemPicture) : undefined;
  const source = `data:image/png;base64,${record.k}`;
  if (kept && typeof kept.image !== 'string' && kept.image.src === source) {
    Object.assign(kept, { f: record.f, s: record.s });
    return kept as ItemPicture;
  }
  const image = new Image();
  const size = getImageSizeFromBase64(record.k);
  if (size) {
    image.width = size.width;
    image.height = size.height;
  }
  image.src = source;
  ends.set(image, record.k.slice(-40));
  const picture = { image, f: record.f, s: record.s };
  session.itemImageCache.set(record.i, picture);
  return picture;
}

/** A picture's own size, known from its data even before it is decoded; not the size at which it is shown. */
export function pictureSize(image: HTMLImageElement): { width: number; height: number } {
  return {
    width: image.naturalWidth || Number(image.getAttribute('width')),
    height: image.naturalHeight || Number(image.getAttribute('height')),
  };
}
