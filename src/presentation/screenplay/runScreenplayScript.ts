import type { Grix } from '../../component';
import { showNotice, translate } from '../../core';
import type { ScreenplayOutcome } from './outcome';

/** Steps are counted in the data from 0, and by people from 1. */
function explain({ isRefused, brokeOff, brokenMacros }: ScreenplayOutcome): string | undefined {
  if (isRefused) return translate('script_busy');
  if (brokeOff?.reason === 'cancelled') return undefined;
  const { reason = 'gap', step, macro = '', detail } = brokeOff ?? brokenMacros[0] ?? {};
  if (step === undefined) return undefined;
  return translate(`script_${brokeOff ? reason : 'gap'}`, { step: step + 1, macro, detail: detail ?? '' });
}

/** Plays what somebody wrote. All that it changes is one undo step, and he reads where it stopped. */
export async function runScreenplayScript(
  { diagram, knowledge, presentation, session }: Grix,
  steps: readonly unknown[],
): Promise<ScreenplayOutcome> {
  const { player, run } = presentation;
  const { stay } = session;
  const name = 'Screenplay Script';
  const position = await knowledge.steps.next();
  if (!run.isRunning) run.startAfresh();
  const endNaming = knowledge.steps.nameAll(name);
  const outcome = await player.startScreenplay(steps).finally(endNaming);
  const text = explain(outcome);
  if (text) showNotice(text);
  if (outcome.isRefused) return outcome;
  try {
    // It may have opened another knowledge base, whose steps are none of its own.
    if (session.stay === stay) await knowledge.steps.join(position, name, true);
  } finally {
    await diagram.load();
  }
  return outcome;
}
