import { readAsDataUrl } from '../../../core';
import { normalizeDataImageUrl } from './dataImages';

const maxPastedImageSize = 1600;
const maxPastedImageBytes = 1_500_000;
/** Length of the data address of a file of that size. */
const maxDataLength = 1.37 * maxPastedImageBytes;
const jpegQuality = 0.85;

/** The pictures of a paste or drop. */
export function getImageFiles(data: DataTransfer | null): File[] {
  const isImage = ({ type }: { type: string }) => type.startsWith('image/');
  const files = [...(data?.files ?? [])].filter(isImage);
  if (files.length) return files;
  const items = [...(data?.items ?? [])].filter((item) => item.kind === 'file' && isImage(item));
  return items.map((item) => item.getAsFile()).filter((file) => file !== null);
}

/** A picture file as a data address, made smaller when it is large; null when it can't be read. */
export async function readImageFile(file: File): Promise<string | null> {
  try {
    const original = await readAsDataUrl(file);
    // Drawn anew, an animation would stand still.
    if (file.type.toLowerCase() === 'image/gif') return normalizeDataImageUrl(original);
    const image = new Image();
    image.src = original;
    await image.decode();
    const { naturalWidth: width, naturalHeight: height } = image;
    const scale = Math.min(1, maxPastedImageSize / Math.max(width, height, 1));
    const isSmall = scale === 1 && file.size <= maxPastedImageBytes;
    return normalizeDataImageUrl(isSmall ? original : encode(image, scale, file.type) || original);
  } catch {
    return null;
  }
}

function encode(image: HTMLImageElement, scale: number, type: string): string {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(image.naturalWidth * scale));
  canvas.height = Math.max(1, Math.round(image.naturalHeight * scale));
  const context = canvas.getContext('2d');
  if (!context) return '';
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  if (type.toLowerCase() === 'image/png') {
    const png = canvas.toDataURL('image/png');
    if (png.length <= maxDataLength) return png;
  }
  // A photo has no use for transparency; what shows through lies on white paper.
  context.globalCompositeOperation = 'destination-over';
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', jpegQuality);
}
