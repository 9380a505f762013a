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

let worker: Worker | undefined;
let running: Run | undefined;
let calls = 0;

function startWorker(): Worker {
  worker ??= new Worker(new URL('./layoutWorker.ts', import.meta.url), { type: 'module' });
  return worker;
}

/** Starts the worker and has it load its libraries, while the first diagram is still on its way. */
export function wakeLayoutWorker(): void {
  if (worker || typeof Worker === 'undefined') return;
  const started = startWorker();
  // The first layout tries again, and deals with a failure.
  started.onerror = () => {
    worker = undefined;
  };
  started.postMessage('wake' satisfies LayoutTask);
}

/**
 * Computes a layout without holding up the page. The newest call wins: an older one that still runs is ended
 * and rejects with an `AbortError`, as it does when the signal is aborted. Where the worker fails the radial
 * places stand, so it never rejects otherwise.
 */
export function layoutInWorker(input: LayoutInput, signal?: AbortSignal): Promise<LayoutResult> {
  return runInWorker({ input }, () => ringLayout(input), signal);
}

/** The same for the 3D view: only one of the two is on the screen. */
export function layoutInWorker3D(input3D: LayoutInput3D): Promise<Point3D[]> {
  return runInWorker({ input3D }, () => seedPlaces(input3D));
}

function runInWorker<Result>(job: LayoutJob, makeSeed: () => Result, signal?: AbortSignal): Promise<Result> {
  running?.cancel();
  return new Promise((resolve, reject) => {
    const id = ++calls;
    const settle = () => {
      running = undefined;
      signal?.removeEventListener('abort', cancel);
    };
    const cancel = () => {
      settle();
      // A run can't be interrupted: its worker ends with it.
      worker?.terminate();
      worker = undefined;
      reject(new DOMException('A newer layout took over.', 'AbortError'));
    };
    if (signal?.aborted) return cancel();
    signal?.addEventListener('abort', cancel);
    running = {
      id,
      cancel,
      finish(result) {
        settle();
        resolve(result as Result);
      },
    };
    const fail = (reason: unknown) => {
      if (running?.id !== id) return;
      console.warn('The layout worker failed:', reason);
      worker?.terminate();
      worker = undefined;
      running.finish(makeSeed());
    };
    try {
      const current = startWorker();
      current.onerror = (event) => fail(event.message);
      current.onmessage = ({ data }: MessageEvent<Answer>) => {
        if (running?.id !== data.id) return;
        if (data.result) running.finish(data.result);
        else fail(data.error);
      };
      current.postMessage({ id, ...job } satisfies LayoutTask);
    } catch (error) {
      fail(error);
    }
  });
}
