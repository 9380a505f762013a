import type { RepositoryRecord } from '../../../protocol';
import { translate } from '../../core';
import type { Workspace } from '../../workspace';

const style = 'image-from-repository';

/** Draws the diagram over a picture; its background in space is another one. */
export function useAsBackground(
  { views }: Workspace,
  inSpace: boolean,
  { id, n }: Pick<RepositoryRecord, 'id' | 'n'>,
): Promise<void> {
  const changes = inSpace ? { bp3d: style, bpi3d: id, bpin3d: n } : { bp: style, bpi: id, bpin: n };
  return views.setDiagramProperties(changes, translate('background_image'));
}

/** Whether the diagram, or the 3D view, lies over this file. */
export function isBackground({ diagram }: Workspace, id: number): boolean {
  const { style: flat, style3D } = diagram.drawing.background;
  const isChosen = (inSpace: boolean) =>
    diagram.backgroundPictures.getBackgroundImageRecordID(inSpace) === id;
  return (flat === style && isChosen(false)) || (style3D === style && isChosen(true));
}
