/*
 * Builds the bar for a new relation: a button to drag to the other item, a control to pick that
 * item, and a cancel button. It then keeps the bar in reach while an on-screen keyboard is open.
 */
import type { Grix } from '../../component';
import { isSmallScreen, keepAboveOnScreenKeyboard, listen, touchInputActive, translate } from '../../core';
import { Toolbar } from '../../widgets';

/** The bar in which one names or finds the item at the other end of a new relation. */
export function buildNewRelationBar(grix: Grix): void {
  const { diagram, editing } = grix;
  const element = grix.element.querySelector<HTMLElement>(':scope > .newrelationbar')!;
  element.classList.add('tvl-modern-toolbar');
  const bar = new Toolbar(element);
  const text = translate('drag_to_endpoint_btn');
  const drag = bar.addtoolbarbutton(
    'id-drag-to-endpoint',
    text,
    text.replace('<br>', ' '),
    57,
    57,
    true,
    true,
    -1,
    false,
  );
  diagram.bindRelationDrag(drag.element);
  diagram.createSelectRelatedItemControl(bar.addemptycell());
  bar.addtoolbarbutton('id-cancel-new-relation', '', translate('cancel'), 55, 55, true, true, -1, false, () =>
    editing.hideNewRelationBar(),
  );

  // The field can be looked up only after the control above has been created.
  const field = element.querySelector<HTMLElement>('.selectrelateditem');
  if (!field) return;
  const { visualViewport } = window;
  if (visualViewport) {
    listen(visualViewport, 'resize.newRelationBar', () => {
      // The viewport also resizes for other reasons, so the bar moves only while its field has the
      // focus and is visible.
      if (document.activeElement === field && element.checkVisibility()) {
        keepAboveOnScreenKeyboard(element, field, 150);
      }
    });
  } else {
    listen(field, 'focus.newRelationBar', () => {
      // Without a visual viewport the height of the keyboard is unknown, so on small touch screens
      // the bar goes to the top left corner.
      if (isSmallScreen && touchInputActive) Object.assign(element.style, { left: '10px', top: '10px' });
    });
  }
}
