/*
 * Runs the template store on a `localStorage` that is replaced by a Map, and follows ids and
 * selection through adding, deleting, a refused write and a second store on the same data. The
 * steps build on each other: each expectation needs the ids that the earlier ones left.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { makeTemplateRecord } from './templateRecord';
import { TemplateStore } from './templateStore';

afterEach(() => vi.unstubAllGlobals());

it('serves browsers without a database from the local storage, whose free places are used again', async () => {
  const stored = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    removeItem: (key: string) => stored.delete(key),
    setItem: (key: string, value: string) => {
      if (value.includes('Too long')) throw new DOMException('No room', 'QuotaExceededError');
      stored.set(key, value);
    },
  });
  const store = new TemplateStore<{ Name: string }>('ItemTemplates');
  const add = (name: string) => store.addTemplate(makeTemplateRecord(name, { Name: name }));
  const names = async () => (await store.list()).map((template) => template.TemplateName);
  for (const name of ['Alpha', 'beta', 'Gamma']) await add(name);
  // Ids count from 0 here, so this deletes beta and leaves Gamma, added last, selected with 2.
  await store.deleteTemplate(1);
  expect(store.selected).toBe(2);
  await add('delta');
  expect(store.selected).toBe(1);
  expect(await names()).toEqual(['Alpha', 'delta', 'Gamma']);
  // Four were added, but delta took place 1, which beta had left.
  expect(stored.get('template_ItemTemplates_Templates_maxindex')).toBe('3');

  // `addTemplate` selects only after the write has succeeded, so delta stays selected.
  await expect(add('Too long')).rejects.toThrow();
  expect(await names()).toEqual(['Alpha', 'delta', 'Gamma']);
  const reopened = new TemplateStore<{ Name: string }>('ItemTemplates');
  expect(await reopened.getSelectedTemplate()).toMatchObject({ id: 1, Name: 'delta' });
  await store.deleteTemplate(1);
  // This store read the selected id when it was made and still holds 1, whose record is gone.
  expect(await reopened.getSelectedTemplate()).toBeUndefined();
  expect(store.hasSelectedTemplate()).toBe(false);
});
