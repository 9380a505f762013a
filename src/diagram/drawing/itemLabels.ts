import './itemLabels.css';
import { type Rgb, toCssRgba } from '../../core';
import { drawSymbol, type IconBtn } from '../../widgets';
import {
  accentStripeGradient,
  cardGradient,
  cardGradientColors,
  headerTint,
  mixColors,
  usesAccentStripe,
} from '../model/cardColors';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import { hiddenOpacity } from '../model/itemColor';
import { getItemLabelChips } from './labelChips';
import {
  buildLabelContent,
  contentKey,
  type LabelContent,
  labelImageSize,
  sizeLabelImage,
} from './labelContent';
import { shadowModes } from './labelShadow';
import { LabelSizes, type LabelWish, setLabelFont } from './labelSizes';
import { linkButton } from './linkButton';

const white: Rgb = [255, 255, 255];

/** An item's label card on the text layer. */
export class ItemLabel {
  readonly id: number;
  readonly element: HTMLDivElement;
  readonly link: HTMLAnchorElement;
  readonly pointer: HTMLSpanElement;
  content: LabelContent | undefined;
  /** The card on the drawing surface. */
  left = 0;
  top = 0;
  width = 0;
  height = 0;
  /** Light card with a stripe: its corners are square. */
  accent = false;
  /** What the element shows, to tell what has to be made anew. */
  contentKey = '';
  styleKey = '';
  symbolKey = '';
  pointerHeight = -1;
  /** Its place in the order in which labels cover each other. */
  place = -1;
  visible = true;
  opacity = 1;
  moved = '';
  symbols: HTMLCanvasElement | undefined;
  linkButton: IconBtn | undefined;

  constructor(id: number, textLayer: HTMLElement) {
    this.id = id;
    this.element = document.createElement('div');
    this.element.className = 'itemtext';
    this.element.dataset.pid = String(id);
    this.element.hidden = true;
    this.link = document.createElement('a');
    this.link.href = `?id=${id}`;
    this.link.draggable = false;
    this.pointer = document.createElement('span');
    this.pointer.className = 'tvl-triangle';
    this.element.append(this.link);
    textLayer.append(this.element);
  }
}

/** The label cards of all drawn items. They outlive the diagram, so that unchanged ones are never rebuilt. */
export class ItemLabels {
  readonly #textLayer: HTMLElement;
  readonly #labels = new Map<number, ItemLabel>();
  readonly sizes: LabelSizes;
  /** Called once a picture without a known size has arrived. */
  onImageLoad: () => void = () => {};

  constructor(textLayer: HTMLElement) {
    this.#textLayer = textLayer;
    this.sizes = new LabelSizes(textLayer);
    // The address is for "copy link" and "open in a new tab"; a plain click belongs to the diagram.
    textLayer.addEventListener('click', (event) => {
      if ((event.target as Element).closest?.('.itemtext > a')) event.preventDefault();
    });
  }

  get(id: number): ItemLabel | undefined {
    return this.#labels.get(id);
  }

  /** The label of an item when it is on the page and shown. */
  getVisibleItemElement(id: number): HTMLElement | undefined {
    const element = this.#labels.get(id)?.element;
    return element && !element.hidden ? element : undefined;
  }

  remove(id: number): void {
    this.#labels.get(id)?.element.remove();
    this.#labels.delete(id);
  }

