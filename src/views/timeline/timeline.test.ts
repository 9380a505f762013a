import { expect, it, vi } from 'vitest';

// Static imports are evaluated before any line of this module, so the modules under test are
// loaded with await import below, once these globals exist.
vi.stubGlobal('navigator', { language: 'en' });
vi.stubGlobal('matchMedia', () => ({ matches: false }));

const { addSteps, chooseSnapUnit, chooseTickUnit, snapTimelineTime } = await import('./dates/calendarSteps');
const { findItemByName, readEntries } = await import('./dates/entries');
const { assignTimelineLanes } = await import('./painting/lanes');
const { readMoment, writeMoment } = await import('./dates/moments');
const { computeDragResult, computeTimelineDrop } = await import('./dates/movedDates');
const { paintEntries } = await import('./painting/paintEntries');
const { TimeRange } = await import('./timeRange');

/**
 * Destructuring a dynamic import gives values only, so the type is taken from a parameter.
 */
type Step = Parameters<typeof snapTimelineTime>[1];
const day = 86_400_000;
/**
 * Works only for text that readMoment can read; for other text it yields undefined and this
 * throws.
 */
const at = (text: string) => readMoment(text)!.time;
const stored = (time: number) => writeMoment({ time, precision: 't' });
const step = (unit: Step['unit'], count = 1): Step => ({ unit, count });

it.each([
  ['2024', '2024'],
  ['2024-03', '2024-03'],
  ['2024-03-05 14:30', '2024-03-05T14:30'],
  ['2024-03-05T14:30:59 or so', '2024-03-05T14:30'],
  ['2024-3-5', '2024-03-05'],
  ['-0044-03-15', '-0044-03-15'],
  ['00-44', '-0044'],
  ['0050-02-01', '0050-02-01'],
  ['12345', undefined],
  ['soon', undefined],
])('reads the date %s', (text, expected) => {
  // Text that can't be read passes through as undefined and is compared as such.
  const moment = readMoment(text);
  expect(moment && writeMoment(moment)).toBe(expected);
});

it('counts on the calendar', () => {
  // 31 February doesn't exist: in a leap year it runs over by two days, to 2 March.
  expect(stored(addSteps(at('2024-01-31'), step('month')))).toBe('2024-03-02T00:00');
  // Years before zero are rounded down too: -7 goes to -10, not to -5.
  expect(stored(snapTimelineTime(at('-0007-05-03'), step('year', 5)))).toBe('-0010-01-01T00:00');
  expect(stored(snapTimelineTime(at('2024-08-20T14:37'), step('minute', 15)))).toBe('2024-08-20T14:30');
  // Weeks begin on the same day, from whichever of their days one looks.
  const weeks = ['2024-03-03', '2024-03-07', '2024-03-09'].map((text) =>
    stored(snapTimelineTime(at(text), step('day', 7))),
  );
  expect(new Set(weeks)).toEqual(new Set(['2024-03-03T00:00']));
});

it('chooses ticks from minutes to ages, and finer steps for dates', () => {
  const steps = [1 / 24, 1, 30, 400, 1_461_000].map((days) => {
    // Pixels per millisecond when 1000 pixels show that many days, from an hour up to 4000 years.
    const scale = 1000 / (days * day);
    return [chooseTickUnit(scale), chooseSnapUnit(scale)].map(({ unit, count }) => `${count} ${unit}`);
  });
  expect(steps).toEqual([
    ['5 minute', '1 minute'],
    ['3 hour', '5 minute'],
    ['7 day', '1 day'],
    ['1 month', '1 month'],
    ['500 year', '10 year'],
  ]);
});

it('keeps the range between an hour and 4000 years, and what is under the pointer in its place', () => {
  const range = new TimeRange();
  range.width = 1000;
  // The ends are the wrong way round, so the span is negative and becomes the shortest one.
  range.set(at('2024'), at('1990'));
  expect(range.span).toBe(day / 24);
  range.set(at('2000'), at('2010'));
  const time = range.timeAt(250);
  // Ten years become five, and a quarter of them still lies left of the pointer at 250.
  range.set(...range.zoomed(0.5, 250));
  expect(range.xOf(time)).toBeCloseTo(250);
  range.set(...range.zoomed(1e9, 250));
  expect(range.span).toBe(4000 * 365.25 * day);
});

const entry = (start: string, end?: string) =>
  readEntries([{ item: 1, name: 'One', start, end, category: -1, startField: 'start', endField: 'end' }])[0]!;

