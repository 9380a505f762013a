import { makeElement, translate } from '../../core';
import { Dialog } from '../../widgets';
import './pairingDialog.css';

export interface PairingQuestion {
  /** What the user typed; undefined when he thought better of it. */
  code: Promise<string | undefined>;
  /** Takes the question back: it is answered as if nobody had typed anything. */
  close(): void;
}

/** Asks for the code by which the assistant shows that it is the one that the user speaks with. */
export function showPairingDialog(wasWrong: boolean): PairingQuestion {
  const hint = makeElement(
    'tvl-agent-hint',
    translate(wasWrong ? 'agent_pairing_wrong' : 'agent_pairing_prompt'),
    'p',
  );
  const input = document.createElement('input');
  input.type = 'text';
  input.className = 'tvl-agent-code';
  input.inputMode = 'numeric';
  input.maxLength = 4;
  input.autocomplete = 'off';
  const label = document.createElement('label');
  label.append(translate('agent_pairing_code'), input);
  const form = document.createElement('form');
  form.append(hint, label);

  let answer: string | undefined;
  let dialog: Dialog;
  const code = new Promise<string | undefined>((resolve) => {
    dialog = new Dialog({
      id: 'tvl-agent-pairing-dialog',
      title: translate('agent_pairing_title'),
      width: 420,
      content: form,
      focus: input,
      buttons: [
        {
          text: translate('ok'),
          click: () => {
            answer = input.value.trim() || undefined;
          },
        },
        { text: translate('cancel') },
      ],
      onclose: () => resolve(answer),
    });
  });
  return { code, close: () => dialog.close() };
}
