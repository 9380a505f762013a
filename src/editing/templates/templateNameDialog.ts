/*
 * Shows a one-field form and hands the trimmed text to the caller's `store`, so that adding and
 * renaming differ only in the function passed in.
 */
import { escapeHtml, showNotice, translate } from '../../core';
import { Dialog } from '../../widgets';
import './templateNameDialog.css';

/** Asks for the name of a template. The dialog stays until it is stored. */
export function showTemplateNameDialog(
  title: string,
  name: string,
  store: (name: string) => Promise<void>,
): void {
  const save = (dialog: Dialog) => {
    const field = dialog.content.querySelector<HTMLInputElement>('.tvl-template-name')!;
    const chosen = field.value.trim();
    // Blanks alone trim to "" and count as no name: nothing is stored.
    if (!chosen) {
      field.focus();
      return false;
    }
    return dialog.closeAfter(async () => {
      try {
        await store(chosen);
      } catch {
        // The false below keeps the dialog open, as for an empty name, so what was typed is there
        // for another try.
        showNotice(translate('template_not_saved'));
        return false;
      }
      return undefined;
    });
  };
  new Dialog({
    id: 'id-new-template-dialog',
    title: translate(title),
    markup: `<form autocomplete="off"><label>${escapeHtml(translate('name'))}
      <input type="text" class="tvl-template-name" value="${escapeHtml(name)}"></label></form>`,
    width: 400,
    buttons: [{ text: translate('ok'), click: save }, { text: translate('cancel') }],
  });
}
