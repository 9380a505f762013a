export { createEmojiPanel, type EmojiPanel, type EmojiPanelOptions } from './emojiPanel';
export { openEmojiPopover } from './emojiPopover';
export { createPickerSearchBox, isTouchDevice } from './searchBox';
