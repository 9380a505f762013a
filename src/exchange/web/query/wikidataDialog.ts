import type { Grix } from '../../../component';
import { getStoredBool, getStoredString, handleTabIndent, storeValue, translate } from '../../../core';
import { Dialog } from '../../../widgets';
import { checkBox, keptSize, messageLine, replaceText, toolButton } from '../../dialogs/fields';
import { exampleQuery } from './exampleQuery';
import { importWikidata } from './wikidataImport';

const attachmentKey = 'importwikidataimagesasattachments';
const queryKey = 'importwikidataquery';
const queryEditor = 'https://query.wikidata.org/';

/** The last part of the address of an item, which is its id when it came from there. */
function entityOf({ diagram }: Grix): string | undefined {
  const link = diagram.view.drawn?.getItem(diagram.selection.getCurrentItemID())?.link ?? '';
  return link.includes('/') ? link.slice(link.lastIndexOf('/') + 1) : undefined;
}

/** Asks for a query and imports what it finds. */
export function showWikidataImportDialog(grix: Grix): void {
  const [attachments, asAttachments] = checkBox(
    'tvl-import-images-as-attachments',
    translate('import_images_as_attachments'),
    getStoredBool(attachmentKey, false),
  );
  const area = document.createElement('textarea');
  area.className = 'tvl-text-input';
  area.spellcheck = false;
  area.value = getStoredString(queryKey, '');
  area.setAttribute('aria-label', translate('enter_sparql_query'));
  area.addEventListener('keydown', handleTabIndent);
  const message = messageLine();
  area.addEventListener('input', () => message.replaceChildren());

  const link = document.createElement('a');
  link.href = queryEditor;
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  link.textContent = translate('create_and_test_it_here');
  const example = toolButton('tvl-insert-example', translate('example'), () =>
    replaceText(area, exampleQuery()),
  );
  const line = document.createElement('div');
  line.className = 'tvl-exchange-tools';
  const text = document.createElement('span');
  text.append(`${translate('enter_sparql_query')} (`, link, ')');
  line.append(text, example);
  const form = document.createElement('form');
  form.append(attachments, line, area, message);

  const start = async () => {
    const { value } = area;
    storeValue(queryKey, value);
    storeValue(attachmentKey, asAttachments.checked);
    const entity = entityOf(grix);
    const query = entity === undefined ? value : value.replace('$uri$', () => entity);
    if (await importWikidata(grix, query, asAttachments.checked)) return;
    message.textContent = translate('wikidata_no_answer');
    open();
  };
  const open = () =>
    new Dialog({
      id: 'tvl-exchange tvl-exchange-filling tvl-import-wikidata-dialog',
      title: translate('wikidata_import'),
      content: form,
      ...keptSize('tvl_import_wikidata_dialog_size'),
      focus: area,
      keep: () => (area.value === getStoredString(queryKey, '') ? undefined : open),
      buttons: [
        {
          text: translate('ok'),
          click: () => {
            if (area.value.trim()) return void start();
            area.focus();
            return false;
          },
        },
        { text: translate('cancel') },
      ],
    });
  open();
}
