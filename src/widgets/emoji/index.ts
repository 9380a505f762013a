export { type EmojiEntry, type EmojiGroup, emojiGroups } from './emojiGroups';
export { createEmojiPanel, type EmojiPanel, type EmojiPanelOptions } from './emojiPanel';
export { openEmojiPopover } from './emojiPopover';
export { getRecentEmojis } from './recentEmojis';
export { createPickerSearchBox, isTouchDevice } from './searchBox';
