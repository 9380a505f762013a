import type { Grix } from '../../component';
import { type NativeHost, nativeHost, sendNativeAction, translate, webAddress } from '../../core';

interface PreviewReply {
  /** 0: found. */
  r?: number;
  /** Path inside the host's storage, and kind: "f" for a picture. */
  f?: string;
  ft?: string;
}

/** How the page reaches files of the native hosts. */
const prefixes: Record<NativeHost, string> = {
  desktop: 'file://',
  store: 'ms-appdata:///temp/',
  android: 'file:///',
  apple: 'file://',
};

/** Finds the address at which a stored picture can be shown; rejects with a sentence that says why there is none. */
export async function getRepositoryPreviewFile({ core, options }: Grix, record: number): Promise<string> {
  const host = nativeHost();
  if (!host) {
    const query = new URLSearchParams({
      action: 'repository',
      id: String(record),
      preview: '1',
      database: core.session.database,
    });
    return `${webAddress()}?${query}${options.extraurlparams}`;
  }
  const reply = await new Promise<PreviewReply | null>((resolve) => {
    sendNativeAction({ action: 'repository', id: record, preview: 1 }, (value) =>
      resolve(value as PreviewReply | null),
    );
  });
  if (reply?.r !== 0 || !reply.f) throw new Error(translate('record_without_preview', { record }));
  if (reply.ft && reply.ft !== 'f') throw new Error(translate('record_no_picture', { record }));
  return prefixes[host] + reply.f;
}
