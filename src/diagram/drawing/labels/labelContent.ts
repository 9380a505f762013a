import { hasFormula, renderMath, webContentState } from '../../../core';
import type { DiagramItem } from '../../model/diagramItem';
import { pictureEnd, pictureSize } from '../../model/itemPictures';
import { renderItemTable, setLabelContent } from './itemTable';

/** Paddings and line height of the style sheet, in parts of the label's font size. */
export const headerPadding = 0.95;
export const verticalPadding = 0.58;
/** Above a small picture, and between it and the name. */
export const smallImagePadding = 0.6;
export const captionPadding = 0.35;
export const lineHeight = 1.25;
/** An HTML label this long may show something that is no text. */
const telling = 64;

export interface LabelContent {
  element: HTMLElement;
  header: HTMLElement;
  body: HTMLElement | undefined;
  image: HTMLElement | undefined;
}

/** The item shows its description under its name. */
export function showsBody(item: DiagramItem, focused: boolean): boolean {
  const expanded = item.diagram.view.expandItems > 0 || focused;
  return expanded && (!!item.descriptionText || (item.descriptionHtml?.length ?? 0) > telling);
}

/** The item shows nothing but its name, as plain text. */
export const isPlain = (item: DiagramItem, focused: boolean): boolean =>
  !item.hasLabelImage() && isCaption(item, focused);

/** Whatever picture the item shows, there is nothing beside it but its name, as plain text. */
export function isCaption(item: DiagramItem, focused: boolean): boolean {
  return (
    item.html === null &&
    item.text !== '' &&
    !item.record.tb?.length &&
    !showsBody(item, focused) &&
    !hasFormula(item.text)
  );
}

/** Everything that decides what a label contains, and how large that is. */
export function contentKey(item: DiagramItem, focused: boolean): string {
  const shown = item.hasLabelImage() ? item.image : undefined;
  const image = shown && [...Object.values(pictureSize(shown)), pictureEnd(shown)].join();
  const body = showsBody(item, focused) ? (item.descriptionHtml ?? item.descriptionText) : null;
  const rows = item.record.tb?.length ? JSON.stringify(item.record.tb) : '';
  const web = webContentState(`${item.html}${body}${rows}`);
  return JSON.stringify([item.html ?? item.text, item.html !== null, body, rows, image, web]);
}

/** Width and height of the picture in a label that may get this wide; small pictures are not blown up. */
export function labelImageSize(image: HTMLImageElement, maxWidth: number, scale: number): LabelImageSize {
  const size = pictureSize(image);
  const natural = (size.width || 1) * scale;
  const small = natural < maxWidth / 2;
  const width = Math.round(small ? natural : maxWidth);
  return { small, width, height: getItemImageHeight(size, width) };
}

export interface LabelImageSize {
  /** It stands on the card like an icon; others fill the card's width. */
  small: boolean;
  width: number;
  height: number;
}

/** The picture is never taller than wide. */
function getItemImageHeight(image: { width: number; height: number }, width: number): number {
  const ratio = image.width * image.height > 0 ? image.height / image.width : 1;
  return Math.min(Math.round(width), Math.round(width * ratio));
}

/** Gives the picture in a label, or what stands for it while measuring, its size. */
export function sizeLabelImage(holder: HTMLElement, { small, width, height }: LabelImageSize): void {
  holder.classList.toggle('tvl-small-image', small);
  const picture = holder.firstElementChild as HTMLElement | null;
  if (!picture) return;
  picture.style.width = small ? `${width}px` : '100%';
  picture.style.height = `${height}px`;
}

/** Builds the content of a plain name that was broken into lines already. */
export function buildPlainContent(lines: readonly string[]): LabelContent {
  const element = span('itemcontent');
  const header = span('itemheader tvl-plain');
  const text = span('');
  text.textContent = lines.join('\n');
  header.append(text);
  element.append(header);
  return { element, header, body: undefined, image: undefined };
}

/** Builds the content of a label, with the given element as its picture. */
export function buildLabelContent(item: DiagramItem, focused: boolean, picture: HTMLElement): LabelContent {
  const element = span('itemcontent');
  let image: HTMLElement | undefined;
  if (item.hasLabelImage()) {
    image = span('itemimage');
    image.append(picture);
    element.append(image);
  }
  const header = span('itemheader');
  const text = span('');
  fill(text, item.html, item.text);
  header.append(text);
  const table = renderItemTable(header, item.record.tb ?? []);
  if (table && hasFormula(table.textContent ?? '')) void renderMath(table);
  element.append(header);
  const withBody = showsBody(item, focused);
  if (isBlank(item)) {
    text.remove();
    if (!table && (image || withBody)) header.classList.add('tvl-empty');
  }
  let body: HTMLElement | undefined;
  if (withBody) {
    header.classList.add('expanded');
    body = span('itembody');
    const description = span('');
    fill(description, item.descriptionHtml, item.descriptionText);
    body.append(description);
    element.append(body);
  }
  return { element, header, body, image };
}

/** The name shows nothing. */
export const isBlank = (item: DiagramItem): boolean =>
  !item.text.trim() && (item.html?.length ?? 0) < telling;

function fill(element: HTMLElement, html: string | null, text: string): void {
  setLabelContent(element, html === null ? text : `<html>${html}`);
  if (hasFormula(text)) void renderMath(element);
}

function span(className: string): HTMLSpanElement {
  const element = document.createElement('span');
  if (className) element.className = className;
  return element;
}
