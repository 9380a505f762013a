import { colorSchemes, hexToRgb, hsvToRgb, type Rgb, rgbComponentsToHex } from '../../../core';

const FIELDS_IN_ROW = 8;

/** Saturation and value in percent of the two rows of each hue. */
const shades = [
  [40, 25],
  [80, 50],
  [65, 75],
  [50, 80],
  [30, 85],
  [20, 90],
  [10, 95],
  [5, 100],
  [100, 55],
  [90, 90],
  [85, 100],
  [75, 100],
  [65, 100],
  [50, 100],
  [35, 100],
  [25, 100],
] as const;

/** Eight greys, then twelve hues with two rows of shades each. */
export function rgbFieldColors(): Rgb[] {
  const greys = Array.from({ length: FIELDS_IN_ROW }, (_, k): Rgb => {
    const part = Math.trunc((255 * k) / 7);
    return [part, part, part];
  });
  const hues = Array.from({ length: 12 }, (_, k) => k * 30);
  return [...greys, ...hues.flatMap((hue) => shades.map(([s, v]) => hsvToRgb(hue, s, v)))];
}

/** A row for each named colour scheme, from its darkest or last colour to its first. */
export function paletteFieldColors(): Rgb[] {
  return [...colorSchemes.values()].flatMap((scheme) =>
    (scheme[FIELDS_IN_ROW] ?? []).map((text): Rgb => hexToRgb(text) ?? [255, 255, 255]).reverse(),
  );
}

export const sameColor = (a: Rgb | undefined, b: Rgb | undefined): boolean => a?.join() === b?.join();

/** The fields as markup. Arrow keys reach them all; the tab key stops at the selected or first one only. */
export function colorFieldsHtml(colors: readonly Rgb[], selected: Rgb | undefined, inRows: boolean): string {
  const stop = Math.max(0, selected ? colors.findIndex((color) => sameColor(color, selected)) : 0);
  return colors
    .map((color, i) => {
      const isSelected = selected !== undefined && sameColor(color, selected);
      const className = `tvl-colorpicker-color-field tvl-pressable${isSelected ? ' tvl-colorpicker-color-field-selected' : ''}`;
      const lineBreak = inRows && i % FIELDS_IN_ROW === FIELDS_IN_ROW - 1 ? '<br>' : '';
      return `<div class="${className}" role="button" tabindex="${i === stop ? 0 : -1}" aria-pressed="${isSelected}" aria-label="${rgbComponentsToHex(...color)}" style="background-color:rgb(${color.join()})"></div>${lineBreak}`;
    })
    .join('');
}
