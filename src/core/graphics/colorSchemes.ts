import { hexToRgb, type Rgb } from './colors';
import { colorTable } from './colorTable';

/** Palettes of one scheme by their number of colours, as "#rrggbb" texts. */
type ColorScheme = Readonly<Record<number, readonly string[]>>;

const readPalette = (digits: string): string[] => digits.match(/.{6}/g)!.map((color) => `#${color}`);

/** The named colour schemes, in the order in which they are offered. Each begins with three colours. */
export const colorSchemes: ReadonlyMap<string, ColorScheme> = new Map(
  colorTable
    .trim()
    .split('\n')
    .map((line) => {
      const [name, ...texts] = line.split(' ');
      const palettes = texts.map(readPalette);
      const [first] = palettes;
      const all = palettes.length > 1 ? palettes : first.slice(2).map((_, i) => first.slice(0, i + 3));
      return [name, Object.fromEntries(all.map((palette) => [palette.length, palette]))];
    }),
);

/**
 * The scheme of `count` colours that holds the colour nearest to the given one: its name, the place of that colour
 * and the distance between the two (0 to 441).
 */
export function pickColorScheme(color: Rgb, count: number): [string, number, number] {
  let best: [string, number, number] = ['', 0, Number.POSITIVE_INFINITY];
  for (const [name, scheme] of colorSchemes) {
    for (const [index, text] of (scheme[count] ?? []).entries()) {
      const other = hexToRgb(text) ?? [0, 0, 0];
      const distance = Math.hypot(...color.map((part, i) => part - other[i]));
      if (distance < best[2]) best = [name, index, distance];
    }
  }
  return best;
}
