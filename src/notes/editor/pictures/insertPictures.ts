import { readAsDataUrl } from '../../../core';
import type { NoteEditor } from '../noteEditor';
import { normalizeDataImageUrl } from './dataImages';
import { readImageFile } from './imageFiles';

export const pastedImageStyle = 'margin:0.2em 0.4em 0.2em 0.4em;max-width:100%';

/** Puts the pictures of files where the caret was, all together as one step. */
export async function insertImageFiles(
  editor: NoteEditor,
  files: File[],
  place = editor.saveSelection(),
): Promise<void> {
  const before = editor.saveSelection();
  const images: HTMLImageElement[] = [];
  for (const file of files) {
    const source = await readImageFile(file);
    if (!source) continue;
    const image = editor.document.createElement('img');
    image.src = source;
    image.setAttribute('style', pastedImageStyle);
    images.push(image);
  }
  if (images.length === 0) return;
  const now = editor.range?.cloneRange();
  const hasMovedOn =
    now &&
    (now.startContainer !== before?.start ||
      now.startOffset !== before.startOffset ||
      now.endContainer !== before.end ||
      now.endOffset !== before.endOffset);
  if (!hasMovedOn) editor.focus();
  editor.restoreSelection(place);
  editor.insertNodes(images);
  // Who wrote on while the files were read goes on there.
  if (hasMovedOn) editor.select(now);
}

/**
 * Gives pictures with a temporary address their data. Those that can't be read any more are taken out: they would be
 * lost with the page.
 */
export async function resolveBlobImages(editor: NoteEditor): Promise<void> {
  const images = [
    ...editor.body.querySelectorAll<HTMLImageElement>(
      'img[src^="blob:" i]:not([src*="#web="], [data-tvl-resolving])',
    ),
  ];
  await Promise.all(
    images.map(async (image) => {
      editor.decorate(() => image.setAttribute('data-tvl-resolving', '1'));
      const source = await fetch(image.src)
        .then((reply) => reply.blob())
        .then(readAsDataUrl)
        .then(normalizeDataImageUrl)
        .catch(() => null);
      editor.decorate(() => {
        image.removeAttribute('data-tvl-resolving');
        if (source) image.src = source;
        else image.remove();
      });
    }),
  );
}

/** A picture that tells its size keeps its room on a card before it has arrived there. */
export async function tellImageSizes(editor: NoteEditor): Promise<void> {
  for (const image of editor.body.querySelectorAll<HTMLImageElement>(
    'img:not([width], [height], [style*="width:"], [src*="#web"])',
  )) {
    await image.decode().catch(() => {});
    if (!image.naturalWidth) continue;
    editor.decorate(() => {
      image.width = image.naturalWidth;
      image.height = image.naturalHeight;
    });
  }
}
