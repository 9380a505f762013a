/*
 * Each pair is checked in both directions, so the conversions must undo each other at these
 * points.
 */
import { expect, it } from 'vitest';
import { factorToSlider, sliderToFactor } from './zoomSlider';

it.each([
  [1 / 3, 0],
  [0.5, 50],
  [1, 100],
  [2, 150],
  [3, 200],
])('shows the factor %f at %i', (factor, value) => {
  expect(factorToSlider(factor)).toBeCloseTo(value);
  expect(sliderToFactor(value)).toBeCloseTo(factor);
});
