import { Announcement } from '../session/changes';

/** What imports of parts of the page have failed with, and whether that was told. */
const failures = new WeakMap<object, boolean>();

/** Something that the user wants needs a part of the page that could not be loaded. */
export const partMissed = new Announcement();

/** Remembers what an import has failed with: whoever waits for it gets the same. */
export const rememberMissingPart = (error: object): void => {
  failures.set(error, false);
};

export const isMissingPart = (error: unknown): boolean => failures.has(error as object);

/** Tells it once. Nobody needs to know of what was only loaded ahead. */
export function tellMissingPart(error: unknown): void {
  if (failures.get(error as object) !== false) return;
  failures.set(error as object, true);
  partMissed.announce();
}

/**
 * The failure of a worker, from the message of its `error` event or of what it caught itself. Of a worker that could
 * not be loaded browsers say nothing.
 */
export function workerError(message?: string): Error {
  const error = new Error(message || 'The worker could not be loaded.');
  if (!message || /import(?:ed|ing) (?:a )?module/i.test(message)) rememberMissingPart(error);
  return error;
}
