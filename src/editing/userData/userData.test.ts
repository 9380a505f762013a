/*
 * Exercises UserData on a stub workspace that holds nothing but diagram properties, together with
 * the functions that format values, name definitions and read an item's data. Custom definitions
 * go in as udf and udt, are normalized and merged with the built-in ones, and come out through the
 * schema and its lookups. The language is shared state, so it goes back to English after each
 * test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { setLanguage } from '../../core';
import type { Workspace } from '../../workspace';
import { getUserData } from './storedValues';
import { UserData } from './userData';
import { formatUserDataValue, getDefinitionLabel } from './valueTexts';

vi.stubGlobal('navigator', { language: 'en' });
afterEach(() => setLanguage('en'));

/**
 * The session is returned too, so that a test can swap its properties after UserData was built.
 */
function open(diagramProperties: object) {
  const session = { diagramProperties };
  return { session, data: new UserData({ session } as unknown as Workspace) };
}

it('joins the fields and types of a knowledge base with those that all have', () => {
  const { session, data } = open({
    udf: [
      { key: 'start', type: 'text' },
      { key: 'a b', type: 'date' },
      { key: 'type' },
      { key: '__proto__' },
      null,
      { key: 'cost', type: 'money', label: '', decimals: 7.6, table: 0, options: ['a', 'b c'], extra: 1 },
      { key: 'weight', type: 'number', decimals: '2' },
    ],
    udt: [
      {
        key: '',
        label: 'Plain',
        fields: ['location', 'a b'],
        timeline: [{ start: '' }, { start: 'due', shape: 'point' }],
      },
      { key: 'a b' },
      { key: 'project' },
    ],
  });
  const { fields, types } = data.getUserDataSchema();
  // The own "start" keeps the first place, since a replacement is spliced in at the same index;
  // the records with an invalid or reserved key, and null, are dropped.
  expect(fields.map(({ key }) => key).join(' ')).toBe(
    'start end due birth death birthplace deathplace location status priority estimate assignee cost weight',
  );
  expect(fields[0]).toEqual({ key: 'start', type: 'text', label: 'start' });
  // An unknown type becomes text and an empty label the key. Decimals of 7.6 round to 8 and are
  // capped at 6, while the string "2" is ignored. Only a literal false is kept for table, so 0
  // disappears.
  expect(fields.slice(-2)).toEqual([
    { key: 'cost', type: 'text', label: 'cost', decimals: 6, options: ['a'] },
    { key: 'weight', type: 'number', label: 'weight' },
  ]);
  expect(types.map(({ key }) => key)).toEqual(['', 'task', 'milestone', 'event', 'person', 'project']);
  // The span with an empty start is dropped, and the unknown shape "point" turns into null.
  const timeline = [{ start: 'due', end: null, shape: null }];
  expect(data.findUserDataType('')).toEqual({ key: '', label: 'Plain', fields: ['location'], timeline });
  expect(data.findUserDataType('none')).toBeNull();

  // Worked out once for all callers, until there are other settings.
  expect(data.getUserDataSchema().fields).toBe(fields);
  // A new settings object no longer matches the remembered one, so the next lookup merges again
  // and the built-in date field returns.
  session.diagramProperties = {};
  expect(data.findUserDataField('start')?.type).toBe('date');
});

it.each([
  ['en', 'estimate', 2, '2'],
  ['en', 'estimate', 2.26, '2.3'],
  ['en', 'estimate', 100, '100'],
  ['de', 'cost', 1.5, '1,5'],
  ['en', 'estimate', 'many', 'many'],
  ['en', 'paid', true, 'Yes'],
  ['en', 'paid', false, ''],
  ['en', 'paid', 'false', ''],
  ['de', 'status', 'inprogress', 'In Arbeit'],
  ['en', 'status', 'constructor', 'constructor'],
  ['en', 'grade', 'a', 'Very good'],
  ['en', 'start', '2024-05-01T10:07', '05/01/2024 10:07 AM'],
  ['en', 'unknown', 5, '5'],
])('in %s the %s %j reads "%4$s"', (language, key, value, text) => {
  const { data } = open({
    udf: [
      { key: 'cost', type: 'number', decimals: 2 },
      { key: 'paid', type: 'flag' },
      { key: 'grade', type: 'choice', options: ['a'], optionLabels: { a: 'Very good' } },
    ],
  });
  setLanguage(language);
  expect(formatUserDataValue(data.findUserDataField(key), value)).toBe(text);
});

it('finds no value that an item doesn’t have', () => {
  const properties = '{"ud":{"valueOf":7}}';
  const read = (key: string) => getUserData(properties)[key];
  // The record has no prototype, so inherited names read as undefined while an own "valueOf" is
  // still found.
  expect(['valueOf', 'constructor', '__proto__'].map(read)).toEqual([7, undefined, undefined]);
});

it('names types and fields in the language of the user', () => {
  setLanguage('de');
  const { data } = open({ udf: [{ key: 'cost', label: 'Kosten' }] });
  expect(data.getUserDataTypeOptions()[1]).toEqual({ value: 'task', label: 'Aufgabe' });
  expect(getDefinitionLabel(data.findUserDataField('cost')!)).toBe('Kosten');
});
