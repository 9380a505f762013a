import { translate } from './translate';
import './notice.css';

const shownFor = 12_000;
let notice: HTMLElement | undefined;
let timer = 0;

/**
 * Tells the user one sentence at the foot of the page, without stopping the work. Call the result when it is no
 * longer true.
 */
export function showNotice(text: string): () => void {
  notice?.remove();
  clearTimeout(timer);
  const own = document.createElement('div');
  own.className = 'tvl-notice';
  own.setAttribute('role', 'alert');
  const sentence = document.createElement('span');
  sentence.textContent = text;
  const close = document.createElement('button');
  close.type = 'button';
  close.textContent = translate('close');
  close.addEventListener('click', () => own.remove());
  own.append(sentence, close);
  document.body.append(own);
  notice = own;
  timer = window.setTimeout(() => own.remove(), shownFor);
  return () => own.remove();
}
