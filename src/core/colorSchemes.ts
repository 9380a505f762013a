import * as chromatic from 'd3-scale-chromatic';
import { hexToRgb, type Rgb } from './colors';

/** Palettes of one scheme by their number of colours, as "#rrggbb" texts. */
export type ColorScheme = Readonly<Record<number, readonly string[]>>;

const sequential =
  'Greys YlGn YlGnBu GnBu BuGn PuBuGn PuBu BuPu RdPu PuRd OrRd YlOrRd YlOrBr Purples Blues Greens Oranges Reds';
const diverging = 'PuOr BrBG PRGn PiYG RdBu RdGy RdYlBu Spectral RdYlGn';
const qualitative = 'Accent Dark2 Paired Pastel1 Pastel2 Set1 Set2 Set3';

/** The named colour schemes, in the order in which they are offered. Each begins with three colours. */
export const colorSchemes: Readonly<Record<string, ColorScheme>> = Object.fromEntries(
  `${sequential} ${diverging} ${qualitative}`.split(' ').map((name) => {
    const list = (chromatic as unknown as Record<string, (string | string[])[]>)[`scheme${name}`];
    const palettes = Array.isArray(list[3])
      ? list.filter(Array.isArray)
      : list.slice(2).map((_, i) => (list as string[]).slice(0, i + 3));
    return [name, Object.fromEntries(palettes.map((palette) => [palette.length, palette]))];
  }),
);

/**
 * The scheme of `count` colours that holds the colour nearest to the given one: its name, the place of that colour
 * and the distance between the two (0 to 441).
 */
export function pickColorScheme(color: Rgb, count: number): [string, number, number] {
  let best: [string, number, number] = ['', 0, Number.POSITIVE_INFINITY];
  for (const [name, scheme] of Object.entries(colorSchemes)) {
    for (const [index, text] of (scheme[count] ?? []).entries()) {
      const other = hexToRgb(text) ?? [0, 0, 0];
      const distance = Math.hypot(...color.map((part, i) => part - other[i]));
      if (distance < best[2]) best = [name, index, distance];
    }
  }
  return best;
}
