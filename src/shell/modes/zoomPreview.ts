import type { Grix } from '../../component';
import { tvltooltip } from '../../widgets';

/** Scales what is on the screen to another zoom, until the diagram is drawn with it. */
export function previewZoom(grix: Grix, zoom: number): void {
  const { view, page } = grix.diagram;
  const factor = zoom / view.zoom;
  const x = page.scrollLeft + page.clientWidth / 2;
  const y = page.scrollTop + page.clientHeight / 2;
  tvltooltip.close();
  for (const layer of scaledLayers(grix)) {
    layer.style.transformOrigin = `${x - layer.offsetLeft}px ${y - layer.offsetTop}px`;
    layer.style.transform = `scale(${factor})`;
  }
}

/** Called before labels are measured and the diagram is drawn with its new zoom. */
export function endZoomPreview(grix: Grix): void {
  for (const layer of scaledLayers(grix)) layer.style.removeProperty('transform');
}

function scaledLayers({ diagram: { drawing } }: Grix): HTMLElement[] {
  const { diagram, marks, textLayer } = drawing.elements;
  return [diagram, marks, textLayer];
}
