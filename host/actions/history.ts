import { Failure } from '../failure';
import { joinSteps, nextUndoPosition, redoSteps, stepOfOthers, undoSteps } from '../store/history';
import { type Action, changing } from './action';

const getnextundopos: Action<'getnextundopos'> = (store) => {
  const position = nextUndoPosition(store);
  store.runs.begin(position);
  return position;
};

const combineundoactionsupto: Action<'combineundoactionsupto'> = (store, fields) => {
  const label = fields.text('description') ?? '';
  joinSteps(store, fields.int('undostepid'), label, fields.flag('named'));
  return {};
};

const undoredo: Action<'undoredo'> = (store, fields) => {
  const undo = fields.flag('undo');
  const steps = fields.int('steps');
  const from = fields.has('from') ? fields.int('from') : undefined;
  const others = fields.has('seen') ? stepOfOthers(store, undo, steps, fields.int('seen'), from) : undefined;
  if (others) return others;
  return undo ? undoSteps(store, steps, fields.text('undoproperties') ?? '', from) : redoSteps(store, steps);
};

/** Always a step, also for an equal text: imports count on having one to join from. */
const setdiagramproperty: Action<'setdiagramproperty'> = changing(
  (store, fields) => {
    const name = fields.text('name') ?? '';
    const value = fields.text('value') ?? '';
    if (name !== 'dp' && name !== 'bookmarks')
      throw new Failure(400, `There is no diagram property "${name}".`);
    const id = store.value('SELECT id FROM prop WHERE name=?', name);
    if (id === undefined) store.insert('prop', { name, value });
    else store.update('prop', id, { value });
    return {};
  },
  { always: true },
);

export const historyActions = { getnextundopos, combineundoactionsupto, undoredo, setdiagramproperty };
