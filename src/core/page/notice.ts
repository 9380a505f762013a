import { translate } from '../text/translate';
import './notice.css';

const shownFor = 12_000;
/** What was cancelled by mistake is noticed late. */
const offeredFor = 30_000;
let notice: HTMLElement | undefined;
let timer = 0;

/**
 * Tells the user one sentence at the foot of the page, without stopping the work, and may offer what to do about
 * it. Call the result when it is no longer true.
 */
export function showNotice(text: string, offer?: { text: string; click: () => void }): () => void {
  notice?.remove();
  clearTimeout(timer);
  const own = document.createElement('div');
  own.className = 'tvl-notice';
  own.setAttribute('role', 'alert');
  const sentence = document.createElement('span');
  sentence.textContent = text;
  own.append(sentence);
  const close = { text: translate('close'), click: () => {} };
  for (const { text, click } of offer ? [offer, close] : [close]) {
    const button = document.createElement('button');
    button.type = 'button';
    button.textContent = text;
    button.addEventListener('click', () => {
      own.remove();
      click();
    });
    own.append(button);
  }
  document.body.append(own);
  notice = own;
  timer = window.setTimeout(() => own.remove(), offer ? offeredFor : shownFor);
  return () => own.remove();
}

/** Whether the user still has this sentence before him. */
export const isNoticeShown = (text: string): boolean =>
  notice?.isConnected === true && notice.firstElementChild?.textContent === text;
