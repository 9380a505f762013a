import { cancelRequested } from '../../core';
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

/** The natural size of a picture; undefined when it can't be shown. */
export async function measurePicture(data: string): Promise<PictureSize | undefined> {
  const image = new Image();
  image.src = data;
  try {
    await image.decode();
  } catch {
    return undefined;
  }
  const { naturalWidth: width, naturalHeight: height } = image;
  return width && height ? { width, height } : undefined;
}
