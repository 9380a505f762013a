import { listen, translate } from '../../core';
import { addCloseButton, addPart, addText, applyCalloutStyleVars, applyColorVars } from './calloutBox';
import { addShape, setValues } from './calloutMarks';
import type { Callout } from './calloutOptions';
import type { Box, Size } from './placement';
import './callouts.css';

/** What lies over the whole page while callouts are open. Only they themselves take the pointer. */
export class CalloutLayer {
  readonly element = document.createElement('div');
  readonly picture: SVGSVGElement;
  /** Holes in the veil. */
  readonly mask: SVGMaskElement;
  readonly #veil: SVGGElement;
  readonly #around: SVGPathElement;
  readonly #pierced: SVGRectElement;
  #legend: HTMLElement | undefined;

  constructor(followLink: (event: MouseEvent) => void) {
    this.element.className = 'tvl-callout-layer';
    this.element.ariaLive = 'polite';
    this.picture = addShape(this.element, 'svg', { class: 'tvl-callout-leaders' });
    const whole = { width: '100%', height: '100%' };
    this.mask = addShape(this.picture, 'mask', { id: 'tvl-callout-spotmask', maskUnits: 'userSpaceOnUse' });
    addShape(this.mask, 'rect', { ...whole, fill: '#fff' });
    this.#veil = addShape(this.picture, 'g', { class: 'tvl-callout-veil' });
    this.#around = addShape(this.#veil, 'path', { 'fill-rule': 'evenodd' });
    this.#pierced = addShape(this.#veil, 'rect', { mask: 'url(#tvl-callout-spotmask)' });
    // The page beneath does not notice what happens here.
    listen(this.element, 'mousedown touchstart pointerdown', (event) => event.stopPropagation());
    listen(this.element, 'click', (event) => {
      event.stopPropagation();
      followLink(event);
    });
    document.body.append(this.element);
  }

  /**
   * Darkens everything but some holes. Only the part around them goes through the mask: one over the whole window takes
   * longer to paint than a frame lasts.
   */
  veil(holes: readonly Box[], window: Size): void {
    this.#veil.classList.toggle('tvl-callout-veiled', holes.length > 0);
    if (holes.length === 0) return;
    const left = Math.floor(Math.min(...holes.map((hole) => hole.left)));
    const top = Math.floor(Math.min(...holes.map((hole) => hole.top)));
    const width = Math.ceil(Math.max(...holes.map((hole) => hole.left + hole.width))) - left;
    const height = Math.ceil(Math.max(...holes.map((hole) => hole.top + hole.height))) - top;
    const outside = `M0 0H${window.width}V${window.height}H0ZM${left} ${top}h${width}v${height}h${-width}Z`;
    if (this.#around.getAttribute('d') === outside) return;
    this.#around.setAttribute('d', outside);
    for (const shape of [this.#pierced, this.mask]) setValues(shape, { x: left, y: top, width, height });
  }

  /** Explains a pin. The first one brings the legend, with its headline. */
  addLegendRow({ color, number, options }: Callout, close: () => void, hideAll: () => void): HTMLElement {
    this.#legend ??= this.#addLegend(options.legendHeadline, hideAll);
    const row = addPart(this.#legend, 'tvl-callout-legend-row');
    applyColorVars(row, color);
    applyCalloutStyleVars(row, options);
    addPart(row, 'tvl-callout-num').textContent = String(number);
    addText(row, 'tvl-callout-title', options.title);
    addText(row, 'tvl-callout-text', options.text);
    if (options.closable !== false) addCloseButton(row, close);
    return row;
  }

  #addLegend(headline: Callout['options']['legendHeadline'], hideAll: () => void): HTMLElement {
    const legend = addPart(this.element, 'tvl-callout-legend');
    const head = addPart(legend, 'tvl-callout-legend-head');
    if (headline) addText(head, 'tvl-callout-headline', headline);
    else addPart(head, 'tvl-callout-headline').textContent = translate('callout_legend_headline');
    const hide = addPart(head, 'tvl-callout-hide-all', 'button');
    hide.type = 'button';
    hide.textContent = translate('callout_hide_all');
    hide.addEventListener('click', hideAll);
    return legend;
  }

  dropEmptyLegend(): void {
    if (this.#legend?.querySelector('.tvl-callout-legend-row')) return;
    this.#legend?.remove();
    this.#legend = undefined;
  }
}
