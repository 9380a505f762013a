import { nativeHost } from './nativeHost';

/**
 * Whether a link from the knowledge base may be opened: web pages, mail, items, and files where a native host
 * opens them. Anything that could run in the page or start a program is refused.
 */
export function isHarmlessAddress(address: string): boolean {
  // Browsers ignore blanks and control characters inside a scheme.
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are the ones to drop
  const scheme = /^([a-z][a-z0-9+.-]*):/i.exec(address.replace(/[\u0000-\u0020]/g, ''))?.[1]?.toLowerCase();
  if (scheme === undefined || ['http', 'https', 'mailto', 'tel', 'ftp', 'itemid'].includes(scheme))
    return true;
  // A single letter is the drive of a path.
  return (scheme === 'file' || scheme.length === 1) && nativeHost() !== undefined;
}
