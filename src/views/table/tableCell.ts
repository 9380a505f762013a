import { hasFormula, hsvToRgb, type Rgb, renderMath, rgbToHsv, toCssRgb, webContentState } from '../../core';
import {
  accentStripeGradient,
  type DiagramItem,
  getItemLabelChips,
  headerTint,
  labelFontFamily,
  linkButton,
  renderItemTable,
  setLabelContent,
  usesAccentStripe,
} from '../../diagram';
import type { IconBtn } from '../../widgets';

/** The relation that joins an item to the root of its column. */
export interface CellRelation {
  id: number;
  rights: number;
}

/** The root has a cell for its name and one for its description; all others have one for both. */
type CellKind = 'header' | 'description' | 'entry';

const none: CellRelation = { id: -1, rights: 0 };
const linkWidth = 18;
const white: Rgb = [255, 255, 255];
/** An HTML text this long may show something that is no text. */
const telling = 64;

const hasText = (text: string, html: string | null): boolean =>
  text.trim() !== '' || (html?.length ?? 0) > telling;

/** One item at one place of the table. */
export class TableCell {
  static readonly #all = new WeakMap<Element, TableCell>();
  static of(element: Element): TableCell | undefined {
    return TableCell.#all.get(element);
  }

  readonly element = document.createElement('div');
  readonly kind: CellKind;
  /** As the reply of its own column has it. */
  item!: DiagramItem;
  relation = none;
  /** Its place among the relations of the column's root. */
  sequence = 0;
  /** The same item as it was loaded last, for whichever column. */
  #newest!: DiagramItem;
  #header: HTMLElement | undefined;
  #body: HTMLElement | undefined;
  #link: IconBtn | undefined;
  #zoom = 1;
  #expands = false;
  #chips = '';
  #headerKey = '';
  #bodyKey = '';
  #colorKey = '';

  constructor(kind: CellKind) {
    this.kind = kind;
    TableCell.#all.set(this.element, this);
    this.element.className = 'tvl-tableviewcell';
    if (kind === 'description') this.element.classList.add('tvl-tableviewheaderdescription');
  }

  get isRoot(): boolean {
    return this.kind !== 'entry';
  }
  get isSelectable(): boolean {
    return this.element.classList.contains('tvl-tableviewcell-selectable');
  }
  get hasDescription(): boolean {
    const { descriptionText, descriptionHtml } = this.#newest;
    return hasText(descriptionText, descriptionHtml);
  }
  /** The description, while it is shown. */
  get body(): HTMLElement | undefined {
    return this.#body;
  }

  /** Takes over what the reply of its column says of the item. */
  update(item: DiagramItem, relation = none): void {
    const { dataset } = this.element;
    this.item = item;
    this.relation = relation;
    this.sequence = this.isRoot ? 0 : item.sequence;
    dataset.pid = String(item.id);
    dataset.sn = String(this.sequence);
    dataset.iar = String(item.rights);
    dataset.rid = String(relation.id);
    dataset.rar = String(relation.rights);
    this.showTexts(item);
    if (this.kind === 'description') return;
    this.#showChips(getItemLabelChips(item));
    this.#color();
  }

  /** The item has come with the reply of some column: its texts may have changed. */
  showTexts(item: DiagramItem): void {
    this.#newest = item;
    if (this.kind !== 'description') this.#showName();
    this.#showDescription();
    const hasName = this.kind !== 'description' && hasText(item.text, item.html);
    this.element.classList.toggle('tvl-tableviewcell-selectable', hasName || this.hasDescription);
    this.element.classList.toggle('tvl-item-hidden', item.hidden);
  }

