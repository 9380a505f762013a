import { listen, shownHtml } from '../../core';
import { writeEditorDocument } from './editorDocument';
import { cleanPastedMarkup } from './pastedMarkup';
import { bindImageSelection } from './pictures/imageSelection';

const commands: Record<number, string> = { 66: 'bold', 73: 'italic', 83: 'strikeThrough', 85: 'underline' };

/** Whoever shows the document may leave here what saves its text. */
type EditorDocument = Document & { tvlHtmlEditorSave?: () => void };

/** A picture that tells its size keeps its room on a card before it has arrived there. */
async function tellImageSizes(page: Document): Promise<void> {
  for (const image of page.querySelectorAll<HTMLImageElement>(
    'img:not([width], [height], [style], [src*="#web"])',
  )) {
    await image.decode().catch(() => {});
    if (image.naturalWidth) [image.width, image.height] = [image.naturalWidth, image.naturalHeight];
  }
}

/** Writes an empty editable document into a frame of the page. */
export function initNoteEditorFrame(
  frame: HTMLIFrameElement,
  fontFamily: string,
  fontSize: string,
): [Window, Document] {
  const view = frame.contentWindow!;
  const page = writeEditorDocument(frame, fontFamily, fontSize);
  page.body.contentEditable = 'true';
  bindImageSelection(view, page);
  listen(page, 'keydown.gxEvents', (event) => {
    const command = commands[event.keyCode];
    if (!command || !(event.ctrlKey || event.metaKey) || event.altKey || event.shiftKey) return undefined;
    const { tvlHtmlEditorSave: save } = page as EditorDocument;
    if (event.keyCode === 83 && save) save();
    else page.execCommand(command);
    return false;
  });
  listen(page.body, 'paste.tvlPaste', ({ clipboardData }) => {
    const html = clipboardData?.getData('text/html');
    if (!html) return undefined;
    const markup = cleanPastedMarkup(html);
    if (markup.trim()) page.execCommand('insertHTML', false, shownHtml(markup));
    else page.execCommand('insertText', false, clipboardData!.getData('text/plain'));
    void tellImageSizes(page);
    return false;
  });
  listen(page.body, 'input.tvlPaste', (event) => {
    if (/^insertFrom/.test((event as InputEvent).inputType)) void tellImageSizes(page);
  });
  return [view, page];
}