  /** Brings every label up to date with its item: content, size and colours. Measures what is new in one pass. */
  refresh(diagram: Diagram, focus: { item: number; previous: number }): void {
    for (const id of this.#labels.keys()) if (!diagram.itemIndex.has(id)) this.remove(id);
    const wishes: LabelWish[] = [];
    for (const item of diagram.items) {
      const textSize = item.getFontScale() * item.after.textSize;
      if (textSize <= 0) continue;
      const maxWidth = item.getFontScale() * item.after.labelWidth;
      wishes.push({ item, focused: item.id === focus.item, textSize, maxWidth });
    }
    const sizes = this.sizes.measure(wishes);
    const places = new Map(diagram.drawOrder.map((index, place) => [diagram.items[index].id, place]));
    for (const [i, wish] of wishes.entries()) {
      const { item } = wish;
      let label = this.#labels.get(item.id);
      if (!label) {
        label = new ItemLabel(item.id, this.#textLayer);
        this.#labels.set(item.id, label);
      }
      label.width = sizes[i].width;
      label.height = sizes[i].height;
      this.#fill(label, wish);
      this.#style(label, wish);
      this.#stack(label, places.get(item.id) ?? 0);
      drawSymbols(label, item, wish.textSize);
    }
  }

  /** Builds the content of a label when it changed. */
  #fill(label: ItemLabel, { item, focused }: LabelWish): void {
    const chips = getItemLabelChips(item);
    const key = [contentKey(item, focused), item.link, chips, item.imageBorder, item.hasAttachments].join(
      '|',
    );
    if (key === label.contentKey) return;
    label.contentKey = key;
    label.styleKey = '';
    const image = item.image ?? new Image();
    const content = buildLabelContent(item, focused, image);
    label.content = content;
    if (content.image) {
      image.draggable = false;
      image.alt = '';
      content.image.classList.toggle('tvl-border', item.imageBorder);
      content.image.classList.toggle('tvl-active', item.hasAttachments);
      if (!image.complete) image.addEventListener('load', () => this.onImageLoad(), { once: true });
    }
    label.link.replaceChildren(content.element, label.pointer);
    for (const old of label.element.querySelectorAll(':scope > .tvl-item-labels, :scope > .tvl-iconbtn')) {
      old.remove();
    }
    label.linkButton = item.link ? linkButton(item) : undefined;
    if (label.linkButton) label.link.after(label.linkButton.element);
    if (chips) label.link.insertAdjacentHTML('afterend', chips);
    // The diagram is one stop of the Tab key.
    for (const stop of label.element.querySelectorAll<HTMLElement>('a, [tabindex]')) stop.tabIndex = -1;
  }

  /** Sets sizes and colours when they changed. */
  #style(label: ItemLabel, { item, textSize, maxWidth, focused }: LabelWish): void {
    const { diagram } = item;
    const accent = usesAccentStripe(item);
    const shadowMode = diagram.setting('swm', shadowModes.soft);
    const gradient = diagram.setting('cgm', 0) > 0;
    const opacity = item.hidden ? hiddenOpacity : diagram.setting('ia', 1);
    const [color] = item.computeItemColor('ici');
    const [textColor] = item.getItemTextColor('ici');
    const key = [
      [label.width, label.height, textSize, item.getFontName(), focused].join(),
      [accent, shadowMode, gradient, opacity, color, textColor].join(),
    ].join('|');
    if (key === label.styleKey || !label.content) return;
    label.styleKey = key;
    label.accent = accent;

    const { element, content } = label;
    const { header, body, image } = content;
    const soft = shadowMode === shadowModes.soft;
    element.className = `itemtext${soft ? ' tvl-soft-card' : ''}${focused ? ' focused' : ''}`;
    element.style.width = `${label.width}px`;
    element.style.height = `${label.height}px`;
    setLabelFont(element, item, textSize);
    label.link.classList.toggle('tvl-item-hidden', item.hidden);
    content.element.style.borderRadius = `${cardRadius(accent, shadowMode, diagram.view.zoom)}px`;
    if (image && item.image) sizeLabelImage(image, labelImageSize(item.image, maxWidth, textSize / 130));
    label.linkButton?.setwidth(0.14 * textSize);

    const headerColor = accent ? headerTint(color) : color;
    const rgba = (value: Rgb) => toCssRgba(value, opacity);
    header.style.color = toCssRgba(textColor, item.hidden ? 0.5 : 1);
    header.style.backgroundColor = rgba(headerColor);
    header.style.backgroundImage = headerImage(color, opacity, accent, gradient);
    // The picture stands on the card's colour, like the name below it.
    if (image) {
      image.style.backgroundColor = rgba(headerColor);
      image.style.backgroundImage = accent ? accentStripeGradient(color, opacity) : '';
    }
    const border = accent ? mixColors(color, white, 0.6) : color;
    if (body) {
      body.style.backgroundColor = rgba(white);
      body.style.backgroundImage = accent ? accentStripeGradient(color, opacity) : '';
      body.style.borderColor = rgba(border);
    }
    label.pointer.style.backgroundColor = rgba(accent ? (body ? border : headerColor) : color);
    // Through a translucent card the overlap would be seen.
    label.pointer.style.top = opacity < 1 ? '100%' : '';
  }

