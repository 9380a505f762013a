/*
 * Shows a dialog with one text field and gives a promise that settles when the dialog closes. The
 * name is kept outside the button's handler, so closing without an accepted name gives undefined.
 */
import { translate } from '../core';
import { Dialog } from '../widgets';
import './askName.css';

/** Asks for the name of a knowledge base; undefined when the user thinks better of it. */
export function askName(title: string, suggestion = ''): Promise<string | undefined> {
  const input = document.createElement('input');
  input.type = 'text';
  input.value = suggestion;
  input.required = true;
  input.maxLength = 120;
  const label = document.createElement('label');
  label.append(translate('kb_name'), input);
  const form = document.createElement('form');
  form.noValidate = true;
  form.autocomplete = 'off';
  form.append(label);
  return new Promise((resolve) => {
    let name: string | undefined;
    const take = () => {
      // Blanks count as no name: three spaces give undefined, the cursor returns to the field and
      // the click answers false.
      name = input.value.trim() || undefined;
      if (!name) input.focus();
      return name !== undefined;
    };
    new Dialog({
      id: 'tvl-kb-name',
      title,
      content: form,
      focus: input,
      buttons: [{ text: translate('ok'), click: take }, { text: translate('cancel') }],
      onclose: () => resolve(name),
    });
  });
}
