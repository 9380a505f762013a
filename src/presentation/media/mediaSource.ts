import type { Grix } from '../../component';
import {
  fetchRemoteFile,
  findStoredFile,
  nativeFileAddress,
  nativeHost,
  storedFileAddress,
} from '../../core';

type Answer = (address: string | undefined, error?: string) => void;

declare global {
  interface Window {
    /** Finds the picture of a repository record, for what shows pictures over the page. */
    __tvlMediaResolveRecord?: (id: number, answer: Answer) => void;
  }
}

/** What is asked for by its address, or as a record of the repository. */
export interface MediaSource {
  url?: string;
  recordId?: number | string;
}

/** Why a picture can't be shown, in the words that assistants get. */
class MediaError extends Error {
  override readonly name = 'MediaError';
}

const cantLoad = (address: string): MediaError =>
  new MediaError(`Das Bild konnte nicht geladen werden: ${address}`);

const isGiven = (value: unknown): boolean => value !== undefined && value !== null && value !== '';

/** Where the picture of a record is found. */
async function resolveRecord({ options, session }: Grix, id: number): Promise<string> {
  const { database } = session;
  if (!nativeHost()) return storedFileAddress(id, true, database, options.extraurlparams);
  const file = await findStoredFile(id, true, database).catch(() => undefined);
  if (!file?.f || (file.r ?? 0) !== 0)
    throw new MediaError(`Der Repository-Eintrag ${id} liefert keine Vorschaudatei.`);
  if (file.ft && file.ft !== 'f') throw new MediaError(`Der Repository-Eintrag ${id} liefert kein Bild.`);
  return nativeFileAddress(file);
}

export function publishRecordResolver(grix: Grix): void {
  window.__tvlMediaResolveRecord = (id, answer) => {
    resolveRecord(grix, id).then(answer, (error: Error) => answer(undefined, error.message));
  };
}

/** The address of the picture that is asked for. */
export async function resolveMediaSource({ url, recordId }: MediaSource): Promise<string> {
  if (isGiven(url)) return String(url);
  const id = Number.parseInt(String(recordId ?? ''), 10);
  if (Number.isNaN(id)) throw new MediaError('Weder url noch recordId angegeben.');
  const resolve = window.__tvlMediaResolveRecord;
  if (!resolve) throw new MediaError('Diese Fassung der Anwendung kann keine Repository-Einträge auflösen.');
  return new Promise((done, fail) => {
    resolve(id, (address, error) => {
      if (address) done(address);
      else fail(new MediaError(error || 'Bildquelle nicht auflösbar.'));
    });
  });
}

function isElsewhere(address: string): boolean {
  if (!URL.canParse(address, document.baseURI)) return false;
  const { protocol, origin } = new URL(address, document.baseURI);
  return /^https?:$/.test(protocol) && origin !== location.origin;
}

/** Loads a picture, so that it is there at once when it is shown. Those from the web come through the host. */
export async function loadPicture(address: string): Promise<HTMLImageElement> {
  const isRemote = !nativeHost() && isElsewhere(address);
  const file = isRemote ? await fetchRemoteFile(address, { asBytes: true }).catch(() => null) : address;
  if (!file) throw cantLoad(address);
  const picture = new Image();
  await new Promise((resolve, reject) => {
    picture.onload = resolve;
    picture.onerror = () => reject(cantLoad(address));
    picture.src = file;
  });
  await picture.decode().catch(() => {});
  return picture;
}
