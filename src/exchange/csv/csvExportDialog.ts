/*
 * Offers the choices for a CSV export and hands them to the general export dialog, which gets the
 * text through the build callback. The inputs themselves hold the state: nothing is copied when
 * the dialog opens, and buildCsvExport receives what they show at the moment build is called.
 */
import type { Grix } from '../../component';
import { getLanguage, translate } from '../../core';
import { openExportDialog, textPreview } from '../dialogs/exportDialog';
import { checkBox } from '../dialogs/fields';
import { buildCsvExport } from './buildCsvExport';
import type { Separator } from './writeCsv';

/**
 * Each pair is the value that is written and the label that is shown; they differ for the tab,
 * which would be invisible in the list.
 */
const separators: [Separator, string][] = [
  [',', ','],
  [';', ';'],
  ['\t', 'Tab'],
];

/** Choices under a heading of their own. */
function column(title: string, lines: Node[]): HTMLElement {
  const group = document.createElement('div');
  group.setAttribute('role', 'group');
  // The label gives the group its name for screen readers. Both groups contain a box called
  // "description", and only the heading tells them apart.
  group.setAttribute('aria-label', title);
  group.append(title, ...lines);
  return group;
}

export function showExportDialog(grix: Grix, viaHost: boolean): Promise<void> {
  const separator = document.createElement('select');
  separator.className = 'tvl-separator';
  // The Option constructor takes the label first and the value second, the reverse of the pairs.
  for (const [value, label] of separators) separator.add(new Option(label, value));
  // Where the comma stands in numbers, spreadsheets expect the semicolon.
  separator.value = getLanguage() === 'en' ? ',' : ';';
  const separatorLine = document.createElement('label');
  separatorLine.append(translate('ec_separator'), separator);

  const box = (id: string, key: string, checked = false) => checkBox(id, translate(key), checked);
  // The only box that is ticked at the start; the optional columns have to be chosen.
  const [textLine, asText] = box('tvl-export-as-text', 'export_as_text', true);
  const [descriptionLine, itemDescription] = box('tvl-export-item-description', 'description');
  const [noteLine, itemNote] = box('tvl-export-item-note', 'note');
  const [urlLine, itemUrl] = box('tvl-export-item-url', 'url');
  const [nameLine, relationName] = box('tvl-export-relation-name', 'ec_relation_name');
  const [backNameLine, relationBackName] = box('tvl-export-relation-back-name', 'ec_relation_back_name');
  const [relationLine, relationDescription] = box('tvl-export-relation-description', 'description');
  const [categoryLine, relationCategory] = box('tvl-export-relation-category', 'category');
  const columns = document.createElement('div');
  columns.className = 'tvl-exchange-columns';
  columns.append(
    column(translate('ec_items'), [descriptionLine, noteLine, urlLine]),
    column(translate('ec_relations'), [nameLine, backNameLine, relationLine, categoryLine]),
  );

  return openExportDialog(grix, {
    id: 'tvl-export-csv-dialog',
    title: translate('export_csv_data'),
    choices: [separatorLine, textLine, columns],
    ...textPreview(),
    extension: 'csv',
    mimeType: 'text/csv',
    viaHost,
    // The select offers nothing but the values of `separators`, which is what makes the cast to
    // Separator hold.
    build: () =>
      buildCsvExport(grix, {
        separator: separator.value as Separator,
        asText: asText.checked,
        itemDescription: itemDescription.checked,
        itemNote: itemNote.checked,
        itemUrl: itemUrl.checked,
        relationName: relationName.checked,
        relationBackName: relationBackName.checked,
        relationDescription: relationDescription.checked,
        relationCategory: relationCategory.checked,
      }),
  });
}
