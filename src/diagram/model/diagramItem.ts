import type { ItemFormat, ItemProperties, ItemShift, SymbolValue } from '../../../protocol';
import { htmlToText, itemRights, type Point, type Rgb, stripHtmlMarker } from '../../core';
import { isEmojiSymbol, itemSymbols } from '../../widgets';
import type { LaidOutItem, LaidOutReply } from '../records';
import type { Diagram } from './diagram';
import { flyOut, interpolate, isNear, leaveBelow } from './flight';
import { type ColorVariant, computeItemColor, getItemTextColor } from './itemColor';
import { pictureSize, takePicture } from './itemPictures';

/** Geometry of an item at one end of a transition. */
interface ItemGeometry extends Point {
  z: number;
  radius: number;
  /** Percent of the text layer's font size. */
  textSize: number;
  labelWidth: number;
  level: number;
}

/** An item as it is drawn: moving from `before` to `after` while the progress runs from 0 to 1000. */
export class DiagramItem {
  readonly diagram: Diagram;
  record: LaidOutItem;
  before: ItemGeometry;
  after: ItemGeometry;

  id = -1;
  /** Name as plain text and, when it is rich, as HTML. */
  text = '';
  html: string | null = null;
  descriptionText = '';
  descriptionHtml: string | null = null;
  /** All cells of the data table, plain and rich: tells whether the table changed. */
  tableRowTexts = '';
  tableRowHtml = '';
  category = -1;
  tags: number[] = [];
  parentId = -1;
  layoutParentId = -1;
  layoutLevel = 0;
  /** Id of its note, below 0 for none. */
  noteRecordId = -1;
  hasDescription = false;
  /** Relations that lead out of the diagram, and those that are hidden. */
  moreRelations = 0;
  hiddenRelations = 0;
  sequence = 0;
  link = '';
  hasAttachments = false;
  image: HTMLImageElement | undefined;
  imageBorder = false;
  properties: ItemProperties | null = null;
  rights: number = itemRights.all;
  /** Tagged "#hidden": drawn faintly. Set anew with every frame. */
  hidden = false;

  /** An item of the new reply grows out of the centre; a removed one starts where it was and flies out. */
  constructor(diagram: Diagram, reply: LaidOutReply, index: number, removed: boolean, centre: Point) {
    const record = reply.i[index];
    this.diagram = diagram;
    this.record = record;
    const drawn = geometryOf(record);
    const target =
      isNear(record.x, centre.x) && isNear(record.y, centre.y) ? leaveBelow(centre) : flyOut(record, centre);
    const gone = { ...(removed ? target : centre), z: 0, radius: 0, textSize: 0, level: -1 };
    const absent: ItemGeometry = { ...drawn, ...gone };
    this.before = removed ? drawn : absent;
    this.after = removed ? absent : drawn;
    this.moveTo(0);
    this.setItemFieldsFromMap(reply, index);
  }

  /** Takes the geometry and data of the new reply; the old geometry stays, so that the item moves there. */
  initItemFromMap(reply: LaidOutReply, index: number): void {
    this.record = reply.i[index];
    this.after = geometryOf(this.record);
    this.setItemFieldsFromMap(reply, index);
  }

  /** For an item of the earlier reply that the new one holds, too, until that is laid out. */
  stay(): void {
    this.after = { ...this.before };
  }

  setItemFieldsFromMap(reply: LaidOutReply, index: number): void {
    const record = reply.i[index];
    const name = record.n.trim();
    const description = (record.dt ?? '').trim();
    this.id = record.i;
    this.text = htmlToText(name);
    this.html = stripHtmlMarker(name);
    this.descriptionText = htmlToText(description);
    this.descriptionHtml = stripHtmlMarker(description);
    this.collectTableRowTexts(record);
    this.category = record.ti;
    this.tags = record.tg ?? [];
    this.parentId = reply.i[record.p]?.i ?? -1;
    this.layoutParentId = record.layoutParent ?? this.parentId;
    this.layoutLevel = record.layoutLevel ?? record.l;
    this.noteRecordId = record.a;
    this.hasDescription = !!record.d;
    this.moreRelations = record.mr;
    this.hiddenRelations = record.hr;
    this.sequence = record.sn;
    this.link = record.u ?? '';
    this.properties = record.properties;
    this.rights = record.ar ?? itemRights.all;
    const picture = takePicture(this.diagram.session, record);
    this.image = picture?.image;
    this.imageBorder = !!picture?.f;
    this.hasAttachments = !!(picture ? picture.s : record.s);
  }

  collectTableRowTexts(record: LaidOutItem): void {
    const cells = (record.tb ?? []).flatMap((row) => [(row.n ?? '').trim(), (row.v ?? '').trim()]);
    this.tableRowTexts = cells.map(htmlToText).join('');
    this.tableRowHtml = cells.map((cell) => stripHtmlMarker(cell) ?? '').join('');
  }

