import { CHECKED, CHECKLIST } from './lists';
import { closestIn } from './nodes';
import type { NoteEditor } from './noteEditor';

/** The box of a checklist item is drawn in the margin beside it. */
const boxTolerance = 2;

/** Lets the boxes of checklists be ticked by a click or a tap, without moving the caret. */
export function bindChecklists(editor: NoteEditor): void {
  editor.listen(
    'mousedown.tvlChecklist',
    (event) => {
      const item = closestIn(editor.body, event.target as Node, 'li');
      if (!editor.editable || event.button !== 0 || !item?.parentElement?.classList.contains(CHECKLIST))
        return;
      const { left, right } = item.getBoundingClientRect();
      const isRtl = editor.window.getComputedStyle(item).direction === 'rtl';
      if (isRtl ? event.clientX <= right - boxTolerance : event.clientX >= left + boxTolerance) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      editor.change(() => {
        if (item.classList.contains(CHECKED)) item.removeAttribute('class');
        else item.className = CHECKED;
      });
    },
    { capture: true },
  );
}
