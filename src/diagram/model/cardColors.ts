import { hsvToRgb, type Rgb, rgbToHsv, toCssRgba } from '../../core';
import type { DiagramItem } from './diagramItem';

const white: Rgb = [255, 255, 255];
const black: Rgb = [0, 0, 0];

/** Light cards: a pale header with a stripe in the item's colour. Those that a board sorts always are. The root and free cards stay plain. */
export function usesAccentStripe(item: DiagramItem): boolean {
  const { diagram } = item;
  const { view } = diagram;
  return (view.lightCards > 0 || view.hasOnlyCards()) && item.id !== diagram.rootId && !view.rootIsGround();
}

/** The first colour moved toward the second by a share from 0 to 1. */
export const mixColors = (a: Rgb, b: Rgb, share: number): Rgb =>
  a.map((part, i) => Math.round((1 - share) * part + share * b[i])) as Rgb;

export const luminance = ([r, g, b]: Rgb): number => (0.299 * r + 0.587 * g + 0.114 * b) / 255;

/** The least contrast at which small text is easy to read. */
const readable = 4.5;

/** Light as the eye counts it, from 0 to 1. */
function brightness(color: Rgb): number {
  const [r, g, b] = color.map((part) => {
    const share = part / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** From 1 (the same) to 21 (black on white). */
export function contrastOf(one: Rgb, other: Rgb): number {
  const [a, b] = [brightness(one), brightness(other)];
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}

/** The one of two text colours that can be read on a colour; on middling colours they become white or black. */
export function textOn(behind: Rgb, light: Rgb, dark: Rgb): Rgb {
  const best = contrastOf(behind, light) > contrastOf(behind, dark) ? light : dark;
  if (contrastOf(behind, best) >= readable) return best;
  return contrastOf(behind, white) > contrastOf(behind, black) ? white : black;
}

/** Colours nearer to each other than this are hard to tell apart. */
const alike = 110;

/** The colour of a thin line: one that would not be seen on the background is moved away from it. */
export function lineOn(background: Rgb, color: Rgb): Rgb {
  const behind = luminance(background);
  const lack = behind < 0.25 ? 0.42 - luminance(color) : 0;
  if (lack > 0) return mixColors(color, white, 1.5 * lack);
  const distance = Math.hypot(...color.map((part, i) => part - background[i]));
  return distance < alike
    ? mixColors(color, textOn(background, white, black), 0.6 * (1 - distance / alike))
    : color;
}

function tintColor(color: Rgb, hue: number, saturationScale: number, whiteShare: number): Rgb {
  const saturation = rgbToHsv(...color)[1];
  const tint = hsvToRgb(hue, 22 * saturationScale, 100);
  return mixColors(mixColors(color, white, whiteShare), tint, Math.min(1, saturation / 8));
}

export const headerTint = (color: Rgb): Rgb => tintColor(color, rgbToHsv(...color)[0], 1, 0.78);

export function accentStripeGradient(color: Rgb, alpha: number, width = '0.45em'): string {
  const [hue, saturation, value] = rgbToHsv(...color);
  const strong = Math.max(saturation, saturation + (78 - saturation) * Math.min(1, saturation / 8));
  const base = hsvToRgb(hue, strong, value);
  const light = luminance(base);
  const stripe = toCssRgba(light > 0.62 ? hsvToRgb(hue, strong, (value * 0.62) / light) : base, alpha);
  return `linear-gradient(to right, ${stripe} 0, ${stripe} ${width}, rgba(0,0,0,0) ${width})`;
}

export function cardGradientColors(color: Rgb): [Rgb, Rgb] {
  const [hue, saturation, value] = rgbToHsv(...color);
  const turn = (12 * saturation) / 100;
  const lightness = Math.max(0, Math.min(1, (luminance(color) - 0.55) / 0.3));
  const text = textOn(color, white, black);
  const ends: [Rgb, Rgb] = [
    hsvToRgb((hue + 360 - turn) % 360, saturation, Math.min(100, value + 6)),
    hsvToRgb(
      (hue + turn) % 360,
      Math.min(100, saturation + 4 + 8 * lightness),
      Math.max(0, value - 10 * (1 - 0.8 * lightness)),
    ),
  ];
  // An end on which the text of the card could not be read keeps the card's colour.
  return ends.map((end) => (contrastOf(end, text) < readable ? color : end)) as [Rgb, Rgb];
}

export function cardGradient(color: Rgb, alpha: number): string {
  const [hue, saturation] = rgbToHsv(...color);
  const turn = (8 * saturation) / 100;
  const first = tintColor(color, (hue + 360 - turn) % 360, 0.35, 0.87);
  const second = tintColor(color, (hue + turn) % 360, 1.3, 0.69);
  return `linear-gradient(135deg, ${toCssRgba(first, alpha)}, ${toCssRgba(second, alpha)})`;
}
