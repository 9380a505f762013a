import { webContentAllowed } from '../html/webContent';
import { isDesktopHost, nativeHost } from './nativeHost';
import { sendNativeAction } from './sendAction';
import { callDesktop, webAddress } from './transports';

/** What a native host tells of a file in the repository. */
export interface StoredFile {
  /** 0: it has one. */
  r?: number;
  /** Its path, from where the host keeps such files. */
  f?: string;
  /** Its kind, when it is another than was thought. */
  ft?: string;
  /** Its content, when there is no file: markup, or plain text when `ct` is "txt". */
  c?: string;
  ct?: string;
}

/** Where the web host gives out a file: to show it in the page, or to open it. */
export function storedFileAddress(
  id: number,
  toShow: boolean,
  database: string,
  extraParameters: string,
): string {
  const query = new URLSearchParams({
    action: 'repository',
    id: String(id),
    preview: toShow ? '1' : '0',
    database,
  });
  // A page in the knowledge base shows what it takes from elsewhere only when pictures from there may load.
  if (webContentAllowed()) query.set('web', '1');
  return `${webAddress(database)}?${query}${extraParameters}`;
}

/** Asks a native host for a file; undefined when it has none. */
export async function findStoredFile(
  id: number,
  toShow: boolean,
  database: string,
): Promise<StoredFile | undefined> {
  const request = { action: 'repository', id, preview: toShow ? 1 : 0, database } as const;
  if (isDesktopHost()) return (callDesktop(request) as StoredFile | '') || undefined;
  const file = await new Promise((resolve) => sendNativeAction(request, resolve));
  return (file as StoredFile | null) ?? undefined;
}

/** Where the page of a native host finds a file; "" without one. */
export function nativeFileAddress({ f }: StoredFile): string {
  if (!f) return '';
  const host = nativeHost();
  if (host === 'desktop') return `file://${f}`;
  return host === 'store' ? `ms-appdata:///temp/${f}` : `file:///${f.replace(/^\/+/, '')}`;
}
