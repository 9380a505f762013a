/*
 * Checks how stored texts become numbers, flags and strings, and how device settings build on
 * that. A Map behind a fake local storage supplies the entries, and one key refuses every write as
 * a full disk would. Removing the fake in the middle of a test shows what still holds without
 * storage.
 */
import { afterEach, expect, it, vi } from 'vitest';
import * as settings from './browserStorage';
import { getSetting, setSetting } from './deviceSettings';

const fill = (entries: Record<string, string>) => {
  const stored = new Map(Object.entries(entries));
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => {
      if (key === 'full') throw new DOMException('No room', 'QuotaExceededError');
      stored.set(key, value);
    },
  });
};
afterEach(() => vi.unstubAllGlobals());

it('reads numbers and flags within their bounds', () => {
  fill({ large: '250', cut: '-2.7', word: 'true', two: '2', zero: '0', empty: '' });
  expect(settings.getStoredInt('large', 50, 10, 200)).toBe(200);
  // The fallback is given as it is, not cut to the maximum of 200.
  expect(settings.getStoredInt('missing', 500, 10, 200)).toBe(500);
  expect(settings.getStoredInt('cut', 5)).toBe(-2);
  expect(settings.getStoredInt('word', 90, 70, 99)).toBe(90);
  // A word and an empty text are no numbers, so both give the fallback.
  expect(['word', 'two', 'zero', 'empty'].map((key) => settings.getStoredBool(key, true))).toEqual([
    true,
    true,
    false,
    true,
  ]);
  expect(settings.getStoredString('empty', 'x')).toBe('x');
});

it('gives the value back whether it can be stored or not', () => {
  fill({});
  expect(settings.storeValue('flag', false)).toBe(false);
  expect(settings.getStoredBool('flag', true)).toBe(false);
  expect(settings.storeValue('full', 7)).toBe(7);
  vi.unstubAllGlobals();
  expect(settings.storeValue('any', 'text')).toBe('text');
  expect(settings.getStoredString('any', 'default')).toBe('default');
});

it('keeps what the user sets, also without storage', () => {
  // Filled before the first getSetting, which reads each setting once and remembers it.
  fill({ rotationspeed2d: '900', browsealwaysload: '1' });
  expect([getSetting('rotationspeed2d'), getSetting('browsealwaysload')]).toEqual([200, true]);
  setSetting('browsealwaysload', false);
  expect(settings.getStoredString('browsealwaysload', '')).toBe('0');
  vi.unstubAllGlobals();
  setSetting('rotationspeed2d', 50);
  // Nothing could be written, so 50 comes from the remembered values.
  expect(getSetting('rotationspeed2d')).toBe(50);
  expect(getSetting('userinterfacescheme')).toBe('b');
});
