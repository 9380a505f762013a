import type { Grix } from '../../component';
import { ajaxForCPP, defaultAnimationTime, isApplePlatform } from '../../core';
import { type Command, selectedTarget } from '../commands/command';
import { copyItem, cutItem, pasteItem, pasteItemAsChild, redo, undo } from '../commands/itemCommands';
import { browse } from './browse';

/** True when the key was used; else the browser does with it what it always does. */
type Run = (grix: Grix, event: KeyboardEvent) => boolean;

interface Shortcut {
  keys: number[];
  /** "command" is Control or Command; left out: whatever else is held. */
  with?: 'nothing' | 'shift' | 'shift or nothing' | 'alt' | 'command';
  run: Run;
}

const key = {
  backspace: 8,
  tab: 9,
  enter: 13,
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
const letter = (character: string): number[] => [character.charCodeAt(0)];

const editing = ({ diagram: { view } }: Grix): boolean => view.editMode && view.drawn !== undefined;

/** The same for keys that belong to editing. */
const whileEditing =
  (run: (grix: Grix, event: KeyboardEvent) => unknown): Run =>
  (grix, event) => {
    if (!editing(grix)) return false;
    void run(grix, event);
    return true;
  };

/** A command that panels and bars offer, too. A selected relation stands for the item at its start. */
const command = (wanted: Command, withShift = wanted): Run =>
  whileEditing((grix, { shiftKey }) => {
    const items = grix.diagram.selection.getSelectedItemIDs();
    return (shiftKey ? withShift : wanted).run(grix, { ...selectedTarget(grix), items });
  });

/** Hosts have commands of their own for files. */
const hostCommand =
  (name: keyof Window & `on${string}ShortcutPressed`): Run =>
  () => {
    const command = window[name];
    command?.();
    return Boolean(command);
  };

/** Opens the dialog of what is selected; false when nothing is. */
function editSelection(grix: Grix): boolean {
  const { primary: item, relation } = grix.diagram.selection;
  if (relation >= 0) void grix.editing.relations.showRelationDialog(relation);
  else if (item >= 0) void grix.editing.items.editItem(item);
  return relation >= 0 || item >= 0;
}

function onEnter(grix: Grix): boolean {
  const { core, diagram, element, editing: room } = grix;
  if (diagram.view.editMode && element.querySelector('.tvl_emptystate_container')?.checkVisibility()) {
    void room.emptyState.startFirstItem();
    return true;
  }
  if (editing(grix)) {
    if (!editSelection(grix)) void room.creation.createItem({ parent: core.session.root });
    return true;
  }
  const item = diagram.selection.primary;
  if (item < 0 || item === core.session.root) return false;
  void diagram.navigateToItem(item, true);
  return true;
}

/** Makes the selected item the root. */
function showAsRoot({ core, diagram }: Grix): boolean {
  const root = diagram.selection.getCurrentItemID();
  if (root < 0 || root === core.session.root) return false;
  void diagram.load({ root, duration: defaultAnimationTime, scroll: true });
  ajaxForCPP({ action: 'onitemselected', i: root, r: -1, search: '', setasroot: 1, redraw: 1 });
  return true;
}

function moveSelection({ diagram }: Grix, event: KeyboardEvent): boolean {
  if (event.altKey) return false;
  const alongTree = event.metaKey || (event.ctrlKey && !isApplePlatform());
  return diagram.keyboard.moveSelection(event.keyCode, event.shiftKey, alongTree);
}

const zoomBy =
  (factor: number): Run =>
  (grix) => {
    grix.editing.zoom.zoomBy(factor);
    return true;
  };

/** The first one that fits the key and what is held with it. */
const shortcuts: Shortcut[] = [
  {
    keys: [key.enter],
    with: 'shift',
    run: whileEditing((grix) => grix.diagram.keyboard.newItem(false)),
  },
  { keys: [key.enter], run: onEnter },
  { keys: [key.backspace], with: 'command', run: ({ diagram }) => diagram.keyboard.deleteSelection() },
  { keys: [key.delete], run: ({ diagram }) => diagram.keyboard.deleteSelection() },
  { keys: [key.backspace], run: (grix, { shiftKey }) => browse(grix, shiftKey ? -1 : 1) },
  { keys: [key.left], with: 'alt', run: (grix) => browse(grix, 1) },
  { keys: [key.right], with: 'alt', run: (grix) => browse(grix, -1) },
  { keys: [key.left, key.up, key.right, key.down], run: moveSelection },
  { keys: [key.home], with: 'shift or nothing', run: ({ diagram }) => diagram.keyboard.selectRoot() },
  { keys: [key.f2], with: 'shift or nothing', run: whileEditing(editSelection) },
  {
    keys: [key.tab],
    with: 'nothing',
    run: (grix) =>
      editing(grix) && grix.diagram.selection.primary >= 0 && grix.diagram.keyboard.newItem(true),
  },
  {
    keys: [key.insert],
    with: 'nothing',
    run: whileEditing(({ diagram }) => diagram.keyboard.newItem(true)),
  },
  {
    keys: letter('A'),
    with: 'command',
    run: ({ diagram }) => {
      diagram.selection.selectAll();
      // Where there are no items the browser would select the texts of the interface.
      return true;
    },
  },
  {
    keys: letter('C'),
    with: 'command',
    run: command(copyItem),
  },
  {
    keys: letter('E'),
    with: 'command',
    run: ({ diagram, options, shell }) => {
      if (options.editmode) void shell.switchEditMode(!diagram.view.editMode);
      return options.editmode;
    },
  },
  {
    keys: letter('F'),
    with: 'command',
    run: ({ shell }, { shiftKey }) => {
      if (shiftKey) shell.galleries.search.openEmpty();
      else shell.quickAccess.search.focus();
      return true;
    },
  },
  { keys: letter('G'), with: 'command', run: showAsRoot },
  {
    keys: letter('K'),
    with: 'command',
    run: ({ diagram }, { shiftKey }) => diagram.keyboard.newItem(shiftKey),
  },
  { keys: letter('N'), with: 'command', run: hostCommand('onNewKnowledgeBaseShortcutPressed') },
  { keys: letter('O'), with: 'command', run: hostCommand('onOpenKnowledgeBaseShortcutPressed') },
  { keys: letter('P'), with: 'command', run: hostCommand('onPrintDiagramShortcutPressed') },
  { keys: letter('S'), with: 'command', run: hostCommand('onSaveKnowledgeBaseShortcutPressed') },
  {
    keys: letter('V'),
    with: 'command',
    run: command(pasteItem, pasteItemAsChild),
  },
  {
    keys: letter('X'),
    with: 'command',
    run: command(cutItem),
  },
  { keys: letter('Y'), with: 'command', run: command(redo) },
  {
    keys: letter('Z'),
    with: 'command',
    run: command(undo, redo),
  },
  { keys: plus, with: 'command', run: zoomBy(1.05) },
  { keys: minus, with: 'command', run: zoomBy(1 / 1.05) },
  { keys: zero, with: 'command', run: zoomBy(0) },
];

function fits({ with: held }: Shortcut, event: KeyboardEvent): boolean {
  const { shiftKey, altKey } = event;
  const command = event.ctrlKey || event.metaKey;
  switch (held) {
    case 'nothing':
      return !shiftKey && !altKey && !command;
    case 'shift':
      return shiftKey && !altKey && !command;
    case 'shift or nothing':
      return !altKey && !command;
    case 'alt':
      return altKey && !command;
    case 'command':
      return command && !altKey;
    default:
      return true;
  }
}

export const findShortcut = (event: KeyboardEvent): Shortcut | undefined =>
  shortcuts.find((shortcut) => shortcut.keys.includes(event.keyCode) && fits(shortcut, event));
