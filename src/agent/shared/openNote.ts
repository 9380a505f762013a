import type { NotePane } from '../../notes';
import { AgentError } from '../agentError';
import type { Command } from '../command';

/** What the agent was last told of a text before it was saved. */
const told = new WeakMap<NotePane, string>();

/** Before something else is shown the user's note is saved: the question whether to would keep the agent waiting. */
export async function saveNote({ grix }: Command): Promise<void> {
  if (await grix.diagram.notes.saveUnasked()) return;
  const message =
    'Die Notiz, an der der Anwender schreibt, ist noch nicht gespeichert. Vielleicht wird er gerade gefragt, was aus ihr wird. Später noch einmal versuchen.';
  throw new AgentError('BUSY', message);
}

/** The HTML of an item's note, with what the user is writing in it. */
export async function readNoteHtml({ grix, knowledge }: Command, itemId: number): Promise<string> {
  const { pane } = grix.notes;
  if (pane?.itemId !== itemId || !pane.changes) return (await knowledge.notes.read(itemId)).html;
  told.set(pane, pane.html);
  return pane.html;
}

/**
 * Call it before notes are written. When the user is writing in one of them his text is saved, and the command ends with
 * it: what the agent has written doesn't know of it.
 */
export async function checkOpenNote(command: Command, isWritten: (open: NotePane) => boolean): Promise<void> {
  const { pane } = command.grix.notes;
  if (!pane?.changes || !isWritten(pane)) return;
  await saveNote(command);
  const { itemId, html } = pane;
  if (html === told.get(pane)) return;
  const message =
    'Der Anwender hat inzwischen an dieser Notiz geschrieben. Sie bleibt, wie sie ist; unter detail steht ihr neuer Text. Die Änderung darauf aufbauen und noch einmal senden.';
  throw new AgentError('ACTION_FAILED', message, { itemId, note: html });
}
