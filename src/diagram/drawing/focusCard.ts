import type { Point } from '../../core';
import type { DiagramItem } from '../model/diagramItem';
import type { Area } from './frame';
import { labelGap } from './labelGap';
import { LabelElement } from './labels/labelElement';
import type { LabelSize, LabelSizes, LabelWish } from './labels/labelSizes';

/** Pixels of the name: large enough for the last row, and for a phone. */
const textPixels = { wide: 25, narrow: 21 };
const narrowPage = 700;
/** A name in a label at zoom 1. */
const usualText = 13;
/** Short lines, in text heights; a long text gets wider ones before it gets smaller. */
const lineLengths = [17, 23, 30];
/** Shares of the page that a card may take, and how small it may get for that. */
const most = { width: 0.9, height: 0.66 };
const smallest = 0.6;

/** Where it may stand, as shares of its width, and what each pixel to the side is worth in covered ones. */
const shifts = [0, -0.2, 0.2, -0.42, 0.42];
const dislike = 3;

/** It rises a little as it comes. */
const coming = { duration: 380, easing: 'cubic-bezier(0.2, 0.7, 0.2, 1)' };
const leaving = { duration: 220, easing: 'ease-out', fill: 'forwards' } as const;
/** Over the veil, and over what belongs to it. */
const foremost = 900_000;

/** The label of the item that a presentation shows: large, with its description, and over all others. */
export class FocusCard {
  readonly #element: LabelElement;
  readonly #size: LabelSize;
  readonly #scale: number;
  /** To the side of its item: what belongs to that is seen beside it. */
  #shift = 0;

  constructor(sizes: LabelSizes, item: DiagramItem, page: { width: number; height: number }) {
    const { wish, size, scale } = fitCard(sizes, item, page);
    this.#size = size;
    this.#scale = scale;
    this.#element = new LabelElement(item.id);
    // A picture can be shown in one place only, and its own label has it.
    const image = new Image();
    if (item.image) image.src = item.image.src;
    this.#element.updateCard(wish, size, () => {}, image);
    this.#element.stack(foremost);
    const { root } = this.#element;
    root.classList.add('tvl-focus-card');
    root.dataset.carried = '';
  }

  show(textLayer: HTMLElement, moves: boolean): void {
    const { root, link } = this.#element;
    textLayer.append(root);
    if (moves) link.animate([{ translate: '0 18px', opacity: 0 }, { opacity: 1, offset: 0.6 }, {}], coming);
  }

  get width(): number {
    return this.#scale * this.#size.width;
  }
  get height(): number {
    return this.#scale * this.#size.height;
  }

  /** Where it stands over its item. */
  areaAt({ x, y, radius }: Point & { radius: number }, item: DiagramItem): Area {
    const bottom = y - labelGap(item, item.getFontScale() * radius, item.diagram.view.zoom);
    const [left, top] = [x + this.#shift - this.width / 2, bottom - this.height];
    return { left, right: left + this.width, top, bottom };
  }

  /** Leaves as much as it can of these areas in sight. */
  avoid(others: readonly Area[], item: DiagramItem): void {
    const costOf = (shift: number) => {
      this.#shift = shift;
      const own = this.areaAt(item.after, item);
      return others.reduce((sum, other) => sum + overlap(own, other), 0) + dislike * Math.abs(shift);
    };
    const tried = shifts.map((share) => share * this.width);
    this.#shift = tried.reduce((best, shift) => (costOf(shift) < costOf(best) ? shift : best));
    this.#element.root.style.setProperty('--shift', `${this.#shift / this.#scale}px`);
  }

  place(at: Point & { radius: number }, item: DiagramItem): void {
    const { left, top, bottom } = this.areaAt(at, item);
    const pointer = Math.max(0, at.y - bottom - item.getFontScale() * at.radius);
    this.#element.place(Math.round(left), Math.round(top), this.#scale, pointer);
  }

  /** Steps back into the item's own label. */
  leave(moves: boolean): void {
    const { root, link } = this.#element;
    if (!moves || !root.isConnected) {
      root.remove();
      return;
    }
    link.animate([{}, { opacity: 0 }], leaving).onfinish = () => root.remove();
  }
}

const overlap = (one: Area, other: Area): number =>
  Math.max(0, Math.min(one.right, other.right) - Math.max(one.left, other.left)) *
  Math.max(0, Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top));

/** Finds the widest lines that are needed, and the largest text that leaves some of the diagram in sight. */
function fitCard(
  sizes: LabelSizes,
  item: DiagramItem,
  page: { width: number; height: number },
): { wish: LabelWish; size: LabelSize; scale: number } {
  const wanted = (page.width < narrowPage ? textPixels.narrow : textPixels.wide) / usualText;
  const room = { width: most.width * page.width, height: most.height * page.height };
  const wishes = lineLengths.map(
    (length): LabelWish => ({
      item,
      focused: true,
      textSize: 10 * usualText,
      maxWidth: Math.min(length * usualText, room.width / wanted),
    }),
  );
  let found: { wish: LabelWish; size: LabelSize; scale: number } | undefined;
  for (const wish of wishes) {
    const [size] = sizes.measure([wish]);
    const scale = Math.max(smallest * wanted, Math.min(wanted, room.height / size.height));
    if (!found || scale > found.scale) found = { wish, size, scale };
    if (scale === wanted) break;
  }
  return found!;
}
