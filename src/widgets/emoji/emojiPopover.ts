/*
 * Opens an emoji panel with a search box in a popover beside an element. One module variable holds
 * the current popover, so that opening another removes the one before.
 */
import { isForFingers, translate } from '../../core';
import { closePopover, isPopoverOpen, openPopover } from '../popover/popover';
import { createPickerSearchBox } from './searchBox';

let openEmojiPopoverElement: HTMLElement | undefined;

/** Offers the emoji beside an element. It stays open after a choice, so that several can be inserted. */
export async function openEmojiPopover(anchor: Element, onChosen: (emoji: string) => void): Promise<void> {
  // Loads the panel and its emoji table only when needed. The old popover is looked up after this
  // wait, so of two quick calls the later one replaces the earlier.
  const { createEmojiPanel } = await import('./emojiPanel');
  if (openEmojiPopoverElement && isPopoverOpen(openEmojiPopoverElement)) closePopover();
  openEmojiPopoverElement?.remove();

  const popover = document.createElement('div');
  popover.className = 'tvl-emoji-popover';
  const head = document.createElement('div');
  head.className = 'tvl-emoji-head';
  const panel = createEmojiPanel({ scroller: popover, head, onselect: onChosen });
  const search = createPickerSearchBox(translate('emoji_search'), panel.filter, panel.selectfirst);
  head.append(search.element, panel.groupbar);
  popover.append(head, panel.body);
  document.body.append(popover);
  openEmojiPopoverElement = popover;
  openPopover(popover, anchor, () => {
    popover.remove();
    // A newer popover may already be stored here, and its reference must survive.
    if (openEmojiPopoverElement === popover) openEmojiPopoverElement = undefined;
  });
  if (!isForFingers()) search.input.focus({ preventScroll: true });
}
