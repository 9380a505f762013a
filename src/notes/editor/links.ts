/** An address that a link in a note may have, trimmed; null for all others, such as scripts and files. */
export function filterLinkUrl(text: string): string | null {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: browsers leave them out of addresses too
  const url = text.replace(/[\u0000-\u001f\u007f]/g, '').trim();
  if (!url) return null;
  const scheme = /^([a-z][a-z\d+.-]*):/i.exec(url)?.[1]?.toLowerCase();
  return !scheme || /^(?:https?|mailto|tel|ftp|itemid)$/.test(scheme) ? url : null;
}

/** What people write for a whole address. */
export const shortLinkUrl = (url: string): string => url.replace(/^(?:https:\/\/(?=www\.)|mailto:)/i, '');

/** What people type as an address: "www.example.com" and "me@example.com" become whole ones. */
export function normalizeLinkUrl(text: string): string | null {
  const url = text.trim();
  if (/^www\./i.test(url)) return filterLinkUrl(`https://${url}`);
  if (/^[^\s@/:]+@[^\s@/]+\.[^\s@/]+$/.test(url)) return filterLinkUrl(`mailto:${url}`);
  return filterLinkUrl(url);
}
