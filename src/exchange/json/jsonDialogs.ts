import type { Grix } from '../../component';
import { translate } from '../../core';
import { openExportDialog, textPreview } from '../dialogs/exportDialog';
import { checkBox } from '../dialogs/fields';
import { ImportDialog } from '../dialogs/importDialog';
import { readJson } from '../dialogs/readJson';
import { UnreadableText } from '../dialogs/unreadableText';
import { buildJsonExport } from './buildJsonExport';
import type { JsonGraph } from './graph';
import { importGraph } from './importJsonGraph';

function parseGraph(text: string): JsonGraph {
  const graph = readJson(text);
  const keys = ['nodes', 'edges', 'nodeCategories', 'edgeCategories', 'diagram'];
  if (typeof graph === 'object' && graph && keys.some((key) => Object.hasOwn(graph, key))) return graph;
  throw new UnreadableText(translate('import_no_graph'));
}

export function showImportDialog(grix: Grix, withDropArea: boolean, text?: string): void {
  const [line, update] = checkBox('tvl-update-existing-items', translate('ij_update'), false);
  new ImportDialog({
    id: 'tvl-import-json-dialog',
    title: translate('import_json_data'),
    accept: '.json,.txt',
    tag: 'openjson',
    open: translate('ij_open_file'),
    drop: translate('ij_drop'),
    direct: translate('ij_direct'),
    withDropArea,
    text,
    choices: [line],
    read: async (source) => {
      const graph = parseGraph(source);
      return importGraph(grix, graph, {
        undoText: translate('import_json_data'),
        updateExisting: update.checked,
        updateRelationsById: update.checked,
      });
    },
  });
}

export function showExportDialog(grix: Grix, viaHost: boolean): void {
  const [noteLine, withNotes] = checkBox('tvl-export-item-note', translate('ej_export_item_notes'), true);
  const [textLine, asText] = checkBox('tvl-export-as-text', translate('export_as_text'), false);
  openExportDialog({
    id: 'tvl-export-json-dialog',
    title: translate('export_json_data'),
    choices: [noteLine, textLine],
    ...textPreview(),
    extension: 'json',
    mimeType: 'text/json',
    viaHost,
    build: () => buildJsonExport(grix, { asText: asText.checked, withNotes: withNotes.checked }),
  });
}
