/*
 * Builds a text field that suggests categories: each search asks for up to 50 of one kind, and
 * `arrange` sifts the reply before the shared picker lists it.
 */
import { isSameName, sendSearchAction } from '../../core';
import type { Workspace } from '../../workspace';
import { createPicker, type Picker, type PickerOptions, toEntry } from './picker';

export interface CategoryPickerOptions extends PickerOptions {
  /** 0 item categories, 1 relation categories. */
  kind: 0 | 1;
  /** First entry of the full list, with the id -1. */
  extraEntry?: string;
  /** Names that are not offered. */
  excluded?: string[];
}

export function createSelectCategoryControl(
  grix: Workspace,
  container: Element,
  id: string,
  { kind, extraEntry = '', excluded = [], ...options }: CategoryPickerOptions,
): Picker {
  return createPicker(container, id, options, {
    name: 'category',
    search: (search, answer) => {
      const { database } = grix.session;
      const request = { search, maxsearchresults: 50, templatetype: kind, database };
      sendSearchAction({ action: 'searchtemplate', ...request }, answer);
    },
    arrange: (entries, text) => {
      // Names are left out after the reply was limited, so 3 excluded ones among 50 leave 47.
      const offered = entries.filter(({ value }) => !excluded.some((name) => isSameName(name, value)));
      // Only an empty search text gives the full list, so typing "a" already drops the extra
      // entry.
      return text === '' && extraEntry ? [toEntry(-1, extraEntry), ...offered] : offered;
    },
  });
}
