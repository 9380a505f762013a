import type { Grix } from '../component';
import type { CollabApi } from './collaboration/collabInterface';
import { CommandQueue } from './commandQueue';
import { AgentBridge } from './connection/agentBridge';

export { fillAgentTools } from './panelTools';

type EventSink = (event: string, data: Record<string, unknown>) => void;

/** Lets an AI assistant read and change the knowledge base, and drive the view, while the user watches. */
export class Agent {
  /** The way to the assistant, where the host wants one; a page has one way only. */
  readonly bridge: AgentBridge | undefined;
  /** A module for shared work, which answers some of the tools. */
  collabApi: CollabApi | undefined;
  /** What the assistant wants done, one after the other. */
  readonly commands: CommandQueue;
  readonly #grix: Grix;
  #sink: EventSink | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.commands = new CommandQueue(grix, async () => {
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
      if (primary >= 0 && !this.commands.isRunning) this.emitAgentEvent('node_selected', { itemId: primary });
    });
    let { database } = session;
    core.changes.knowledgeBase.listen(() => {
      if (database === session.database) return;
      database = session.database;
      const own = this.commands.isOpening && { userDatabaseId: Number(database) };
      this.emitAgentEvent('database_changed', { dbId: database, ...own });
    });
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
}
