import type {
  ActionName,
  ActionReply,
  Actions,
  AgentEnvelope,
  AgentStep,
  AgentTool,
  ChangingActionName,
} from '../../protocol';
import type { Grix } from '../component';
import { leaveToCaller, requestAction, type TextParameters, translate } from '../core';
import type { Diagram } from '../diagram';
import type { Knowledge } from '../knowledge';
import { AgentError, wrongKnowledgeBase } from './agentError';
import type { Arguments } from './arguments';
import type { KnownSteps } from './knownSteps';
import type { ViewCare } from './viewCare';

/** Does what a command of the agent asks for. What it returns is the agent's answer; what it throws, the error. */
export type Tool = (args: Arguments, command: Command) => unknown;
export type ToolTable = Partial<Record<AgentTool, Tool>>;

/** What all commands work with. */
interface Surroundings {
  grix: Grix;
  tools: ToolTable;
  view: ViewCare;
  steps: KnownSteps;
}

type CommandOptions = Pick<AgentEnvelope, 'dryRun' | 'undoLabel'>;

/** One command while it runs, as its tool sees it. */
export class Command {
  readonly grix: Grix;
  /** Answer what would happen, in fields that begin with "would", and change nothing. */
  readonly isDryRun: boolean;
  /** How far a command of several steps came: part of the answer, also of an error. */
  partial: AgentStep[] = [];
  readonly #surroundings: Surroundings;
  readonly #undoLabel: string;
  /** Whose part this command is. */
  readonly #whole: Command | undefined;
  #place: string;
  #database: string;
  #opensOther = false;
  #isOver = false;

  constructor(surroundings: Surroundings, { dryRun, undoLabel }: CommandOptions = {}, whole?: Command) {
    this.#surroundings = surroundings;
    this.grix = surroundings.grix;
    this.isDryRun = dryRun === true;
    this.#undoLabel = typeof undoLabel === 'string' ? undoLabel : '';
    this.#whole = whole;
    this.#place = this.#here;
    this.#database = this.grix.session.database;
  }

  /**
   * The way to read and change the knowledge base. Ask the command for it anew before each change: once the user has
   * opened another one, the command ends there.
   */
  get knowledge(): Knowledge {
    this.checkPlace();
    return this.grix.knowledge;
  }

  /** Asks the host for what `knowledge` doesn't offer. Only the agent hears of a failure. */
  ask<Name extends Exclude<ActionName, ChangingActionName>>(
    action: Name,
    fields: Omit<Actions[Name]['request'], 'database'>,
  ): Promise<ActionReply<Name>> {
    this.checkPlace();
    const { database } = this.grix.session;
    return requestAction({ action, ...fields, database } as never, leaveToCaller) as Promise<
      ActionReply<Name>
    >;
  }

  /** Ends the command when it was written for a knowledge base that is no longer open. */
  checkPlace(): void {
    if (this.#whole) this.#whole.checkPlace();
    else if (this.isElsewhere) throw this.elsewhere;
    else if (this.#isOver) throw new AgentError('ACTION_FAILED', 'Der Befehl ist schon beendet.');
  }

  /** The command that the agent has sent, of which this one may be a part. */
  get whole(): Command {
    return this.#whole?.whole ?? this;
  }

  /** Another tool carries this one out, and may make one step of all that happens. */
  get isPart(): boolean {
    return this.#whole !== undefined;
  }

  get isElsewhere(): boolean {
    return !this.#opensOther && this.#place !== this.#here;
  }

  get elsewhere(): AgentError {
    return wrongKnowledgeBase(this.#database, this.grix.session.database);
  }

  get #here(): string {
    const { stay, loadedDatabase } = this.grix.session;
    return `${stay} ${loadedDatabase}`;
  }

  get isOpening(): boolean {
    return this.#opensOther;
  }

  /** Opens another knowledge base, in which the command goes on. */
  async open<Result>(work: () => Promise<Result>): Promise<Result> {
    if (this.#whole) return this.#whole.open(work);
    this.checkPlace();
    this.#opensOther = true;
    try {
      return await work();
    } finally {
      this.#opensOther = false;
      this.#place = this.#here;
      this.#database = this.grix.session.database;
    }
  }

  /** Label of the undo step of a change: the agent's own, or a text of the string table in the user's language. */
  label(key: string, parameters?: TextParameters): string {
    return this.labelNamed(translate(key, parameters));
  }
  /** The same with a text that is shown as it is, such as a name. */
  labelNamed(text: string): string {
    return this.knownSteps.name(this.#undoLabel || translate('agent_undo_prefix') + text);
  }

  /** Does what names its steps itself, by default under the name that the agent has given, if any. */
  async underLabel<Result>(
    work: () => Promise<Result>,
    label = this.#undoLabel || undefined,
  ): Promise<Result> {
    const endNaming = label ? this.grix.knowledge.steps.nameAll(label) : undefined;
    try {
      return await work();
    } finally {
      endNaming?.();
    }
  }

  get knownSteps(): KnownSteps {
    return this.#surroundings.steps;
  }

  /** The view follows changes by itself, once for all commands that came together. This item is selected then. */
  select(item: number): void {
    this.#surroundings.view.select(item);
  }
  /** The tool has loaded the view itself, after its last change. */
  hasLoaded(): void {
    this.#surroundings.view.hasLoaded();
  }

  /** Resolves when everything stored is on the screen, and in the lists of steps. */
  async catchUp(): Promise<void> {
    await this.#surroundings.view.catchUp();
    this.checkPlace();
  }

  /** The diagram as it is once everything stored is shown. */
  async drawn(): Promise<Diagram> {
    await this.catchUp();
    const { drawn } = this.grix.diagram.view;
    if (!drawn) throw new AgentError('NOT_SUPPORTED', 'Es ist kein Diagramm gezeichnet.');
    return drawn;
  }

  /** Tells the agent what happened, before the answer. */
  emit(event: string, data: Record<string, unknown>): void {
    this.grix.agent.emitAgentEvent(event, data);
  }

  /** Whether there is a tool of that name. */
  knows(name: string): boolean {
    return Object.hasOwn(this.#surroundings.tools, name);
  }

  /** Carries another tool out as a part of this command; its options are this command's unless others are given. */
  async call(
    name: string,
    args: Arguments,
    options: CommandOptions = { dryRun: this.isDryRun, undoLabel: this.#undoLabel },
  ): Promise<unknown> {
    this.checkPlace();
    const tool = findTool(this.#surroundings.tools, name);
    const part = new Command(this.#surroundings, options, this);
    return (await tool(args, part)) ?? null;
  }

  /** Nothing that still goes on changes anything from here on. */
  end(): void {
    this.#isOver = true;
  }
}

/** The tool of that name; names such as "constructor" are none. */
export function findTool(tools: ToolTable, name: string): Tool {
  const tool = Object.hasOwn(tools, name) ? tools[name as AgentTool] : undefined;
  if (!tool) throw new AgentError('UNKNOWN_CMD', `Unbekannter Befehl: ${name}`);
  return tool;
}
