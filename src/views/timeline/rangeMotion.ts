import { runInFrames } from '../../core';
import { standsStill } from '../../widgets';
import type { TimeRange } from './timeRange';

/** Time in ms in which a glide comes about two thirds closer to its end. */
const quick = 55;
const longestStep = 50;

interface Motion {
  /** Draws the range at a time; true: that was the last frame. */
  advance: (time: number) => boolean;
  target: TimeRangeEnds;
  done: (() => void) | undefined;
}
type TimeRangeEnds = Pick<TimeRange, 'from' | 'to'>;

/** Moves the range to another one: with the momentum of a wheel, or on its way through a film. */
export class RangeMotion {
  readonly #range: TimeRange;
  readonly #show: () => void;
  #running: Motion | undefined;
  #stopFrames = () => {};

  constructor(range: TimeRange, show: () => void) {
    this.#range = range;
    this.#show = show;
  }

  /** Where the range will be when nothing else happens. */
  get target(): TimeRangeEnds {
    return this.#running?.target ?? this.#range;
  }

  /** Follows quickly; a further step on the way simply moves the end. */
  glideTo(from: number, to: number, inertia = quick): void {
    const range = this.#range;
    let last = 0;
    this.#start({
      target: { from, to },
      done: undefined,
      advance(time) {
        const step = last ? Math.min(time - last, longestStep) : 16;
        last = time;
        const share = 1 - Math.exp(-step / inertia);
        const rest = Math.max(Math.abs(from - range.from), Math.abs(to - range.to)) * range.pixelsPerMs;
        if (rest < 0.5) range.set(from, to);
        else range.set(range.from + (from - range.from) * share, range.to + (to - range.to) * share);
        return rest < 0.5;
      },
    });
  }

  /** Leads the eye from one range to another one: the size changes evenly, however far apart they are. */
  animate(from: number, to: number, duration: number, done?: () => void): void {
    const range = this.#range;
    const [centre, span] = [range.centre, range.span];
    const [way, growth] = [(from + to) / 2 - centre, (to - from) / span];
    let first = 0;
    this.#start({
      target: { from, to },
      done,
      advance(time) {
        first ||= time;
        const passed = Math.min(1, duration > 0 ? (time - first) / duration : 1);
        const eased = passed < 0.5 ? 4 * passed ** 3 : 1 - (2 - 2 * passed) ** 3 / 2;
        const half = (span * growth ** eased) / 2;
        const middle = centre + way * eased;
        if (passed < 1) range.set(middle - half, middle + half);
        else range.set(from, to);
        return passed === 1;
      },
    });
  }

  #start(motion: Motion): void {
    this.stop();
    this.#running = motion;
    const end = () => {
      this.#range.set(motion.target.from, motion.target.to);
      this.#show();
      this.stop();
    };
    if (standsStill()) {
      end();
      return;
    }
    this.#stopFrames = runInFrames((time) => {
      if (time === Number.POSITIVE_INFINITY) {
        end();
        return false;
      }
      const isLast = motion.advance(time);
      this.#show();
      if (isLast) this.stop();
      return !isLast;
    });
  }

  /** Leaves the range where it is. Who waits for the end goes on. */
  stop(): void {
    const { done } = this.#running ?? {};
    this.#stopFrames();
    this.#running = undefined;
    done?.();
  }
}
