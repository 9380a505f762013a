import { translate } from '../../core';

/** So long the page may stand still, in ms. */
const longestPiece = 25;

function setText(text: string, isProgress: boolean): void {
  document.querySelector('.waitanim .waitinl')?.classList.toggle('waitinllarge', isProgress);
  const label = document.querySelector('.waitanim .waittext');
  if (label) label.textContent = text;
}

/** Says in the wait box how far a long operation has come. */
export const showProgress = (text: string): void => setText(text, true);

export const endProgress = (): void => setText(translate('wait'), false);

/** Lets the page draw and take keys. */
export const pause = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));

/** Takes one element after the other, however many there are, and lets the page live on meanwhile. */
export async function inPieces<T>(
  list: Iterable<T>,
  step: (element: T, index: number) => void,
): Promise<void> {
  let index = 0;
  let begun = performance.now();
  for (const element of list) {
    step(element, index++);
    if (performance.now() - begun < longestPiece) continue;
    await pause();
    begun = performance.now();
  }
}
