import { hashOf } from '../../../core';
import type { Diagram, DiagramItem, DiagramRoom } from '../../../diagram';

type Cards = DiagramRoom['drawing']['cards'];
export type LabelPicture = NonNullable<ReturnType<Cards['paint']>>['picture'];

/** A label that the scene needs: its text size in percent of 10 layout units, and how wide it may get. */
export interface LabelWish {
  item: DiagramItem;
  /** It shows the description, too. */
  focused: boolean;
  textSize: number;
  maxWidth: number;
}

/** Pixels of a label's picture for each layout unit of its card. Labels close by are drawn once more. */
export const labelScale = 2;

/**
 * Has the labels of a scene drawn, and keeps the pictures, so that a new scene needs only those that changed. There
 * are never more of them than the last scene of each resolution needed.
 */
export class LabelPictures {
  readonly #cards: Cards;
  readonly #scale: number;
  readonly #known = new Map<number, Map<string, LabelPicture>>();
  /** What an item's label looked like last, by resolution. */
  readonly #last = new Map<number, Map<string, LabelPicture>>();

  constructor(cards: Cards, scale = labelScale) {
    this.#cards = cards;
    this.#scale = scale;
  }

  forget(): void {
    this.#known.clear();
    this.#last.clear();
  }

  /**
   * Hands over a picture for each label: at once as far as it is known or can be painted, and again when a better one
   * was drawn. Resolves when all are final. `isWanted` tells whether the scene still waits for them.
   */
  async draw(
    diagram: Diagram,
    wishes: LabelWish[],
    resolution: number,
    attach: (wish: LabelWish, picture: LabelPicture, isFinal: boolean) => void,
    isWanted: () => boolean,
  ): Promise<void> {
    const scale = this.#scale * resolution;
    const known = this.#known.get(resolution);
    const last = this.#last.get(resolution);
    const fresh = new Map<string, LabelPicture>();
    const shown = new Map<string, LabelPicture>();
    this.#known.set(resolution, fresh);
    this.#last.set(resolution, shown);
    // All chips are in the markup; the page shows those that are switched on.
    const chips = Object.values(diagram.view.labels).map(Number).join('');
    const isTranslucent = diagram.setting('ia', 1) < 1;
    const give = (wish: LabelWish, picture: LabelPicture, isFinal: boolean) => {
      shown.set(labelOf(wish), picture);
      attach(wish, picture, isFinal);
    };
    const missing = new Map<string, { card: HTMLElement; wishes: LabelWish[] }>();
    for (const [index, size] of this.#cards.measure(wishes).entries()) {
      const wish = wishes[index];
      const painted = this.#cards.paint(wish, size, scale);
      if (painted && (isTranslucent || wish.item.hidden)) thicken(painted.picture);
      if (painted?.complete) {
        give(wish, painted.picture, true);
        continue;
      }
      const card = this.#cards.build(wish, size);
      const key = `${size.width}x${size.height} ${chips} ${hashOf(card.outerHTML)}`;
      const picture = fresh.get(key) ?? known?.get(key);
      if (picture) {
        fresh.set(key, picture);
        give(wish, picture, true);
        continue;
      }
      const before = last?.get(labelOf(wish)) ?? painted?.picture ?? this.#cards.paintName(wish, size, scale);
      give(wish, before, false);
      const entry = missing.get(key) ?? { card, wishes: [] };
      entry.wishes.push(wish);
      missing.set(key, entry);
    }
    const cards = new Map([...missing].map(([key, { card }]) => [key, card]));
    for await (const pictures of this.#cards.draw(cards, diagram, scale)) {
      if (!isWanted()) return;
      for (const [key, picture] of pictures) {
        const { wishes } = missing.get(key)!;
        if (isTranslucent || wishes[0].item.hidden) thicken(picture);
        fresh.set(key, picture);
        for (const wish of wishes) give(wish, picture, true);
      }
    }
  }
}

/** In space there is more behind a card than on the page: what is translucent lets less through. */
const thicken = ({ canvas }: LabelPicture): void => canvas.getContext('2d')?.drawImage(canvas, 0, 0);

const labelOf = ({ item, focused }: LabelWish): string => `${item.id}|${focused ? 1 : 0}`;
