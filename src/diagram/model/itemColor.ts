/*
 * Settles the fill and text colour of an item for a requested variant. A base colour is found
 * first, then shifted in hue, saturation and value; the text colour builds on that result, so a
 * change to the fill also changes the text. Both exported functions return the colour with a flag
 * that is true when the item has no colour of its own to use.
 */
import { hsvToRgb, type Rgb, readColor, rgbToHsv } from '../../core';
import { headerTint, luminance, mixColors, textOn, usesAccentStripe } from './cardColors';
import type { DiagramItem } from './diagramItem';

/** The item's colour ("ici"), its dark ("icd") and its light variant ("ich"). */
export type ColorVariant = 'ici' | 'icd' | 'ich';

/** A tint that stays as it is, while others darken to a fuller colour. */
export const greyTint: Rgb = [154, 160, 166];

export function computeItemColor(item: DiagramItem, variant: ColorVariant): [Rgb, boolean] {
  const tint = item.diagram.view.tintOf?.(item.id);
  // Compared by identity: an equal copy of the array would be darkened like other tints.
  if (tint === greyTint && variant === 'icd') return [tint, false];
  const own = tint ?? readColor(item.getStyleProperty('ic'));
  // A tint from the view goes before the item's own format, and the automatic colour comes last.
  const color = own ?? item.diagram.automaticColors.colorOf(item);
  return [variantOf(color, variant), !own];
}

function variantOf(color: Rgb, variant: ColorVariant): Rgb {
  if (variant === 'ici') return color;
  const [hue, saturation, value] = rgbToHsv(...color);
  if (variant === 'icd') return hsvToRgb(hue, saturation > 5 ? 75 : saturation, 80);
  // Below a saturation of 10 the hue is unreliable, so it blends towards 60: saturation 4 gives
  // share 0.4, and hue 200 becomes 0.4 * 200 + 60 * 0.6 = 116.
  const share = Math.min(saturation / 10, 1);
  return hsvToRgb(
    share * hue + 60 * (1 - share),
    Math.max(saturation, 85),
    share * Math.min(value, 94) + 94 * (1 - share),
  );
}

const darkText: Rgb = [31, 41, 55];
/** Of the cards of hidden items. */
export const hiddenOpacity = 0.1;

export function getItemTextColor(item: DiagramItem, variant: ColorVariant): [Rgb, boolean] {
  const { diagram } = item;
  // It was chosen for the item's own colour.
  const own = diagram.view.tintOf ? undefined : readColor(item.getStyleProperty('tc'));
  const [color] = item.computeItemColor(variant);
  let text = own;
  if (!text) {
    const opacity = item.hidden ? hiddenOpacity : diagram.setting('ia', 1);
    // A translucent card lets the background through, so contrast is judged against the mixture.
    const behind =
      diagram.view.displayMode <= 0 && opacity < 1
        ? mixColors(diagram.backgroundColor, color, opacity)
        : color;
    text = textOn(behind, [255, 255, 255], [0, 0, 0]);
  }
  if (usesAccentStripe(item)) {
    const header = headerTint(item.computeItemColor('ici')[0]);
    // The header tint comes from the plain colour whatever the variant; an own text colour stays
    // only if its luminance differs from it by at least 0.4.
    if (!own || Math.abs(luminance(header) - luminance(text)) < 0.4) text = darkText;
  }
  return [text, !own];
}
