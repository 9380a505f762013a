/*
 * Turns typed or opened program text into a flowchart in the diagram. The dialog hands the text to
 * FlowChart.read, makeFlowRows makes a table of the chart, and importRows brings that in like any
 * table with a header. While the records are prepared, formatCategories gives new categories their
 * shapes and colours, looked up by the kind names that the table uses as categories.
 */
import type { DiagramProperties } from '../../../protocol';
import type { Grix } from '../../component';
import { translate } from '../../core';
import { importRows } from '../csv/importRows';
import { toolButton } from '../dialogs/fields';
import { ImportDialog } from '../dialogs/importDialog';
import { UnreadableText } from '../dialogs/unreadableText';
import { leftToRight } from '../transfer/prepareView';
import type { Import, ImportRecords } from '../transfer/records';
import { FlowChart } from './flowChart';
import { arrowFormats, itemFormats, makeFlowRows } from './flowRows';

/** How a flowchart is shown: from left to right, coloured by what its parts do. */
const flowchartSettings: DiagramProperties = {
  ...leftToRight,
  col: 3,
  ics: 'Greys',
  ico: 7,
  hrl: 0,
};

/** Gives the categories that the import makes their looks. */
function formatCategories({ it, rt }: ImportRecords): void {
  // A name without a format gives undefined, which Object.assign skips, so that category stays as
  // it is. "while" gives { tp: '{"is":"hexagon"}' }.
  const formatOf = (formats: object, name: string | undefined) => {
    const format = (formats as Record<string, object | undefined>)[name ?? ''];
    return format && { tp: JSON.stringify(format) };
  };
  // A negative id marks a category that this import creates; those that exist already keep their
  // looks.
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
    tools: (dialog) => [
      toolButton('tvl-insert-example', translate('example'), () => dialog.replace(translate('pc_example'))),
    ],
    read: async (text) => {
      const chart = await FlowChart.read(text);
      // Without nodes the table would be a header with nothing below it, so the user gets a
      // message instead.
      if (!chart.nodes.length) throw new UnreadableText(translate('pc_nothing_found'));
      const rows = await makeFlowRows(chart);
      return importFlowChart(grix, rows);
    },
  });
}
