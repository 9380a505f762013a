/*
 * Turns a file into an import entry in two steps: first it settles a name and content, then it
 * tries to decode the content as a picture. A type that the browser reports only helps to complete
 * the name; after that the extension decides whether decoding is tried, unless only pictures are
 * wanted.
 */
import { readAsDataUrl, translate, twoDigits } from '../../../core';
import { type ImportEntry, splitName } from './importEntry';
import { convertToPng, examine } from './pictures';

const typesByExtension: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  bmp: 'image/bmp',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  gif: 'image/gif',
  ico: 'image/x-icon',
};
const extensionsByType: Record<string, string> = {
  'image/jpeg': '.jpg',
  'image/jpg': '.jpg',
  'image/pjpeg': '.jpg',
  'image/png': '.png',
  'image/gif': '.gif',
  'image/bmp': '.bmp',
  'image/x-ms-bmp': '.bmp',
  'image/tiff': '.tif',
  'image/x-icon': '.ico',
  'image/vnd.microsoft.icon': '.ico',
};

export const pictureExtensions = '.jpg,.jpeg,.png,.bmp,.tif,.tiff,.gif,.ico';
export const documentExtensions = '.pdf,.doc,.docx,.xls,.xlsx,.ppt,.pptx,.txt,.rtf,.json';

const pictureType = (name: string): string | undefined => {
  const extension = splitName(name)[1];
  // Asking for own keys keeps an extension such as "constructor" from finding what each object
  // inherits.
  return Object.hasOwn(typesByExtension, extension) ? typesByExtension[extension] : undefined;
};

function nameOfPasted(): string {
  const now = new Date();
  const date = [now.getFullYear(), now.getMonth() + 1, now.getDate()].map(twoDigits);
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].map(twoDigits);
  return `${translate('pasted_image')} ${date.join('-')} ${time.join('.')}`;
}

/** Finds out what a file is. Undefined: it is no picture, and only pictures are wanted. */
export async function readFile(file: File, picturesOnly: boolean): Promise<ImportEntry | undefined> {
  const modified = file.lastModified > 0 ? file.lastModified : undefined;
  let name = file.name;
  let content: Blob = file;
  if (!pictureType(name) && file.type.startsWith('image/')) {
    const extension = extensionsByType[file.type];
    if (extension) {
      // The extension is appended, not exchanged: "scan" of type image/png becomes "scan.png". A
      // pasted file without a name gets one from the current time.
      name = (name || nameOfPasted()) + extension;
    } else {
      // A failed conversion is no error here: name and content stay as they were, and the steps
      // below decide.
      const png = await convertToPng(file).catch(() => undefined);
      if (png) {
        content = png;
        name = `${splitName(name)[0] || nameOfPasted()}.png`;
      }
    }
  }
  const type = pictureType(name);
  // With `picturesOnly` a file of unknown extension is tried too, as decoding it is the real test.
  if (type || picturesOnly) {
    // Some systems don't tell the type of a file.
    if (type && !content.type.startsWith('image/')) content = new Blob([content], { type });
    try {
      const { preview, ...picture } = await examine(content);
      return { name, file: content, modified, picture, preview: await readAsDataUrl(preview) };
    } catch {
      // Otherwise a picture that can't be decoded is imported like a document, with an empty
      // preview and no `picture`.
      if (picturesOnly) return undefined;
    }
  }
  return { name, file, modified, preview: '' };
}
