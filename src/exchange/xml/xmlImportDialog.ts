import type { Grix } from '../../component';
import { translate } from '../../core';
import { ImportDialog } from '../dialogs/importDialog';
import { UnreadableText } from '../dialogs/unreadableText';
import { importXml } from './importXml';
import { errorLine, parseXml } from './parseXml';

export function showImportDialog(grix: Grix, withDropArea: boolean, text?: string): void {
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
      if (typeof document !== 'string') return importXml(grix, document);
      const line = errorLine(document);
      const where = line === undefined ? 'import_unreadable' : 'import_unreadable_line';
      throw new UnreadableText(translate(where, { format: 'XML', line: line ?? '' }));
    },
  });
}
