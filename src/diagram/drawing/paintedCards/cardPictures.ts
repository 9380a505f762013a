import { waitForImages } from '../../../core';
import type { Diagram } from '../../model/diagram';
import type { ItemLabels } from '../labels/itemLabels';
import { applyLabelChipSwitches, visibleChipsOf } from '../labels/labelChips';
import { lineHeight } from '../labels/labelContent';
import { LabelElement } from '../labels/labelElement';
import { labelFontFamily } from '../labels/labelFont';
import type { LabelSize, LabelWish } from '../labels/labelSizes';
import { wrapLabelLines } from '../labels/wrapLabel';
import { hasExtras } from './cardExtras';
import { canPaint, paintCard } from './cardPainter';
import { drawElements } from './elementPicture';
import { FrameColors } from './frameColors';

/** An item's card as a picture of its own. Sizes are those at zoom 1. */
interface CardPicture {
  canvas: HTMLCanvasElement;
  width: number;
  height: number;
  /** How far the chips reach over the card's upper edge. */
  chipRowHeight: number;
}

/** A card that the browser has laid out for its picture. */
interface Placed {
  key: string;
  top: number;
  width: number;
  height: number;
  chipRowHeight: number;
}

/** Browsers draw pictures of this height at once without a long pause. */
const pageHeight = 4000;
/** Between two cards of a page. */
const gap = 2;

/** Draws the cards of items for views in which they don't stand on a page: with the look that they have there. */
export class CardPictures {
  readonly #labels: ItemLabels;

  constructor(labels: ItemLabels) {
    this.#labels = labels;
  }

  measure(wishes: LabelWish[]): LabelSize[] {
    return this.#labels.sizes.measure(wishes);
  }

  /** The card as it is painted at once; `complete` when nothing of its look is missing. */
  paint(
    wish: LabelWish,
    size: LabelSize,
    scale: number,
  ): { picture: CardPicture; complete: boolean } | undefined {
    const { item } = wish;
    const isPlain = size.lines !== undefined && !hasExtras(item) && item.diagram.view.lightCards <= 0;
    if (!isPlain || !canPaint({ size, wish, accent: false })) return undefined;
    const { width, height } = size;
    const canvas = createCanvas(width * scale, height * scale);
    const context = canvas.getContext('2d', plainMemory)!;
    context.textAlign = 'center';
    context.textRendering = 'geometricPrecision';
    const place = { left: 0, top: 0, width: width * scale, height: height * scale, pointer: 0, opacity: 1 };
    const frame = { context, zoom: scale, ratio: 1, diagram: item.diagram, colors: new FrameColors() };
    paintCard(frame, { ...place, wish, size });
    const complete = !visibleChipsOf(item).length;
    return { picture: { canvas, width, height, chipRowHeight: 0 }, complete };
  }

  /** The bare name of an item on its card: stands in for a card that only the browser can draw. */
  paintName(wish: LabelWish, { width, height }: LabelSize, scale: number): CardPicture {
    const canvas = createCanvas(width * scale, height * scale);
    const context = canvas.getContext('2d', plainMemory)!;
    const { fill, text } = new FrameColors().ofCard(wish.item);
    context.fillStyle = fill;
    context.roundRect(0, 0, canvas.width, canvas.height, 10 * scale);
    context.fill();
    const fontSize = (scale * wish.textSize) / 10;
    context.font = `${fontSize}px ${labelFontFamily(wish.item.getFontName())}`;
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    context.fillStyle = text;
    const most = Math.max(1, Math.floor(height / ((lineHeight * wish.textSize) / 10)));
    const lines = wrapLabelLines(context, wish.item.text, 0.9 * canvas.width, most);
    for (const [index, line] of lines.entries()) {
      const y = canvas.height / 2 + (index - (lines.length - 1) / 2) * lineHeight * fontSize;
      context.fillText(line, canvas.width / 2, y);
    }
    return { canvas, width, height, chipRowHeight: 0 };
  }

  /** The markup of a card, for the browser to draw. */
  build(wish: LabelWish, size: LabelSize): HTMLElement {
    const label = new LabelElement(wish.item.id);
    const image = wish.item.image?.cloneNode() as HTMLImageElement | undefined;
    label.updateCard(wish, size, () => {}, image);
    for (const part of label.root.querySelectorAll('.tvl-triangle, .tvl-iconbtn, .tvl-bk-green'))
      part.remove();
    return label.root;
  }

