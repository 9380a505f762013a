import { translate } from '../../core';
import { UnreadableText } from './unreadableText';

/** Browsers say in their own words where a text breaks; some name only the character. */
function errorLine(text: string, message: string): number | undefined {
  const [, line] = /line (\d+)/i.exec(message) ?? [];
  if (line) return Number(line);
  const [, position] = /position (\d+)/i.exec(message) ?? [];
  if (position) return text.slice(0, Number(position)).split('\n').length;
  return /end of|unterminated/i.test(message) ? text.split('\n').length : undefined;
}

/** What a text says; throws an `UnreadableText` that tells the line where it breaks. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (error) {
    const line = errorLine(text, (error as Error).message);
    const where = line === undefined ? 'import_unreadable' : 'import_unreadable_line';
    throw new UnreadableText(translate(where, { format: 'JSON', line: line ?? '' }));
  }
}
