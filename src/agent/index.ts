import type { AgentTool } from '../../protocol';
import type { Grix } from '../component';
import type { CollabApi } from './collaboration/collabInterface';
import { type AnswerCommand, CommandQueue } from './commandQueue';
import { AgentBridge } from './connection/agentBridge';

export { fillAgentTools } from './panelTools';

type EventSink = (event: string, data: Record<string, unknown>) => void;

/** Lets an AI assistant read and change the knowledge base, and drive the view, while the user watches. */
export class Agent {
  /** The way to the assistant, where the host wants one; a page has one way only. */
  readonly bridge: AgentBridge | undefined;
  /** A module for shared work, which answers some of the tools. */
  collabApi: CollabApi | undefined;
  readonly #grix: Grix;
  readonly #queue: CommandQueue;
  #sink: EventSink | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#queue = new CommandQueue(grix, async () => {
      await grix.presentation.prepareStage();
      return (await import('./tools')).tools;
    });
    if (grix.options.aiagent && !window.tvlAgentStatus) this.bridge = new AgentBridge(grix);
    this.#followUser(grix);
  }

  /** Tells the assistant what the user does beside its commands. */
  #followUser({ core, diagram, session }: Grix): void {
    core.changes.selection.listen(() => {
      const { primary } = diagram.selection;
      if (primary >= 0 && !this.#queue.isRunning) this.emitAgentEvent('node_selected', { itemId: primary });
    });
    let { database } = session;
    core.changes.knowledgeBase.listen(() => {
      if (database === session.database) return;
      database = session.database;
      const own = this.#queue.isOpening && { userDatabaseId: Number(database) };
      this.emitAgentEvent('database_changed', { dbId: database, ...own });
    });
  }

  /** Takes a command; its one answer comes when it has run, at once for one that can't be carried out. */
  receiveAgentCommand(envelope: unknown, answer: AnswerCommand): void {
    void this.#queue.receive(envelope as Parameters<CommandQueue['receive']>[0], answer);
  }

  /** Carries a tool out for the page itself, beside the commands; rejects with what the assistant would read. */
  callTool(name: AgentTool, args: Record<string, unknown>): Promise<unknown> {
    return this.#queue.callTool(name, args);
  }

  /** Tells a module for shared work, if the page has one, what it may do here. */
  offerCollaboration(): void {
    const begin = window.__tvlCollabInit;
    if (!begin) return;
    void import('./collaboration/collabInterface').then(({ makeCollabInterface }) =>
      begin(makeCollabInterface(this.#grix)),
    );
  }

  /** Tells the assistant that something happened; without one nobody hears it. */
  emitAgentEvent(event: string, data: Record<string, unknown> = {}): void {
    try {
      this.#sink?.(event, data);
    } catch (error) {
      reportError(error);
    }
  }

  /** Who passes events on, while an assistant is connected. */
  setEventSink(sink: EventSink | undefined): void {
    this.#sink = sink;
  }

  /** When the last command came, in milliseconds since 1970; 0 before the first. */
  get lastCommandTime(): number {
    return this.#queue.lastArrival;
  }
}
