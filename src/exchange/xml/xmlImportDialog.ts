import type { DiagramProperties } from '../../../protocol';
import type { Grix } from '../../component';
import { HostError, translate, withWaitScreen } from '../../core';
import { layoutIds } from '../../diagram';
import { ImportDialog, UnreadableText } from '../dialogs/importDialog';
import { importXmlData } from './importXml';
import { errorLine, parseXml } from './parseXml';

/** A document reads best as a tree from left to right, with its values in tables. */
const treeView: DiagramProperties = {
  dl: layoutIds.flowchartLeftRight,
  dl3d: 1,
  wtr: 0,
  wcl: 1,
  dce: 0,
  mri: 0,
  sdrao: 0,
};

/** Stores view settings that belong to an import. Gives where its undo step begins, -1 when nothing changed. */
export async function prepareView(
  grix: Grix,
  settings: DiagramProperties,
  undoText: string,
): Promise<number> {
  const { core, diagram } = grix;
  const { diagramProperties } = core.session;
  if (Object.entries(settings).every(([key, value]) => diagramProperties[key] === value)) return -1;
  const position = await new Promise<number>((resolve) => core.getNextUndoPos(resolve));
  Object.assign(diagramProperties, settings);
  await core.saveDiagramProperties(undoText);
  diagram.forgetSettings();
  diagram.skipInitialView();
  return position;
}

async function importDocument(grix: Grix, document: Document): Promise<boolean> {
  try {
    const position = await withWaitScreen(() => prepareView(grix, treeView, translate('import_xml_data')));
    return await importXmlData(grix, document, position);
  } catch (error) {
    if (error instanceof HostError) return false;
    throw error;
  }
}

export function showXmlImportDialog(grix: Grix, withDropArea: boolean, text?: string): void {
  new ImportDialog({
    id: 'tvl-import-xml-dialog',
    title: translate('import_xml_data'),
    accept: '.xml,.xsd,.wsdl',
    tag: 'openxml',
    open: translate('ix_open_file'),
    drop: translate('ix_drop_file'),
    direct: translate('ix_enter_data_direct'),
    withDropArea,
    text,
    read: async (source) => {
      const document = parseXml(source);
      if (typeof document !== 'string') return () => importDocument(grix, document);
      const line = errorLine(document);
      const where = line === undefined ? 'import_unreadable' : 'import_unreadable_line';
      throw new UnreadableText(translate(where, { format: 'XML', line: line ?? '' }));
    },
  });
}