  /** Has the browser draw cards, a page of them at a time. Those of a page that can't be drawn are left out. */
  async *draw(
    cards: Map<string, HTMLElement>,
    diagram: Diagram,
    scale: number,
  ): AsyncGenerator<Map<string, CardPicture>> {
    const rest = [...cards];
    while (rest.length) {
      const page = rest.splice(0, Math.max(1, countFitting(rest, pageHeight / scale)));
      yield await drawPage(page, diagram, scale);
    }
  }
}

async function drawPage(
  cards: [key: string, card: HTMLElement][],
  diagram: Diagram,
  scale: number,
): Promise<Map<string, CardPicture>> {
  let places: Placed[] = [];
  // Browsers put lines of text onto whole pixels: in a small layout that is seen.
  const zoom = Math.max(1, scale);
  const fill = async (layer: HTMLElement) => {
    const inner = document.createElement('div');
    inner.className = 'textlayer';
    inner.style.cssText = `position:relative;transform:none;zoom:${zoom}`;
    applyLabelChipSwitches(inner, diagram.view.labels);
    inner.append(...cards.map(([, card]) => card));
    layer.append(inner);
    await waitForImages([...inner.querySelectorAll('img')]);
    places = stack(cards, zoom);
    const width = Math.max(...places.map((place) => place.width));
    const height = places.reduce((sum, place) => sum + place.height + gap, 0);
    Object.assign(inner.style, { width: `${width}px`, height: `${height}px` });
    Object.assign(layer.style, { width: `${width * zoom}px`, height: `${height * zoom}px` });
  };
  try {
    const page = await drawElements(fill, { scale: scale / zoom, fast: false });
    return new Map(places.map((place) => [place.key, cut(page, place, scale)]));
  } catch (error) {
    console.warn('A page of labels could not be drawn.', error);
    return new Map();
  }
}

/** How many cards, one below the other, fill a height; each with room for its chips. */
function countFitting(cards: [string, HTMLElement][], height: number): number {
  let sum = 0;
  const end = cards.findIndex(([, card]) => {
    sum += Number.parseFloat(card.style.height) + 20;
    return sum > height;
  });
  return end < 0 ? cards.length : end;
}

/** Puts cards one below the other, with all that stands on them. */
function stack(cards: [key: string, card: HTMLElement][], layerZoom: number): Placed[] {
  // Safari measures as if the layer were not zoomed.
  const isZoomed = cards.some(
    ([, card]) => card.getBoundingClientRect().width > (card.offsetWidth * (1 + layerZoom)) / 2,
  );
  const zoom = isZoomed ? layerZoom : 1;
  const boxes = cards.map(([key, card]) => {
    const own = card.getBoundingClientRect();
    const row = card.querySelector(':scope > .tvl-item-labels')?.getBoundingClientRect();
    // An empty row of chips is nowhere.
    const chips = row?.height ? row : own;
    const above = Math.max(0, own.top - chips.top) / zoom;
    const beside = Math.max(0, own.left - chips.left, chips.right - own.right) / zoom;
    const [ownWidth, ownHeight] = [own.width / zoom, own.height / zoom];
    // The card stays in the middle of its picture.
    const width = Math.ceil(ownWidth + 2 * beside);
    return { key, card, ownWidth, ownHeight, above, width, height: Math.ceil(ownHeight + above) };
  });
  let top = 0;
  return boxes.map(({ key, card, ownWidth, ownHeight, above, width, height }) => {
    // Not moved by a transform: in the picture of a zoomed layer Firefox would zoom that twice.
    Object.assign(card.style, { left: `${(width - ownWidth) / 2}px`, top: `${top + height - ownHeight}px` });
    const place = { key, top, width, height, chipRowHeight: above };
    top += height + gap;
    return place;
  });
}

/** Many small pictures are painted and handed on faster outside the graphics card. */
const plainMemory: CanvasRenderingContext2DSettings = { willReadFrequently: true };

const createCanvas = (width: number, height: number): HTMLCanvasElement =>
  Object.assign(document.createElement('canvas'), { width: Math.ceil(width), height: Math.ceil(height) });

function cut(page: HTMLCanvasElement, place: Placed, scale: number): CardPicture {
  const { top, width, height, chipRowHeight } = place;
  const canvas = createCanvas(width * scale, height * scale);
  canvas.getContext('2d', plainMemory)?.drawImage(page, 0, -top * scale);
  return { canvas, width, height, chipRowHeight };
}
