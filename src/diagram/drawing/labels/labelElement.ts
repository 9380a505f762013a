/*
 * Builds and repaints the page element of one label card. An update first makes the content, then
 * applies size and colours to it, then draws the symbols on top; each step compares a key with
 * that of its last run and returns early if they are equal. Stacking, fading and placing work
 * apart from this and remember their last values in the same way, so that repeated calls leave the
 * page alone. Sizes inside the card are those at zoom 1, and a transform on the root does the
 * scaling.
 */
import { type Rgb, toCssRgba } from '../../../core';
import type { IconBtn } from '../../../widgets';
import {
  accentStripeGradient,
  cardGradient,
  cardGradientColors,
  headerTint,
  mixColors,
  usesAccentStripe,
} from '../../model/cardColors';
import { hiddenOpacity } from '../../model/itemColor';
import { shadowModes } from '../paintedCards/labelShadow';
import { getItemLabelChips } from './labelChips';
import {
  buildLabelContent,
  buildPlainContent,
  contentKey,
  type LabelContent,
  labelImageSize,
  sizeLabelImage,
} from './labelContent';
import { isBoardCard, type LabelSize, type LabelWish, setLabelFont } from './labelSizes';
import { linkButton, linkIconSize } from './linkButton';
import { paintSymbols, symbolStripOf } from './symbolStrip';

const white: Rgb = [255, 255, 255];

/** The element of a label's card. It is laid out for zoom 1 and scaled, so that its text always breaks alike. */
export class LabelElement {
  readonly root: HTMLDivElement;
  readonly link: HTMLAnchorElement;
  readonly #pointer: HTMLSpanElement;
  /**
   * Unset until the first update, so it must not be read before.
   */
  content!: LabelContent;
  /** What the element shows, to tell what has to be made anew. */
  #contentKey = '';
  #styleKey = '';
  #symbolKey = '';
  /**
   * Starting values that no real place or height equals, so that the first call writes its style.
   * The opacity starts at 1 instead, which is how a new element looks anyway.
   */
  #place = -1;
  #moved = '';
  #pointerHeight = -1;
  #opacity = 1;
  #symbols: HTMLCanvasElement | undefined;
  #linkButton: IconBtn | undefined;

  constructor(id: number) {
    this.root = document.createElement('div');
    this.root.className = 'itemtext';
    this.root.dataset.pid = String(id);
    this.link = document.createElement('a');
    this.link.href = `?id=${id}`;
    this.link.draggable = false;
    // Not attached yet: it enters the link together with the first content.
    this.#pointer = document.createElement('span');
    this.#pointer.className = 'tvl-triangle';
    this.root.append(this.link);
  }

  /** All that decides how the card looks, without what stands on and around it. */
  get look(): string {
    return `${this.#contentKey}#${this.#styleKey}`;
  }

  get pointerColor(): string {
    return this.#pointer.style.backgroundColor;
  }

  /** Brings content, size and colours up to date, each only when it changed. */
  update(wish: LabelWish, size: LabelSize, onImageLoad: () => void): void {
    this.updateCard(wish, size, onImageLoad, wish.item.image);
    this.#drawSymbols(wish, size);
  }

  /** The same without the symbols that stand on the card. A picture can be shown in one place only. */
  updateCard(
    wish: LabelWish,
    size: LabelSize,
    onImageLoad: () => void,
    image: HTMLImageElement = new Image(),
  ): void {
    // The order matters: styling works on the elements that filling has just made.
    this.#fill(wish, size, onImageLoad, image);
    this.#style(wish, size);
  }

