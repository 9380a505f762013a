import type { Grix } from '../component';
import { ajaxForCPP } from '../core';
import { clampZoom, display, scrollTargets } from '../diagram';

/** The diagram is drawn anew this long after the last step; until then its picture is scaled. */
const settling = 1000;

/** Changes how large and how wide the diagram is drawn, about the middle of the page. */
export class Zoom {
  readonly #grix: Grix;
  #pending: number | undefined;
  #timer: number | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  zoomBy(factor: number): void {
    const { diagram, shell } = this.#grix;
    const zoom = factor === 0 ? 1 : (this.#pending ?? diagram.view.zoom) * factor;
    this.#pending = clampZoom(zoom);
    shell.previewZoom(this.#pending);
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => this.setZoom(this.#pending!), factor === 0 ? 0 : settling);
  }

  async setZoom(zoom: number, duration = 0): Promise<void> {
    clearTimeout(this.#timer);
    this.#pending = undefined;
    await this.#rescale('zoom', zoom, duration);
    ajaxForCPP({ action: 'onsettingschanged', zoomfact: zoom });
  }

  async setStretch(stretch: number, duration = 0): Promise<void> {
    await this.#rescale('stretch', stretch, duration);
    ajaxForCPP({ action: 'onsettingschanged', stretchfact: stretch });
  }

  #rescale(factor: 'zoom' | 'stretch', value: number, duration: number): Promise<void> {
    const { diagram, shell } = this.#grix;
    const { view, page } = diagram;
    const ratio = value / view[factor];
    if (view.displayMode === display.diagram) diagram.startFromPresent();
    view[factor] = value;
    shell.updateViewSliders(view.zoom, view.stretch, view.rotation, view.perspective);
    const point = {
      x: (page.scrollLeft + page.clientWidth / 2) * ratio,
      y: (page.scrollTop + page.clientHeight / 2) * ratio,
    };
    return diagram.refreshDiagramView(duration, scrollTargets.point, true, false, { point });
  }
}
