import type { DiagramItem } from '../model/diagramItem';
import {
  buildLabelContent,
  contentKey,
  headerPadding,
  isBlank,
  isPlain,
  type LabelContent,
  labelImageSize,
  showsBody,
  sizeLabelImage,
} from './labelContent';
import { labelFontFamily } from './labelFont';
import { PlainLabels } from './plainLabel';

/** A label's card at zoom 1, and, for a plain name, its lines. */
export interface LabelSize {
  width: number;
  height: number;
  lines?: string[];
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

/** A card in a cell of a kanban board. */
export const isBoardCard = ({ id, diagram }: DiagramItem): boolean =>
  diagram.view.isKanban() && id !== diagram.rootId;

const most = 5000;

/**
 * Measures label cards: plain names on a canvas, all others that are new in one pass on the page, whose sizes are
 * remembered by content.
 */
export class LabelSizes {
  readonly #textLayer: HTMLElement;
  readonly #plain = new PlainLabels();
  readonly #sizes = new Map<string, LabelSize>();

  constructor(textLayer: HTMLElement) {
    this.#textLayer = textLayer;
    // Texts measured before their font was there have the width of another one.
    document.fonts?.addEventListener('loadingdone', () => {
      this.#sizes.clear();
      this.#plain.forget();
    });
  }

  measure(wishes: LabelWish[]): LabelSize[] {
    const missing = new Map<string, LabelWish>();
    const found = wishes.map((wish): LabelSize | string => {
      const { item, focused, textSize, maxWidth } = wish;
      const plain = isPlain(item, focused) && this.#plain.layOut(item, textSize, maxWidth);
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
    this.#textLayer.append(stage);
    for (const { key, wish, box, content, padding, imageWidth } of built) {
      const text = Math.max(widestLine(content.header), widestLine(content.body)) + padding;
      const width = Math.max(text, imageWidth, 0.3 * wish.textSize);
      this.#sizes.set(key, {
        width: Math.min(Math.ceil(width) + 1, Math.ceil(wish.maxWidth)),
        height: Math.ceil(box.getBoundingClientRect().height),
      });
    }
    stage.remove();
  }
}

/** Nothing but the card itself is shown. */
function isEmpty({ item, focused }: LabelWish): boolean {
  return isBlank(item) && !item.record.tb?.length && !showsBody(item, focused) && !item.hasLabelImage();
}

/** A card is as wide as its widest line, not as the width at which the text broke. */
function widestLine(part: HTMLElement | undefined): number {
  const range = document.createRange();
  return Math.max(
    0,
    ...[...(part?.children ?? [])].map((child) => {
      range.selectNodeContents(child);
      return range.getBoundingClientRect().width;
    }),
  );
}

export function setLabelFont(box: HTMLElement, item: DiagramItem, textSize: number): void {
  box.style.fontFamily = labelFontFamily(item.getFontName());
  box.style.fontSize = `${textSize / 100}em`;
}
