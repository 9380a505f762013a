import type { RepositoryRecord } from '../../../protocol';
import type { Grix } from '../../component';
import { translate } from '../../core';

const style = 'image-from-repository';

/** Draws the diagram over a picture; its background in space is another one. */
export function useAsBackground(
  { views }: Grix,
  inSpace: boolean,
  { id, n }: Pick<RepositoryRecord, 'id' | 'n'>,
): Promise<void> {
  const changes = inSpace ? { bp3d: style, bpi3d: id, bpin3d: n } : { bp: style, bpi: id, bpin: n };
  return views.setDiagramProperties(changes, translate('background_image'));
}
