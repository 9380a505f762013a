/*
 * Turns program text or pseudocode into a flowchart by way of the general import of rows. The
 * dialog hands its text to `FlowChart.read`, the chart found there becomes rows, and these are
 * imported with fixed view settings. A hook gives new categories their looks while the records are
 * on their way.
 */
import type { DiagramProperties } from '../../../../protocol';
import type { Grix } from '../../../component';
import { translate } from '../../../core';
import { importRows } from '../../csv/importRows';
import { ImportDialog } from '../../dialogs/importDialog';
import { UnreadableText } from '../../dialogs/unreadableText';
import type { Import, ImportRecords } from '../../transfer/records';
import { FlowChart } from './flowChart';
import { arrowFormats, itemFormats, makeFlowRows } from './flowRows';

/** How a flowchart is shown: from left to right, coloured by what its parts do. */
const flowchartSettings: DiagramProperties = {
  dl: 3,
  dl3d: 1,
  wtr: 0,
  wcl: 1,
  dce: 0,
  mri: 0,
  sdrao: 0,
  col: 3,
  ics: 'Greys',
  ico: 7,
  hrl: 0,
};

/** Gives the categories that the import makes their looks. */
function formatCategories({ it, rt }: ImportRecords): void {
  // A name without a format gives undefined, which `Object.assign` ignores, so that such a
  // category stays as it is.
  const formatOf = (formats: object, name: string | undefined) => {
    const format = (formats as Record<string, object | undefined>)[name ?? ''];
    return format && { tp: JSON.stringify(format) };
  };
  // Ids below 0 mark categories that this import makes; those with other ids keep the looks they
  // have.
  for (const category of it) if (category.ti < 0) Object.assign(category, formatOf(itemFormats, category.tn));
  for (const category of rt)
    if (category.tr < 0) Object.assign(category, formatOf(arrowFormats, category.tn));
}

const importFlowChart = (grix: Grix, rows: string[][]): Import =>
  importRows(grix, rows, {
    undoText: translate('insert_pseudocode'),
    withHeader: true,
    exactNames: true,
    view: flowchartSettings,
    recordsHook: formatCategories,
  });

/** Takes program text or pseudocode and draws it as a flowchart. */
export function showPseudocodeDialog(grix: Grix, withDropArea: boolean): void {
  new ImportDialog({
    id: 'tvl-insert-pseudocode-dialog',
    title: translate('insert_pseudocode'),
    accept: '.txt',
    tag: 'openpseudocode',
    open: translate('pc_open_file'),
    drop: translate('pc_drop_file'),
    direct: translate('pc_enter_data_direct'),
    withDropArea,
    indents: true,
    // The example replaces whatever text the dialog holds.
    tools: (dialog) => {
      const example = document.createElement('button');
      example.type = 'button';
      example.className = 'ui-button tvl-insert-example';
      example.textContent = translate('example');
      example.addEventListener('click', () => {
        dialog.text = translate('pc_example');
      });
      return [example];
    },
    read: async (text) => {
      const chart = await FlowChart.read(text);
      // Thrown before any rows are made, so a text without nodes never reaches the import.
      if (!chart.nodes.length) throw new UnreadableText(translate('pc_nothing_found'));
      const rows = await makeFlowRows(chart);
      return importFlowChart(grix, rows);
    },
  });
}
