import { expect, it } from 'vitest';
import { makeReply } from '../testing/makeReply';
import { findSwitchSet } from './cardSwitches';

it('knows a list of questions, also where the diagram shows no descriptions', () => {
  const list = (name: string) =>
    makeReply(Array.from({ length: 8 }, (_, k) => ({ name: `${name} ${k}?`, description: 'An answer' })));
  const bare = list('Why is that so, number');
  for (const record of bare.i) Object.assign(record, { dt: '', d: 1 });
  expect(findSwitchSet(list('Why is that so, number'), '')).toBe('_s');
  expect(findSwitchSet(bare, '')).toBe('_s');
  for (const record of bare.i) record.n = 'Mars';
  expect(findSwitchSet(bare, '')).toBe('');
});
