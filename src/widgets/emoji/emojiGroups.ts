import { emojiTable } from './emojiTable';

/** [emoji, its search words as "German/English/Spanish"] */
type EmojiEntry = readonly [emoji: string, words: string];

/** [string-table key of the title, entries] */
type EmojiGroup = readonly [title: string, entries: readonly EmojiEntry[]];

export const emojiGroups: readonly EmojiGroup[] = Object.entries(emojiTable).map(([title, lines]) => [
  title,
  lines
    .trim()
    .split('\n')
    .map((line): EmojiEntry => {
      const blank = line.indexOf(' ');
      return [line.slice(0, blank), line.slice(blank + 1)];
    }),
]);
