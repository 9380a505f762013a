/*
 * Runs a bracket of undo steps against a fake host that answers at once, then compares the
 * requests sent and the collected results.
 */
import { expect, it } from 'vitest';
import { runTasksInUndoBracket } from './undo';

interface Sent {
  action: string;
  undostepid?: unknown;
}

/** Runs three steps with a host that answers the undo position so. */
function run(position: unknown, elements = ['a', 'b', 'c']) {
  // Both are filled before run returns, since neither the steps nor the fake host wait for
  // anything.
  const sent: Sent[] = [];
  let results: unknown;
  const send = ((request: Sent, reply: (value: unknown) => void) => {
    sent.push(request);
    reply(request.action === 'getnextundopos' ? position : {});
  }) as never;
  runTasksInUndoBracket(
    elements,
    null,
    'Label',
    (element, description, next) => next(element, description),
    (all) => {
      results = all;
    },
    send,
    'kb',
  );
  // Only action and step number are kept, so other request fields cannot break the comparison.
  return { sent: sent.map(({ action, undostepid }) => [action, undostepid]), results };
}

const all = [
  ['a', 'Label'],
  ['b', 'Label'],
  ['c', 'Label'],
];

// The position arrives as the string "12" and must go out again as the number 12, after all steps
// have run.
it('joins the steps of all elements into one', () => {
  const joined = [
    ['getnextundopos', undefined],
    ['combineundoactionsupto', 12],
  ];
  expect(run('12')).toEqual({ sent: joined, results: all });
});

// With -1 the steps still run and deliver their results; only the joining request is left out.
it('runs the steps without joining them when the host names no position', () => {
  expect(run(-1)).toEqual({ sent: [['getnextundopos', undefined]], results: all });
});

// The final callback is still called, with an empty list, so a caller waiting for it goes on.
it('asks nothing when there is nothing to do', () => {
  expect(run(1, [])).toEqual({ sent: [], results: [] });
});
