export type { EmojiPanel } from './emojiPanel';
export { openEmojiPopover } from './emojiPopover';
export { createPickerSearchBox } from './searchBox';

/** The emoji with their words in three languages are many: they come when the first are offered. */
export const loadEmojiPanel = () => import('./emojiPanel');
