import { expect, it } from 'vitest';
import { newGuid, uniqueValues, utf8Length } from './lists';

it('compares by text, measures bytes and makes ids', () => {
  expect(uniqueValues([3, '3', 4, 3])).toEqual([3, 4]);
  expect(utf8Length('aü€🚀')).toBe(10);
  expect(() => utf8Length('\ud800')).toThrow();
  expect(newGuid()).toMatch(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/);
});
