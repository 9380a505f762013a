/** What bullet outlines refer to: [[Item]], [[Item|shown text]], ((block)), #tag and #[[long tag]]. */
const links = /\[\[([^[\]|]*)(?:\|([^[\]]*))?\]\]/g;
const references = /\(\(([\w-]+)\)\)/g;
const linkedTag = /(?:^|\s)#\[\[([^[\]]+)\]\]/;
const wordTag = /(?:^|\s)#([\p{L}\p{N}_-]+)/u;

/** The text as it reads: links show their text or their target. */
export const withoutLinks = (text: string): string =>
  text.replace(links, (_, target: string, shown?: string) => (shown?.trim() || target).trim());

export const linkTargets = (text: string): string[] => [
  ...new Set([...text.matchAll(links)].map(([, target]) => target!.trim()).filter(Boolean)),
];

export const blockReferences = (text: string): string[] => [
  ...new Set([...text.matchAll(references)].map(([, id]) => id!)),
];

export const firstTag = (text: string): string =>
  (linkedTag.exec(text)?.[1] ?? wordTag.exec(text)?.[1] ?? '').trim();

/** A link that is no tag, or a block reference. */
export const reference = String.raw`(?:(?<!#)\[\[[^\[\]]+\]\]|\(\([\w-]+\)\))`;