// Each row gives the mode, the entry, the step, how many steps, and the expected start and end. An
// undefined date is left as it is stored, null removes it: in the last row the start reaches the
// end, and one date remains.
it.each([
  // A life keeps its years, unless it is moved by less.
  ['move', entry('1789', '1850'), step('year'), 2, '1791', '1852'],
  ['move', entry('1789', '1850'), step('month'), 24, '1791', '1852'],
  ['move', entry('1789', '1850'), step('month'), 3, '1789-04', '1850-04'],
  ['move', entry('2024-03-05 14:30'), step('day'), 1, '2024-03-06T14:30', undefined],
  ['move', entry('2024-03-05'), step('minute', 30), 3, '2024-03-05T01:30', undefined],
  ['move', entry('1850-05-03', '1850'), step('year'), 1, '1851-05-03', '1851'],
  // What is not dragged stays as it is stored.
  ['start', entry('1789', '1850'), step('day'), 14, '1789-01-15', undefined],
  ['end', entry('1789', '1850'), step('day'), 14, undefined, '1850-01-15'],
  ['end', entry('2024-03'), step('day'), 2, undefined, '2024-03-03'],
  ['start', entry('2024-03-01', '2024-03-05'), step('day'), 4, '2024-03-05', null],
] as const)('drags the %s of an entry', (mode, dragged, by, steps, start, end) => {
  const result = computeDragResult(dragged, mode, by, steps);
  expect(result.start && writeMoment(result.start)).toBe(start);
  expect(result.end && writeMoment(result.end)).toBe(end);
});

it('drops an item with its length and its time of day, and gives others the time under the pointer', () => {
  const drop = (...parameters: Parameters<typeof computeTimelineDrop>) => {
    const { start, end } = computeTimelineDrop(...parameters);
    return [start, end].map((date) => date && writeMoment(date));
  };
  const source = entry('2024-03-05T14:30', '2024-03-31');
  // The month changes from March to May, while the 5th at 14:30 and the length of the entry stay.
  expect(drop(source, at('2024-05-20'), step('month'))).toEqual(['2024-05-05T14:30', '2024-05-31']);
  // Without a source the step decides the precision: whole days drop the time, quarters of an hour
  // turn 17:44 into 17:30.
  expect(drop({}, at('2024-05-20T17:44'), step('day'))).toEqual(['2024-05-20', undefined]);
  expect(drop({}, at('2024-05-20T17:44'), step('minute', 15))).toEqual(['2024-05-20T17:30', undefined]);
});

it('gives an item that matters its lane before others, and counts those that find none', () => {
  const entries = readEntries(
    ['2024-01-01', '2024-01-02', '2024-01-03', '2024-06-01'].map((start, item) => ({
      item,
      name: '',
      start,
      category: -1,
    })),
  );
  // One lane at 2 pixels a day. Each entry takes 8 + 6 + 50 + 12 = 76 pixels, so the starts at 0,
  // 2 and 4 collide, while June, at about 304, is free.
  const lanes = (wanted: number) =>
    assignTimelineLanes(
      entries,
      1,
      2 / day,
      () => 50,
      ({ item }) => item === wanted,
    );
  expect([...lanes(-1).laneOf]).toEqual([0, -1, -1, 0]);
  // The third entry is placed first, from 4 to 80, which leaves no room for those from 0 and 2.
  expect([...lanes(2).laneOf]).toEqual([-1, -1, 0, 0]);
  // Both starts fall into the first 60 pixels, so they form one group.
  expect(lanes(2).groups.map(({ entries }) => entries.length)).toEqual([2]);
});

it('finds an item by its whole name first, then by how it begins, then by any part', () => {
  const entries = readEntries(
    ['Moon landing', 'The Moon', 'Moon', 'Moonrise'].map((name, item) => ({
      item,
      name,
      start: `200${item}`,
      category: -1,
    })),
  );
  const find = (text: string, index = 0) => findItemByName(entries, text, index);
  // An index beyond the last match gives the last one: "moo" begins the names 0, 2 and 3, so 1
  // finds 2 and 9 finds 3. Blank text finds nothing.
  expect([
    find(' moon '),
    find('moon', 5),
    find('moo', 1),
    find('moo', 9),
    find('e moon'),
    find('  '),
  ]).toEqual([2, 2, 2, 3, 1, -1]);
});

it('draws a date alone as a point, wherever it lies', () => {
  const range = new TimeRange();
  range.width = 1274;
  // All starts, 1600 to 1999, lie inside this range, so no entry is skipped as out of sight.
  range.set(at('1583'), at('2032'));
  const entries = readEntries(
    Array.from({ length: 400 }, (_, index) => ({
      item: index,
      name: '',
      start: String(1600 + index),
      category: -1,
      shape: index % 2 ? ('milestone' as const) : undefined,
    })),
  );
  const drawn = { arc: 0, lineTo: 0, roundRect: 0 };
  // Every property reads as a function, so any drawing call works. The setter must return true, or
  // assigning a style would throw in a module.
  const context = new Proxy({} as CanvasRenderingContext2D, {
    get: (_target, key) => () => {
      if (key in drawn) drawn[key as keyof typeof drawn]++;
    },
    set: () => true,
  });
  // A new array holds zeros, which puts all entries in lane 0; a negative lane would leave them
  // undrawn.
  const lanes = { laneOf: new Int16Array(400), groups: [] };
  const labels = { get: () => ({ text: '', width: 0 }) } as unknown as Parameters<typeof paintEntries>[4];
  const look = { color: '', selected: false, lifted: false };
  const style = {} as Parameters<typeof paintEntries>[5];
  paintEntries(context, entries, lanes, range, labels, style, () => look);
  // Half of the 400 are dots with one arc each, the other 200 diamonds with three lines each.
  expect(drawn).toMatchObject({ arc: 200, lineTo: 600 });
});
