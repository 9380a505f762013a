import { translate } from '../../../core';
import { Dialog } from '../../../widgets';
import { modelPage } from './modelPage';
import './modelDialog.css';

const least = 10;
const most = 200;
/** In percent; the same again until the page is left. */
let resolution = 100;

/** Asks how fine the model is to be, in percent, and offers a page that shows it; undefined when there is no answer. */
export function askForModel(): Promise<number | undefined> {
  const form = document.createElement('form');
  form.noValidate = true;
  const row = document.createElement('label');
  const input = document.createElement('input');
  const limits = { min: String(least), max: String(most) };
  Object.assign(input, { type: 'number', className: 'tvl-resolution', value: String(resolution), ...limits });
  row.append(translate('e3_resolution'), '\u00a0\u00a0', input, ' %');
  const hint = document.createElement('p');
  hint.textContent = translate('e3_code_snippet');
  const snippet = document.createElement('textarea');
  Object.assign(snippet, { className: 'tvl-code-snippet', readOnly: true, spellcheck: false, wrap: 'soft' });
  snippet.ariaLabel = hint.textContent;
  snippet.value = modelPage;
  form.append(row, hint, snippet);
  return new Promise((resolve) => {
    let answer: number | undefined;
    const confirm = () => {
      const wish = input.valueAsNumber;
      if (Number.isFinite(wish)) resolution = Math.min(most, Math.max(least, Math.trunc(wish)));
      answer = resolution;
    };
    new Dialog({
      id: 'tvl-export-3d-model-dialog',
      title: translate('export_3d_model'),
      content: form,
      width: 400,
      buttons: [{ text: translate('ok'), click: confirm }, { text: translate('cancel') }],
      onclose: () => resolve(answer),
    });
  });
}
