import { seedLayout } from './computeLayout';
import type { LayoutInput, LayoutResult } from './layoutData';
import type { LayoutTask } from './layoutWorker';

interface Run {
  id: number;
  finish(result: LayoutResult): void;
  cancel(): void;
}

interface Answer {
  id: number;
  result?: LayoutResult;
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
        resolve(result);
      },
    };
    const fail = (reason: unknown) => {
      if (running?.id !== id) return;
      console.warn('The layout worker failed:', reason);
      worker?.terminate();
      worker = undefined;
      running.finish(seedLayout(input));
    };
    try {
      const current = startWorker();
      current.onerror = (event) => fail(event.message);
      current.onmessage = ({ data }: MessageEvent<Answer>) => {
        if (running?.id !== data.id) return;
        if (data.result) running.finish(data.result);
        else fail(data.error);
      };
      current.postMessage({ id, input } satisfies LayoutTask);
    } catch (error) {
      fail(error);
    }
  });
}