  #fill(
    { item, focused }: LabelWish,
    { lines }: LabelSize,
    onImageLoad: () => void,
    image: HTMLImageElement,
  ): void {
    const chips = getItemLabelChips(item);
    // A plain name is keyed by its broken lines, so a new line break alone rebuilds it. The flag
    // "!lines" in the key keeps it apart from content that was built the other way.
    const content = lines ? lines.join('\n') : contentKey(item, focused);
    const key = [content, !lines, item.link, chips, item.imageBorder, item.hasAttachments].join('|');
    if (key === this.#contentKey) return;
    this.#contentKey = key;
    // New elements carry no colours or sizes yet; without this reset, an unchanged style key would
    // leave them bare.
    this.#styleKey = '';
    this.content = lines ? buildPlainContent(lines) : buildLabelContent(item, focused, image);
    const holder = this.content.image;
    if (holder) {
      image.draggable = false;
      image.alt = '';
      holder.classList.toggle('tvl-border', item.imageBorder);
      holder.classList.toggle('tvl-active', item.hasAttachments);
      // A picture that is still loading may change the card's size, so the caller hears of its
      // arrival, once for this listener.
      if (!image.complete) image.addEventListener('load', onImageLoad, { once: true });
    }
    // Drops the old content and puts the pointer back behind the new one.
    this.link.replaceChildren(this.content.element, this.#pointer);
    // Chips and link button are siblings of the link, so replacing its children does not remove
    // them. The symbols' canvas is left alone, as it has its own key.
    for (const old of this.root.querySelectorAll(':scope > .tvl-item-labels, :scope > .tvl-iconbtn')) {
      old.remove();
    }
    this.#linkButton = item.link ? linkButton(item) : undefined;
    if (this.#linkButton) this.link.after(this.#linkButton.element);
    // Inserted right after the link, and thus before the button that was put there a moment ago.
    if (chips) this.link.insertAdjacentHTML('afterend', chips);
    // The diagram is one stop of the Tab key.
    for (const stop of this.root.querySelectorAll<HTMLElement>('a, [tabindex]')) stop.tabIndex = -1;
  }

  #style({ item, textSize, maxWidth, focused }: LabelWish, { width, height }: LabelSize): void {
    const { diagram } = item;
    const accent = usesAccentStripe(item);
    const shadowMode = diagram.setting('swm', shadowModes.soft);
    const gradient = diagram.setting('cgm', 0) > 0;
    const opacity = item.hidden ? hiddenOpacity : diagram.setting('ia', 1);
    const [color] = item.computeItemColor('ici');
    const [textColor] = item.getItemTextColor('ici');
    const key = [
      [width, height, textSize, item.getFontName(), focused].join(),
      [accent, shadowMode, gradient, opacity, color, textColor].join(),
    ].join('|');
    if (key === this.#styleKey) return;
    this.#styleKey = key;

    const { root, content } = this;
    const { header, body, image } = content;
    root.classList.toggle('tvl-soft-card', shadowMode === shadowModes.soft);
    root.classList.toggle('focused', focused);
    root.classList.toggle('tvl-board-card', isBoardCard(item));
    root.style.width = `${width}px`;
    root.style.height = `${height}px`;
    setLabelFont(root, item, textSize);
    this.link.classList.toggle('tvl-item-hidden', item.hidden);
    content.element.style.borderRadius = `${cardRadius(accent, shadowMode, isBoardCard(item))}px`;
    // The same scale as in measuring, so the picture fills the height reserved for it. At text
    // size 130 the scale is 1: with a maximum width of 300, a picture 100 wide stays small, one
    // 200 wide is drawn for the full 300.
    if (image && item.image) sizeLabelImage(image, labelImageSize(item.image, maxWidth, textSize / 130));
    this.#linkButton?.setwidth(linkIconSize(textSize));

    const tint = accent ? headerTint(color) : color;
    const headerColor = isBoardCard(item) ? mixColors(tint, white, 0.8) : tint;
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
    // On a striped card the pointer continues the part above it: the body's border colour if there
    // is a body, else the header's colour.
    this.#pointer.style.backgroundColor = rgba(accent ? (body ? border : headerColor) : color);
    // Through a translucent card the overlap would be seen.
    this.#pointer.style.top = opacity < 1 ? '100%' : '';
  }

  #drawSymbols(wish: LabelWish, { width }: LabelSize): void {
    const strip = symbolStripOf(wish, width);
    // Clearing the key as well lets the same symbols be drawn again when they come back.
    if (!strip) {
      this.#symbols?.remove();
      this.#symbols = undefined;
      this.#symbolKey = '';
      return;
    }
    const { symbols, size, left, top } = strip;
    // Symbols are painted in device pixels to stay sharp: size 16 at zoom 1.5 and pixel ratio 2
    // gives 48. The key contains this number, so a new zoom repaints them. At least 1 keeps the
    // canvas from having no area.
    const pixels = Math.max(
      1,
      Math.round(size * wish.item.diagram.view.zoom * (window.devicePixelRatio || 1)),
    );
    const key = `${symbols.join('|')}#${pixels}#${size}#${width}`;
    if (key === this.#symbolKey) return;
    this.#symbolKey = key;
    if (!this.#symbols) {
      this.#symbols = document.createElement('canvas');
      this.#symbols.className = 'tvl-item-symbols';
      this.root.append(this.#symbols);
    }
    const canvas = this.#symbols;
    canvas.width = symbols.length * pixels;
    canvas.height = pixels;
    // The transfer uses up the bitmap, so each repaint needs a new one.
    canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(paintSymbols(symbols, pixels));
    // Style sizes are those at zoom 1, unlike the canvas's own pixels, because the root's
    // transform scales them.
    canvas.style.width = `${symbols.length * size}px`;
    canvas.style.height = `${size}px`;
    canvas.style.top = `${top}px`;
    canvas.style.left = `${left}px`;
  }

  /** The order in which labels cover each other changes with every new layout, and for all of them. */
  stack(place: number): void {
    if (place === this.#place) return;
    this.#place = place;
    this.root.style.zIndex = String(10 + place);
  }

  fade(opacity: number): void {
    if (opacity === this.#opacity) return;
    this.#opacity = opacity;
    this.root.style.opacity = opacity < 1 ? opacity.toFixed(2) : '';
  }

  /** Puts the card on the drawing surface; its pointer is as high as given, in page pixels. */
  place(left: number, top: number, zoom: number, pointer: number): void {
    // The translation stands before the scale, so left and top count in page pixels and are not
    // multiplied by the zoom.
    const moved = `translate(${left}px,${top}px)${zoom === 1 ? '' : ` scale(${zoom})`}`;
    if (moved !== this.#moved) {
      this.#moved = moved;
      this.root.style.transform = moved;
    }
    // Divided by the zoom because the card's transform multiplies it again, and rounded to tenths:
    // 25 at zoom 1.5 becomes 16.7. A negative pointer gives 0.
    const height = Math.max(0, Math.round((10 * pointer) / zoom) / 10);
    if (height !== this.#pointerHeight) {
      this.#pointerHeight = height;
      this.#pointer.style.width = `${1.1 * height}px`;
      this.#pointer.style.height = `${height}px`;
    }
  }
}

/** Corner radius of a card at zoom 1. */
export function cardRadius(accent: boolean, shadowMode: number, onBoard = false): number {
  // The board comes first, so a striped card there has round corners too.
  if (onBoard) return 8;
  if (accent) return 0;
  return shadowMode === shadowModes.soft ? 10 : 4;
}

function headerImage(color: Rgb, opacity: number, accent: boolean, gradient: boolean): string {
  if (accent) {
    // CSS paints the first image on top, so the stripe must precede the gradient to stay visible.
    const stripe = accentStripeGradient(color, opacity);
    return gradient ? `${stripe}, ${cardGradient(color, opacity)}` : stripe;
  }
  if (!gradient) return 'none';
  const [first, second] = cardGradientColors(color);
  return `linear-gradient(135deg, ${toCssRgba(first, opacity)}, ${toCssRgba(second, opacity)})`;
}
