import { sendNativeAction } from '../../../core';

type TakeChunk = (
  name: string,
  chunk: string,
  isFirst?: boolean,
  isLast?: boolean,
  modified?: number | string,
  /** Where in the web it was found. */
  source?: string,
) => void;

async function toFile(name: string, data: string, modified: unknown): Promise<File> {
  const content = await (await fetch(data)).blob();
  return new File([content], name, { type: content.type, lastModified: Math.max(0, Number(modified) || 0) });
}

/** Puts a file together that a host delivers in pieces of its data address. */
export function collectFile(take: (file: File, source?: string) => void): TakeChunk {
  let data = '';
  return (name, chunk, isFirst = true, isLast = true, modified = 0, source) => {
    data = isFirst ? chunk : data + chunk;
    if (isLast && data) void toFile(name, data, modified).then((file) => take(file, source));
  };
}

/** Lets the Android application ask for a file. */
export function askForFile(extensions: string, tag: string, take: (file: File) => void): void {
  Object.assign(window, { loadfilecallback: collectFile(take) });
  sendNativeAction({ action: 'loadfile', extensions, tag });
}

export function isCameraAvailable(): boolean {
  try {
    const host = window.JSInterface as { isCameraAvailable?: () => boolean } | undefined;
    return host?.isCameraAvailable?.() !== false;
  } catch {
    return true;
  }
}
