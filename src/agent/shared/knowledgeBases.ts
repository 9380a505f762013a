import { AgentError } from '../agentError';
import type { Arguments } from '../arguments';
import { readText, readWhole } from '../arguments';
import type { Command } from '../command';
import { needClosedDialogs } from './busyUser';

export interface KnowledgeBase {
  id: number;
  name: string;
}

/** The knowledge bases of the user, and the open one. */
interface KnowledgeBases {
  all: KnowledgeBase[];
  current: number;
}

const notHere = () =>
  new AgentError(
    'NOT_SUPPORTED',
    'Datenbankverwaltung steht nur in der Webanwendung mit angemeldetem Anwender zur Verfügung.',
  );

export async function getAvailableDatabases(command: Command): Promise<KnowledgeBases> {
  const reply = await command.ask('getavailabledatabases', {});
  if (!Array.isArray(reply?.d)) throw notHere();
  return { all: reply.d.map(({ i, n }) => ({ id: i, name: n })), current: reply.i };
}

/** The one that the arguments `databaseId` or `name` mean; a name must not stand for several. */
export function findDatabase({ all }: KnowledgeBases, args: Arguments): KnowledgeBase {
  const id = readWhole(args.databaseId) ?? -1;
  const name = readText(args.name);
  if (id < 0 && !name) throw new AgentError('INVALID_ARGS', 'name oder databaseId erforderlich.');
  const found = all.filter((one) => (id >= 0 ? one.id === id : one.name === name));
  if (found.length === 1) return found[0]!;
  if (found.length) {
    throw new AgentError('INVALID_ARGS', `Mehrere Wissensdatenbanken heißen "${name}". databaseId angeben.`);
  }
  const message =
    id >= 0 ? `Keine Wissensdatenbank mit der Kennung ${id}.` : `Wissensdatenbank nicht gefunden: ${name}`;
  throw new AgentError('ITEM_NOT_FOUND', message);
}

/** Opens another knowledge base in the page, and goes on there. What the user has typed is saved first. */
export async function switchDatabase(command: Command, { id, name }: KnowledgeBase): Promise<void> {
  const { files } = command.grix.core;
  if (!files) throw notHere();
  await needClosedDialogs(command);
  if (await command.open(() => files.openUnasked(id, name))) return;
  throw new AgentError('ACTION_FAILED', 'setuserdatabaseid hat die Datenbank nicht umgestellt.');
}
