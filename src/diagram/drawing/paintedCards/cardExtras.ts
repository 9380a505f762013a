/*
 * Paints onto the canvas what a card carries besides text and chips: the link's button over its
 * left edge and the symbols at its upper right corner. Both come as bitmaps from one cache shared
 * by all cards, so equal buttons or symbols of equal size are drawn once and then only copied. The
 * keys hold the size in pixels or the scale, so a new zoom brings new pictures.
 */
import { getFileTypeIcon } from '../../../core';
import { paintIconBtn } from '../../../widgets';
import type { DiagramItem } from '../../model/diagramItem';
import { paintPicture } from '../canvas/paintPicture';
import type { Frame } from '../frame';
import type { ItemLabel } from '../labels/itemLabels';
import { linkAddress, linkIconSize } from '../labels/linkButton';
import { paintSymbols, symbolStripOf } from '../labels/symbolStrip';

const most = 300;
/** Symbols and buttons as they were painted, by what they show and their size. */
const pictures = new Map<string, ImageBitmap>();

function pictureOf(key: string, paint: () => ImageBitmap | undefined): ImageBitmap | undefined {
  let picture = pictures.get(key);
  if (!picture) {
    picture = paint();
    // At 300 pictures all are dropped, among them those of past zooms. An undefined result is not
    // kept, so the next call paints again.
    if (pictures.size >= most) pictures.clear();
    if (picture) pictures.set(key, picture);
  }
  return picture;
}

/** Something stands on the item's card besides text and chips. */
export const hasExtras = (item: DiagramItem): boolean => !!item.link || item.getValidSymbols().length > 0;

/** Paints the symbols of an item and the button of its link where they stand on its card. */
export function paintExtras({ context, zoom, ratio }: Frame, label: ItemLabel): void {
  const { left, top, height, wish, size, opacity } = label;
  const { item, textSize } = wish;
  context.globalAlpha = opacity;
  if (item.link) {
    const { icon, color } = getFileTypeIcon(linkAddress(item));
    const iconSize = linkIconSize(textSize);
    const scale = zoom * ratio;
    const button = pictureOf(['link', icon, color, iconSize, scale].join(), () =>
      paintIconBtn(icon, color, iconSize, scale),
    );
    if (button) {
      // The bitmap is in device pixels. At zoom 1 and text size 100 its right edge lies 4.5 pixels
      // inside the card.
      const whole = button.width / ratio;
      const place = { left: left + 0.045 * zoom * textSize - whole, top: top + (height - whole) / 2 };
      paintPicture(context, button, { ...place, width: whole, height: whole }, ratio);
    }
  }
  const strip = symbolStripOf(wish, size.width);
  if (strip) {
    const { symbols } = strip;
    const side = zoom * strip.size;
    // At least 1, since a bitmap cannot be made from an empty canvas. Strip size 20, zoom 0.5 and
    // ratio 2 give side 10 and 20 pixels.
    const pixels = Math.max(1, Math.round(side * ratio));
    const picture = pictureOf([...symbols, pixels].join('|'), () => paintSymbols(symbols, pixels));
    const place = { left: left + zoom * strip.left, top: top + zoom * strip.top };
    if (picture)
      paintPicture(context, picture, { ...place, width: symbols.length * side, height: side }, ratio);
  }
  context.globalAlpha = 1;
}
