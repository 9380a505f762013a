import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { hexToRgb } from './core';

const [light = '', dark = ''] = readFileSync(new URL('tokens.css', import.meta.url), 'utf8').split(
  '.tvl-ui-darkmode',
);

function brightness(scheme: string, name: string): number {
  const [red, green, blue] = hexToRgb(scheme.match(`--${name}: (#\\w+)`)![1]!)!.map((part) => {
    const value = part / 255;
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  }) as [number, number, number];
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

it.each([
  ['text-soft', 'panel'],
  ['text-soft', 'panel-sunk'],
  ['accent', 'panel'],
  ['accent', 'accent-soft'],
  ['accent', 'raised'],
  ['on-accent', 'accent'],
  ['danger', 'panel'],
  ['on-bar', 'bar'],
])('%s can be read on %s', (text, ground) => {
  for (const scheme of [light, dark]) {
    const [low, high] = [brightness(scheme, text), brightness(scheme, ground)].sort((a, b) => a - b);
    expect((high! + 0.05) / (low! + 0.05)).toBeGreaterThanOrEqual(4.5);
  }
});
