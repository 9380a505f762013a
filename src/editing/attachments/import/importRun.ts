import type { Grix } from '../../../component';
import {
  cancelRequested,
  type HostError,
  nativeHost,
  requestAction,
  setCancelRequested,
  showProgress,
  translate,
  withWaitScreen,
} from '../../../core';
import { describeFile, type ImportEntry } from './importEntry';
import { readAsDataUrl, shrink } from './pictures';

/** Most bytes of a picture for a web host; as base64 it is a third longer. */
const webLimit = (5 * 2 ** 20 * 3) / 4 - 64;

export interface FailedImport {
  entry: ImportEntry;
  /** Why; undefined when the file itself can't be read. */
  error?: HostError;
}

export interface ImportOptions {
  /** Item that gets the files; -1 for the repository alone. */
  item: number;
  largestSide: number;
  /** Replaces what has the same address or name. */
  update?: boolean;
}

/** Takes one entry after the other and tells how far it has come, until the user cancels. */
async function takeEach(
  entries: readonly ImportEntry[],
  step: (entry: ImportEntry, isLast: boolean) => Promise<FailedImport | undefined>,
): Promise<FailedImport[]> {
  const failed: FailedImport[] = [];
  setCancelRequested(false);
  let stops = false;
  for (let index = 0; index < entries.length && !stops; index++) {
    showProgress(translate('importing_image', { current: index + 1, total: entries.length }));
    stops = cancelRequested;
    const entry = entries[index]!;
    const failure = await step(entry, stops || index === entries.length - 1).catch(() => ({ entry }));
    if (failure) failed.push(failure);
  }
  return failed;
}

/** Stores files in their order, as one undo step, and shows them. Gives those that were not taken. */
export function importFiles(
  grix: Grix,
  entries: readonly ImportEntry[],
  { item, largestSide, update }: ImportOptions,
): Promise<FailedImport[]> {
  const { core, diagram } = grix;
  const undo = core.undoFields(translate('insert_images'));
  const limit = nativeHost() ? undefined : webLimit;
  let previous = -1;
  let isFirst = true;
  return withWaitScreen(async () => {
    const failed = await takeEach(entries, async (entry, isLast) => {
      const picture = entry.picture && (await shrink(entry.file, { largestSide, limit }));
      const data = await readAsDataUrl(picture?.file ?? entry.file);
      const file = {
        i: item,
        ...describeFile(entry, data, picture),
        up: update ? 1 : undefined,
        u: previous,
        f: Number(isFirst),
        l: Number(isLast),
      };
      let refusal: HostError | undefined;
      try {
        const request = { action: 'importimage', jsonimagedata: JSON.stringify(file), ...undo } as const;
        previous = await requestAction(request, (error) => {
          refusal = error;
          return true;
        });
        isFirst = false;
        return undefined;
      } catch {
        return { entry, error: refusal };
      }
    });
    core.session.itemImageCache.clear();
    await diagram.load();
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
  side: number,
  take: (picture: ScaledPicture) => void,
): Promise<FailedImport[]> {
  return withWaitScreen(() =>
    takeEach(entries, async ({ file }) => {
      const { file: scaled, width, height } = await shrink(file, { largestSide: side, force: true });
      take({ source: await readAsDataUrl(scaled), width, height });
      return undefined;
    }),
  );
}
