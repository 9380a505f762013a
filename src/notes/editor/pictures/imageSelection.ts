import type { NoteEditor } from '../noteEditor';

const SELECTED = 'tvl-selected';

/** Lets pictures be selected by clicks and removed by a key. */
export function bindImageSelection(editor: NoteEditor): void {
  let anchor: HTMLImageElement | null = null;
  const images = () => [...editor.body.querySelectorAll('img')];
  const marked = new Set<HTMLImageElement>();
  const selected = () => [...marked].filter((image) => editor.body.contains(image));
  const mark = (image: HTMLImageElement, on: boolean) =>
    editor.decorate(() => {
      if (on) marked.add(image);
      else marked.delete(image);
      image.classList.toggle(SELECTED, on);
      if (!image.classList.length) image.removeAttribute('class');
    });
  const clear = () => {
    for (const image of marked) mark(image, false);
  };

  editor.listen('mousedown.tvlImages', (event) => {
    const image = images().find((candidate) => candidate === event.target);
    if (!image || event.button !== 0) {
      if (!image) clear();
      return undefined;
    }
    const all = images();
    const start = anchor ? all.indexOf(anchor) : -1;
    const end = all.indexOf(image);
    if (event.shiftKey && start >= 0) {
      for (const between of all.slice(Math.min(start, end), Math.max(start, end) + 1)) mark(between, true);
    } else if (event.ctrlKey || event.metaKey) {
      mark(image, !image.classList.contains(SELECTED));
    } else {
      clear();
      mark(image, true);
      editor.focus();
      const range = editor.document.createRange();
      range.selectNode(image);
      editor.select(range);
    }
    anchor = image;
    return false;
  });

  editor.listen('keydown.tvlImages', (event) => {
    if (event.key === 'Escape') clear();
    const pictures = /^(?:Delete|Backspace)$/.test(event.key) ? selected() : [];
    if (pictures.length === 0 || !editor.editable) return undefined;
    editor.change(() => {
      for (const picture of pictures) editor.removeNode(picture);
    });
    return false;
  });
  // Who types, or moves the caret on, is done with the pictures.
  editor.on('typed', clear);
}
