import type { ItemReply } from '../../../protocol';
import type { Grix } from '../../component';
import {
  cancelRequested,
  defaultAnimationTime,
  endProgress,
  HostError,
  itemRights,
  setCancelRequested,
  showNotice,
  showProgress,
  translate,
  withWaitScreen,
} from '../../core';
import { waitFor } from '../transfer/cancelling';
import { type LoadedPicture, picturedName } from './picturedName';
import { measurePicture, toPicture } from './pictures';
import { classifyFetchedImage, fetchRemoteFile, isBusyService } from './remoteFile';
import { workThrough } from './workers';

const dataService = 'https://www.wikidata.org/w/api.php';
const mediaFiles = 'https://commons.wikimedia.org';
/** Names are looked for in this language, whatever the interface speaks. */
const language = 'en';
const pictureWidth = 101;
/** How many letters may be dropped at the end of a name: plurals and the like. */
const mostDropped = 3;
const mostRetries = 6;

/** What services answer: nothing in it is certain. */
interface Reply {
  error?: { code?: string };
  success?: number;
  search?: { id?: string }[];
  claims?: { P18?: { mainsnak?: { datavalue?: { value?: unknown } } }[] };
}

class ServiceBusy extends Error {}

async function ask(parameters: Record<string, string>): Promise<Reply> {
  const query = new URLSearchParams({ ...parameters, format: 'json' });
  const text = await fetchRemoteFile(`${dataService}?${query}`, false);
  let reply: Reply | null = null;
  try {
    reply = JSON.parse(text ?? '');
  } catch {
    if (text !== null && (isBusyService(text) || /^\s*<(?:!doctype|html)/i.test(text)))
      throw new ServiceBusy();
  }
  if (/^(?:ratelimited|maxlag)$/.test(String(reply?.error?.code))) throw new ServiceBusy();
  return reply ?? {};
}

/** The id of the first thing that is called so, or nearly so. */
async function findThing(name: string): Promise<string | undefined> {
  const letters = [...name.replace(/\s+/g, ' ').trim()];
  for (let dropped = 0; dropped <= mostDropped && dropped < letters.length; dropped++) {
    if (cancelRequested) break;
    const search = letters
      .slice(0, letters.length - dropped)
      .join('')
      .trim();
    const asked = { search, language, uselang: language, type: 'item', limit: '1', continue: '0' };
    const { success, search: hits } = await ask({ action: 'wbsearchentities', ...asked });
    const id = success === 1 && Array.isArray(hits) ? hits[0]?.id : undefined;
    if (id) return String(id);
  }
  return undefined;
}

/** The name of the file that shows the thing. */
async function findFile(entity: string): Promise<string | undefined> {
  const { claims } = await ask({ action: 'wbgetclaims', property: 'P18', entity });
  const value = claims?.P18?.[0]?.mainsnak?.datavalue?.value;
  return typeof value === 'string' && value ? value : undefined;
}

async function download(file: string): Promise<LoadedPicture | undefined> {
  const name = encodeURIComponent(file);
  const addresses = [
    `${mediaFiles}/w/thumb.php?f=${name}&w=${pictureWidth}`,
    `${mediaFiles}/wiki/Special:FilePath/${name}?width=${pictureWidth}`,
  ];
  for (const address of addresses) {
    const fetched = await fetchRemoteFile(address, true);
    const kind = classifyFetchedImage(fetched);
    if (kind === 'retry') throw new ServiceBusy();
    const data = kind === 'image' && toPicture(fetched!);
    const size = data && (await measurePicture(data));
    if (size) return { ...size, data };
  }
  return undefined;
}

/** A service that is busy is left alone for a while, longer each time. */
async function findPicture(name: string): Promise<LoadedPicture | undefined> {
  for (let retry = 0; !cancelRequested; retry++) {
    try {
      const thing = await findThing(name);
      const file = thing && (await findFile(thing));
      return file ? await download(file) : undefined;
    } catch (error) {
      if (!(error instanceof ServiceBusy)) throw error;
      if (retry === mostRetries) return undefined;
      await waitFor(Math.min(60_000, 8_000 * 2 ** retry) + 4_000 * Math.random());
    }
  }
  return undefined;
}

async function run(grix: Grix): Promise<void> {
  const { diagram, editing, knowledge, session } = grix;
  const items = (diagram.view.drawn?.items ?? []).filter(
    ({ text, html, rights, disappearing }) =>
      text && html === null && (rights & itemRights.edit) !== 0 && !disappearing,
  );
  const names = [...new Set(items.map(({ text }) => text))];
  const pictures = new Map<string, LoadedPicture>();
  const total = names.length;
  const progress = (done: number) =>
    showProgress(translate('loading_image', { current: Math.min(done + 1, total), total }));
  await workThrough(names, { workers: 3, progress }, async (name) => {
    const picture = await findPicture(name);
    if (picture) pictures.set(name, picture);
  });
  endProgress();
  if (cancelRequested) return;
  const pictured = items.filter(({ text }) => pictures.has(text));
  if (!pictured.length) {
    showNotice(translate('no_item_images_found'));
    return;
  }
  if ((await knowledge.steps.next()) < 0) return;
  const undoText = translate('add_wikidata_images_to_items');
  await editing.undo.inOneUndoStep(undoText, async () => {
    for (const { id, text, record } of pictured) {
      const itemname = picturedName(text, pictures.get(text)!);
      // Somebody may have renamed it while the pictures were looked for.
      const change = ({ n }: ItemReply) => (n === record.n ? { itemname } : undefined);
      await editing.items.changeItem(id, change, undoText, { reload: false });
    }
  });
  await diagram.load({ root: session.root, duration: defaultAnimationTime });
}

/** Looks up a picture for every item on the screen that has a plain name, and puts it into the name. */
export async function addPicturesToItems(grix: Grix): Promise<void> {
  setCancelRequested(false);
  try {
    await withWaitScreen(() => run(grix));
  } catch (error) {
    // The user was told.
    if (!(error instanceof HostError)) throw error;
  }
}
