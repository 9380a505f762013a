import type { Grix } from '../../component';
import { tvltooltip } from '../../widgets';

/** Scales what is on the screen to another zoom, until the diagram is drawn with it. */
export function previewZoom(grix: Grix, zoom: number): void {
  const { view, drawing } = grix.diagram;
  if (!drawing.scaling.isOn) tvltooltip.close();
  drawing.scaling.show(zoom / view.zoom);
}

/** Called before labels are measured and the diagram is drawn with its new zoom. */
export function endZoomPreview(grix: Grix): void {
  grix.diagram.drawing.scaling.end();
}
