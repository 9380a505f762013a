import type { Point } from '../../../core';
import type { DiagramItem } from '../../model/diagramItem';
import { hiddenOpacity } from '../../model/itemColor';
import type { DiagramPage } from '../canvas/diagramPage';
import { type Frame, isGone, isInArea, isMuted, isWaiting, presenceAt } from '../frame';
import { labelGap, shapeExtent } from '../labelGap';
import type { ItemLabel, ItemLabels } from '../labels/itemLabels';
import { cardRadius } from '../labels/labelElement';
import { isBoardCard } from '../labels/labelSizes';
import { NearLabels } from '../labels/nearLabels';
import { runFor, whenIdle } from '../whenIdle';
import { paintExtras } from './cardExtras';
import { canPaint, paintCard, paintMarks, paintPrint } from './cardPainter';
import { CardPrints } from './cardPrints';
import { drawableScale } from './elementPicture';
import { LabelShadows, shadowModes } from './labelShadow';

/** Milliseconds at a time in which cards are printed. */
const slice = 4;

/** With more milliseconds from frame to frame, shadows are left out until everything rests. */
const slow = 24;

type Card = Pick<ItemLabel, 'accent' | 'left' | 'top' | 'width' | 'height'>;

const isInSight = ({ area, zoom }: Frame, item: DiagramItem, { width, height }: Card): boolean =>
  isInArea(area, item.now, width, height + 60 * zoom);

/** Its element is on the page where the label is. */
const isPlaced = ({ made, moved }: ItemLabel): boolean => !!made?.root.isConnected && !moved;

/** Shows the labels of each frame: as elements at rest, and painted, as far as they can be, while everything moves. */
export class LabelFrames {
  readonly #elements: DiagramPage;
  readonly #labels: ItemLabels;
  readonly #shadows = new LabelShadows();
  readonly #near: NearLabels;
  readonly #prints: CardPrints;
  /** Labels that move as elements. */
  #carried = new Set<ItemLabel>();
  /** Frames since the diagram rested, when the last one was drawn, and how long they take. */
  #frames = 0;
  #last = 0;
  #pace = 0;
  /** Shadows are left out. */
  #isPlain = false;
  /** Pixels for one of a card, at zoom 1. */
  #scale = 1;
  #printing: Generator<void> | undefined;