  /** Everything else is as large as its text. */
  fit(zoom: number): void {
    if (zoom === this.#zoom) return;
    this.#zoom = zoom;
    this.#link?.setwidth(linkWidth * zoom);
  }

  /** Shows or hides the description. */
  expand(on: boolean): void {
    if (on === this.#expands) return;
    this.#expands = on;
    this.#showDescription();
  }

  #showName(): void {
    const item = this.#newest;
    const { record, image, link } = item;
    const rows = record.tb ?? [];
    const texts = [item.html ?? item.text, item.html !== null, rows.length ? JSON.stringify(rows) : ''];
    const picture = [image?.src.length, item.imageBorder, item.hasAttachments];
    const key = [...texts, webContentState(item.html), ...picture, link, item.getFontName()].join('|');
    if (key === this.#headerKey) return;
    this.#headerKey = key;
    const header = document.createElement('div');
    header.className = 'tvl-tableviewcellheader';
    header.style.fontFamily = labelFontFamily(item.getFontName());
    const name = textOf(item.html, item.text);
    renderItemTable(name, rows);
    if (rows.length && hasFormula(name.textContent ?? '')) void renderMath(name);
    const text = textBox(name);
    if (image) text.prepend(imageButton(item, image));
    this.#link = link ? linkButton(item) : undefined;
    if (this.#link) text.prepend(this.#link.element);
    this.#link?.setwidth(linkWidth * this.#zoom);
    header.append(text);
    if (this.#header) this.#header.replaceWith(header);
    else this.element.prepend(header);
    this.#header = header;
    const chips = this.#chips;
    this.#colorKey = this.#chips = '';
    this.#showChips(chips);
    if (this.item) this.#color();
  }

  #showDescription(): void {
    const { descriptionText, descriptionHtml } = this.#newest;
    const shown = this.#expands && this.hasDescription;
    const key = shown ? `${webContentState(descriptionHtml)}|${descriptionHtml ?? descriptionText}` : '';
    if (key === this.#bodyKey) return;
    this.#bodyKey = key;
    this.element.classList.toggle('tvl-tableviewcell-expanded', shown);
    this.#body?.remove();
    this.#body = undefined;
    if (!shown) return;
    const body = document.createElement('div');
    body.className = 'tvl-tableviewcellbody';
    body.append(textBox(textOf(descriptionHtml, descriptionText)));
    this.element.append(body);
    this.#body = body;
  }

  #showChips(chips: string): void {
    if (chips === this.#chips) return;
    this.#chips = chips;
    this.#header?.querySelector(':scope > .tvl-item-labels')?.remove();
    if (chips) this.#header?.insertAdjacentHTML('beforeend', chips);
  }

  #color(): void {
    const { item } = this;
    const [color] = item.computeItemColor('ici');
    const [textColor] = item.getItemTextColor('ici');
    const striped = usesAccentStripe(item);
    const key = [color, textColor, striped].join();
    if (!this.#header || key === this.#colorKey) return;
    this.#colorKey = key;
    const { style } = this.#header;
    const behind = this.isRoot ? darken(color) : striped ? headerTint(color) : color;
    style.color = toCssRgb(this.isRoot ? white : textColor);
    style.backgroundColor = toCssRgb(behind);
    style.backgroundImage = striped && !this.isRoot ? accentStripeGradient(color, 1) : '';
    this.element.style.setProperty('--cell-color', toCssRgb(behind));
  }
}

/** The header of a column has its root's hue, dark enough for white text. */
function darken(color: Rgb): Rgb {
  const [hue, saturation] = rgbToHsv(...color);
  return hsvToRgb(hue, 0.6 * saturation, 40);
}

function textBox(text: HTMLElement): HTMLElement {
  const box = document.createElement('div');
  box.className = 'tvl-tableviewcelltext';
  box.append(text);
  return box;
}

function textOf(html: string | null, plain: string): HTMLElement {
  const text = document.createElement('div');
  setLabelContent(text, html === null ? plain : `<html>${html}`);
  if (hasFormula(plain)) void renderMath(text);
  for (const image of text.querySelectorAll('img')) image.draggable = false;
  return text;
}

function imageButton({ imageBorder, hasAttachments }: DiagramItem, image: HTMLImageElement): HTMLElement {
  const button = document.createElement('span');
  button.className = 'tvl-imgbtn';
  button.classList.toggle('tvl-active', hasAttachments);
  button.classList.toggle('tvl-border', imageBorder);
  // The picture itself may stand on a card of the diagram, or in another cell.
  const copy = image.cloneNode() as HTMLImageElement;
  // On a card it had the size for that one.
  copy.removeAttribute('style');
  copy.alt = '';
  copy.draggable = false;
  button.append(copy);
  return button;
}
