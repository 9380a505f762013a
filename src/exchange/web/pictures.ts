import type { Grix } from '../../component';
import { cancelRequested, halveUntilFits, requestAction } from '../../core';
import { waitFor } from '../transfer/cancelling';
import { classifyFetchedImage, fetchRemoteFile } from './remoteFile';

/** The type comes from the service: only a plain one may go into markup. */
const pictureData = /^data:(image\/[\w.+-]+)(?:;[^,]*)?;base64,([A-Za-z0-9+/=\s]+)$/;

/** A fetched file as a data address that may stand in markup. */
export const toPicture = (file: string): string | undefined => {
  const [, type, data] = pictureData.exec(file) ?? [];
  return type && `data:${type};base64,${data!.replace(/\s/g, '')}`;
};

/**
 * Fetches a picture as a data address from the first of several addresses that has it. A service that is busy is
 * asked again after each of the pauses, in milliseconds.
 */
export async function fetchPicture(
  addresses: readonly string[],
  pauses: readonly number[],
): Promise<string | undefined> {
  for (const address of addresses) {
    for (let attempt = 0; !cancelRequested; attempt++) {
      const file = await fetchRemoteFile(address, true);
      const kind = classifyFetchedImage(file);
      if (kind === 'image') return toPicture(file!);
      const pause = pauses[attempt];
      if (kind === 'error' || pause === undefined) break;
      await waitFor(pause + 2000 * Math.random());
    }
  }
  return undefined;
}

export interface PictureSize {
  width: number;
  height: number;
}

async function decode(data: string): Promise<HTMLImageElement | undefined> {
  const image = new Image();
  image.src = data;
  try {
    await image.decode();
  } catch {
    return undefined;
  }
  return image.naturalWidth && image.naturalHeight ? image : undefined;
}

/** The natural size of a picture; undefined when it can't be shown. */
export async function measurePicture(data: string): Promise<PictureSize | undefined> {
  const image = await decode(data);
  return image && { width: image.naturalWidth, height: image.naturalHeight };
}

const previewSize = 150;

/** A small PNG of the picture. */
function makePreview(image: HTMLImageElement): string {
  const scale = Math.min(1, previewSize / image.naturalWidth, previewSize / image.naturalHeight);
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(image.naturalWidth * scale));
  canvas.height = Math.max(1, Math.round(image.naturalHeight * scale));
  const source = halveUntilFits(image, canvas.width, canvas.height);
  canvas.getContext('2d')!.drawImage(source, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/png');
}

export interface Attachment {
  item: number;
  data: string;
  /** File name, and the address that tells this picture from others. */
  name: string;
  address: string;
}

const base64Of = (data: string): string => data.slice(data.indexOf(',') + 1);

/** Keeps a picture among the files of the knowledge base and attaches it; one that can't be shown is skipped. */
export async function attachPicture(
  grix: Grix,
  { item, data, name, address }: Attachment,
  undoText: string,
  undoPosition: number,
): Promise<void> {
  const image = await decode(data);
  if (!image) return;
  const mimeType = /^data:([^;]+)/.exec(data)![1]!;
  const file = {
    i: item,
    n: name.replace(/\.\w{1,5}$/, ''),
    d: `${image.naturalWidth} x ${image.naturalHeight} px`,
    dt: mimeType.replace(/^image\/|\+.*$/g, ''),
    mt: mimeType,
    id: base64Of(data),
    sid: base64Of(makePreview(image)),
    ip: JSON.stringify({ ap: name, rp: name, ift: 0, sp: 1, url: address }),
    uri: address,
    up: 1,
    u: undoPosition,
  };
  const request = { jsonimagedata: JSON.stringify(file), ...grix.core.undoFields(undoText) };
  await requestAction({ action: 'importimage', ...request });
}
