import { hashOf, isTyping, trimEmptyHtml } from '../../core';
import type { NotePane } from '../../notes';
import { AgentError } from '../agentError';
import type { Command } from '../command';
import { waitForTyping } from './busyUser';

/** The notes that the agent has read or written, as it knows them. */
const known = new Map<string, string>();
/** Those of them that a command has read for the first time: the agent knows them when it has the answer. */
const untold = new WeakMap<Command, Set<string>>();
const keyOf = ({ grix }: Command, itemId: number) => `${grix.session.loadedDatabase} ${itemId}`;

function remember(command: Command, itemId: number, html: string): string {
  const [key, hash] = [keyOf(command, itemId), hashOf(html)];
  if (known.get(key) === hash) return html;
  known.set(key, hash);
  untold.set(command.whole, (untold.get(command.whole) ?? new Set()).add(key));
  return html;
}

/** Call it when the agent has written a note: it need not read that before it changes it. */
export function rememberWritten(command: Command, itemId: number, html: string): void {
  const key = keyOf(command, itemId);
  known.set(key, hashOf(html));
  untold.get(command.whole)?.delete(key);
}

/**
 * Call it before something else is shown. Whoever is typing finishes that first, and his note is saved: the question
 * whether to would keep the agent waiting.
 */
export async function saveNote(command: Command): Promise<void> {
  do {
    await waitForTyping();
    await store(command);
  } while (isTyping());
}

/** The same before another item is shown. True when somebody is writing: he goes on with his note. */
export async function leaveNote(command: Command): Promise<boolean> {
  await saveNote(command);
  return command.grix.notes.pane?.isWritten ?? false;
}

async function store({ grix }: Command): Promise<void> {
  if (await grix.notes.unsaved.saveUnasked()) return;
  const message =
    'Die Notiz, an der der Anwender schreibt, ist noch nicht gespeichert. Vielleicht wird er gerade gefragt, was aus ihr wird. Später noch einmal versuchen.';
  throw new AgentError('BUSY', message);
}

/** The HTML of an item's note, with what the user is writing in it. */
export async function readNoteHtml(command: Command, itemId: number): Promise<string> {
  const { pane } = command.grix.notes;
  if (pane?.itemId === itemId && pane.changes) return remember(command, itemId, pane.html);
  return remember(command, itemId, (await command.knowledge.notes.read(itemId)).html);
}

/**
 * Call it before notes are written. When the user is writing in one of them his text is saved, and the command ends with
 * it: what the agent has written doesn't know of it.
 */
export async function checkOpenNote(command: Command, isWritten: (open: NotePane) => boolean): Promise<void> {
  const { pane } = command.grix.notes;
  if (!pane?.changes || !isWritten(pane)) return;
  await store(command);
  checkNote(command, pane.itemId, pane.html);
}

/** The same for a single note, whose stored text the agent must know, too. */
export async function checkItemNote(command: Command, itemId: number): Promise<void> {
  const { pane } = command.grix.notes;
  if (pane?.itemId === itemId && pane.changes) await checkOpenNote(command, () => true);
  else checkNote(command, itemId, (await command.knowledge.notes.read(itemId)).html);
}

function checkNote(command: Command, itemId: number, html: string): void {
  const key = keyOf(command, itemId);
  const isTold = known.has(key) && !untold.get(command.whole)?.has(key);
  if (isTold ? known.get(key) === hashOf(html) : !trimEmptyHtml(html)) return;
  const reason = isTold
    ? 'An dieser Notiz wurde inzwischen geschrieben.'
    : 'Diese Notiz hat schon einen Text, der noch nicht gelesen wurde.';
  const message = `${reason} Sie bleibt, wie sie ist; unter detail steht ihr jetziger Text. Die Änderung darauf aufbauen und noch einmal senden.`;
  throw new AgentError('ACTION_FAILED', message, { itemId, note: remember(command, itemId, html) });
}
