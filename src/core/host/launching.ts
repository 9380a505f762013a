import { isHarmlessAddress } from './harmlessAddress';
import { nativeHost } from './nativeHost';
import { sendNativeAction } from './sendAction';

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

/** Begins with the name of a site, as people write addresses. */
const site = /^[\p{L}\d_-]+(\.[\p{L}\d_-]+)*\.\p{L}{2,}(:\d+)?([/?#]|$)/u;

/** Scripts in an address would run as this page; one without a scheme would be looked for beside it. */
function openWindow(address: string): void {
  const complete = site.test(address) ? `https://${address}` : address;
  if (/^file:/i.test(complete) || isHarmlessAddress(complete)) window.open(complete, '_blank', 'noopener');
}

/** Hands an address to whatever opens files and web pages on the present host. */
export function launchFileOrUrl(file: string, isFile: boolean): void {
  const host = nativeHost();
  if (host === 'desktop') sendNativeAction({ action: 'shellexecute', file });
  else if (host === 'apple') sendNativeAction({ action: 'launchurl', file });
  else if (host && isFile) sendNativeAction({ action: 'launchfile', file });
  else if (host === 'store') launchUri(file);
  else openWindow(file);
}
