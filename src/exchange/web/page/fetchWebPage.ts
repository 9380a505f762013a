import { cancelRequested, parsePage, showProgress, textOfNode, translate } from '../../../core';
import { openingOf } from '../../text/opening';
import { tidy } from '../../text/plainText';
import { waitFor } from '../../transfer/cancelling';
import { resolve } from '../pagePictures';
import { toPicture } from '../pictures';
import { classifyFetchedImage, fetchRemoteFile } from '../remoteFile';
import { workThrough } from '../workers';
import { cleanPage } from './cleanPage';
import { decodePage } from './decodePage';
import { takePageAddresses } from './pageAddresses';

/** A page as a note that needs no network, and what to call it. */
export interface WebPage {
  html: string;
  text: string;
  name: string;
  description: string;
}

const mostAttempts = 3;

/** A service that is only busy is asked again. */
async function fetchPatiently(address: string): Promise<string | null> {
  for (let attempt = 1; ; attempt++) {
    const file = await fetchRemoteFile(address, true);
    if (
      attempt === mostAttempts ||
      classifyFetchedImage(file) !== 'retry' ||
      /^data:text\/html/i.test(file!)
    ) {
      return file;
    }
    await waitFor(2000 * attempt);
  }
}

function showFile(done: number, total: number): void {
  showProgress(translate('loading_file', { current: Math.min(done + 1, total), total }));
}

/** Fetches a page with its pictures; null when there is none, or the user cancelled. */
export async function fetchWebPage(address: string): Promise<WebPage | null> {
  showFile(0, 1);
  const file = await fetchPatiently(address);
  const source = file && !cancelRequested ? decodePage(file) : '';
  if (!/<html|<!doctype\s+html/i.test(source)) return null;

  const page = parsePage(source);
  const { body, title } = page;
  const home = resolve(page.querySelector('base[href]')?.getAttribute('href') ?? '', address) || address;
  await cleanPage(body);
  const pictures = takePageAddresses(body, home);
  const text = textOfNode(body)
    .replace(/ +/g, ' ')
    .replace(/^ | $/gm, '')
    .replace(/\n{2,}/g, '\n')
    .trim();
  const { words, sentence } = openingOf(tidy(title) || text);

  const { addresses } = pictures;
  const progress = (done: number) => showFile(done, addresses.length);
  const loaded = new Map<string, string>();
  await workThrough(addresses, { workers: 4, progress }, async (picture) => {
    const file = picture ? await fetchPatiently(picture) : null;
    loaded.set(picture, (file && toPicture(file)) ?? '');
  });
  if (cancelRequested) return null;
  pictures.put(loaded);
  return {
    html: body.innerHTML.trim(),
    text,
    name: words.replace(/ . Wikipedia/, ''),
    description: sentence,
  };
}
