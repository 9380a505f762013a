import type { DiagramItem } from '../../model/diagramItem';
import {
  buildLabelContent,
  captionPadding,
  contentKey,
  headerPadding,
  isBlank,
  isCaption,
  isPlain,
  type LabelContent,
  type LabelImageSize,
  labelImageSize,
  lineHeight,
  showsBody,
  sizeLabelImage,
  smallImagePadding,
  verticalPadding,
} from './labelContent';
import { labelFontFamily } from './labelFont';
import { PlainLabels } from './plainLabel';

/** A label's card at zoom 1, and, for a plain name, its lines. */
export interface LabelSize {
  width: number;
  height: number;
  lines?: string[];
  /** The lines of a plain name below a picture, as far as they are known without the page. */
  caption?: string[];
}

/** A label to be measured: the text size in percent of the text layer's, and the width that it may take. */
export interface LabelWish {
  item: DiagramItem;
  focused: boolean;
  textSize: number;
  maxWidth: number;
}

interface Built {
  key: string;
  wish: LabelWish;
  box: HTMLElement;
  content: LabelContent;
  padding: number;
  imageWidth: number;
}

/** A card in a cell of a board. */
export const isBoardCard = ({ id, diagram }: DiagramItem): boolean =>
  diagram.view.hasOnlyCards() && id !== diagram.rootId;

const most = 5000;

/**
 * Measures label cards: plain names on a canvas, all others that are new in one pass on the page, whose sizes are
 * remembered by content.
 */
export class LabelSizes {
  readonly #textLayer: HTMLElement;
  readonly plain = new PlainLabels();
  readonly #sizes = new Map<string, LabelSize>();

  constructor(textLayer: HTMLElement) {
    this.#textLayer = textLayer;
    // Texts measured before their font was there have the width of another one.
    document.fonts?.addEventListener('loadingdone', () => {
      this.#sizes.clear();
      this.plain.forget();
    });
  }

  measure(wishes: LabelWish[]): LabelSize[] {
    const missing = new Map<string, LabelWish>();
    const found = wishes.map((wish): LabelSize | string => {
      const { item, focused, textSize, maxWidth } = wish;
      const plain = isPlain(item, focused) && this.plain.layOut(item, textSize, maxWidth);
      if (plain) return plain;
      const key = [textSize, maxWidth, item.getFontName(), contentKey(item, focused)].join('|');
      const size = this.#sizes.get(key);
      if (!size) missing.set(key, wish);
      return size ?? key;
    });
    if (missing.size) {
      if (this.#sizes.size > most) this.#sizes.clear();
      this.#measureAll(missing);
    }
    return found.map((known, index) => {
      const size = typeof known === 'string' ? this.#sizes.get(known)! : known;
      const { item, maxWidth } = wishes[index];
      // The cards of a board are equally wide.
      return isBoardCard(item) ? { ...size, width: Math.ceil(maxWidth) } : size;
    });
  }

  #measureAll(wishes: Map<string, LabelWish>): void {
    const stage = document.createElement('div');
    stage.className = 'tvl-label-stage';
    const built: Built[] = [];
    for (const [key, wish] of wishes) {
      if (isEmpty(wish)) {
        const { textSize } = wish;
        this.#sizes.set(key, { width: Math.ceil(0.75 * textSize), height: Math.ceil(0.25 * textSize) });
        continue;
      }
      const box = document.createElement('div');
      box.className = 'itemtext';
      setLabelFont(box, wish.item, wish.textSize);
      box.style.maxWidth = `${wish.maxWidth}px`;
      const padding = (2 * headerPadding * wish.textSize) / 10;
      let imageWidth = 0;
      const content = buildLabelContent(wish.item, wish.focused, document.createElement('span'));
      if (content.image && wish.item.image) {
        const size = labelImageSize(wish.item.image, wish.maxWidth, wish.textSize / 130);
        sizeLabelImage(content.image, size);
        imageWidth = size.small ? size.width + padding : size.width;
      }
      box.append(content.element);
      stage.append(box);
      built.push({ key, wish, box, content, padding, imageWidth });
    }
    // The layer may be scaled until the diagram is drawn with its new zoom.
    const { style } = this.#textLayer;
    const { transform } = style;
    style.transform = '';
    this.#textLayer.append(stage);
    for (const { key, wish, box, content, padding, imageWidth } of built) {
      const text = Math.max(widestLine(content.header), widestLine(content.body)) + padding;
      const width = Math.max(text, imageWidth, 0.3 * wish.textSize);
      const height = Math.ceil(box.getBoundingClientRect().height);
      this.#sizes.set(key, {
        width: Math.min(Math.ceil(width) + 1, Math.ceil(wish.maxWidth)),
        height,
        caption: this.#captionOf(wish, height),
      });
    }
    stage.remove();
    style.transform = transform;
  }

  /** Undefined when the page has broken the name into another number of lines. */
  #captionOf({ item, focused, textSize, maxWidth }: LabelWish, height: number): string[] | undefined {
    if (!item.image || !item.hasLabelImage() || !isCaption(item, focused)) return undefined;
    const lines = this.plain.layOut(item, textSize, maxWidth)?.lines;
    if (!lines) return undefined;
    const { top, bottom } = captionPlace(labelImageSize(item.image, maxWidth, textSize / 130), textSize);
    const expected = top + (lines.length * lineHeight * textSize) / 10 + bottom;
    return Math.abs(height - expected) < 1.5 ? lines : undefined;
  }
}

/** How far from the upper and the lower edge of a card the name below its picture stands, at zoom 1. */
export function captionPlace(image: LabelImageSize, textSize: number): { top: number; bottom: number } {
  const { small, height } = image;
  const unit = textSize / 10;
  const above = small ? smallImagePadding + captionPadding : verticalPadding;
  return { top: height + above * unit, bottom: verticalPadding * unit };
}

/** Nothing but the card itself is shown. */
function isEmpty({ item, focused }: LabelWish): boolean {
  return isBlank(item) && !item.record.tb?.length && !showsBody(item, focused) && !item.hasLabelImage();
}

/**
 * A card is as wide as its widest line, not as the width at which the text broke. Paragraphs take that width, with the
 * margins beside them.
 */
function widestLine(part: HTMLElement | undefined): number {
  const range = document.createRange();
  return Math.max(
    0,
    ...[...(part?.children ?? [])].map((child) => {
      if ([...child.children].some(isBlock)) return child.getBoundingClientRect().width;
      range.selectNodeContents(child);
      return range.getBoundingClientRect().width;
    }),
  );
}

const isBlock = (element: Element): boolean => getComputedStyle(element).display === 'block';

export function setLabelFont(box: HTMLElement, item: DiagramItem, textSize: number): void {
  box.style.fontFamily = labelFontFamily(item.getFontName());
  box.style.fontSize = `${textSize / 100}em`;
}
