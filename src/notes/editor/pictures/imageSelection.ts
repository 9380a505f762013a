import { listen } from '../../../core';

const SELECTED = 'tvl-selected';

/** Lets pictures in an editable document be selected by clicks and removed by a key. */
export function bindImageSelection(view: Window, page: Document): void {
  let anchor: HTMLImageElement | null = null;
  const images = () => [...page.images];
  const clear = () => {
    for (const image of images()) image.classList.remove(SELECTED);
  };

  listen(page, 'mousedown.tvlImages', (event) => {
    const image = images().find((candidate) => candidate === event.target);
    if (!image) {
      clear();
      return undefined;
    }
    const all = images();
    const start = anchor ? all.indexOf(anchor) : -1;
    const end = all.indexOf(image);
    if (event.shiftKey && start >= 0) {
      for (const between of all.slice(Math.min(start, end), Math.max(start, end) + 1)) {
        between.classList.add(SELECTED);
      }
    } else if (event.ctrlKey || event.metaKey) {
      image.classList.toggle(SELECTED);
    } else {
      clear();
      image.classList.add(SELECTED);
      page.body.focus();
      const range = page.createRange();
      range.selectNode(image);
      view.getSelection()?.removeAllRanges();
      view.getSelection()?.addRange(range);
    }
    anchor = image;
    return false;
  });

  listen(page, 'keydown.tvlImages', (event) => {
    if (event.keyCode === 27) clear();
    if (event.keyCode !== 46 && event.keyCode !== 8) return undefined;
    const selected = images().filter((image) => image.classList.contains(SELECTED));
    if (selected.length === 0) return undefined;
    for (const image of selected) image.remove();
    if (!anchor?.isConnected) anchor = null;
    page.body.dispatchEvent(new InputEvent('input', { bubbles: true }));
    return false;
  });
}
