/*
 * Sends made-up key presses through the real findShortcut and runs the shortcut it finds on a fake
 * workspace that records calls instead of carrying them out. Each row of the table gives the key
 * code, the held keys, the state and the expected record. Workspace and event are built anew for
 * each press, so no row depends on another.
 */
import { expect, it } from 'vitest';
import type { Workspace } from '../../workspace';
import { findShortcut } from './shortcuts';

interface State {
  editMode?: boolean;
  selected?: number[];
  relation?: number;
}

/** Presses a key over a diagram with the root 1; gives what was called, and whether the key was used. */
function press(keyCode: number, held: string, { editMode = true, selected = [], relation = -1 }: State) {
  const calls: string[] = [];
  /** Answers true to everything that is called on it or on one of its parts. */
  const room = (name: string, fields: object = {}): object =>
    new Proxy(
      Object.assign(() => {}, fields),
      {
        // Fields given in advance win; any other name leads to a further room with a longer path,
        // so editing.items.editItem needs no setup. A field that holds undefined becomes a room,
        // too.
        get: (target, key: string) => Reflect.get(target, key) ?? room(`${name}.${key}`),
        // Runs only because the target above is a function: a proxy around a plain object can't be
        // called.
        apply: (_target, _self, parameters: unknown[]) => {
          // The slice takes the brackets off the JSON array: the parameters 5 and true are
          // recorded as "5,true", none at all as nothing.
          calls.push(`${name}(${JSON.stringify(parameters).slice(1, -1)})`);
          return true;
        },
      },
    );
  const selection = {
    relation,
    items: selected,
    primary: selected.at(-1) ?? -1,
    getSelectedItemIDs: () => selected,
    // With nothing selected this falls back to the root 1, while primary is then -1; with 5 and 7
    // selected both give 7.
    getCurrentItemID: () => selected.at(-1) ?? 1,
  };
  const grix = {
    session: { root: 1 },
    core: room('core'),
    diagram: room('diagram', {
      view: { editMode, drawn: { getItem: () => undefined, getRelation: () => undefined } },
      selection: room('diagram.selection', selection),
    }),
    editing: room('editing'),
    shell: room('shell'),
    views: { shown: {} },
    options: { editmode: true },
    element: { querySelector: () => null },
  } as unknown as Workspace;
  const event = {
    keyCode,
    shiftKey: held.includes('S'),
    ctrlKey: held.includes('C'),
    altKey: held.includes('A'),
    metaKey: false,
  } as KeyboardEvent;
  // No matching shortcut counts as an unused key, and so does a run that returns undefined.
  const used = findShortcut(event)?.run(grix, event) ?? false;
  // A key that is used up without a call gives an empty string, as the F2 row expects.
  return used ? calls.join() : 'left to the browser';
}

const [tab, enter, insert, f2] = [9, 13, 45, 113];
/**
 * Key codes of letters are those of the capitals, so 'Z' gives 90; a small letter would give
 * another number.
 */
const letter = (name: string) => name.charCodeAt(0);
const reading = { editMode: false };

it.each<[string, number, string, State, string]>([
  ['Enter edits the selected item', enter, '', { selected: [5, 7] }, 'editing.items.editItem(7)'],
  [
    'Enter edits the selected relation first',
    enter,
    '',
    { relation: 3 },
    'editing.relations.showRelationDialog(3)',
  ],
  ['Enter makes a child of the root', enter, '', {}, 'editing.creation.createItem({"parent":1})'],
  ['Shift+Enter makes a sibling', enter, 'S', { selected: [5] }, 'editing.creation.createSibling()'],
  [
    'Enter while reading opens the item',
    enter,
    '',
    { ...reading, selected: [5] },
    'diagram.navigateToItem(5,true)',
  ],
  ['Enter on the root while reading', enter, '', { ...reading, selected: [1] }, 'left to the browser'],
  ['Tab makes a child', tab, '', { selected: [5] }, 'editing.creation.createItem({"parent":5})'],
  ['Tab without a selection moves the focus', tab, '', {}, 'left to the browser'],
  ['Insert needs no selection', insert, '', {}, 'editing.creation.createItem({"parent":1})'],
  ['F2 is used up without a selection', f2, '', {}, ''],
  ['Ctrl+F2 belongs to others', f2, 'C', { selected: [5] }, 'left to the browser'],
  ['Ctrl+Z undoes', letter('Z'), 'C', {}, 'editing.undo.undoRedo(true)'],
  ['Ctrl+Shift+Z redoes', letter('Z'), 'CS', {}, 'editing.undo.undoRedo(false)'],
  ['Ctrl+Y redoes', letter('Y'), 'C', {}, 'editing.undo.undoRedo(false)'],
  ['undo belongs to editing', letter('Z'), 'C', reading, 'left to the browser'],
  ['AltGr letters are typed, not commands', letter('E'), 'CA', {}, 'left to the browser'],
  ['Ctrl+E changes the mode', letter('E'), 'C', reading, 'shell.switchEditMode(true)'],
  ['Ctrl+X cuts the selection', letter('X'), 'C', { selected: [5, 7] }, 'editing.clipboard.cut([5,7])'],
  ['a plain letter', letter('X'), '', { selected: [5] }, 'left to the browser'],
])('%s', (_, keyCode, held, state, expected) => {
  expect(press(keyCode, held, state)).toBe(expected);
});
