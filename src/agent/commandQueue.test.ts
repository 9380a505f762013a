import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { AgentEnvelope, AgentReply } from '../../protocol';
import type { Grix } from '../component';
import { Changes, HostError, setLanguage } from '../core';
import { AgentError } from './agentError';
import type { Tool, ToolTable } from './command';
import { CommandQueue } from './commandQueue';

/** As much of the component as commands touch. */
function makeGrix() {
  const session = { database: '7', loadedDatabase: 'content', stay: 0, itemImageCache: new Map() };
  const changes = new Changes();
  const steps = { count: 0 };
  return {
    session,
    core: { changes },
    knowledge: { steps },
    diagram: {
      follower: { catchUp: async () => {}, selectWithNext: vi.fn() },
      whenDrawn: async () => {},
      view: {},
    },
    openOther() {
      session.stay++;
      session.database = '8';
      changes.knowledgeBase.announce();
    },
  };
}

let grix: ReturnType<typeof makeGrix>;
let tools: Record<string, Tool>;
let queue: CommandQueue;
let replies: AgentReply[];

beforeEach(() => {
  grix = makeGrix();
  tools = { get: () => ({ found: 1 }) };
  queue = new CommandQueue(grix as unknown as Grix, async () => tools as ToolTable);
  replies = [];
});

const send = (envelope: unknown) =>
  queue.receive(envelope as AgentEnvelope, (reply) => void replies.push(reply));
const command = (cmd: string, more: Partial<AgentEnvelope> = {}) => ({
  v: 1,
  type: 'cmd',
  id: 'a',
  cmd,
  ...more,
});
const errorOf = (reply: AgentReply | undefined) => reply && !reply.ok && reply.error;

describe('a command', () => {
  test.each<[envelope: unknown, id: string | undefined, code: string]>([
    [undefined, '', 'INVALID_ARGS'],
    [command('get', { v: '1' as never }), 'a', 'INVALID_ARGS'],
    [{ v: 1, id: 'b' }, 'b', 'INVALID_ARGS'],
    [{ v: 1, cmd: 'toString' }, undefined, 'UNKNOWN_CMD'],
    [command('get', { dbId: 8 }), 'a', 'DB_CHANGED'],
  ])('that can not be carried out is refused: %j', async (envelope, id, code) => {
    await send(envelope);
    expect(replies).toMatchObject([{ v: 1, type: 'res', ok: false, error: { code } }]);
    expect(replies[0]!.id).toBe(id);
  });

  test('is answered with its result, for the knowledge base that is open', async () => {
    tools.nothing = () => undefined;
    for (const more of [{ dbId: 7 }, { dbId: '' }, {}]) await send(command('get', more));
    await send(command('nothing'));
    expect(replies.map((reply) => reply.ok && reply.result)).toEqual([
      { found: 1 },
      { found: 1 },
      { found: 1 },
      null,
    ]);
    grix.session.loadedDatabase = '';
    await send(command('get'));
    expect(errorOf(replies[4])).toMatchObject({ code: 'NO_DB' });
  });

  test.each<[what: string, thrown: unknown, error: object]>([
    ['its own words', new AgentError('ITEM_NOT_FOUND', 'Weg.', [5]), { code: 'ITEM_NOT_FOUND', detail: [5] }],
    [
      'the sentence of the host',
      Object.assign(new HostError('refused', 'There is no item 5 any more.', 404), { untold: 'updateitem' }),
      {
        code: 'ACTION_FAILED',
        message: 'updateitem fehlgeschlagen.',
        detail: 'There is no item 5 any more.',
      },
    ],
    [
      'what may be stored',
      Object.assign(new HostError('full', ''), { quota: { lk: 1 } }),
      { code: 'STORAGE_FULL', message: expect.stringContaining('nur noch angesehen'), detail: { lk: 1 } },
    ],
    [
      'what went wrong',
      new TypeError('x is missing'),
      { code: 'ACTION_FAILED', message: expect.stringContaining('x is') },
    ],
    ['whatever was thrown', 'no', { code: 'ACTION_FAILED', message: expect.stringContaining('no') }],
  ])('that fails answers with %s, and how far it came', async (_, thrown, error) => {
    tools.fail = (_, own) => {
      own.partial.push({ cmd: 'get', ok: true });
      throw thrown;
    };
    await send(command('fail'));
    expect(replies).toMatchObject([{ ok: false, error, partial: [{ cmd: 'get' }] }]);
  });
});