  /** Place and radius in the frame drawn last. */
  readonly now = { x: 0, y: 0, radius: 0 };

  moveTo(progress: number): void {
    const { now, before, after } = this;
    now.x = interpolate(before.x, after.x, progress);
    now.y = interpolate(before.y, after.y, progress);
    now.radius = interpolate(before.radius, after.radius, progress);
  }

  /** The item's place and radius at a progress from 0 to 1000. */
  placeAt(progress: number): { x: number; y: number; radius: number } {
    return {
      x: interpolate(this.before.x, this.after.x, progress),
      y: interpolate(this.before.y, this.after.y, progress),
      radius: interpolate(this.before.radius, this.after.radius, progress),
    };
  }

  get appearing(): boolean {
    return this.before.radius === 0;
  }

  get disappearing(): boolean {
    return this.after.radius === 0;
  }

  /** A format: an item with a loaded category takes every one from there and ignores its own. */
  getStyleProperty<K extends keyof ItemFormat>(key: K): ItemFormat[K] | null {
    const category = this.diagram.itemCategories.get(this.category);
    return (category ? category.properties : this.properties)?.[key] ?? null;
  }

  hasRight(bits: number): boolean {
    return (this.rights & bits) !== 0;
  }

  getFontName(): string {
    return this.getStyleProperty('fn') ?? 'Verdana';
  }

  getFontScale(): number {
    return this.getStyleProperty('iw') ?? 1;
  }

  getShape(): string {
    return this.getStyleProperty('is') ?? 'default';
  }

  /** 1: the picture fills the shape; 0: it stands in the label; -1: there is none. */
  getImageStyle(): number {
    if (!this.image) return -1;
    return this.diagram.view.hasOnlyCards() ? 0 : (this.getStyleProperty('iis') ?? 0);
  }

  /** The item shows a picture inside its label. */
  hasLabelImage(): boolean {
    const image = this.image;
    return !!image && this.getImageStyle() === 0 && (!image.complete || pictureSize(image).width > 0);
  }

  /** The item's picture belongs inside its shape. */
  isPictured(): boolean {
    return !!this.image && this.getImageStyle() === 1 && pictureSize(this.image).width > 0;
  }

  /** The same, and it can be drawn. */
  hasShapeImage(): boolean {
    return this.isPictured() && !!this.image?.complete && this.image.naturalWidth > 0;
  }

  getOwnSymbols(): SymbolValue[] {
    return toList(this.properties?.sym);
  }

  getCategorySymbols(): SymbolValue[] {
    return toList(this.diagram.itemCategories.get(this.category)?.properties?.sym);
  }

  getAllSymbols(): SymbolValue[] {
    const symbols = this.getCategorySymbols();
    return [...symbols, ...this.getOwnSymbols().filter((symbol) => !symbols.includes(symbol))];
  }

  /** The symbols that can be drawn. */
  getValidSymbols(ownOnly = false): SymbolValue[] {
    return (ownOnly ? this.getOwnSymbols() : this.getAllSymbols()).filter((symbol) =>
      typeof symbol === 'number' ? symbol >= 0 && symbol < itemSymbols.length : isEmojiSymbol(symbol),
    );
  }

  /**
   * Under which key of the layout's offsets the item keeps its own: it counts from the parent of the layout. Free
   * cards have places of their own on each ground.
   */
  get shiftPlace(): string {
    const { layoutParentId, layoutLevel } = this;
    const { view, rootId } = this.diagram;
    if (view.rootIsGround()) return `${rootId}`;
    return view.usesGroups() ? `${layoutParentId}:${layoutLevel}` : `${layoutParentId}`;
  }

  /** Where the user moved the item in the present layout, in unscaled layout units. */
  getShift(): ItemShift | undefined {
    const { view } = this.diagram;
    const stored = this.properties?.[view.shiftKey] as Record<string, ItemShift> | ItemShift | undefined;
    if (!stored || view.isFlowchart()) return stored as ItemShift | undefined;
    return (stored as Record<string, ItemShift>)[this.shiftPlace];
  }

  /** The colour, and whether it was derived because the item has none of its own. */
  computeItemColor(variant: ColorVariant): [Rgb, boolean] {
    return computeItemColor(this, variant);
  }

  getItemTextColor(variant: ColorVariant): [Rgb, boolean] {
    return getItemTextColor(this, variant);
  }
}

function geometryOf(record: LaidOutItem): ItemGeometry {
  return {
    x: record.x,
    y: record.y,
    z: record.z ?? 0,
    radius: record.radius,
    textSize: record.textSize,
    labelWidth: record.labelWidth,
    level: record.l,
  };
}

/** One symbol or several as a list. A number may be stored as its digits. */
function toList(value: SymbolValue | SymbolValue[] | null | undefined): SymbolValue[] {
  if (value === null || value === undefined) return [];
  return [value].flat().map((symbol) => (/^\d+$/.test(String(symbol)) ? Number(symbol) : symbol));
}
