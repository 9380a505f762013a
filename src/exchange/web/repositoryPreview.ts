import type { Grix } from '../../component';
import { findStoredFile, nativeFileAddress, nativeHost, storedFileAddress, translate } from '../../core';

/** Finds the address at which a stored picture can be shown; rejects with a sentence that says why there is none. */
export async function getRepositoryPreviewFile({ options, session }: Grix, record: number): Promise<string> {
  const { database } = session;
  if (!nativeHost()) return storedFileAddress(record, true, database, options.extraurlparams);
  const file = await findStoredFile(record, true, database);
  if (file?.r !== 0 || !file.f) throw new Error(translate('record_without_preview', { record }));
  if (file.ft && file.ft !== 'f') throw new Error(translate('record_no_picture', { record }));
  return nativeFileAddress(file);
}
