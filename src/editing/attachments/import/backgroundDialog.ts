import type { RepositoryRecord } from '../../../../protocol';
import type { Grix } from '../../../component';
import { htmlToText, requestAction, translate, withWaitScreen } from '../../../core';
import { Dialog, makeClickable } from '../../../widgets';
import { useAsBackground } from '../useAsBackground';
import { ImportDialog } from './importDialog';
import './backgroundDialog.css';

const selected = 'tvl-background-image-selected';

async function listPictures({ core }: Grix): Promise<RepositoryRecord[]> {
  const { database } = core.session;
  try {
    const reply = await withWaitScreen(() => requestAction({ action: 'listrepository', database }));
    const pictures = reply.r === 0 ? reply.e.filter(({ f }) => f === 'f') : [];
    return pictures.sort((a, b) => (a.n ?? '').localeCompare(b.n ?? ''));
  } catch {
    return [];
  }
}

/**
 * Lets the user choose a picture of the knowledge base as the background, or import one first: of those that are
 * newer than a record the newest is chosen then. Resolves when the choice is shown, or there is none.
 */
export async function showBackgroundImageDialog(
  grix: Grix,
  inSpace: boolean,
  newerThan?: number,
): Promise<void> {
  const pictures = await listPictures(grix);
  const newest = Math.max(-1, ...pictures.map(({ id }) => id));
  const present = grix.diagram.drawing.background.pictures.getBackgroundImageRecordID(inSpace);
  const wanted = newerThan !== undefined && newest > newerThan ? newest : present;
  let choice = pictures.find(({ id }) => id === wanted);

  const list = document.createElement('div');
  list.className = 'tvl-background-image-list';
  if (!pictures.length) {
    const status = document.createElement('p');
    status.className = 'tvl-background-image-status';
    status.textContent = translate('no_repository_images');
    list.append(status);
  }
  const isTaken = await new Promise<boolean>((resolve) => {
    const dialog = new Dialog({
      id: 'tvl-select-background-image-dialog',
      title: translate('select_background_image'),
      width: 520,
      content: list,
      buttons: [
        { text: translate('ok'), click: () => resolve(choice !== undefined) },
        { text: translate('cancel') },
        {
          text: translate('import_repository_items_btn'),
          click: () => {
            resolve(false);
            const done = () => void showBackgroundImageDialog(grix, inSpace, newest);
            // Behind this dialog the other one would not get the focus.
            setTimeout(() => new ImportDialog(grix, { item: -1, done }));
          },
        },
      ],
      onclose: () => resolve(false),
    });
    for (const picture of pictures) {
      const entry = makeEntry(picture);
      const choose = () => {
        choice = picture;
        for (const other of list.children) {
          other.classList.toggle(selected, other === entry);
          other.ariaPressed = String(other === entry);
        }
      };
      if (picture === choice) choose();
      entry.classList.toggle(selected, picture === choice);
      entry.ariaPressed = String(picture === choice);
      makeClickable(entry, choose);
      entry.addEventListener('dblclick', () => {
        choose();
        resolve(true);
        dialog.close();
      });
      list.append(entry);
    }
    list.querySelector(`.${selected}`)?.scrollIntoView({ block: 'nearest' });
  });
  if (isTaken && choice) await useAsBackground(grix, inSpace, choice);
}

function makeEntry({ id, n, p }: RepositoryRecord): HTMLElement {
  const entry = document.createElement('div');
  const text = htmlToText(n ?? '').trim();
  entry.className = 'tvl-background-image';
  entry.dataset.recordid = String(id);
  entry.dataset.recordname = n;
  entry.title = text;
  const preview = document.createElement('img');
  preview.className = 'tvl-background-image-preview';
  preview.alt = '';
  if (p) preview.src = `data:image/png;base64,${p}`;
  const name = document.createElement('span');
  name.className = 'tvl-background-image-name';
  name.textContent = text || '\u00a0';
  entry.append(preview, name);
  return entry;
}
