import { setTimeout as wait } from 'node:timers/promises';
import { type Answer, addEarlier, answerOf } from './answers';
import { type Command, type Outcome, refusal } from './command';
import { isHarmless } from './tools';

/** A command on its way. */
class Run {
  readonly key: string;
  readonly cmd: string;
  /** Never fails. */
  readonly end: Promise<void>;
  readonly #start = Date.now();
  #ended = Number.POSITIVE_INFINITY;
  #call: AbortSignal;
  /** Its call was answered before it ended. */
  wasLeft = false;
  /** Both there once it has ended. */
  outcome: Outcome | undefined;
  answer: Answer | undefined;

  constructor(key: string, cmd: string, outcome: Promise<Outcome>, call: AbortSignal) {
    this.key = key;
    this.cmd = cmd;
    this.#call = call;
    const keep = (ended: Outcome) => {
      this.#ended = Date.now();
      this.answer = answerOf(ended);
      this.outcome = ended;
    };
    this.end = outcome.then(keep).catch((error: Error) => keep(refusal('ACTION_FAILED', error.message)));
  }

  /** From now on this call waits for it. */
  join(call: AbortSignal): void {
    this.#call = call;
    this.wasLeft = false;
  }

  /** Its result has to come with a later call. */
  get isLeft(): boolean {
    return this.wasLeft || this.#call.aborted;
  }

  get seconds(): number {
    return Math.round((Date.now() - this.#start) / 1000);
  }

  /** Milliseconds since it ended; below 0 while it runs. */
  get age(): number {
    return Date.now() - this.#ended;
  }
}

/** Remembers what its assistant knows and still has to learn. */
export class Assistant {
  /** Milliseconds until a call is answered, whatever has become of it: most assistants give up after 60 s. */
  patience = 45_000;
  /** Milliseconds in which a result is still what a later call asks for. */
  memory = 60_000;
  readonly #carry: (command: Command) => Promise<Outcome>;
  #dbId: Command['dbId'];
  /** The user has opened another knowledge base, in which the assistant hasn't looked around yet. */
  #isLost = false;
  /** Commands whose result the assistant hasn't got. */
  #runs: Run[] = [];

  constructor(carry: (command: Command) => Promise<Outcome>) {
    this.#carry = carry;
  }

  /**
   * Runs a command. When it takes too long the answer says so, and a call that comes soon brings its result: the same
   * call, which isn't carried out again, or any other, which waits for it. Cancelled calls are no different, for
   * assistants cancel when their own time runs out, too.
   */
  async call(command: Command, signal: AbortSignal): Promise<Answer> {
    const latest = Date.now() + this.patience;
    const key = JSON.stringify(command);
    const known = this.#left.find((run) => run.key === key);
    known?.join(signal);
    if (!known) {
      const running = this.#left.filter((run) => !run.outcome);
      if (!(await isDone(running, latest, signal))) return stillRuns(running, command.cmd);
    }
    if (!known && this.#isLost && !isHarmless(command.cmd)) return lookFirst(command.cmd);
    const run = known ?? this.#start(key, command, signal);
    if (!(await isDone([run], latest, signal)) || signal.aborted) {
      run.wasLeft = true;
      return stillRuns([run]);
    }
    this.#runs = this.#runs.filter((one) => one !== run);
    // Several calls that are made again get one result each.
    const answer = known ? run.answer! : this.#addEarlier(run.answer!);
    this.#learn(run);
    return answer;
  }

  /** Commands that no call waits for. */
  get #left(): Run[] {
    this.#runs = this.#runs.filter((run) => !run.isLeft || run.age < this.memory);
    return this.#runs.filter((run) => run.isLeft);
  }

  #start(key: string, command: Command, signal: AbortSignal): Run {
    const run = new Run(key, command.cmd, this.#carry({ ...command, dbId: this.#dbId }), signal);
    this.#runs.push(run);
    return run;
  }

  #addEarlier(answer: Answer): Answer {
    const ended = this.#left.filter((run) => run.outcome);
    const earlier = ended.map((run) => ({ cmd: run.cmd, answer: run.answer! }));
    const whole = { ...answer, content: [...answer.content] };
    const told = ended.slice(0, addEarlier(whole, earlier));
    for (const run of told) this.#learn(run);
    this.#runs = this.#runs.filter((run) => !told.includes(run));
    return whole;
  }

  #learn({ outcome }: Run): void {
    if (!outcome?.error) this.#isLost = false;
    else if (outcome.error.code === 'DB_CHANGED') this.#isLost = true;
    if (outcome?.dbId !== undefined) this.#dbId = outcome.dbId ?? undefined;
  }
}

const lookFirst = (refused: string): Answer =>
  answerOf(
    refusal(
      'DB_CHANGED',
      `The user has opened another knowledge base, where ids mean something else. ${refused} was not carried out: look around there first, with tvl_get_ui_state.`,
    ),
  );

function stillRuns(runs: Run[], refused?: string): Answer {
  const names = runs.map(({ cmd, seconds }) => `${cmd} (for ${seconds} s)`).join(', ');
  return answerOf(
    refused
      ? refusal('STILL_RUNNING', `Still running: ${names}. ${refused} was not carried out: call it again.`)
      : {
          result: {
            running: names,
            hint: 'Make the same call again now for its result: it is not repeated.',
          },
        },
  );
}

/** Whether all ended in time, and before the assistant gave up. */
async function isDone(runs: Run[], latest: number, signal: AbortSignal): Promise<boolean> {
  const ended = new AbortController();
  const all = Promise.all(runs.map(({ end }) => end)).then(() => true);
  const time = wait(Math.max(0, latest - Date.now()), false, {
    signal: AbortSignal.any([ended.signal, signal]),
  }).catch(() => false);
  const isInTime = await Promise.race([all, time]);
  ended.abort();
  return isInTime;
}
