import type { KnowledgeBaseReply } from '../../../protocol';
import { AgentError } from '../agentError';
import { readText } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { needClosedDialogs } from '../shared/busyUser';
import {
  findDatabase,
  getAvailableDatabases,
  type KnowledgeBase,
  switchDatabase,
} from '../shared/knowledgeBases';

const tvl_list_databases: Tool = async (_, command) => {
  const { all, current } = await getAvailableDatabases(command);
  return {
    databases: all.map(({ id, name }) => ({ databaseId: id, name, current: id === current })),
    currentDatabaseId: current,
  };
};

const tvl_open_database: Tool = async (args, command) => {
  const available = await getAvailableDatabases(command);
  const wanted = findDatabase(available, args);
  const opened = { databaseId: wanted.id, name: wanted.name, opened: true };
  if (wanted.id === available.current) return { ...opened, alreadyOpen: true };
  await switchDatabase(command, wanted);
  return opened;
};

async function makeDatabase(command: Command, name: string): Promise<KnowledgeBase> {
  const made: KnowledgeBaseReply | null = await command.ask('newdatabase', { databasename: name });
  if (made?.r === 1 && made.i >= 0) return { id: made.i, name: made.n };
  throw new AgentError(
    'ACTION_FAILED',
    'newdatabase hat keine Datenbank angelegt. In der Webanwendung braucht es dafür einen angemeldeten Anwender.',
  );
}

const tvl_create_database: Tool = async (args, command) => {
  const name = readText(args.name);
  if (!name) throw new AgentError('INVALID_ARGS', 'name erforderlich.');
  const switchTo = args.switchTo !== false;
  if (command.isDryRun) return { wouldCreateDatabase: name, switchTo, dryRun: true };
  await getAvailableDatabases(command);
  if (switchTo) await needClosedDialogs(command);
  const made = await makeDatabase(command, name);
  if (switchTo) await switchDatabase(command, made);
  else command.grix.core.files?.listAnew();
  return { databaseId: made.id, name: made.name, switchedTo: switchTo };
};

const tvl_delete_database: Tool = async (args, command) => {
  const available = await getAvailableDatabases(command);
  const wanted = findDatabase(available, args);
  if (command.isDryRun) {
    return { wouldDeleteDatabase: wanted.name, databaseId: wanted.id, dryRun: true };
  }
  let open = available.all.find(({ id }) => id === available.current);
  let created = false;
  if (wanted.id === available.current) {
    // Another one is opened first: nothing that the page still sends may reach it by mistake.
    await needClosedDialogs(command);
    open = available.all.find(({ id }) => id !== wanted.id);
    created = !open;
    open ??= await makeDatabase(command, 'knowledgebase');
    await switchDatabase(command, open);
  }
  const { r } = await command.ask('deletedatabase', { userdatabaseid: wanted.id });
  if (r !== 1) throw new AgentError('ACTION_FAILED', 'deletedatabase hat nichts gelöscht.');
  command.grix.core.files?.listAnew();
  return {
    deletedDatabaseId: wanted.id,
    deletedName: wanted.name,
    nowOpen: { databaseId: open?.id, name: open?.name, created },
  };
};

/** The knowledge bases of the user. */
export const knowledgeBaseTools: ToolTable = {
  tvl_list_databases,
  tvl_create_database,
  tvl_open_database,
  tvl_delete_database,
};
