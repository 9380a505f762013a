/*
 * Builds a text field that suggests items, at most 200 for one search, and lists the reply as it
 * came.
 */
import { sendSearchAction } from '../../core';
import type { Workspace } from '../../workspace';
import { createPicker, type Picker, type PickerOptions } from './picker';

export function createSelectItemControl(
  grix: Workspace,
  container: Element,
  id: string,
  options: PickerOptions = {},
): Picker {
  return createPicker(container, id, options, {
    name: 'item',
    search: (search, answer) => {
      // Read at each search, so the request names the session's present database.
      const { database } = grix.session;
      sendSearchAction({ action: 'search', search, maxsearchresults: 200, database }, answer);
    },
  });
}
