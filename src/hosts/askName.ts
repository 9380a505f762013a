import { translate } from '../core';
import { Dialog } from '../widgets';

/** Asks for the name of a knowledge base; undefined when the user thinks better of it. */
export function askName(title: string, suggestion = ''): Promise<string | undefined> {
  const input = document.createElement('input');
  input.type = 'text';
  input.value = suggestion;
  input.required = true;
  input.maxLength = 120;
  const label = document.createElement('label');
  label.append(translate('kb_name'), input);
  return new Promise((resolve) => {
    let name: string | undefined;
    const take = () => {
      name = input.value.trim() || undefined;
      return name !== undefined;
    };
    new Dialog({
      id: 'tvl-kb-name',
      title,
      content: label,
      focus: input,
      buttons: [{ text: translate('ok'), click: take }, { text: translate('cancel') }],
      onclose: () => resolve(name),
    });
    input.select();
  });
}
