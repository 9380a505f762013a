import { showNotice, translate } from '../../../core';
import type { Workspace } from '../../../workspace';
import { extensionOf } from './importEntry';
import { makeReady, storeFiles } from './importRun';
import { readFile } from './readFile';

/** A picture from the web for an item. */
export interface WebPicture {
  item: number;
  /** Its data address. */
  data: string;
  /** File name. */
  name: string;
  /** Tells it from others: it is replaced when it comes again. */
  address: string;
}

const largestSide = 2048;

/**
 * Keeps pictures among the files of the knowledge base and attaches each to its item, as one undo step. Under a wait
 * screen they are counted; the user reads which of them failed.
 */
export async function attachPictures(
  grix: Workspace,
  pictures: readonly WebPicture[],
  undoText: string,
): Promise<void> {
  const prepare = async ({ item, data, name, address }: WebPicture) => {
    const content = await (await fetch(data)).blob();
    // What a service sends may be of another kind than the name says.
    const fileName = `${name.replace(/\.\w{1,5}$/, '')}.${extensionOf(content.type)}`;
    const entry = await readFile(
      new File([content], fileName, { type: content.type, lastModified: 0 }),
      true,
    );
    if (!entry) throw new Error(`No picture: ${name}`);
    return makeReady({ ...entry, details: { uri: address } }, item, largestSide);
  };
  const failed = await storeFiles(grix, pictures, prepare, { undoText, update: true });
  const names = failed.map(({ source }) => source.name).join(', ');
  if (names) showNotice(translate('pictures_not_attached', { names }));
}
