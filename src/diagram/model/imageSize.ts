import { tellImageSize } from '../../core';

/** Size of a PNG, GIF or JPEG from the beginning of its base64 text; undefined when it can't be told. */
export function getImageSizeFromBase64(text: string): { width: number; height: number } | undefined {
  if (text.length < 32) return undefined;
  let bytes: Uint8Array;
  try {
    bytes = Uint8Array.from(atob(text.slice(0, 4096)), (char) => char.charCodeAt(0));
  } catch {
    return undefined;
  }
  const view = new DataView(bytes.buffer);
  const sized = (width: number, height: number) => (width > 0 && height > 0 ? { width, height } : undefined);
  if (bytes.length >= 24 && view.getUint32(0) === 0x89504e47)
    return sized(view.getUint32(16), view.getUint32(20));
  if (bytes.length >= 10 && view.getUint32(0) >>> 8 === 0x474946) {
    return sized(view.getUint16(6, true), view.getUint16(8, true));
  }
  if (view.getUint16(0) !== 0xffd8) return undefined;
  for (let at = 2; at < bytes.length - 8 && bytes[at] === 255; at += 2 + view.getUint16(at + 2)) {
    const code = bytes[at + 1];
    if (code >= 192 && code <= 195) return sized(view.getUint16(at + 7), view.getUint16(at + 5));
  }
  return undefined;
}

/** Tells the embedded pictures of a text their sizes: it is measured before they are decoded. */
export function tellEmbeddedSizes(text: HTMLElement): void {
  for (const image of text.querySelectorAll<HTMLImageElement>('img[src^="data:"]:not([width][height])')) {
    const source = image.getAttribute('src')!;
    const size = getImageSizeFromBase64(source.slice(source.indexOf(',') + 1));
    if (size) tellImageSize(image, size.width, size.height);
  }
}
