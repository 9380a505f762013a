/** Milliseconds without a key after which nobody is typing. */
const typingPause = 1000;

let lastKey = Number.NEGATIVE_INFINITY;

/**
 * Bound to the keydown of the page and, since their keys don't reach it, of every editor's frame, before whoever keeps
 * keys for later. Those that a script presses don't count.
 */
export function noticeKey({ isTrusted }: Pick<Event, 'isTrusted'>): void {
  if (isTrusted) lastKey = performance.now();
}

const untilPause = (): number => lastKey + typingPause - performance.now();

export const isTyping = (): boolean => untilPause() > 0;

/** Resolves when nobody is typing; false when somebody goes on for longer than that. */
export async function untilTypingPauses(milliseconds: number): Promise<boolean> {
  const end = performance.now() + milliseconds;
  while (isTyping()) {
    if (performance.now() >= end) return false;
    await new Promise((resolve) => setTimeout(resolve, untilPause()));
  }
  return true;
}

const fields = 'input, textarea, select, iframe, [contenteditable="true"], [contenteditable=""]';
/** Whether what has the focus takes letters. */
export const isInField = (): boolean => document.activeElement?.matches(fields) ?? false;

/** Works of assistants that are going on. */
let leads = 0;

/** Does what leads the view somewhere without the user. */
export async function leadDuring<Result>(work: () => Promise<Result>): Promise<Result> {
  leads++;
  try {
    return await work();
  } finally {
    leads--;
  }
}

/** Somebody is in a text while the view is led elsewhere: the keys stay there, also while he thinks about how to go on. */
export const keepsKeys = (): boolean => leads > 0 && isInField();
