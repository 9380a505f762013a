import { numberOf } from './action';
import { wait } from './clock';

/** Why a screenplay, or a macro in it, did not go on. */
export type BreakReason =
  /** Somebody ended it. */
  | 'cancelled'
  /** Nothing on the page matches the selector. */
  | 'missing'
  /** It waited in vain for something to show up or go. */
  | 'timeout'
  /** The host refused something, or the application did. */
  | 'failed';

/** Thrown where a step can't go on; ends the screenplay, or the macro that the step belongs to. */
export class BrokenOff extends Error {
  override readonly name = 'BrokenOff';
  readonly reason: BreakReason;

  constructor(reason: BreakReason, what = '', cause?: unknown) {
    super(what, { cause });
    this.reason = reason;
  }
}

/** What a running screenplay shares with the rooms that it acts on. There is one for the page. */
export class ScreenplayRun {
  /** A screenplay is under way: Escape ends it, and nothing else happens with that key. */
  isRunning = false;
  /** No new step starts meanwhile. */
  isPaused = false;
  /** Divides the times that the hand and animations take: 0.2 is slow, 1 usual, 5 fast. */
  speed = 1;
  /** Steps that speak are silent. */
  isSilent = false;
  /** Another screenplay follows soon: a panel that was put aside for this one stays there. */
  keepsPanelAside = false;
  /** The next step only waits. */
  skipsNext = false;
  /** Ids that steps have remembered, the newest last. */
  readonly items: number[] = [];
  readonly relations: number[] = [];
  #cancelling = new AbortController();

  begin(): void {
    this.isRunning = true;
    this.isPaused = false;
    this.#cancelling = new AbortController();
  }

  end(): void {
    this.isRunning = this.isPaused = this.skipsNext = false;
    this.#cancelling = new AbortController();
  }

  /** Ends the run at its next check. */
  cancel(): void {
    this.#cancelling.abort();
  }
  get isCancelled(): boolean {
    return this.#cancelling.signal.aborted;
  }
  /** Comes when the run is cancelled. */
  get signal(): AbortSignal {
    return this.#cancelling.signal;
  }

  /** Goes on only in a run that nobody has cancelled. */
  check(): void {
    if (this.isCancelled) throw new BrokenOff('cancelled');
  }

  /** Lets some milliseconds pass, whatever the speed. */
  async rest(time: number): Promise<void> {
    await wait(time, this.signal);
    this.check();
  }

  /** Waits for something that may never come, so many milliseconds at most. */
  async within<T>(time: number, work: Promise<T>): Promise<T | undefined> {
    const over = new AbortController();
    const signal = AbortSignal.any([over.signal, this.signal]);
    try {
      return await Promise.race([work, wait(time, signal).then(() => undefined)]);
    } finally {
      over.abort();
      this.check();
    }
  }

  /** Takes over a speed that somebody chose; what is no number above 0 changes nothing. */
  setScreenplaySpeed(value: unknown): void {
    const speed = numberOf(value);
    if (speed > 0) this.speed = Math.max(0.25, Math.min(4, speed));
  }

  /** Forgets the items and relations of earlier scripts, and their speed. */
  startAfresh(): void {
    this.items.length = this.relations.length = 0;
    this.speed = 1;
  }
}
