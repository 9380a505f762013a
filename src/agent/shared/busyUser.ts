import { untilTypingPauses } from '../../core';
import { AgentError } from '../agentError';
import type { Command } from '../command';

/** Milliseconds that somebody who types is waited for. */
const patience = 5000;

/** Call it before something else is shown: the rest of what the user is typing would get there, or be lost. */
export async function waitForTyping(): Promise<void> {
  if (await untilTypingPauses(patience)) return;
  throw new AgentError('BUSY', 'Der Anwender tippt gerade. Später noch einmal versuchen.');
}

/**
 * The same before another dialog opens, which would lie on the one in which the user is working, or another knowledge
 * base, in which would end up what stands in the dialog.
 */
export async function needClosedDialogs({ grix }: Command): Promise<void> {
  const { covers } = grix.shell;
  if (!covers.blocks('everything')) await waitForTyping();
  if (!covers.blocks('everything')) return;
  throw new AgentError('BUSY', 'Der Anwender hat gerade einen Dialog offen. Später noch einmal versuchen.');
}
