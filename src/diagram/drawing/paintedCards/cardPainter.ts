import { toCssRgb } from '../../../core';
import { cardGradientColors } from '../../model/cardColors';
import { accentColor } from '../../model/pageColor';
import { paintPicture } from '../canvas/paintPicture';
import type { Frame } from '../frame';
import type { ItemLabel } from '../labels/itemLabels';
import type { LabelChip } from '../labels/labelChips';
import { labelImageSize, lineHeight } from '../labels/labelContent';
import { cardRadius } from '../labels/labelElement';
import { interfaceFont, labelFontFamily } from '../labels/labelFont';
import { captionPlace, isBoardCard } from '../labels/labelSizes';
import { wrapLabelLines } from '../labels/wrapLabel';
import { hasCardImage, paintCardImage } from './cardImage';
import { shadowModes } from './labelShadow';

/** The pointer below a card, as the style sheet clips it: shares of its width and height. */
const pointerOutline = [
  [0, 0],
  [1, 0],
  [0.78, 0.12],
  [0.63, 0.34],
  [0.55, 0.62],
  [0.5, 1],
  [0.45, 0.62],
  [0.37, 0.34],
  [0.22, 0.12],
] as const;

/** A card and where it is painted, in pixels of the canvas. */
type PaintedCard = Pick<
  ItemLabel,
  'left' | 'top' | 'width' | 'height' | 'pointer' | 'wish' | 'size' | 'opacity'
>;

/** Whether a card can be painted from what is known of it. All others have to be printed. */
export function canPaint({ size, wish, accent }: Pick<ItemLabel, 'size' | 'wish' | 'accent'>): boolean {
  const { item } = wish;
  const isOpaque = !item.hidden && item.diagram.setting('ia', 1) >= 1;
  const isKnown = size.lines !== undefined || (size.caption !== undefined && hasCardImage(item));
  return isKnown && !accent && isOpaque;
}

/** The pointer that leads from a card to its item. */
function paintPointer(context: CanvasRenderingContext2D, label: PaintedCard): void {
  const { left, top, width, height, pointer } = label;
  if (pointer <= 1) return;
  const [x, y] = [left + width / 2, top + height - 1];
  for (const [across, down] of pointerOutline) {
    context.lineTo(x + 1.1 * pointer * (across - 0.5), y + pointer * down);
  }
  context.closePath();
}

/** Paints a card of which there is a picture. */
export function paintPrint(
  { context, zoom, ratio }: Pick<Frame, 'context' | 'zoom' | 'ratio'>,
  label: ItemLabel,
  picture: ImageBitmap,
  pointerColor: string,
): void {
  const { left, top, width, height, opacity } = label;
  context.globalAlpha = opacity;
  context.fillStyle = pointerColor;
  context.beginPath();
  paintPointer(context, label);
  context.fill();
  if (isBoardCard(label.wish.item)) {
    // Nearly as its soft shadow looks, in a fraction of the time.
    const radius = zoom * (cardRadius(true, shadowModes.soft, true) + 1);
    context.fillStyle = 'rgb(15 23 42 / 7%)';
    for (const below of [0, zoom]) {
      context.beginPath();
      context.roundRect(left - zoom, top - zoom + below, width + 2 * zoom, height + 2 * zoom, radius);
      context.fill();
    }
  }
  paintPicture(context, picture, label, ratio);
  context.globalAlpha = 1;
}

/** From the middle of a line of text to its baseline, in parts of the font size. */
const baselines = new Map<string, number>();

/**
 * Paints a plain card on the canvas while everything moves: elements that change their places cost the browser many
 * times as much.
 */
