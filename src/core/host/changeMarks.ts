import { newGuid } from '../data/lists';
import { Announcement } from '../session/changes';
import { HostError } from './hostError';

/** The marks of changes that were sent without an answer, by what they hold. */
const unanswered = new Map<string, string>();
const most = 20;

/** A change was sent without an answer: the host may have made it. Names the knowledge base. */
export const changeUnanswered = new Announcement<unknown>();

/**
 * Sends a change with a mark by which the host knows it again. When no answer came, the same content gets the same mark
 * the next time: what the host has made already it only answers then.
 */
export async function sendOnce<Reply>(
  content: () => string,
  send: (once: string) => Promise<Reply>,
): Promise<Reply> {
  // Long contents are written out only when there is something to compare them with.
  const known = unanswered.size > 0 ? unanswered.get(content()) : undefined;
  const once = known ?? newGuid();
  try {
    const reply = await send(once);
    if (known) unanswered.delete(content());
    return reply;
  } catch (error) {
    if (error instanceof HostError && error.kind === 'unreachable') unanswered.set(content(), once);
    else if (known) unanswered.delete(content());
    if (unanswered.size > most) unanswered.delete(unanswered.keys().next().value!);
    throw error;
  }
}
