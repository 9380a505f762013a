import {
  cancelRequested,
  HostError,
  nativeHost,
  readAsDataUrl,
  setCancelRequested,
  showProgress,
  translate,
  withWaitScreen,
} from '../../../core';
import type { Workspace } from '../../../workspace';
import { describeFile, type ImportEntry, markNamesakes } from './importEntry';
import { shrink, workerCount } from './pictures';
import type { FittedPicture } from './pictureWork';

/**
 * Most bytes of a picture for a web host, which takes requests of 200 MB: as base64 a picture is a third longer, and a
 * form may need three times as much for it. The rest is for what else is sent.
 */
const webLimit = (200 / 4 - 1) * 2 ** 20;

export interface FailedImport<Source> {
  source: Source;
  /** Why; undefined when the file itself can't be read. */
  error?: HostError;
}

/**
 * Makes one thing after the other ready and takes it, until the user cancels. While one is taken the next are made
 * ready, but no more than can be worked on at a time.
 */
async function takeEach<Source, Ready>(
  sources: readonly Source[],
  prepare: (source: Source) => Promise<Ready>,
  take: (ready: Ready, isLast: boolean) => Promise<void>,
): Promise<FailedImport<Source>[]> {
  const failed: FailedImport<Source>[] = [];
  const total = sources.length;
  const waiting: Promise<Ready>[] = [];
  setCancelRequested(false);
  let stops = false;
  for (let index = 0; index < total && !stops; index++) {
    showProgress(translate('importing_image', { current: index + 1, total }));
    stops = cancelRequested;
    const ahead = sources.slice(index + waiting.length, stops ? index + 1 : index + 1 + workerCount);
    for (const source of ahead) {
      const ready = prepare(source);
      // Whoever takes it hears of a failure.
      ready.catch(() => {});
      waiting.push(ready);
    }
    try {
      await take(await waiting.shift()!, stops || index === total - 1);
    } catch (error) {
      const reason = error instanceof HostError ? error : undefined;
      // Without a host the others need not be tried.
      const isGone = reason?.kind === 'unreachable' || reason?.kind === 'left';
      const lost = sources.slice(index, isGone ? total : index + 1);
      failed.push(...lost.map((source) => ({ source, error: reason })));
      if (isGone) break;
    }
  }
  return failed;
}

interface ReadyFile {
  entry: ImportEntry;
  /** Item that gets the file; -1 for the repository alone. */
  item: number;
  /** Missing for documents. */
  picture?: FittedPicture;
}

export async function makeReady(entry: ImportEntry, item: number, largestSide: number): Promise<ReadyFile> {
  const limit = nativeHost() ? undefined : webLimit;
  return { entry, item, picture: entry.picture && (await shrink(entry.file, { largestSide, limit })) };
}

interface StoreOptions {
  undoText: string;
  /** Replaces what has the same address or name. */
  update?: boolean;
}

/** Stores files in their order, as one undo step. Gives those that were not taken; the user was not told of them. */
export function storeFiles<Source>(
  { knowledge }: Workspace,
  sources: readonly Source[],
  prepare: (source: Source) => Promise<ReadyFile>,
  { undoText, update }: StoreOptions,
): Promise<FailedImport<Source>[]> {
  let previous = -1;
  let isFirst = true;
  return takeEach(sources, prepare, async ({ entry, item, picture }, isLast) => {
    const file = {
      i: item,
      ...describeFile(entry, await readAsDataUrl(picture?.file ?? entry.file), picture),
      up: update && !entry.hasNamesake ? 1 : undefined,
      u: previous,
      f: Number(isFirst),
      l: Number(isLast),
    };
    previous = (await knowledge.attachments.import(file, undoText)).position;
    isFirst = false;
  });
}

interface ImportOptions {
  /** Item that gets the files; -1 for the repository alone. */
  item: number;
  largestSide: number;
  update?: boolean;
}

/** Stores what the user has chosen and shows it. */
export function importFiles(
  grix: Workspace,
  entries: readonly ImportEntry[],
  { item, largestSide, update }: ImportOptions,
): Promise<FailedImport<ImportEntry>[]> {
  return withWaitScreen(async () => {
    const prepare = (entry: ImportEntry) => makeReady(entry, item, largestSide);
    const undoText = translate('insert_images');
    const marked = markNamesakes(entries, largestSide);
    const failed = await storeFiles(grix, marked, prepare, { undoText, update });
    grix.session.itemImageCache.clear();
    await grix.diagram.load();
    return failed;
  });
}

export interface ScaledPicture {
  source: string;
  width: number;
  height: number;
}

/** Brings pictures to a size and hands them over in their order; nothing is stored. */
export function scalePictures(
  entries: readonly ImportEntry[],
  largestSide: number,
  take: (picture: ScaledPicture) => void,
): Promise<FailedImport<ImportEntry>[]> {
  return withWaitScreen(() =>
    takeEach(
      entries,
      ({ file }) => shrink(file, { largestSide, force: true }),
      async ({ file, width, height }) => take({ source: await readAsDataUrl(file), width, height }),
    ),
  );
}
