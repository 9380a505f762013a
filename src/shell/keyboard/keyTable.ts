/** Keys with what they do in words. The keyboard is read from it, and the help page is made of it. */
export interface ShortcutKeys {
  /** Key codes. */
  keys: readonly number[];
  /** What the key writes, for one that lies elsewhere on each keyboard. */
  character?: string;
  /** "command" is Control or Command; left out: whatever else is held. */
  with?: 'nothing' | 'shift' | 'shift or nothing' | 'alt' | 'command';
  /** Another key that is pressed before it. */
  after?: number;
  /** Key of the text that says what it does. */
  text: string;
  /** The same when it does something else together with Shift. */
  textWithShift?: string;
  /** It also works from fields and dialogs. */
  everywhere?: true;
  /** It has its meaning also where a document covers the diagram. */
  whileReading?: true;
  /** For applications around the page: browsers keep the key for themselves, or it has nothing to do there. */
  nativeOnly?: true;
}

export const key = {
  backspace: 8,
  tab: 9,
  enter: 13,
  escape: 27,
  space: 32,
  pageUp: 33,
  pageDown: 34,
  home: 36,
  left: 37,
  up: 38,
  right: 39,
  down: 40,
  insert: 45,
  delete: 46,
  f2: 113,
} as const;
/** On the letters' part of the keyboard, as browsers number it differently, and on the number pad. */
const plus = [187, 61, 171, 107];
const minus = [189, 173, 109];
const zero = [48, 96];
const questionMark = [191];
const arrows = [key.left, key.up, key.right, key.down];
const letter = (character: string): number[] => [character.charCodeAt(0)];

/** By the key of the group's title. The first one that fits the key and what is held with it counts. */
export const keyTable = {
  keys_writing: {
    newItemBelowSelected: { keys: [key.tab], with: 'nothing', text: 'keys_new_below' },
    newItemBelow: { keys: [key.insert], with: 'nothing', text: 'keys_new_below' },
    newItemBeside: { keys: [key.enter], with: 'shift', text: 'keys_new_beside' },
    enter: { keys: [key.enter], text: 'keys_open' },
    newItem: {
      keys: letter('K'),
      with: 'command',
      text: 'keys_new_beside',
      textWithShift: 'keys_new_below',
    },
    edit: { keys: [key.f2], with: 'shift or nothing', text: 'edit' },
    delete: { keys: [key.delete], text: 'delete', whileReading: true },
    deleteByBackspace: { keys: [key.backspace], with: 'command', text: 'delete', whileReading: true },
    selectAll: { keys: letter('A'), with: 'command', text: 'select_all' },
    copy: { keys: letter('C'), with: 'command', text: 'copy' },
    cut: { keys: letter('X'), with: 'command', text: 'cut' },
    paste: { keys: letter('V'), with: 'command', text: 'paste', textWithShift: 'paste_as_child' },
    undo: { keys: letter('Z'), with: 'command', text: 'undo', textWithShift: 'redo', whileReading: true },
    redo: { keys: letter('Y'), with: 'command', text: 'redo', whileReading: true },
  },
  keys_moving: {
    move: { keys: arrows, with: 'shift or nothing', text: 'keys_move', textWithShift: 'keys_select_more' },
    followBranches: { keys: arrows, with: 'command', text: 'keys_follow_branches' },
    selectRoot: { keys: [key.home], with: 'shift or nothing', text: 'keys_select_root' },
    showAsRoot: { keys: letter('G'), with: 'command', text: 'keys_show_as_root' },
    browse: { keys: [key.backspace], text: 'browse_back', textWithShift: 'browse_forward' },
    browseBack: { keys: [key.left], with: 'alt', text: 'browse_back' },
    browseForward: { keys: [key.right], with: 'alt', text: 'browse_forward' },
    search: { keys: letter('F'), with: 'command', text: 'search', textWithShift: 'keys_search_all' },
  },
  keys_viewing: {
    editMode: { keys: letter('E'), with: 'command', text: 'keys_edit_mode' },
    zoomIn: { keys: plus, with: 'command', text: 'keys_zoom_in' },
    zoomOut: { keys: minus, with: 'command', text: 'keys_zoom_out' },
    resetZoom: { keys: zero, with: 'command', text: 'keys_reset_zoom' },
    leave: { keys: [key.escape], text: 'keys_leave', everywhere: true, whileReading: true },
    showShortcuts: {
      keys: questionMark,
      character: '?',
      with: 'shift or nothing',
      text: 'keys_show_shortcuts',
    },
  },
  keys_files: {
    newFile: { keys: letter('N'), with: 'command', text: 'keys_new_file', nativeOnly: true },
    openFile: { keys: letter('O'), with: 'command', text: 'keys_open_file' },
    saveFile: { keys: letter('S'), with: 'command', text: 'keys_save_file', nativeOnly: true },
    print: { keys: letter('P'), with: 'command', text: 'keys_print', nativeOnly: true },
  },
} satisfies Record<string, Record<string, ShortcutKeys>>;

/** In the text of a note, which has a use for Tab itself. */
export const noteKeys = {
  leaveNote: { keys: [key.tab], after: key.escape, text: 'keys_leave_note' },
} satisfies Record<string, ShortcutKeys>;

/** While a presentation runs. What a clicker for the hand sends is among them. */
export const presentingKeys = {
  next: { keys: [key.right, key.down], text: 'next_slide' },
  nextBySpace: { keys: [key.space], text: 'next_slide' },
  nextByEnter: { keys: [key.enter], text: 'next_slide' },
  nextByPage: { keys: [key.pageDown], text: 'next_slide' },
  previous: { keys: [key.left, key.up], text: 'previous_slide' },
  previousByBackspace: { keys: [key.backspace], text: 'previous_slide' },
  previousByPage: { keys: [key.pageUp], text: 'previous_slide' },
  end: { keys: [key.escape], text: 'close_slideshow' },
} satisfies Record<string, ShortcutKeys>;

type Table = typeof keyTable;
export type ShortcutName = { [Group in keyof Table]: keyof Table[Group] }[keyof Table];