  /** The order changes with every new layout, and for all labels: nothing else is touched then. */
  #stack(label: ItemLabel, place: number): void {
    if (place === label.place) return;
    label.place = place;
    label.element.style.zIndex = String(10 + place);
  }

  fade(label: ItemLabel, opacity: number): void {
    if (opacity === label.opacity) return;
    label.opacity = opacity;
    label.element.style.opacity = opacity < 1 ? opacity.toFixed(2) : '';
  }

  /** Labels far from the visible part are not painted: thousands of them would hold up every frame. */
  setVisible(label: ItemLabel, visible: boolean): void {
    if (label.visible === visible) return;
    label.visible = visible;
    label.element.style.visibility = visible ? '' : 'hidden';
  }

  markSelected(ids: readonly number[]): void {
    for (const { id, element } of this.#labels.values()) {
      element.toggleAttribute('data-selected', ids.includes(id));
    }
  }

  /**
   * Puts a label above its item's point; its pointer, of the given height, leads to the shape. Tells whether the
   * label was somewhere else.
   */
  place(label: ItemLabel, x: number, y: number, gap: number, pointer: number): boolean {
    label.left = Math.round(x - label.width / 2);
    label.top = Math.round(y - label.height - gap);
    const moved = `translate(${label.left}px,${label.top}px)`;
    const moves = moved !== label.moved;
    if (moves) {
      label.moved = moved;
      label.element.style.transform = moved;
    }
    const rounded = Math.max(0, Math.round(pointer));
    if (rounded !== label.pointerHeight) {
      label.pointerHeight = rounded;
      label.pointer.style.width = `${1.1 * rounded}px`;
      label.pointer.style.height = `${rounded}px`;
    }
    if (label.element.hidden) label.element.hidden = false;
    return moves;
  }
}

/** Corner radius of a card. */
export function cardRadius(accent: boolean, shadowMode: number, zoom: number): number {
  if (accent) return 0;
  return (shadowMode === shadowModes.soft ? 10 : 4) * zoom;
}

function headerImage(color: Rgb, opacity: number, accent: boolean, gradient: boolean): string {
  if (accent) {
    const stripe = accentStripeGradient(color, opacity);
    return gradient ? `${stripe}, ${cardGradient(color, opacity)}` : stripe;
  }
  if (!gradient) return 'none';
  const [first, second] = cardGradientColors(color);
  return `linear-gradient(135deg, ${toCssRgba(first, opacity)}, ${toCssRgba(second, opacity)})`;
}

/** Draws the item's symbols over the card's upper right corner. */
function drawSymbols(label: ItemLabel, item: DiagramItem, textSize: number): void {
  const symbols = item.getValidSymbols();
  if (!symbols.length) {
    label.symbols?.remove();
    label.symbols = undefined;
    label.symbolKey = '';
    return;
  }
  const { diagram } = item;
  const marked = item.id === diagram.rootId && diagram.view.markRoot > 0;
  const size = 0.2 * textSize * (marked ? 1.2 : 1);
  const pixels = Math.max(1, Math.round(size * (window.devicePixelRatio || 1)));
  const key = `${symbols.join('|')}#${pixels}#${label.width}`;
  if (key === label.symbolKey) return;
  label.symbolKey = key;
  if (!label.symbols) {
    label.symbols = document.createElement('canvas');
    label.symbols.className = 'tvl-item-symbols';
    label.element.append(label.symbols);
  }
  const canvas = label.symbols;
  canvas.width = symbols.length * pixels;
  canvas.height = pixels;
  const context = canvas.getContext('2d');
  if (context) for (const [i, symbol] of symbols.entries()) drawSymbol(context, symbol, i * pixels, pixels);
  canvas.style.width = `${symbols.length * size}px`;
  canvas.style.height = `${size}px`;
  // It reaches no further into the card than the blank above its text.
  canvas.style.top = `${0.05 * textSize - size}px`;
  canvas.style.left = `${label.width + 0.35 * size - symbols.length * size}px`;
}
