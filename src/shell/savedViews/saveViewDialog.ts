/*
 * Shows a form with a view's name and two checkboxes, filled from the selected view when that one
 * is to be replaced, else from the name of the diagram's root. OK reads the form back and hands
 * the values to `savedViews.capture`, which alone changes the list.
 */
import { escapeHtml, htmlToText, translate } from '../../core';
import { Dialog } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { NewView } from './savedViews';
import './savedViews.css';

/** Asks for the name of a view before it is saved, or before it takes the place of the selected one. */
export function showSaveViewDialog({ core, diagram, shell }: Workspace, update: boolean): void {
  const { savedViews } = shell;
  if (!core.bookmarks) return;
  // With nothing selected the index is -1, which finds no view, so even an update then starts from
  // the root's name.
  const chosen = update ? savedViews.list[savedViews.selected] : undefined;
  const root = diagram.view.reply?.i[0];
  // A stored root is a list of ids or a single one: [] and -1 leave the box empty, [4] and 0 tick
  // it.
  const proposal: NewView = chosen
    ? {
        name: chosen.n ?? '',
        saveRoot: Array.isArray(chosen.i) ? chosen.i.length > 0 : (chosen.i ?? -1) >= 0,
        initial: savedViews.selected === savedViews.initial,
      }
    : { name: root ? htmlToText(root.n).trim() : '', saveRoot: false, initial: false };
  const box = (name: string, text: string, on: boolean) =>
    `<label><input type="checkbox" class="${name}"${on ? ' checked' : ''}> ${escapeHtml(translate(text))}</label>`;
  // Unescaped, markup in a name would become part of the form.
  const name = escapeHtml(proposal.name);
  const markup = `<form autocomplete="off">
    <label>${escapeHtml(translate('name'))}<input type="text" class="tvl-bookmark-name" value="${name}"></label>
    ${box('tvl-bookmark-save-root-item', 'bookmark_save_root_item', proposal.saveRoot)}
    ${box('tvl-bookmark-set-as-initial-view', 'bookmark_set_as_initial_view', proposal.initial)}
  </form>`;
  const save = (dialog: Dialog) => {
    const field = (name: string) => dialog.content.querySelector<HTMLInputElement>(`.${name}`)!;
    const name = field('tvl-bookmark-name');
    if (name.value === '') {
      name.focus();
      return false;
    }
    const view = {
      name: name.value,
      saveRoot: field('tvl-bookmark-save-root-item').checked,
      initial: field('tvl-bookmark-set-as-initial-view').checked,
    };
    // `capture` rejects when storing fails, so its promise is passed on to the dialog.
    return dialog.closeAfter(() => savedViews.capture(update, view));
  };
  new Dialog({
    id: 'id-add-bookmark-dialog',
    title: translate(update ? 'update_view' : 'save_view'),
    markup,
    width: 400,
    buttons: [{ text: translate('ok'), click: save }, { text: translate('cancel') }],
  });
}
