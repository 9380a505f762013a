import type { Grix } from '../component';
import { isAppleHost, showNotice } from '../core';
import { decodeBase64 } from './dialogs/readTextFile';
import { UnreadableText } from './dialogs/unreadableText';
import { outlineXmlToText } from './outline/outlineXmlToText';

/** Names under which hosts open the dialogs. Those with "win" save through the host. */
export function publishExchangeFunctions({ exchange, views }: Grix): void {
  Object.assign(window, {
    importCSV: (withDropArea: unknown, text?: string) =>
      void exchange.showImportDialog('csv', Boolean(withDropArea), text),
    importJson: (withDropArea: unknown, text?: string) =>
      void exchange.showImportDialog('json', Boolean(withDropArea), text),
    importXML: (withDropArea: unknown, text?: string) =>
      void exchange.showImportDialog('xml', Boolean(withDropArea), text),
    winImportCSV: () => void exchange.showImportDialog('csv', isAppleHost()),
    winImportJson: () => void exchange.showImportDialog('json', isAppleHost()),
    winImportXML: () => void exchange.showImportDialog('xml', isAppleHost()),
    addImagesToItems: () => void exchange.addPicturesToItems(),
    exportCSV: (viaHost: unknown) => void exchange.showExportDialog('csv', Boolean(viaHost)),
    exportJson: (viaHost: unknown) => void exchange.showExportDialog('json', Boolean(viaHost)),
    exportTextDocument: (viaHost: unknown) => void exchange.showExportDialog('document', Boolean(viaHost)),
    winExportCSV: () => void exchange.showExportDialog('csv', true),
    winExportJson: () => void exchange.showExportDialog('json', true),
    winExportTextDocument: () => void exchange.showExportDialog('document', true),
    exportDiagramAs3DModel: (fileName?: unknown) =>
      views.exportDiagramAs3DModel(fileName ? String(fileName) : undefined),
    /** Scripts show stored pictures by this. */
    __tvlMediaResolveRecord: (
      record: unknown,
      callback: (address: string | null, error: string | null) => void,
    ) => {
      exchange.getRepositoryPreviewFile(Number(record)).then(
        (address) => callback(address, null),
        (error: Error) => callback(null, error.message),
      );
    },
    importSharedText: (kind: string, base64: string) => importSharedText(exchange, kind, base64),
  });
}

/** Opens the dialog for a text that another application shared; false when there is none for it. */
function importSharedText(exchange: Grix['exchange'], kind: string, base64: string): boolean {
  const text = decodeBase64(base64);
  const openOutline = (lines: string, mode?: 'text' | 'markdown') => {
    exchange.showOutlinedTextDialog(false, lines, mode);
    return true;
  };
  switch (kind) {
    case 'csv':
    case 'json':
    case 'xml':
      void exchange.showImportDialog(kind, isAppleHost(), text);
      return true;
    case 'opml':
    case 'freemind': {
      try {
        const lines = outlineXmlToText(text, kind);
        return lines !== null && openOutline(lines);
      } catch (error) {
        if (!(error instanceof UnreadableText)) throw error;
        showNotice(error.message);
        return false;
      }
    }
    case 'text':
    case 'markdown':
      return openOutline(text, kind);
    default:
      return false;
  }
}
