import { expect, it } from 'vitest';
import { newGuid, runSequential, uniqueValues, utf8Length } from './lists';

it('runs steps one after another, also thousands that answer at once', async () => {
  const list = Array.from({ length: 20_000 }, (_, i) => i);
  let sum = 0;
  runSequential(
    list,
    (n, next: (result: number) => void) => next(n),
    (results) => {
      sum = results.reduce((a, b) => a + b, 0);
    },
  );
  expect(sum).toBe(199_990_000);

  const order: string[] = [];
  const results = await new Promise((resolve) =>
    runSequential(
      [3, 1, 2],
      (n, next: (result: number) => void) => {
        order.push(`start ${n}`);
        setTimeout(() => {
          order.push(`end ${n}`);
          next(n * 10);
        }, n);
      },
      resolve,
    ),
  );
  expect(results).toEqual([30, 10, 20]);
  expect(order).toEqual(['start 3', 'end 3', 'start 1', 'end 1', 'start 2', 'end 2']);
});

it('compares by text, measures bytes and makes ids', () => {
  expect(uniqueValues([3, '3', 4, 3])).toEqual([3, 4]);
  expect(utf8Length('aü€🚀')).toBe(10);
  expect(() => utf8Length('\ud800')).toThrow();
  expect(newGuid()).toMatch(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/);
});
