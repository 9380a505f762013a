import { escapeHtml, listen, translate, unlisten } from '../../core';
import { Dialog } from '../../widgets';
import { listVoices } from '../voice';
import type { Speech } from './speech';
import { clampRate, type Reading, rates } from './speechSettings';
import './speechDialog.css';

/** Which text the fields are about, by the part of their classes. */
const parts = { name: 'name', description: 'description' } as const;
type Part = keyof typeof parts;

/** Asks what of each item is read, and how. Resolves with false when that was not confirmed. */
export function showTextToSpeechDialog(speech: Speech): Promise<boolean> {
  const form = document.createElement('form');
  form.className = 'tvl-speech-settings';
  form.autocomplete = 'off';
  form.noValidate = true;
  form.innerHTML = `${describe('name', speech.settings.name)}${describe('description', speech.settings.description)}
    <p class="tvl-no-voices">${escapeHtml(translate('so_no_voices'))}</p>`;
  const choices = (['name', 'description'] as const).map((part) => ({
    part,
    list: form.querySelector<HTMLSelectElement>(`.tvl-select-item${part}-voice`)!,
  }));
  /** Browsers bring their voices when they are asked for them the first time. */
  const fill = () => {
    const voices = listVoices();
    form.querySelector<HTMLElement>('.tvl-no-voices')!.hidden = voices.length > 0;
    for (const { part, list } of choices) {
      const chosen = list.value || String(speech.settings[part].voice);
      list.replaceChildren(
        ...voices.map(({ name, lang }, index) => new Option(`${name} (${lang})`, String(index))),
      );
      list.disabled = !voices.length;
      list.value = voices[Number(chosen)] ? chosen : '0';
    }
  };
  fill();
  const readPart = (part: Part): Reading => ({
    isRead: form.querySelector<HTMLInputElement>(`.tvl-speak-item-${part}-text`)!.checked,
    voice: Number(form.querySelector<HTMLSelectElement>(`.tvl-select-item${part}-voice`)!.value || 0),
    rate: clampRate(form.querySelector<HTMLInputElement>(`.tvl-item${part}-voice-rate`)!.value),
  });
  return new Promise((resolve) => {
    const save = () => {
      speech.settings = { name: readPart('name'), description: readPart('description') };
      resolve(true);
    };
    listen(speechSynthesis, 'voiceschanged.speechDialog', fill);
    new Dialog({
      id: 'tvl-text-to-speech-dialog',
      title: translate('speech_output'),
      content: form,
      focus: form.querySelector('input')!,
      width: 500,
      buttons: [{ text: translate('ok'), click: save }, { text: translate('cancel') }],
      onclose: () => {
        unlisten(speechSynthesis, 'voiceschanged.speechDialog');
        resolve(false);
      },
    });
  });
}

const describe = (part: Part, { isRead, rate }: Reading): string => `<fieldset>
  <label class="tvl-speech-part"><input type="checkbox" class="tvl-speak-item-${part}-text"${isRead ? ' checked' : ''}>
    <b>${escapeHtml(translate(`so_item_${part}`))}</b></label>
  <label>${escapeHtml(translate('voice'))}<select class="tvl-select-item${part}-voice"></select></label>
  <label>${escapeHtml(translate('speech_rate'))}<span><input type="number" class="tvl-item${part}-voice-rate"
    min="${rates.least}" max="${rates.most}" step="10" value="${rate}"> %</span></label>
</fieldset>`;
