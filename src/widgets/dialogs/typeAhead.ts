const modifiers = ['Shift', 'Control', 'Alt', 'AltGraph', 'Meta', 'CapsLock'];
const editing: Record<string, string> = {
  Enter: 'insertParagraph',
  Backspace: 'delete',
  Delete: 'forwardDelete',
};

/** Reloading, closing and the like: the browser's own keys also work while a host does not answer. */
const isForBrowser = ({ key, ctrlKey, metaKey }: KeyboardEvent): boolean =>
  /^F([13-9]|1\d)$/.test(key) || ((ctrlKey || metaKey) && 'rwtl'.includes(key.toLowerCase()));

const held: KeyboardEvent[] = [];
let holds = 0;

function hold(event: KeyboardEvent): void {
  if (holds === 0 || event.isComposing || !event.isTrusted) return;
  if (modifiers.includes(event.key) || isForBrowser(event)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  held.push(event);
}

/** Keys pressed in an editor's frame wait like those pressed in the page, in one order with them. */
export const holdKeysIn = (view: Window): void => view.addEventListener('keydown', hold, true);

/**
 * Keys pressed before the answer is there are meant for what follows it. They wait, and then go in their order to
 * whatever has the focus.
 */
export async function holdKeysUntil<T>(answer: Promise<T>): Promise<T> {
  const passOn = () => {
    holds--;
    // A key that ends the next dialog makes the others wait again.
    while (holds === 0 && held.length > 0) press(held.shift()!);
  };
  holds++;
  holdKeysIn(window);
  try {
    return await answer;
  } finally {
    // Dialogs come and go with the answer, and their covers a task later.
    setTimeout(() => setTimeout(passOn, 1), 1);
  }
}

function press(event: KeyboardEvent): void {
  const { key, code, keyCode, shiftKey, ctrlKey, altKey, metaKey } = event;
  const focused = document.activeElement ?? document.body;
  const inner = focused instanceof HTMLIFrameElement ? focused.contentDocument : null;
  const target = inner?.activeElement ?? focused;
  const init = { key, code, keyCode, shiftKey, ctrlKey, altKey, metaKey, bubbles: true, cancelable: true };
  if (!target.dispatchEvent(new KeyboardEvent('keydown', init))) return;
  const isCommand = (ctrlKey || metaKey) && !event.getModifierState('AltGraph');
  // Scripted keys change no text by themselves.
  const page = inner ?? document;
  if (isCommand) {
    if (key.toLowerCase() === 'a') page.execCommand('selectAll');
  } else if ([...key].length === 1) page.execCommand('insertText', false, key);
  else if (editing[key]) page.execCommand(editing[key]);
}
