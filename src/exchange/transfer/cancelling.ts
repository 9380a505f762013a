import { cancelRequested } from '../../core';

/** Waits, but no longer than until the user cancels. */
export async function waitFor(milliseconds: number): Promise<void> {
  const end = performance.now() + milliseconds;
  while (!cancelRequested && performance.now() < end) {
    await new Promise((resolve) => setTimeout(resolve, Math.min(250, end - performance.now())));
  }
}

/** The result of some work, or undefined as soon as the user cancels. */
export function unlessCancelled<T>(work: Promise<T>): Promise<T | undefined> {
  return new Promise((resolve, reject) => {
    const timer = setInterval(() => cancelRequested && finish(undefined), 100);
    const finish = (value: T | undefined) => {
      clearInterval(timer);
      resolve(value);
    };
    work.then(finish, (error) => {
      clearInterval(timer);
      reject(error);
    });
  });
}
