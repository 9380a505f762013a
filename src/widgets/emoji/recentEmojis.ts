/*
 * Keeps recently chosen emoji in storage as JSON, read back through a check of each entry.
 */
import { storeValue } from '../../core';
import { readRecentList } from '../symbols';

const recentEmojisKey = 'tvlRecentEmojis';
const recentEmojisKept = 14;

/** The emoji chosen last, newest first. */
export function getRecentEmojis(): string[] {
  return readRecentList(
    recentEmojisKey,
    recentEmojisKept,
    (entry): entry is string => typeof entry === 'string' && entry.length >= 1 && entry.length <= 16,
  );
}

export function rememberEmoji(emoji: string): void {
  // An emoji chosen again moves to the front instead of standing twice; the slice drops the
  // oldest.
  const others = getRecentEmojis().filter((other) => other !== emoji);
  storeValue(recentEmojisKey, JSON.stringify([emoji, ...others].slice(0, recentEmojisKept)));
}
