import { isMissingPart, tellUntold, workerError } from '../../core';
import { ringLayout } from './computeLayout';
import type { LayoutInput, LayoutResult } from './layoutData';
import type { LayoutInput3D, Point3D } from './layouts3D/layout3DData';
import { seedPlaces } from './layouts3D/seedPlaces';
import type { LayoutJob, LayoutTask } from './layoutWorker';

interface Run {
  id: number;
  finish(result: unknown): void;
  cancel(): void;
}

interface Answer {
  id: number;
  result?: unknown;
  error?: string;
}

/** Computes one layout at a time without holding up the page. */
class LayoutWorker {
  #worker: Worker | undefined;
  #running: Run | undefined;
  #calls = 0;
  /** Ends with the last layout that was asked for. */
  #queue: Promise<unknown> = Promise.resolve();

  #start(): Worker {
    this.#worker ??= new Worker(new URL('./layoutWorker.ts', import.meta.url), { type: 'module' });
    return this.#worker;
  }

  #end(): void {
    this.#worker?.terminate();
    this.#worker = undefined;
  }

  wake(): void {
    if (this.#worker || typeof Worker === 'undefined') return;
    const started = this.#start();
    // The first layout tries again, and deals with a failure.
    started.onerror = () => {
      this.#worker = undefined;
    };
    started.postMessage('wake' satisfies LayoutTask);
  }

  /** In place of what still runs. */
  runNow<Result>(job: LayoutJob, makeSeed: () => Result, signal?: AbortSignal): Promise<Result> {
    this.#running?.cancel();
    return this.#run(job, makeSeed, signal);
  }

  /** Once everything that was asked for before is done. */
  runNext<Result>(job: LayoutJob, makeSeed: () => Result, signal?: AbortSignal): Promise<Result> {
    const run = this.#queue.then(() => this.#run(job, makeSeed, signal));
    this.#queue = run.catch(() => {});
    return run;
  }

  #run<Result>(job: LayoutJob, makeSeed: () => Result, signal?: AbortSignal): Promise<Result> {
    return new Promise((resolve, reject) => {
      const id = ++this.#calls;
      const settle = () => {
        this.#running = undefined;
        signal?.removeEventListener('abort', cancel);
      };
      const refuse = () => reject(new DOMException('The layout is not wanted any more.', 'AbortError'));
      const cancel = () => {
        settle();
        // A run can't be interrupted: its worker ends with it.
        this.#end();
        refuse();
      };
      if (signal?.aborted) return refuse();
      signal?.addEventListener('abort', cancel);
      const run: Run = {
        id,
        cancel,
        finish(result) {
          settle();
          resolve(result as Result);
        },
      };
      this.#running = run;
      const fail = (error: Error, isAlive = false) => {
        if (this.#running !== run) return;
        console.warn('The layout worker failed:', error.message);
        tellUntold(error);
        // It still makes the layouts that it has loaded.
        if (!isAlive || !isMissingPart(error)) this.#end();
        run.finish(makeSeed());
      };
      try {
        const current = this.#start();
        current.onerror = (event) => fail(workerError(event.message));
        current.onmessage = ({ data }: MessageEvent<Answer>) => {
          if (this.#running?.id !== data.id) return;
          if (data.result) run.finish(data.result);
          else fail(workerError(data.error), true);
        };
        current.postMessage({ id, ...job } satisfies LayoutTask);
      } catch (error) {
        fail(error as Error);
      }
    });
  }
}

/** What is on the screen has a worker of its own: nobody who wants a layout for a picture holds it up. */
const own = new LayoutWorker();
const beside = new LayoutWorker();

/** What a layout is for: the diagram on the screen, or a copy that only a picture or a file will show. */
export type LayoutPurpose = 'screen' | 'copy';

/** Starts the worker and has it load its libraries, while the first diagram is still on its way. */
export const wakeLayoutWorker = (): void => own.wake();

/**
 * Computes a layout without holding up the page. For the screen the newest call wins: an older one that still runs is
 * ended and rejects with an `AbortError`, as any does when its signal is aborted. Copies are laid out beside that, one
 * after the other. Where the worker fails the radial places stand, so it never rejects otherwise.
 */
export function layoutInWorker(
  input: LayoutInput,
  signal?: AbortSignal,
  purpose?: LayoutPurpose,
): Promise<LayoutResult> {
  return run({ input }, () => ringLayout(input), purpose, signal);
}

/** The same for the 3D view: only one of the two is on the screen. */
export function layoutInWorker3D(input3D: LayoutInput3D, purpose?: LayoutPurpose): Promise<Point3D[]> {
  return run({ input3D }, () => seedPlaces(input3D), purpose);
}

function run<Result>(
  job: LayoutJob,
  makeSeed: () => Result,
  purpose: LayoutPurpose = 'screen',
  signal?: AbortSignal,
): Promise<Result> {
  return purpose === 'copy' ? beside.runNext(job, makeSeed, signal) : own.runNow(job, makeSeed, signal);
}
