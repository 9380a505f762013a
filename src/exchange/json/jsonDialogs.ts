/*
 * Turns text that the user gives into an import, and the open knowledge base into JSON text, each
 * by way of a dialog. On import the text is parsed and checked, names that would change are looked
 * up, and the import is handed back unstarted. The names found wait in a variable that the reading
 * and confirming callbacks share.
 */
import type { Grix } from '../../component';
import { isRecord, translate } from '../../core';
import { openExportDialog, textPreview } from '../dialogs/exportDialog';
import { checkBox } from '../dialogs/fields';
import { ImportDialog } from '../dialogs/importDialog';
import { readJson } from '../dialogs/readJson';
import { UnreadableText } from '../dialogs/unreadableText';
import { buildJsonExport } from './buildJsonExport';
import type { JsonGraph } from './graph';
import { importGraph } from './importJsonGraph';
import { confirmRenames, findRenames, type Rename } from './renames';

function parseGraph(text: string): JsonGraph {
  const graph = readJson(text);
  const keys = ['nodes', 'edges', 'nodeCategories', 'edgeCategories', 'diagram'];
  // One known key with a value is enough: {"nodes":null,"edges":[]} passes through its edges,
  // while {"nodes":null} alone is refused. Nodes and edges may be absent or null, but any other
  // value that isn't a list ends in the error below.
  if (isRecord(graph) && keys.some((key) => Object.hasOwn(graph, key) && graph[key] !== null)) {
    // Some programs write null for an empty list.
    if ([graph.nodes, graph.edges].every((list) => Array.isArray(list ?? []))) return graph;
  }
  throw new UnreadableText(translate('import_no_graph'));
}

export function showImportDialog(grix: Grix, withDropArea: boolean, text?: string): void {
  const [line, update] = checkBox('tvl-update-existing-items', translate('ij_update'), false);
  let renames: Rename[] = [];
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
      // Set anew by each successful parse, so names found in an earlier text don't linger. Without
      // updating the list is empty, and confirmRenames then agrees without asking.
      renames = update.checked ? await findRenames(grix, graph) : [];
      return importGraph(grix, graph, {
        undoText: translate('import_json_data'),
        updateExisting: update.checked,
        updateRelationsById: update.checked,
        mayBePlain: update.checked,
      });
    },
    confirm: () => confirmRenames(renames),
  });
}

export function showExportDialog(grix: Grix, viaHost: boolean): Promise<void> {
  const [noteLine, withNotes] = checkBox('tvl-export-item-note', translate('ej_export_item_notes'), true);
  const [textLine, asText] = checkBox('tvl-export-as-text', translate('export_as_text'), false);
  return openExportDialog(grix, {
    id: 'tvl-export-json-dialog',
    title: translate('export_json_data'),
    choices: [noteLine, textLine],
    ...textPreview(),
    extension: 'json',
    mimeType: 'text/json',
    viaHost,
    // The boxes are looked at on each build, so a change made while the dialog is open counts.
    build: () => buildJsonExport(grix, { asText: asText.checked, withNotes: withNotes.checked }),
  });
}
