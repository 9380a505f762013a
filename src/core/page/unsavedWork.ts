import { listen, unlisten } from '../input/events';

const guards = new Set<() => boolean>();

/**
 * While the check says that something typed is not stored yet, the browser asks before the page is left. Call the
 * result when the place of typing is gone.
 */
export function guardUnsavedWork(isUnsaved: () => boolean): () => void {
  if (guards.size === 0) {
    listen(window, 'beforeunload.unsavedWork', (event) => {
      if ([...guards].some((check) => check())) event.preventDefault();
    });
  }
  guards.add(isUnsaved);
  return () => {
    guards.delete(isUnsaved);
    if (guards.size === 0) unlisten(window, 'beforeunload.unsavedWork');
  };
}
