import type { DiagramView } from '../../diagramView';
import type { Drawing } from '../drawing';
import type { Area } from '../frame';
import { edge } from './diagramTiles';

/** Shows the picture on the screen larger or smaller until the diagram is drawn with its new zoom. */
export class Scaling {
  readonly #view: DiagramView;
  readonly #drawing: Drawing;
  /** What was in the window when the picture was first scaled. */
  #unscaled: Area = { left: 0, top: 0, right: 0, bottom: 0 };
  /** How much larger than the view's zoom it is to be seen. */
  #factor = 1;
  /** The zoom with which it was drawn. */
  #drawnZoom = 1;

  constructor(view: DiagramView, drawing: Drawing) {
    this.#view = view;
    this.#drawing = drawing;
  }

  get isOn(): boolean {
    return this.#drawing.elements.textLayer.style.transform !== '';
  }

  /** Scales about the middle of the page, relative to the view's zoom: nothing is painted anew. */
  show(factor: number): void {
    this.#factor = factor;
    this.#show();
  }

  /** The diagram is about to be drawn as large as it was shown. Until then it is still seen so. */
  end(): void {
    this.#factor = 1;
    if (!this.#drawing.isShown) this.#drop();
  }

  /** Nothing of the picture stays on the screen. */
  forget(): void {
    this.#factor = 1;
    this.#drop();
  }

  /** A new picture takes the place of the old one. */
  renew(): void {
    this.#drawnZoom = this.#view.zoom;
    if (!this.isOn) return;
    this.#drop();
    if (this.#factor !== 1) this.#show();
  }

  /** The last frame of a large diagram is seen for a moment before the diagram rests. */
  get #scaled(): HTMLElement[] {
    const { diagram, tiles, marks, textLayer } = this.#drawing.elements;
    return [diagram, tiles, marks, textLayer];
  }

  #drop(): void {
    for (const { style } of this.#scaled) style.transform = style.willChange = '';
    this.#drawing.layers.endWidening();
  }

  #show(): void {
    const isFirst = !this.isOn;
    if (isFirst) this.#unscaled = this.#drawing.layers.seen;
    const { left, top, right, bottom } = this.#unscaled;
    const { isShown } = this.#drawing;
    // Columns grow from where they begin.
    const [x, y] = isShown ? [(left + right) / 2, (top + bottom) / 2] : [left, top];
    const { drawn, zoom } = this.#view;
    const wanted = isShown ? (this.#factor * zoom) / this.#drawnZoom : this.#factor;
    // Tiles whose edges lie between two pixels of the screen would show what is behind them there.
    const factor = Math.round(wanted * edge) / edge;
    const { ratio } = this.#drawing.layers;
    const toPixel = (origin: number) => {
      const start = origin * (1 - factor) * ratio;
      return (Math.round(start) - start) / ratio;
    };
    const transform = `translate(${toPixel(x)}px, ${toPixel(y)}px) scale(${factor})`;
    for (const { style } of this.#scaled) {
      if (isFirst) {
        const [across, down] = [style.left, style.top].map((start) => Number.parseFloat(start) || 0);
        style.transformOrigin = `${x - across}px ${y - down}px`;
        style.willChange = 'transform';
      }
      style.transform = transform;
    }
    if (!drawn || !isShown || factor >= 1) return;
    const seenAt = (scale: number): Area => {
      const [across, down] = [right - left, bottom - top].map((size) => size / 2 / scale);
      return {
        left: Math.max(0, x - across),
        top: Math.max(0, y - down),
        right: Math.min(drawn.width, x + across),
        bottom: Math.min(drawn.height, y + down),
      };
    };
    this.#drawing.layers.widen(factor, seenAt);
  }
}
