import { getFileTypeIcon } from '../../core';

/** What is known of a file that gets an icon. */
interface IconSource {
  n?: string;
  /** Extension, without a dot. */
  t?: string;
  /** Its preview, base64 without prefix. */
  p?: string;
}

const stripAddress = 'images/icons.png';
const size = 64;
let strip: Promise<HTMLImageElement> | undefined;

function loadStrip(): Promise<HTMLImageElement> {
  strip ??= (async () => {
    const image = new Image();
    image.src = stripAddress;
    await image.decode();
    return image;
  })();
  return strip;
}

/** Address of a picture for a file: its preview, or the icon of its type in at most 64 by 64 pixels. */
export async function getAttachmentIcon({ n = '', t, p }: IconSource, highlighted = false): Promise<string> {
  if (p) return `data:image/png;base64,${p}`;
  const { icon } = getFileTypeIcon(t ? `${n}.${t}`.toLowerCase() : n.toLowerCase());
  try {
    const image = await loadStrip();
    const cell = image.naturalHeight;
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = size;
    const left = (icon + Number(highlighted)) * cell;
    canvas.getContext('2d')!.drawImage(image, left, 0, cell, cell, 0, 0, size, size);
    return canvas.toDataURL();
  } catch {
    strip = undefined;
    return stripAddress;
  }
}