test('commands run one after the other, and at most 101 wait', async () => {
  const ran: unknown[] = [];
  let finish = () => {};
  tools.wait = () => new Promise<void>((resolve) => (finish = resolve));
  tools.note = ({ place }) => void ran.push(place);
  const all = [send(command('wait'))];
  for (let place = 0; place <= 101; place++) all.push(send(command('note', { args: { place } })));
  await vi.waitFor(() => expect(replies).toHaveLength(1));
  expect(errorOf(replies[0])).toMatchObject({ code: 'BUSY' });
  expect(ran).toEqual([]);
  finish();
  await Promise.all(all);
  expect(ran).toEqual([...Array(101).keys()]);
});

test('commands that arrive together run in their order, also when the tools could not be loaded before', async () => {
  let isOffline = true;
  let turns = 100;
  queue = new CommandQueue(grix as unknown as Grix, async () => {
    // What is asked for last would be there first.
    turns -= 10;
    for (let left = turns; left > 0; left--) await Promise.resolve();
    if (isOffline) throw new TypeError('offline');
    return tools as ToolTable;
  });
  const ids = ['a', 'b', 'c'];
  const sendAll = () => Promise.all(ids.map((id) => send(command('get', { id }))));
  await sendAll();
  isOffline = false;
  await sendAll();
  expect(replies.map(({ id, ok }) => [id, ok])).toEqual(
    [false, true].flatMap((ok) => ids.map((id) => [id, ok])),
  );
});

test('the view is told once of what many commands have changed, after the last answer', async () => {
  const told = vi.fn(() => expect(replies).toHaveLength(3));
  grix.core.changes.stored.listen(told);
  tools.change = (_, own) => {
    grix.knowledge.steps.count++;
    own.select(grix.knowledge.steps.count);
  };
  await Promise.all([1, 2, 3].map(() => send(command('change'))));
  await send(command('get'));
  expect(told).toHaveBeenCalledTimes(1);
  expect(grix.diagram.follower.selectWithNext).toHaveBeenLastCalledWith(3);
});

describe('when the user opens another knowledge base', () => {
  test('a command changes nothing more, also one that goes on after a failure or waits for ever', async () => {
    const changed: string[] = [];
    tools.delete = async (_, own) => {
      for (const name of ['first', 'second']) {
        try {
          void own.knowledge;
          changed.push(name);
        } catch {}
        if (name === 'first') grix.openOther();
        await Promise.resolve();
      }
      return { deleted: 2 };
    };
    tools.wait = () => {
      grix.openOther();
      return new Promise(() => {});
    };
    await send(command('delete'));
    grix.session.database = '7';
    await send(command('wait'));
    expect(changed).toEqual(['first']);
    const message = 'Der Befehl war für 7 gedacht, geöffnet ist 8.';
    expect(replies.map(errorOf)).toEqual(Array(2).fill({ code: 'DB_CHANGED', message }));
  });

  test('a command that opened it itself goes on there', async () => {
    tools.open = async (_, own) => {
      await own.open(async () => grix.openOther());
      return own.call('look', {});
    };
    tools.look = (_, own) => own.knowledge.steps.count;
    await send(command('open'));
    expect(replies).toMatchObject([{ ok: true, result: 0 }]);
  });
});

test('steps to undo are named in the language of the user, or as the agent wants', async () => {
  tools.name = (_, own) => [own.label('undo'), own.labelNamed('undo')];
  for (const language of ['en', 'de', 'es']) {
    setLanguage(language);
    await send(command('name'));
  }
  setLanguage('en');
  await send(command('name', { undoLabel: 'undo' }));
  expect(replies.map((reply) => reply.ok && reply.result)).toEqual([
    ['AI: Undo', 'AI: undo'],
    ['KI: Rückgängig', 'KI: undo'],
    ['IA: Deshacer', 'IA: undo'],
    ['undo', 'undo'],
  ]);
});