export function paintCard(
  { context, zoom, diagram, colors, ratio }: Pick<Frame, 'context' | 'zoom' | 'diagram' | 'colors' | 'ratio'>,
  label: PaintedCard,
): void {
  const { left, top, width, height, wish, size, opacity } = label;
  const { card, fill, text } = colors.ofCard(wish.item);
  context.globalAlpha = opacity;
  context.fillStyle = fill;
  context.beginPath();
  paintPointer(context, label);
  if (diagram.setting('cgm', 0) > 0) {
    context.fill();
    context.beginPath();
    const gradient = context.createLinearGradient(left, top, left + width, top + height);
    for (const [end, shade] of cardGradientColors(card).entries()) {
      gradient.addColorStop(end, toCssRgb(shade));
    }
    context.fillStyle = gradient;
  }
  const radius = zoom * cardRadius(false, diagram.setting('swm', shadowModes.soft));
  context.roundRect(left, top, width, height, radius);
  context.fill();
  let middle = top + height / 2;
  if (size.caption && wish.item.image) {
    paintCardImage(context, wish, size, { left, top, scale: zoom, ratio, radius: radius / zoom });
    const place = captionPlace(
      labelImageSize(wish.item.image, wish.maxWidth, wish.textSize / 130),
      wish.textSize,
    );
    middle = top + (zoom * (place.top + size.height - place.bottom)) / 2;
  }

  const fontSize = (zoom * wish.textSize) / 10;
  const family = labelFontFamily(wish.item.getFontName());
  let baseline = baselines.get(family);
  if (baseline === undefined) {
    // Browsers round these to whole pixels: in a large font that makes no difference.
    context.font = `100px ${family}`;
    const { fontBoundingBoxAscent, fontBoundingBoxDescent } = context.measureText('x');
    baseline = (fontBoundingBoxAscent - fontBoundingBoxDescent) / 200;
    baselines.set(family, baseline);
  }
  context.font = `${fontSize}px ${family}`;
  context.fillStyle = text;
  const step = lineHeight * fontSize;
  // Of a card that is not known yet nobody sees more while it moves than its name.
  const lines =
    size.lines ??
    size.caption ??
    wrapLabelLines(context, wish.item.text, 0.9 * width, Math.max(1, Math.floor(height / step)));
  middle += baseline * fontSize;
  for (const [index, line] of lines.entries()) {
    context.fillText(line, left + width / 2, middle + (index - (lines.length - 1) / 2) * step);
  }
  context.globalAlpha = 1;
}

/** What stands around a card on the page: the frame of a selected one, and its chips. Measured as in the style sheet. */
export function paintMarks(
  { context, zoom, diagram, colors }: Frame,
  label: ItemLabel,
  isSelected: boolean,
): void {
  const { left, top, width, height, wish, opacity } = label;
  const { chips } = colors.ofCard(wish.item);
  context.globalAlpha = opacity;
  if (isSelected) {
    const radius = cardRadius(label.accent, diagram.setting('swm', shadowModes.soft), isBoardCard(wish.item));
    const away = 4 * zoom;
    context.beginPath();
    context.roundRect(left - away, top - away, width + 2 * away, height + 2 * away, zoom * radius + away);
    context.strokeStyle = toCssRgb(accentColor());
    context.lineWidth = 2 * zoom;
    context.stroke();
  }
  if (chips.length) {
    const fontSize = 0.076 * zoom * wish.textSize;
    // Symbols stand over the upper edge: the chips move to the lower one.
    const isLow = wish.item.getValidSymbols().length > 0;
    const upper = isLow ? top + height - 0.7 * fontSize : top + 0.55 * fontSize - chipHeight * fontSize;
    paintChips(context, chips, { left, upper, fontSize });
  }
  context.globalAlpha = 1;
}

/** Height of a chip in parts of its font size. */
const chipHeight = 1.55;

/** Side by side, from the left corner of a card. */
function paintChips(
  context: CanvasRenderingContext2D,
  chips: LabelChip[],
  { left, upper, fontSize }: { left: number; upper: number; fontSize: number },
): void {
  context.font = `700 ${fontSize}px ${interfaceFont()}`;
  const high = chipHeight * fontSize;
  let x = left - 0.15 * fontSize;
  for (const { look, text } of chips) {
    const room = 10 * fontSize;
    const length = context.measureText(text).width;
    const shown = length > room ? `${text.slice(0, Math.floor((text.length * room) / length) - 1)}…` : text;
    const wide = Math.min(length, room) + 1.2 * fontSize;
    context.fillStyle = look.background;
    context.beginPath();
    context.roundRect(x, upper, wide, high, high / 2);
    context.fill();
    context.fillStyle = look.color;
    context.fillText(shown, x + wide / 2, upper + 0.72 * high);
    x += wide + 0.2 * fontSize;
  }
}