  constructor(elements: DiagramPage, labels: ItemLabels, onComplete: () => void) {
    this.#elements = elements;
    this.#labels = labels;
    this.#near = new NearLabels(elements, labels);
    this.#near.onComplete = () => {
      onComplete();
      this.#printAll();
    };
    this.#prints = new CardPrints(labels, elements.textLayer);
    // The first cards are seen together.
    elements.textLayer.classList.add('tvl-cards-painted');
  }

  /** Puts all labels where they belong, and gives those near the window their elements. */
  *prepare(frame: Frame): Generator<void> {
    this.#scale = frame.zoom * frame.ratio;
    for (const { item, label } of this.#present(frame)) this.#place(frame, item, label);
    yield* this.#near.settle();
  }

  /** The elements take the place of what was painted. */
  rest(): void {
    this.#elements.textLayer.classList.remove('tvl-cards-painted');
    for (const label of this.#carried) delete label.made?.root.dataset.carried;
    this.#carried.clear();
    this.#frames = 0;
    this.#isPlain = false;
  }

  /** The page has scrolled. */
  follow(): void {
    this.#near.follow();
  }

  /** No more labels get their elements. */
  stop(): void {
    this.#near.stop();
    this.#printing = undefined;
  }

  /** Nothing of the diagram is seen any more. */
  clear(): void {
    this.stop();
    this.#prints.clear();
  }

  /** Prints the cards that will come into sight, as far as they are unknown. */
  *getReady({ diagram, drawOrder, zoom, ratio }: Frame): Generator<void> {
    this.stop();
    const missing = drawOrder.flatMap((index) => {
      const label = this.#labels.get(diagram.items[index].id);
      return label && !canPaint(label) && !this.#prints.of(label) ? [label] : [];
    });
    yield* this.#prints.print(missing, zoom * ratio);
  }

  /** Cards are printed when there is time, the nearest first: a diagram may move at any moment. */
  #printAll(): void {
    const { page } = this.#elements;
    const x = page.scrollLeft + page.clientWidth / 2;
    const y = page.scrollTop + page.clientHeight / 2;
    const far = ({ left, top }: ItemLabel) => Math.hypot(left - x, top - y);
    const labels = [...this.#labels.all()].filter((label) => !canPaint(label));
    labels.sort((one, other) => far(one) - far(other));
    this.#printing = this.#prints.renew(labels, this.#scale);
    this.#goOnPrinting(this.#printing);
  }

  #goOnPrinting(steps: Generator<void>): void {
    whenIdle(() => {
      if (steps === this.#printing && !runFor(slice, steps)) this.#goOnPrinting(steps);
    });
  }

  /** Paints the labels that are seen, or moves their elements; tells whether there are such. */
  move(frame: Frame): boolean {
    this.#elements.textLayer.classList.add('tvl-cards-painted');
    this.stop();
    const now = performance.now();
    // The first frames take longer than the others.
    if (++this.#frames > 3) this.#pace = 0.7 * this.#pace + 0.3 * (now - this.#last);
    this.#last = now;
    this.#isPlain ||= this.#pace > slow;
    const carried = new Set<ItemLabel>();
    this.#beginFrame(frame);
    for (const { item, label } of this.#present(frame)) {
      if (!isInSight(frame, item, label)) continue;
      this.#place(frame, item, label);
      this.#paintMoving(frame, item, label);
      if (!this.#isElement(label)) continue;
      this.#labels.show(label).root.dataset.carried = '';
      carried.add(label);
    }
    for (const label of this.#carried) if (!carried.has(label)) delete label.made?.root.dataset.carried;
    this.#carried = carried;
    return carried.size > 0;
  }

  /** Paints the labels that are seen as in a frame that moves, and changes nothing about them. */
  rehearse(frame: Frame): void {
    this.#beginFrame(frame);
    for (const index of frame.drawOrder) {
      const item = frame.diagram.items[index];
      const label = this.#labels.get(item.id);
      if (label && isInSight(frame, item, label)) this.#paintMoving(frame, item, label);
    }
  }

  #beginFrame({ context }: Frame): void {
    this.#shadows.beginFrame();
    context.textAlign = 'center';
    context.textRendering = 'geometricPrecision';
  }

  #paintMoving(frame: Frame, item: DiagramItem, label: ItemLabel): void {
    if (!this.#isPlain) this.#drawShadow(frame, item, label, true);
    if (!this.#isElement(label)) this.#paint(frame, label);
  }

  /** Only the browser can show it. */
  #isElement(label: ItemLabel): boolean {
    if (canPaint(label)) return false;
    const print = this.#prints.of(label);
    return print !== undefined && !print.picture;
  }

  #paint(frame: Frame, label: ItemLabel): void {
    const print = canPaint(label) ? undefined : this.#prints.of(label);
    if (print?.picture) paintPrint(frame, label, print.picture, print.pointer);
    else paintCard(frame, label);
    paintMarks(frame, label, this.#labels.isSelected(label.id));
    if (frame.colors.ofCard(label.wish.item).hasExtras) paintExtras(frame, label);
  }

  /** The shadows of cards that rest, where the frame has them. */
  drawShadows(frame: Frame): void {
    for (const index of frame.drawOrder) {
      const item = frame.diagram.items[index];
      const label = this.#labels.get(item.id);
      const card = frame.cardOf(item);
      if (!label || !card) continue;
      const { accent, width, height } = label;
      const [left, top] = [Math.round(card.left), Math.round(card.top)];
      this.#drawShadow(frame, item, { accent, left, top, width, height });
    }
  }

  /**
   * Paints the cards that have no elements yet, as while the page scrolls. Tells from when on they have: then the
   * picture is to be drawn anew.
   */
  drawMissing(frame: Frame): () => boolean {
    const { diagram, drawOrder, context } = frame;
    const missing: ItemLabel[] = [];
    context.textAlign = 'center';
    context.textRendering = 'geometricPrecision';
    for (const index of drawOrder) {
      const item = diagram.items[index];
      const label = this.#labels.get(item.id);
      if (!label || isPlaced(label) || isGone(item, frame.progress)) continue;
      if (!isInSight(frame, item, label)) continue;
      // On a picture as small as this nobody sees what a card lacks.
      if (canPaint(label) || this.#prints.of(label)?.picture || frame.ratio < 1) {
        this.#paint(frame, label);
        missing.push(label);
      } else this.#labels.show(label);
    }
    return () => missing.some(isPlaced);
  }

  *#present({ diagram, drawOrder, progress }: Frame): Generator<{ item: DiagramItem; label: ItemLabel }> {
    for (const index of drawOrder) {
      const item = diagram.items[index];
      const label = this.#labels.get(item.id);
      if (!label) continue;
      if (isGone(item, progress)) this.#labels.remove(item.id);
      else if (!isWaiting(item, progress)) yield { item, label };
    }
  }

  #place({ zoom, scaleY, progress }: Frame, item: DiagramItem, label: ItemLabel): void {
    const { x, y, radius } = item.now;
    const size = item.getFontScale() * radius;
    const gap = labelGap(item, size, zoom);
    const pointer = gap && gap - scaleY * shapeExtent(item, size).y + 2;
    this.#labels.place(label, x, y, gap, pointer, presenceAt(item, progress));
  }

  #drawShadow(frame: Frame, item: DiagramItem, label: Card, moves = false): void {
    if (isBoardCard(item)) return;
    const { diagram, context, progress, zoom, ratio } = frame;
    const centre: Point = item.now;
    if (!isInSight(frame, item, label)) return;
    const mode = diagram.setting('swm', shadowModes.soft);
    if (mode === shadowModes.none || isMuted(frame, item) || isGone(item, progress)) return;
    const look = {
      mode,
      zoom,
      radius: zoom * cardRadius(label.accent, mode),
      // Browsers have no picture as large as the shadow of a card on which a whole book stands.
      scale: drawableScale(label.width, label.height, ratio),
      opacity: (item.hidden ? hiddenOpacity : diagram.setting('ia', 1)) * presenceAt(item, progress),
      perspective: diagram.view.perspective,
    };
    if (moves) this.#shadows.drawMoving(context, label, centre, look);
    else this.#shadows.draw(context, label, centre, look);
  }
}
