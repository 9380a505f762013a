import type { RepositoryRecord } from '../../../protocol';
import type { Grix } from '../../component';
import { translate } from '../../core';

/** Draws the diagram over a picture; its background in space is another one. */
export async function useAsBackground(
  { core, views }: Grix,
  inSpace: boolean,
  { id, n }: Pick<RepositoryRecord, 'id' | 'n'>,
): Promise<void> {
  const properties = core.session.diagramProperties;
  const { bpi, bpin, bpi3d, bpin3d } = properties;
  Object.assign(properties, inSpace ? { bpi3d: id, bpin3d: n } : { bpi: id, bpin: n });
  try {
    const text = translate('background_image');
    await views.setDiagramProperty(inSpace ? 'bp3d' : 'bp', 'image-from-repository', text);
  } catch (error) {
    // The next setting that is stored must not bring this one along.
    Object.assign(properties, { bpi, bpin, bpi3d, bpin3d });
    throw error;
  }
}
