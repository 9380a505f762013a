import type { JsonGraph } from '../json/graph';
import { readBulletOutline } from './bulletOutline';
import { readHtmlOutline } from './htmlOutline';
import { readIndentedText } from './indentedText';

export type OutlineMode = 'text' | 'markdown' | 'html';

type OutlineReading = [read: (text: string) => Promise<JsonGraph>, storedNotes: 'keep' | 'extend'];

/** Text that begins with a bullet or a heading is Markdown, whatever it was taken for. */
const markdownStart = /^\s*[-*]\s|^(?:\s*\n)?#{1,6}[^\S\n]+\S/;

/** The only note that indented text has is a copy of it, which says nothing new of an item that has a note. */
export function readingOf(text: string, mode: OutlineMode): OutlineReading {
  if (mode === 'html') return [readHtmlOutline, 'extend'];
  const isMarkdown = mode === 'markdown' || markdownStart.test(text);
  return isMarkdown ? [readBulletOutline, 'extend'] : [readIndentedText, 'keep'];
}
