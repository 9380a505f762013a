import { nativeHost, sendNativeAction } from '../../core';

declare const Windows: {
  Foundation: { Uri: new (address: string) => unknown };
  System: { Launcher: { launchUriAsync(address: unknown): Promise<unknown> } };
};

/** The store's host page offers the system's launcher; an address that it can't read is left alone. */
async function launchUri(address: string): Promise<void> {
  try {
    await Windows.System.Launcher.launchUriAsync(new Windows.Foundation.Uri(address));
  } catch {}
}

/** Hands an address to whatever opens files and web pages on the present host. */
export function launchFileOrUrl(file: string, isFile: boolean): void {
  const host = nativeHost();
  if (host === 'desktop') sendNativeAction({ action: 'shellexecute', file });
  else if (host === 'apple') sendNativeAction({ action: 'launchurl', file });
  else if (host && isFile) sendNativeAction({ action: 'launchfile', file });
  else if (host === 'store') launchUri(file);
  else window.open(file, '_blank', 'noopener');
}
