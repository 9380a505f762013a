import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';

/** Scales what is on the screen to another zoom, until the diagram is drawn with it. */
export function previewZoom(grix: Workspace, zoom: number): void {
  const { view, drawing } = grix.diagram;
  if (!drawing.scaling.isOn) tvltooltip.close();
  drawing.scaling.show(zoom / view.zoom);
}

/** Called before labels are measured and the diagram is drawn with its new zoom. */
export function endZoomPreview(grix: Workspace): void {
  grix.diagram.drawing.scaling.end();
}
