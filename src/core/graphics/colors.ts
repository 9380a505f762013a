/** Red, green and blue, each 0 to 255. */
export type Rgb = [number, number, number];

/** What stored formats hold: an RGB list, its JSON text, or "#rrggbb" or "#rgb". */
export type ColorValue = string | Rgb | readonly number[] | null | undefined;

const slateGrey: Rgb = [100, 116, 139];
const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(high, value));

/** Hue 0 to 360, saturation and value 0 to 100. */
export function hsvToRgb(hue: number, saturation: number, value: number): Rgb {
  const s = clamp(saturation, 0, 100) / 100;
  const v = clamp(value, 0, 100) / 100;
  const x = (clamp(hue, 0, 360) % 360) / 60;
  const sector = Math.floor(x);
  const f = x - sector;
  const p = v * (1 - s);
  const q = v * (1 - s * f);
  const t = v * (1 - s * (1 - f));
  const [r, g, b] = [
    [v, t, p],
    [q, v, p],
    [p, v, t],
    [p, q, v],
    [t, p, v],
    [v, p, q],
  ][sector] as Rgb;
  return [Math.round(255 * r), Math.round(255 * g), Math.round(255 * b)];
}

export function rgbToHsv(r: number, g: number, b: number): [number, number, number] {
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  let hue = 0;
  if (range > 0) {
    if (max === r) hue = ((g - b) / range) % 6;
    else if (max === g) hue = (b - r) / range + 2;
    else hue = (r - g) / range + 4;
  }
  return [(hue * 60 + 360) % 360, max === 0 ? 0 : (100 * range) / max, (100 * max) / 255];
}

export const rgbComponentsToHex = (r: number, g: number, b: number): string =>
  `#${(r * 65536 + g * 256 + b).toString(16).padStart(6, '0')}`;

export function hexToRgb(text: string): Rgb | undefined {
  const digits = /^#?([0-9a-f]{3}|[0-9a-f]{6})$/i.exec(text)?.[1];
  if (!digits) return undefined;
  const long = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const packed = Number.parseInt(long, 16);
  return [packed >> 16, (packed >> 8) & 255, packed & 255];
}

/** The components of any stored colour; undefined when it is missing or no colour. */
export function readColor(value: ColorValue): Rgb | undefined {
  let list: unknown = value;
  if (typeof value === 'string') {
    if (!value.startsWith('[')) return value.startsWith('#') ? hexToRgb(value) : undefined;
    try {
      list = JSON.parse(value);
    } catch {
      return undefined;
    }
  }
  if (!Array.isArray(list) || list.length < 3) return undefined;
  const [r, g, b] = list.map(Number) as Rgb;
  return Number.isFinite(r + g + b) ? [r, g, b] : undefined;
}

export const toCssRgb = (value: ColorValue): string => `rgb(${(readColor(value) ?? [0, 0, 0]).join(',')})`;

export const toCssRgba = (value: ColorValue, alpha: number): string =>
  `rgba(${(readColor(value) ?? [0, 0, 0]).join(',')},${alpha})`;

/** Picks what is readable on the colour. */
export const contrastVariant = <T>(color: readonly number[], forDark: T, forLight: T): T =>
  (0.299 * color[0]! + 0.587 * color[1]! + 0.114 * color[2]!) / 255 > 0.75 ? forLight : forDark;

/** Reads a text "rgb(r, g, b)", or the packed number in which some web views report a text colour. */
export function parseRgbColor(color: string | number): Rgb | undefined {
  if (typeof color === 'string') {
    const parts = /^\s*rgb\s*\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*\)\s*$/i.exec(color);
    return parts ? [Number(parts[1]), Number(parts[2]), Number(parts[3])] : undefined;
  }
  const packed = Math.trunc(color);
  if (!(packed >= 0 && packed < 16777216)) return undefined;
  return [Math.floor(packed / 65536), Math.floor(packed / 256) % 256, packed % 256];
}

/** The colour moved toward the target by a fraction from 0 to 1. */
export function mixColor(color: string, target: readonly number[], fraction: number): string {
  const from = hexToRgb(color) ?? slateGrey;
  return toCssRgb(from.map((part, i) => Math.round((1 - fraction) * part + fraction * target[i]!)));
}

/** Up to two initials of a name. */
export const initials = (name: string): string =>
  name
    .trim()
    .split(/\s+/)
    .slice(0, 2)
    .map((word) => [...word][0]?.toUpperCase() ?? '')
    .join('');
