import type { Grix } from '../../../component';
import { cancelRequested, endProgress, setCancelRequested, translate, withWaitScreen } from '../../../core';
import { closePopover, controlOf, Dialog, SideGallery } from '../../../widgets';
import { labelled, messageLine, textInput } from '../../dialogs/fields';
import { fetchWebPage, type WebPage } from './fetchWebPage';

/** The address with each scheme that it may be meant with; its own one comes first. */
function possibleAddresses(address: string): string[] {
  const [, scheme = '', rest = address] = /^([a-z][a-z0-9+.-]*:\/\/)(.*)$/i.exec(address) ?? [];
  const schemes = [scheme.toLowerCase(), 'https://', 'http://'].filter(Boolean);
  return [...new Set(schemes)].map((each) => each + rest);
}

async function fetchFirst(addresses: string[]): Promise<[address: string, page: WebPage] | undefined> {
  setCancelRequested(false);
  try {
    for (const address of addresses) {
      const page = cancelRequested ? null : await fetchWebPage(address);
      if (page) return [address, page];
    }
    return undefined;
  } finally {
    endProgress();
  }
}

/** Asks for the address of a web page and makes an item of it, whose note is the page. */
export function showWebPageImportDialog(grix: Grix, parent: number, address = ''): void {
  closePopover();
  const url = textInput('tvl-import-url', address);
  url.inputMode = 'url';
  const relation = textInput('tvl-import-relation-name', '');
  const message = messageLine('tvl-import-error');
  const form = document.createElement('form');
  form.append(labelled(translate('url'), url), labelled(translate('relation_name'), relation), message);

  const importPage = async (dialog: Dialog) => {
    const wanted = url.value.trim();
    message.textContent = '';
    if (!wanted) {
      url.focus();
      return;
    }
    await withWaitScreen(async () => {
      const found = await fetchFirst(possibleAddresses(wanted));
      if (!found) {
        if (!cancelRequested) message.textContent = translate('import_webpage_error');
        return;
      }
      const [link, { html, text, name, description }] = found;
      const note = { html, text, name, description };
      // Without the host's answer the dialog stays, with what was typed.
      await grix.editing.creation.createItem({
        parent,
        name: name || link,
        description,
        link,
        note,
        relation: { name: relation.value.trim() },
        created: () => dialog.close(),
      });
      controlOf(document.querySelector('.id-textnote-gallery'), SideGallery)?.show(true, 500);
    });
  };
  new Dialog({
    id: 'tvl-exchange tvl-import-webpage-dialog',
    title: translate('import_webpage'),
    content: form,
    width: 500,
    focus: address ? relation : url,
    buttons: [
      {
        text: translate('ok'),
        click: (dialog) => {
          void importPage(dialog);
          return false;
        },
      },
      { text: translate('cancel') },
    ],
  });
}
