/**
 * The sliders for zoom and stretch run from 0 to 200, with factor 1 in the middle: 1/3, 1 and 3 stand at 0, 100
 * and 200.
 */
export const factorToSlider = (factor: number): number =>
  factor >= 1 ? 50 * (1 + factor) : (50 * (3 * factor - 1)) / factor;

export const sliderToFactor = (value: number): number =>
  value >= 100 ? (2 * value) / 100 - 1 : 1 / (3 - (2 * value) / 100);
