import { getStoredString, listen, putBackEntries, storeValue, unlisten } from '../core';

const beat = 500;
/** In ms without a beat: the page has crashed, stands still or was closed without a word. */
const silence = 3000;

/** While a page opens a knowledge base it stores the time again and again: what stays is from one that broke off. */
const markOf = (id: number): string => `openingdatabase${id}`;

export function removeOpeningMark(id: number): void {
  putBackEntries({ [markOf(id)]: null });
}

/** Whether a page broke off while it opened this knowledge base. Another one may just be opening it. */
export async function hasBrokenOff(id: number): Promise<boolean> {
  const mark = getStoredString(markOf(id), '');
  while (mark && getStoredString(markOf(id), '') === mark) {
    if (Math.abs(Date.now() - Number(mark)) > silence) return true;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  return false;
}

/** Marks a knowledge base as being opened, as long as somebody sees it; gives the way to end that. */
export function markOpening(id: number): () => void {
  const mark = () => !document.hidden && storeValue(markOf(id), Date.now());
  const timer = setInterval(mark, beat);
  const end = () => {
    clearInterval(timer);
    unlisten([document, window], '.gxOpening');
    removeOpeningMark(id);
  };
  listen(document, 'visibilitychange.gxOpening', () => mark() || removeOpeningMark(id));
  listen(window, 'pagehide.gxOpening', end);
  mark();
  return end;
}
