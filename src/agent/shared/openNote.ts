import { hashOf } from '../../core';
import type { NotePane } from '../../notes';
import { AgentError } from '../agentError';
import type { Command } from '../command';

/** The notes that the agent has read or written, as it knows them. */
const known = new Map<string, string>();
const keyOf = ({ grix }: Command, itemId: number) => `${grix.session.loadedDatabase} ${itemId}`;

function remember(command: Command, itemId: number, html: string): string {
  known.set(keyOf(command, itemId), hashOf(html));
  return html;
}

/** Before something else is shown the user's note is saved: the question whether to would keep the agent waiting. */
export async function saveNote({ grix }: Command): Promise<void> {
  if (await grix.notes.unsaved.saveUnasked()) return;
  const message =
    'Die Notiz, an der der Anwender schreibt, ist noch nicht gespeichert. Vielleicht wird er gerade gefragt, was aus ihr wird. Später noch einmal versuchen.';
  throw new AgentError('BUSY', message);
}

/** The HTML of an item's note, with what the user is writing in it. */
export async function readNoteHtml(command: Command, itemId: number): Promise<string> {
  const { pane } = command.grix.notes;
  if (pane?.itemId === itemId && pane.changes) return remember(command, itemId, pane.html);
  return readStoredNote(command, itemId);
}

/** Call it after a note was written, too: what is stored may differ from what was sent. */
export async function readStoredNote(command: Command, itemId: number): Promise<string> {
  return remember(command, itemId, (await command.knowledge.notes.read(itemId)).html);
}

/**
 * Call it before notes are written. When the user is writing in one of them his text is saved, and the command ends with
 * it: what the agent has written doesn't know of it.
 */
export async function checkOpenNote(command: Command, isWritten: (open: NotePane) => boolean): Promise<void> {
  const { pane } = command.grix.notes;
  if (!pane?.changes || !isWritten(pane)) return;
  await saveNote(command);
  checkNote(command, pane.itemId, pane.html);
}

/** The same for a single note, which may have been saved since the agent knew it. */
export async function checkItemNote(command: Command, itemId: number): Promise<void> {
  const { pane } = command.grix.notes;
  if (pane?.itemId === itemId && pane.changes) await checkOpenNote(command, () => true);
  else if (known.has(keyOf(command, itemId)))
    checkNote(command, itemId, (await command.knowledge.notes.read(itemId)).html);
}

function checkNote(command: Command, itemId: number, html: string): void {
  if (known.get(keyOf(command, itemId)) === hashOf(html)) return;
  const message =
    'An dieser Notiz wurde inzwischen geschrieben. Sie bleibt, wie sie ist; unter detail steht ihr neuer Text. Die Änderung darauf aufbauen und noch einmal senden.';
  throw new AgentError('ACTION_FAILED', message, { itemId, note: remember(command, itemId, html) });
}
