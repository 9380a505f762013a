import { tidy } from '../text/plainText';
import { parseXml } from '../xml/parseXml';

/** How outliners and mind-mapping programs write an entry. */
const formats = {
  opml: { entry: 'outline', text: 'text', start: 'body' },
  freemind: { entry: 'node', text: 'TEXT', start: undefined },
} as const;

export type OutlineKind = keyof typeof formats;

/** In text it would put its line elsewhere. */
const listSign = /^(?:[-*]|#{1,6})\s+/;

/** Formatted entries of mind maps have their text in an element of its own. */
function richText(entry: Element): string {
  const content = [...entry.children].find(
    (child) => child.localName === 'richcontent' && child.getAttribute('TYPE') === 'NODE',
  );
  return tidy(content?.textContent ?? '');
}

/** The entries of an outline, one to a line, with a tab for each level; null when there are none. */
export function outlineXmlToText(text: string, kind: OutlineKind): string | null {
  const document = parseXml(text);
  if (typeof document === 'string') return null;
  const { entry, text: attribute, start } = formats[kind];
  const lines: string[] = [];
  const walk = (parent: Element, level: number) => {
    for (const child of parent.children) {
      if (child.localName.toLowerCase() !== entry) continue;
      const own = child.getAttribute(attribute) || child.getAttribute('title') || richText(child);
      const name = own
        .replace(/[\r\n\t]+/g, ' ')
        .trim()
        .replace(listSign, '');
      if (name) lines.push('\t'.repeat(level) + name);
      walk(child, name ? level + 1 : level);
    }
  };
  const first = start ? document.querySelector(start) : document.documentElement;
  if (first) walk(first, 0);
  return lines.join('\n') || null;
}
