/*
 * Checks the forecast's bar heights, dates, weekend marks and line about waiting cards, with a
 * fixed clock and in two languages.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { setLanguage } from '../../../core';
import { forecastChartHtml } from './forecastChart';

afterEach(() => {
  vi.useRealTimers();
  setLanguage('en');
});

it('draws what is due on each of the next days', () => {
  // Months count from 0, so this is Friday, March 27, late in the evening; the last of 14 columns
  // is April 10.
  vi.useFakeTimers({ now: new Date(2026, 2, 27, 23) });
  const counts = Array<number>(14).fill(0);
  expect(forecastChartHtml(counts, 20, 5)).toBe('');
  counts[13] = 1;
  const html = forecastChartHtml(counts, 20, 5);
  const heights = [...html.matchAll(/height:(\d+)px/g)].map(([, height]) => Number(height));
  // Thirteen empty days keep the minimum height, and the largest count gets the full one.
  expect(heights).toEqual([...Array(13).fill(2), 30]);
  // The clock changes in between.
  expect(html).toContain('Friday, April 10: 1 due');
  expect(html).toContain('5 are waiting');
  expect(html).toMatch(/<b>Sat<\/b>.*<b>Sun<\/b>.*<span>Mon<\/span>/s);
  expect(forecastChartHtml(counts, 0, 5)).not.toContain('waiting');
  setLanguage('es');
  expect(forecastChartHtml(counts, 20, 0)).toMatch(/<b>sáb<\/b>/);
});
