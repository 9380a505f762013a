/*
 * Lists the pictures of the knowledge base in a dialog and makes the chosen one the background.
 * The dialog's handlers share `choice` and settle one promise; the background is set after that,
 * if the choice was confirmed. Importing ends this round and opens the dialog anew when the import
 * is done, passing on the highest id known before. Previews are not part of the list but are
 * loaded for entries as they come into sight.
 */
import type { RepositoryRecord } from '../../../../protocol';
import { makeElement, translate, withWaitScreen } from '../../../core';
import { Dialog, makeClickable } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { getAttachmentIcon } from '../attachmentIcon';
import { PreviewLoader } from '../repository/previewLoader';
import { plainName } from '../repository/recordEntry';
import { useAsBackground } from '../useAsBackground';
import { ImportDialog } from './importDialog';
import './backgroundDialog.css';

const selected = 'tvl-background-image-selected';

async function listPictures({ knowledge }: Workspace): Promise<RepositoryRecord[]> {
  try {
    const records = await withWaitScreen(() => knowledge.attachments.records({ previews: false }));
    // `compare` is bound to its collator, so it can be taken out and called alone.
    const { compare } = new Intl.Collator();
    return records.filter(({ f }) => f === 'f').sort((a, b) => compare(a.n ?? '', b.n ?? ''));
  } catch {
    // A failed load looks like an empty knowledge base: the dialog still opens, and importing
    // stays possible.
    return [];
  }
}

/**
 * Lets the user choose a picture of the knowledge base as the background, or import one first: of those that are
 * newer than a record the newest is chosen then. Resolves when the choice is shown, or there is none.
 */
export async function showBackgroundImageDialog(
  grix: Workspace,
  inSpace: boolean,
  newerThan?: number,
): Promise<void> {
  const pictures = await listPictures(grix);
  // Ids serve as the measure of age. With 3, 9 and 5 this is 9; if an import adds 12, the next
  // round gets `newerThan` 9 and chooses 12. An empty list gives -1, so a first import counts as
  // newer too.
  const newest = Math.max(-1, ...pictures.map(({ id }) => id));
  const present = grix.diagram.backgroundPictures.getBackgroundImageRecordID(inSpace);
  const wanted = newerThan !== undefined && newest > newerThan ? newest : present;
  // Stays undefined when the wanted record isn't in the list; OK then changes nothing until the
  // user picks an entry.
  let choice = pictures.find(({ id }) => id === wanted);

  const list = document.createElement('div');
  list.className = 'tvl-background-image-list';
  if (!pictures.length) {
    const status = makeElement('tvl-background-image-status', translate('no_repository_images'), 'p');
    list.append(status);
  }
  // The map keeps the sorted order, and its keys are the very elements that go into the list and
  // are observed.
  const entries = new Map(pictures.map((picture) => [makeEntry(picture), picture]));
  list.append(...entries.keys());
  const observer = loadPreviewsInSight(grix, entries);
  // The first call of `resolve` counts and later ones do nothing, so each handler may settle it
  // without asking whether another did.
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
            // Ends this round without a background, so the caller's promise doesn't wait for the
            // import.
            resolve(false);
            const done = () => void showBackgroundImageDialog(grix, inSpace, newest);
            // Behind this dialog the other one would not get the focus.
            setTimeout(() => new ImportDialog(grix, { item: -1, fillsPage: true, done }));
          },
        },
      ],
      // Covers the ways out that settle nothing themselves, such as Cancel.
      onclose: () => resolve(false),
    });
    let marked: HTMLElement | undefined;
    const mark = (entry: HTMLElement) => {
      // Clears the old mark and sets the new one in one pass; `marked` is undefined the first
      // time.
      for (const each of [marked, entry]) {
        each?.classList.toggle(selected, each === entry);
        if (each) each.ariaPressed = String(each === entry);
      }
      marked = entry;
    };
    for (const [entry, picture] of entries) {
      const choose = () => {
        choice = picture;
        mark(entry);
      };
      if (picture === choice) mark(entry);
      makeClickable(entry, choose);
      entry.addEventListener('dblclick', () => {
        choose();
        // Has to come before `close`, or the false from `onclose` could win.
        resolve(true);
        dialog.close();
      });
    }
    list.querySelector(`.${selected}`)?.scrollIntoView({ block: 'nearest' });
  });
  // Needed whichever way the dialog ended, or the entries would go on being observed.
  observer.disconnect();
  if (isTaken && choice) await useAsBackground(grix, inSpace, choice);
}

function makeEntry({ id, n }: RepositoryRecord): HTMLElement {
  const entry = document.createElement('div');
  const text = plainName(n);
  entry.className = 'tvl-background-image';
  entry.dataset.recordid = String(id);
  entry.dataset.recordname = n;
  entry.title = text;
  entry.ariaPressed = 'false';
  const preview = document.createElement('img');
  preview.className = 'tvl-background-image-preview';
  preview.alt = '';
  // The no-break space keeps a line of text where the name is empty.
  const name = makeElement('tvl-background-image-name', text || '\u00a0', 'span');
  entry.append(preview, name);
  return entry;
}

/** There may be thousands of pictures: each gets its preview when it comes into sight. */
function loadPreviewsInSight(
  grix: Workspace,
  entries: ReadonlyMap<Element, RepositoryRecord>,
): IntersectionObserver {
  const inSight = new Set<Element>();
  // The function tells the loader what is wanted at the time it is asked: entries now in sight
  // whose image has no address yet, as record id and the function that takes the preview.
  const previews = new PreviewLoader(grix, () => {
    const images = [...inSight].map((entry) => [entry, entry.querySelector('img')!] as const);
    return new Map(
      images
        .filter(([, image]) => !image.src)
        .map(([entry, image]) => {
          const record = entries.get(entry)!;
          const show = async (p: string) => {
            // An empty `p` leads to the icon of the file type instead. Either way the image gets
            // an address and is not asked for again.
            image.src = await getAttachmentIcon({ ...record, p });
          };
          return [record.id, show];
        }),
    );
  });
  const observer = new IntersectionObserver((changes) => {
    for (const { target, isIntersecting } of changes) {
      if (isIntersecting) inSight.add(target);
      else inSight.delete(target);
    }
    void previews.load();
  });
  for (const entry of entries.keys()) observer.observe(entry);
  return observer;
}
