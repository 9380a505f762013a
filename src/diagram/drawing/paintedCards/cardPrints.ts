import type { ItemLabel, ItemLabels } from '../labels/itemLabels';
import { contentKey } from '../labels/labelContent';
import type { LabelWish } from '../labels/labelSizes';
import { canPaintElement, paintElement } from './elementPainter';
import { drawableScale } from './elementPicture';

interface Print {
  /** What the card shows, and what it was to show when that was looked at last. */
  content: string;
  wish: LabelWish;
  /** How it looked, with so many pixels for one of the card. */
  look: string;
  scale: number;
  /** Missing for what only the browser can paint, and for cards that are too large for one. */
  picture: ImageBitmap | undefined;
  /** Of the pointer below the card. */
  pointer: string;
}

/** Cards that are printed together, so that the browser lays them out at once. */
const batch = 4;
/** Pixels of all pictures together, four bytes each. */
const mostPixels = 12_000_000;
/** On a card that moves nobody sees more. */
const sharpest = 4;

const contentOf = ({ item, focused }: LabelWish): string => contentKey(item, focused);

/** Cards as their elements look, painted once: while everything moves these stand for the elements. */
export class CardPrints {
  readonly #labels: ItemLabels;
  readonly #textLayer: HTMLElement;
  readonly #prints = new Map<ItemLabel, Print>();

  constructor(labels: ItemLabels, textLayer: HTMLElement) {
    this.#labels = labels;
    this.#textLayer = textLayer;
  }

  clear(): void {
    this.#prints.clear();
  }

  /** A card of which there is none, or an old one with another content, is unknown. */
  of(label: ItemLabel): Pick<Print, 'picture' | 'pointer'> | undefined {
    const print = this.#prints.get(label);
    if (!print || print.wish === label.wish) return print;
    if (print.content !== contentOf(label.wish)) return undefined;
    print.wish = label.wish;
    return print;
  }

  /** Prints these cards as they are now, the first ones first, as far as there is room for them, and forgets others. */
  *renew(labels: ItemLabel[], zoom: number): Generator<void> {
    const scale = Math.min(sharpest, zoom);
    let pixels = 0;
    const end = labels.findIndex(({ size }) => {
      pixels += size.width * size.height * scale ** 2;
      return pixels > mostPixels;
    });
    const kept = end < 0 ? labels : labels.slice(0, end);
    const wanted = new Set(kept);
    for (const label of this.#prints.keys()) if (!wanted.has(label)) this.#prints.delete(label);
    yield* this.print(kept, zoom);
  }

  /** Prints cards that look different from before, also those that have no place on the page. */
  *print(labels: ItemLabel[], zoom: number): Generator<void> {
    const scale = Math.min(sharpest, zoom);
    for (let first = 0; first < labels.length; first += batch) {
      const stage = document.createElement('div');
      stage.className = 'tvl-print-stage';
      const changed = labels.slice(first, first + batch).filter((label) => this.#lay(label, scale, stage));
      if (changed.length) {
        this.#textLayer.append(stage);
        for (const label of changed) this.#print(label, scale);
        // Nobody may find an element here that is wanted on the page.
        stage.replaceChildren();
        stage.remove();
      }
      yield;
    }
  }

  /** Gives a card an element to be printed from; tells whether it is worth it. */
  #lay(label: ItemLabel, scale: number, stage: HTMLElement): boolean {
    if (!label.made?.root.isConnected) {
      // Out of sight an old picture will do.
      if (this.of(label)) return false;
      stage.append(this.#labels.update(label).root);
      return true;
    }
    const { look } = this.#labels.show(label);
    const known = this.#prints.get(label);
    return known?.look !== look || known.scale !== scale;
  }

  #print(label: ItemLabel, scale: number): void {
    const { wish, size, made } = label;
    const { element } = made!.content;
    let picture: ImageBitmap | undefined;
    if (canPaintElement(element) && drawableScale(size.width, size.height, scale) === scale) {
      const canvas = new OffscreenCanvas(Math.ceil(size.width * scale), Math.ceil(size.height * scale));
      const context = canvas.getContext('2d') as unknown as CanvasRenderingContext2D;
      context.scale(canvas.width / size.width, canvas.height / size.height);
      paintElement(context, element);
      picture = canvas.transferToImageBitmap();
    }
    // Once its pictures have arrived it is printed again.
    const isWhole = [...element.querySelectorAll('img')].every(({ complete }) => complete);
    const look = isWhole ? made!.look : '';
    const { pointerColor: pointer } = made!;
    this.#prints.set(label, { content: contentOf(wish), wish, look, scale, picture, pointer });
  }
}
