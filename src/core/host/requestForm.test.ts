/*
 * Checks that toForm encodes fields alike whether it returns URLSearchParams at once or a promised
 * Blob.
 */
import { expect, it } from 'vitest';
import { toForm } from './requestForm';

const request = { action: 'a&b', list: [1, 'ä'], none: undefined, empty: null, text: 'x=1 +ü€🚀\n%' };

it('writes a request as the fields of a form', () => {
  expect(String(toForm(request))).toBe(
    'action=a%26b&list%5B%5D=1&list%5B%5D=%C3%A4&text=x%3D1+%2B%C3%BC%E2%82%AC%F0%9F%9A%80%0A%25',
  );
});

it('writes a long one the same, in pieces', async () => {
  // Each repeat has 8 UTF-16 units, so 1,600,000 in all, above the 262,144 from which toForm
  // writes a Blob.
  const text = 'a🚀 "ü"\n'.repeat(200_000);
  const form = await toForm({ ...request, text });
  expect(form).toBeInstanceOf(Blob);
  const fields = new URLSearchParams(await (form as Blob).text());
  expect(fields.get('text') === text).toBe(true);
  expect(fields.getAll('list[]')).toEqual(['1', 'ä']);
});
