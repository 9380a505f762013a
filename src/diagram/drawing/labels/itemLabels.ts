import './itemLabels.css';
import { sizeUnits } from '../../layouts/preparing/itemSizes';
import { usesAccentStripe } from '../../model/cardColors';
import type { Diagram } from '../../model/diagram';
import type { LabelContent } from './labelContent';
import { LabelElement } from './labelElement';
import { type LabelSize, LabelSizes, type LabelWish } from './labelSizes';

/** Over the veil of a presentation; there are never as many labels. */
const overVeil = 800_000;

/** An item's label card on the text layer. Its element is made when it comes near the window, or is asked for. */
export class ItemLabel {
  readonly id: number;
  readonly #labels: ItemLabels;
  /** The card on the drawing surface. */
  left = 0;
  top = 0;
  width = 0;
  height = 0;
  /** Light card with a stripe: its corners are square. */
  accent = false;
  /** What it shows, and how large that is at zoom 1. */
  wish!: LabelWish;
  size!: LabelSize;
  /** Place in the order in which labels cover each other. */
  order = 0;
  /** From its lower edge to its item's shape. */
  pointer = 0;
  opacity = 1;
  /** The element as far as there is one, and whether it shows what it should. */
  made: LabelElement | undefined;
  outdated = true;
  /** The element stands somewhere else, or nowhere. */
  moved = true;

  constructor(id: number, labels: ItemLabels) {
    this.id = id;
    this.#labels = labels;
  }

  get element(): HTMLDivElement {
    return this.#labels.ask(this).root;
  }
  get link(): HTMLAnchorElement {
    return this.#labels.ask(this).link;
  }
  get content(): LabelContent {
    return this.#labels.ask(this).content;
  }
}

/** The label cards of all drawn items. They outlive the diagram, so that unchanged ones are never rebuilt. */
export class ItemLabels {
  readonly #textLayer: HTMLElement;
  readonly #labels = new Map<number, ItemLabel>();
  readonly sizes: LabelSizes;
  #zoom = 1;
  #selected: ReadonlySet<number> = new Set();
  /** What belongs to the item that a presentation shows. */
  #lit: ReadonlySet<number> = new Set();
  /** Grows when a card changes its size, comes or goes. */
  revision = 0;
  /** Called once a picture without a known size has arrived. */
  onImageLoad: () => void = () => {};
  /** Called when someone wants to have an element, and perhaps to know where it is. */
  onAsk: () => void = () => {};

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

  all(): Iterable<ItemLabel> {
    return this.#labels.values();
  }

  remove(id: number): void {
    const label = this.#labels.get(id);
    if (!label) return;
    label.made?.root.remove();
    this.#labels.delete(id);
    this.revision++;
  }

  /** Lifts what a presentation shows over the veil. */
  light(lit: readonly number[] = []): void {
    const before = this.#lit;
    this.#lit = new Set(lit);
    for (const id of new Set([...before, ...this.#lit])) {
      const label = this.#labels.get(id);
      if (label?.made) this.#stack(label, label.made);
    }
  }
  #stack({ id, order }: ItemLabel, made: LabelElement): void {
    made.stack(this.#lit.has(id) ? overVeil : order);
  }

  /** Takes over what the items show now, and measures what is new in one pass. Elements follow when they are seen. */
  refresh(diagram: Diagram): void {
    for (const id of this.#labels.keys()) if (!diagram.itemIndex.has(id)) this.remove(id);
    const { zoom } = diagram.view;
    this.#zoom = zoom;
    const wishes: LabelWish[] = [];
    for (const item of diagram.items) {
      const scale = item.getFontScale();
      const { textSize, labelWidth } = item.after;
      if (scale * textSize <= 0) continue;
      const { fontFactor } = item.record;
      const unscaled = (unit: number, size: number) =>
        scale * Math.round(fontFactor ? unit * fontFactor : size / zoom);
      wishes.push({
        item,
        focused: false,
        textSize: unscaled(sizeUnits.text, textSize),
        maxWidth: unscaled(sizeUnits.labelWidth, labelWidth),
      });
    }
    const sizes = this.sizes.measure(wishes);
    for (const [index, wish] of wishes.entries()) {
      const { item } = wish;
      let label = this.#labels.get(item.id);
      if (!label) {
        label = new ItemLabel(item.id, this);
        this.#labels.set(item.id, label);
      }
      const size = sizes[index];
      const [width, height] = [zoom * size.width, zoom * size.height];
      if (width !== label.width || height !== label.height) this.revision++;
      Object.assign(label, { wish, size, width, height, outdated: true, accent: usesAccentStripe(item) });
    }
    for (const [order, index] of diagram.drawOrder.entries()) {
      const label = this.#labels.get(diagram.items[index].id);
      if (label) label.order = order;
    }
  }

  ask(label: ItemLabel): LabelElement {
    this.onAsk();
    return this.show(label);
  }

  /** Gives a label its element, which shows what it should. */
  update(label: ItemLabel): LabelElement {
    label.made ??= new LabelElement(label.id);
    const { made } = label;
    if (label.outdated) {
      label.outdated = false;
      made.update(label.wish, label.size, () => this.onImageLoad());
      made.root.toggleAttribute('data-selected', this.#selected.has(label.id));
    }
    return made;
  }

  /** Gives a label its element and puts it where it belongs. */
  show(label: ItemLabel): LabelElement {
    const made = this.update(label);
    label.moved = false;
    this.#stack(label, made);
    made.fade(label.opacity);
    made.place(label.left, label.top, this.#zoom, label.pointer);
    if (!made.root.isConnected) this.#textLayer.append(made.root);
    return made;
  }

  /** Takes the element off the page; it is kept for when the label comes back. */
  hide(label: ItemLabel): void {
    const { made, moved } = label;
    // What stands on the card, as the frame of the pointer, stays with it; and a finger that drags it holds on to it.
    if (!made || (moved && !made.root.isConnected) || made.root.dataset.dragged !== undefined) return;
    if (made.root.querySelector(':scope > .itemselector')) return;
    made.root.remove();
    label.moved = true;
  }

  /** Puts a label above its item's point; its pointer leads to the shape. All in page pixels. */
  place(label: ItemLabel, x: number, y: number, gap: number, pointer: number, opacity: number): void {
    const left = Math.round(x - label.width / 2);
    const top = Math.round(y - label.height - gap);
    if (
      left === label.left &&
      top === label.top &&
      opacity === label.opacity &&
      Math.abs(pointer - label.pointer) < 0.1
    )
      return;
    Object.assign(label, { left, top, pointer, opacity, moved: true });
  }

  isSelected(id: number): boolean {
    return this.#selected.has(id);
  }

  markSelected(ids: readonly number[]): void {
    const selected = new Set(ids);
    for (const id of new Set([...this.#selected, ...selected])) {
      this.#labels.get(id)?.made?.root.toggleAttribute('data-selected', selected.has(id));
    }
    this.#selected = selected;
  }
}
