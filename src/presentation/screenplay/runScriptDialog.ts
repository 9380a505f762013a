import type { Grix } from '../../component';
import { getStoredString, isAndroidHost, storeValue, translate } from '../../core';
import { listVoices, whenVoicesCome } from '../voice';
import { runScreenplayScript } from './runScreenplayScript';
import { scriptVoice } from './speech';

const textKey = 'screenplayscript';

export async function showRunScriptDialog(grix: Grix, withDropArea: boolean): Promise<void> {
  const { fieldRow, ImportDialog, labelled, readJson, selectList, UnreadableText } =
    await grix.exchange.loadTextDialogs();
  const voice = selectList('tvl-select-script-voice', [], '');
  const rate = document.createElement('input');
  Object.assign(rate, { type: 'number', className: 'tvl-script-voice-rate', min: 50, max: 200, step: 10 });
  rate.valueAsNumber = scriptVoice.rate;
  const voiceRow = fieldRow(
    labelled(translate('voice'), voice),
    labelled(`${translate('speech_rate')} (%)`, rate),
  );
  followVoices(voice, voiceRow);
  new ImportDialog({
    id: 'tvl-run-script-dialog',
    title: translate('run_script'),
    accept: isAndroidHost() ? '.txt' : '.json',
    tag: 'openscript',
    open: translate('rs_open_file'),
    drop: translate('rs_drop_file_here'),
    direct: translate('rs_enter_data_direct'),
    withDropArea,
    text: getStoredString(textKey, ''),
    indents: true,
    before: [voiceRow],
    read: async (text) => {
      // What can't be played is there again the next time, too.
      storeValue(textKey, text);
      if (voice.value) scriptVoice.choose(voice.selectedIndex, rate.valueAsNumber);
      const steps = readJson(text);
      if (!Array.isArray(steps)) throw new UnreadableText(translate('script_no_list'));
      return async () => {
        await runScreenplayScript(grix, steps);
        return true;
      };
    },
    // While a script plays nobody can answer what becomes of a note.
    confirm: () => grix.notes.unsaved.confirmSave(),
  });
}

/** Voices may come after the dialog; without any nothing is to be chosen. */
function followVoices(list: HTMLSelectElement, row: HTMLElement): void {
  const fill = () => {
    const voices = listVoices();
    row.hidden = voices.length === 0;
    for (const [place, { name, lang }] of voices.entries())
      list.append(new Option(`${name} (${lang})`, String(place), false, place === scriptVoice.index));
  };
  fill();
  if (row.hidden) void whenVoicesCome().then(fill);
}
