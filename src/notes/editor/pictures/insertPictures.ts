import { readAsDataUrl, tellImageSize } from '../../../core';
import type { SavedRange } from '../history';
import type { NoteEditor } from '../noteEditor';
import { normalizeDataImageUrl } from './dataImages';
import { readImageFile } from './imageFiles';

const pastedImageStyle = 'margin:0.2em 0.4em 0.2em 0.4em;max-width:100%';

/** Puts the pictures of files at a place, all together as one step, unless they are not wanted any more by then. */
export async function insertImageFiles(
  editor: NoteEditor,
  files: File[],
  place: SavedRange | null,
  isWanted: () => boolean,
): Promise<void> {
  const before = editor.saveSelection();
  const images: HTMLImageElement[] = [];
  for (const file of files) {
    const source = await readImageFile(file);
    if (!source) continue;
    const image = editor.document.createElement('img');
    image.src = source;
    image.setAttribute('style', pastedImageStyle);
    await image.decode().catch(() => {});
    if (image.naturalWidth) tellImageSize(image, image.naturalWidth, image.naturalHeight);
    images.push(image);
  }
  if (images.length === 0 || !isWanted()) return;
  const now = editor.range?.cloneRange();
  const hasMovedOn = now && !editor.isSelected(before);
  if (!hasMovedOn) editor.focus();
  editor.restoreSelection(place);
  editor.insertNodes(images);
  // Who wrote on while the files were read goes on there.
  if (hasMovedOn) editor.select(now);
}

/**
 * Gives pictures what they lack: their data, where they have a temporary address, and their size. Those that can't be
 * read any more are taken out: they would be lost with the page.
 */
export async function completeImages(editor: NoteEditor): Promise<void> {
  const images = [...editor.body.querySelectorAll<HTMLImageElement>('img:not([src*="#web"])')];
  await Promise.all(
    images.map(async (image) => {
      if (image.matches('[src^="blob:" i]:not([data-tvl-resolving])')) await resolveBlobImage(editor, image);
      const telling = tellSize(editor, image);
      // Nobody waits for the web.
      if (image.matches('[src^="data:"]')) await telling;
    }),
  );
}

async function resolveBlobImage(editor: NoteEditor, image: HTMLImageElement): Promise<void> {
  editor.decorate(() => image.setAttribute('data-tvl-resolving', '1'));
  const source = await fetch(image.src)
    .then((reply) => reply.blob())
    .then(readAsDataUrl)
    .then(normalizeDataImageUrl)
    .catch(() => null);
  editor.complete(() => {
    image.removeAttribute('data-tvl-resolving');
    if (source) image.src = source;
    else image.remove();
  });
}

/** A picture that tells its size keeps its room on a card before it has arrived there. */
async function tellSize(editor: NoteEditor, image: HTMLImageElement): Promise<void> {
  const { width, height } = image.style;
  if (image.matches('[width][height]') || width || height) return;
  await image.decode().catch(() => {});
  const { naturalWidth, naturalHeight } = image;
  if (naturalWidth) editor.complete(() => tellImageSize(image, naturalWidth, naturalHeight));
}
