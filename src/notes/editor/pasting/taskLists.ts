import { CHECKED, CHECKLIST } from '../lists';
import { renameElement } from '../nodes';

/** How pages and programs say that something can be ticked, and that it is. */
const box = 'input[type="checkbox" i], [role="checkbox"], [data-checked]';
const ticked = '[checked], [aria-checked="true"], [data-checked="true"]';
/** A box that is only painted. */
const paintedBox = 'img[aria-roledescription="checkbox"]';

/** Lists whose items have a box to tick become checklists. */
export function keepTicks(content: Element): void {
  for (const item of content.querySelectorAll('ul > li, ol > li')) {
    const boxes = [...item.querySelectorAll(box)].filter((element) => element.closest('li') === item);
    const [own, ...others] = item.matches(box) ? [item] : boxes;
    // Several of them are a choice.
    if (!own || others.length) continue;
    const list = item.parentElement!;
    (list.localName === 'ol' ? renameElement(list, 'ul') : list).classList.add(CHECKLIST);
    item.classList.toggle(CHECKED, own.matches(ticked));
    for (const image of item.querySelectorAll(paintedBox)) image.remove();
  }
}
