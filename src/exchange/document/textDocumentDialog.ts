import type { Grix } from '../../component';
import { translate } from '../../core';
import { getHighlightTerms, highlightItemNames } from '../../notes';
import { openExportDialog } from '../dialogs/exportDialog';
import { checkBox } from '../dialogs/fields';
import { buildTextDocument } from './textDocument';

/** Shows the document in a frame of its own, in which nothing runs. */
function makePreview(): { preview: HTMLIFrameElement; show: (html: string) => void } {
  const preview = document.createElement('iframe');
  preview.className = 'tvl-html-preview';
  preview.title = translate('preview');
  preview.setAttribute('sandbox', 'allow-same-origin');
  const show = (html: string) => {
    preview.srcdoc = html;
  };
  preview.addEventListener('load', () => {
    const body = preview.contentDocument?.body;
    if (!body) return;
    body.contentEditable = 'true';
    body.style.cssText = 'margin:0;padding:8px;outline:none;user-select:text;overflow:auto';
  });
  return { preview, show };
}

/** Exports what the diagram shows as an HTML document. */
export function showExportDialog(grix: Grix, viaHost: boolean): Promise<void> {
  const boxes = new Map<string, HTMLInputElement>();
  const box = (id: string, key: string, checked: boolean): HTMLElement => {
    const [line, input] = checkBox(id, translate(key), checked);
    boxes.set(id, input);
    return line;
  };
  const isOn = (id: string): boolean => boxes.get(id)?.checked ?? false;
  const formatted = (part: string) => box(`tvl-export-item-${part}-formatted`, 'formatted_with_images', true);

  const general = document.createElement('div');
  general.className = 'tvl-exchange-row';
  general.append(
    box('tvl-create-table-of-contents', 'create_table_of_contents', false),
    box('tvl-hilight-items', 'highlight_items', false),
  );
  const parts = document.createElement('div');
  parts.className = 'tvl-document-parts';
  parts.append(
    box('tvl-export-item-name', 'name', true),
    formatted('name'),
    box('tvl-export-item-name-numbering', 'numbered', true),
    box('tvl-export-item-description', 'description', true),
    formatted('description'),
    document.createElement('span'),
    box('tvl-export-item-note', 'note', false),
    formatted('note'),
    document.createElement('span'),
    box('tvl-export-item-url', 'url', false),
  );

  const build = () => {
    const terms = isOn('tvl-hilight-items') ? getHighlightTerms(grix) : [];
    return buildTextDocument(grix, {
      tableOfContents: isOn('tvl-create-table-of-contents'),
      names: isOn('tvl-export-item-name'),
      descriptions: isOn('tvl-export-item-description'),
      notes: isOn('tvl-export-item-note'),
      links: isOn('tvl-export-item-url'),
      namesFormatted: isOn('tvl-export-item-name-formatted'),
      descriptionsFormatted: isOn('tvl-export-item-description-formatted'),
      notesFormatted: isOn('tvl-export-item-note-formatted'),
      numbering: isOn('tvl-export-item-name-numbering'),
      ...(terms.length > 0 && {
        highlight: (element: Element) => highlightItemNames(element, terms),
      }),
    });
  };
  return openExportDialog(grix, {
    id: 'tvl-export-text-document',
    title: translate('export_text_document'),
    choices: [general, parts],
    ...makePreview(),
    build,
    viaHost,
    extension: 'html',
    mimeType: 'text/html',
  });
}
