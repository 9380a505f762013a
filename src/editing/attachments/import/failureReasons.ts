import { explainFailure, type HostError, translate } from '../../../core';

interface FailedFile {
  name: string;
  isPicture: boolean;
  /** Missing when the file itself can't be read. */
  error: HostError | undefined;
}

function reasonOf({ isPicture, error }: FailedFile): string {
  if (!error) return translate('import_file_unreadable');
  return isPicture && error.status === 413 ? '' : explainFailure('importimage', error);
}

/** Why files were not taken: each reason once, with the names of those that it concerns. */
export function explainFailures(failed: readonly FailedFile[]): string {
  const byReason = new Map<string, string[]>();
  for (const file of failed) {
    const reason = reasonOf(file);
    byReason.set(reason, [...(byReason.get(reason) ?? []), file.name]);
  }
  return [...byReason]
    .map(([reason, list]) => {
      const names = list.join(', ');
      return reason ? `${names}: ${reason}` : translate('import_images_failed', { names });
    })
    .join('\n');
}
