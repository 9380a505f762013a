import { hsvToRgb, type Rgb } from '../../core';

type Shade = readonly [saturation: number, value: number];

/** Eight greys, then dark, strong and pale variants of eight hues. */
export function getBasicColors(): Rgb[] {
  const greys = Array.from({ length: 8 }, (_, part): Rgb => {
    const channel = Math.round((part * 255) / 7);
    return [channel, channel, channel];
  });
  const hues = [0, 30, 55, 120, 175, 210, 265, 320];
  const rows: Shade[] = [
    [85, 70],
    [80, 95],
    [30, 100],
  ];
  return [...greys, ...rows.flatMap((shade) => hues.map((hue) => hsvToRgb(hue, ...shade)))];
}

/** A row of eight shades for each of 24 hues. */
export function getFurtherColors(): Rgb[] {
  const shades: Shade[] = [
    [100, 35],
    [100, 55],
    [95, 75],
    [85, 95],
    [65, 100],
    [45, 100],
    [28, 100],
    [12, 100],
  ];
  return Array.from({ length: 24 }, (_, step) => shades.map((shade) => hsvToRgb(15 * step, ...shade))).flat();
}
