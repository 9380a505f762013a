import { expect, it, vi } from 'vitest';

vi.stubGlobal('navigator', { language: 'en' });
vi.stubGlobal('matchMedia', () => ({ matches: false }));

const { fieldsForNewDate, getItemTimelineSpecs, getTimelineFields } = await import('./datePairs');

const span = (start: string, end: string | null = null) => ({ start, end, shape: null });
const type = (key: string, ...timeline: ReturnType<typeof span>[]) => ({
  key,
  label: key,
  fields: [],
  timeline,
});
const types = [
  type('', span('start', 'end')),
  type('task', span('due'), span('start', 'end')),
  type('person', span('birth', 'death')),
  type('place'),
];
const all = { start: undefined, end: undefined };

it('finds every pair of dates once, those of the own type first', () => {
  const startsOf = (data: Record<string, unknown>, chosen = all as { start?: string; end?: string }) =>
    getItemTimelineSpecs(data, types, { ...all, ...chosen }).map(({ start, end }) => `${start} ${end}`);
  expect(startsOf({ type: 'task', start: '2024', due: '2025', end: '' })).toEqual(['due null', 'start end']);
  expect(startsOf({ type: 'gone', birth: '1789', start: '1800' })).toEqual(['start end', 'birth death']);
  expect(startsOf({ start: '', end: '2024' })).toEqual([]);
  expect(startsOf({ start: '2024', founded: '1200' }, { start: 'founded' })).toEqual(['founded null']);
  expect(startsOf({ start: '2024' }, { start: 'founded' })).toEqual([]);
});

it('knows where a first date goes, and what to ask for', () => {
  const first = (data: Record<string, unknown>) => fieldsForNewDate(data, types, all)?.start;
  expect([first({ type: 'person' }), first({ type: 'place' }), first({})]).toEqual([
    'birth',
    'start',
    'start',
  ]);
  expect(getTimelineFields(types, all)).toEqual({
    sort: ['start', 'due', 'birth'],
    fields: ['start', 'end', 'due', 'birth', 'death', 'type'],
  });
  expect(getTimelineFields(types, { start: 'a', end: 'b' })).toEqual({ sort: ['a'], fields: ['a', 'b'] });
});
