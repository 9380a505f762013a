import { isExplanation } from '../../core';

const used = /^(?:.|Enter|Backspace|Delete|Insert|Home|End|Page(?:Up|Down)|Arrow\w+)$/u;

/** Whether a key of the user would get in the way of a screenplay: what explains it can be used, and so can the browser. */
export function disturbs({ target, key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  if (isExplanation(target)) return false;
  return ctrlKey || metaKey || altKey ? /^[vxyz]$/i.test(key) : used.test(key);
}
