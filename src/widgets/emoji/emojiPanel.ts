import { escapeHtml, translate } from '../../core';
import { moveFocusWithArrows } from '../pressable';
import { keywordMatch, splitKeywords } from '../symbols';
import { emojiGroups } from './emojiGroups';
import { getRecentEmojis, rememberEmoji } from './recentEmojis';
import './emoji.css';

export interface EmojiPanelOptions {
  /** The scrolling element that holds the panel, and the fixed element above the panel. */
  scroller?: HTMLElement;
  head?: HTMLElement;
  /** Given by callers that keep a selection: a click then also takes an emoji out of it. */
  isselected?: (emoji: string) => boolean;
  onselect: (emoji: string, selected: boolean) => void;
}

export interface EmojiPanel {
  groupbar: HTMLElement;
  body: HTMLElement;
  filter(query: string): void;
  /** Chooses the first emoji that the search left. */
  selectfirst(): void;
  /** Marks the selected emoji. */
  refresh(): void;
}

interface Group {
  element: HTMLElement;
  buttons: HTMLElement[];
  emojis: readonly string[];
  recent: boolean;
}

let emojiKeywordIndex: Map<string, string[]> | undefined;

function keywordsOf(emoji: string): string[] {
  emojiKeywordIndex ??= new Map(
    emojiGroups
      .flatMap(([, entries]) => entries)
      .map(([character, words]) => [character, splitKeywords(words)]),
  );
  return emojiKeywordIndex.get(emoji) ?? [];
}

const show = (element: HTMLElement, shown: boolean) => {
  element.style.display = shown ? '' : 'none';
};
const isShown = (element: HTMLElement) => element.style.display !== 'none';

function createDiv(className: string, text = ''): HTMLElement {
  const element = document.createElement('div');
  element.className = className;
  element.textContent = text;
  return element;
}

/** All emoji in their groups, with a bar that leads to each group. */
export function createEmojiPanel(options: EmojiPanelOptions): EmojiPanel {
  const { scroller, head, isselected, onselect } = options;
  const groupbar = createDiv('tvl-emoji-groupbar');
  const body = createDiv('tvl-emoji-panel');
  const groups: Group[] = [];

  function addGroup(title: string, emojis: readonly string[], sign: string, recent = false): void {
    const element = createDiv('tvl-emoji-group');
    element.style.setProperty('--count', String(emojis.length));
    const grid = createDiv('tvl-emoji-grid');
    grid.innerHTML = emojis
      .map(
        (emoji, place) =>
          `<button type="button" class="tvl-emoji-btn" data-n="${place}"${place ? ' tabindex="-1"' : ''}>` +
          `${escapeHtml(emoji)}</button>`,
      )
      .join('');
    element.append(createDiv('tvl-iconpicker-group-title', title), grid);
    body.append(element);
    groups.push({ element, buttons: [...grid.children] as HTMLElement[], emojis, recent });

    const button = document.createElement('button');
    Object.assign(button, { type: 'button', className: 'tvl-emoji-groupbar-btn', title, ariaLabel: title });
    button.textContent = sign;
    button.addEventListener('click', () => {
      if (!scroller || !isShown(element)) return;
      const top = element.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
      scroller.scrollTop += top - scroller.clientTop - (head?.offsetHeight ?? 0);
    });
    groupbar.append(button);
  }

  const recent = getRecentEmojis();
  if (recent.length > 0) addGroup(translate('symbols_recent'), recent, '🕒', true);
  for (const [title, entries] of emojiGroups) {
    addGroup(
      translate(title),
      entries.map(([emoji]) => emoji),
      entries[0]![0],
    );
  }
  const noMatch = createDiv('tvl-iconpicker-no-match', translate('emoji_no_match'));
  show(noMatch, false);
  body.append(noMatch);
  moveFocusWithArrows(groupbar, '.tvl-emoji-groupbar-btn');
  moveFocusWithArrows(body, '.tvl-emoji-btn');

  // The focus stays where it is, for example in the note.
  for (const element of [groupbar, body]) {
    element.addEventListener('mousedown', (event) => event.preventDefault());
  }
  body.addEventListener('click', (event) => {
    const button = (event.target as Element).closest<HTMLElement>('.tvl-emoji-btn');
    const group = groups.find(({ element }) => element.contains(button));
    if (!button || !group) return;
    const emoji = group.emojis[Number(button.dataset.n)]!;
    const selected = !isselected?.(emoji);
    if (selected) rememberEmoji(emoji);
    onselect(emoji, selected);
    refresh();
  });

  function refresh(): void {
    if (!isselected) return;
    for (const { buttons, emojis } of groups) {
      for (const [place, emoji] of emojis.entries()) {
        const selected = isselected(emoji);
        buttons[place]!.classList.toggle('tvl-emoji-btn-selected', selected);
        buttons[place]!.ariaPressed = String(selected);
      }
    }
  }

  function filter(query: string): void {
    const searching = query.trim() !== '';
    let found = false;
    body.classList.toggle('tvl-emoji-searching', searching);
    for (const { element, buttons, emojis, recent } of groups) {
      let first: HTMLElement | undefined;
      for (const [place, emoji] of emojis.entries()) {
        const button = buttons[place]!;
        const matches = !searching || (!recent && keywordMatch(query, keywordsOf(emoji)));
        show(button, matches);
        // The tab key stops at the first emoji of each group.
        button.tabIndex = matches && !first ? 0 : -1;
        if (matches) first ??= button;
      }
      show(element, first !== undefined);
      found ||= first !== undefined;
    }
    show(groupbar, !searching);
    show(noMatch, !found);
  }

  function selectfirst(): void {
    const group = groups.find(({ element, recent }) => !recent && isShown(element));
    group?.buttons.find(isShown)?.click();
  }

  refresh();
  return { groupbar, body, filter, selectfirst, refresh };
}
