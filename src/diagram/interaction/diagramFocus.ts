import { listen, setFocusGround, translate } from '../../core';
import type { Workspace } from '../../workspace';
import './diagramFocus.css';

const welcomeButton = '.tvl_emptystate_container button';
/** What keeps the focus for itself on the page of the diagram, or leaves it to the dialog that it lies beneath. */
const ownFocus = `.editoverlay, input, textarea, select, iframe, [contenteditable="true"], .tvl-tabbed-dialog, .tvl-tabbed-dialog *, ${welcomeButton}`;

/** What the Tab key may stop at by itself. */
const tabStops = 'a, button, summary, audio, video, [tabindex="0"], .tvl-tableviewbody';

/** Browsers take the focus that a script gives for one that came by key. */
const byPointer = 'tvl-focused-by-pointer';

/**
 * Makes the diagram one stop of the Tab key. Where it has the focus the keys act on what is selected in it, so both
 * are seen together; a selection that was made by other means takes the focus from nobody.
 */
export function bindDiagramFocus(grix: Workspace): void {
  const { core, diagram } = grix;
  const { page } = diagram;
  page.tabIndex = 0;
  page.role = 'application';
  setFocusGround(page);
  const name = () => {
    const selected = diagram.view.drawn?.getItem(diagram.selection.primary);
    page.ariaLabel = [translate('diagram'), selected?.text].filter(Boolean).join(': ');
  };
  name();
  core.changes.selection.listen(name);
  core.changes.loaded.listen(name);
  // Labels come and go, and would take the focus with them.
  listen(page, 'focusin.diagramFocus', ({ target }) => {
    if (target !== page && !(target as Element).closest(ownFocus)) focusDiagram(grix);
  });
  // From the page on the Tab key leads out of it, whatever a table holds: links, buttons, columns that scroll.
  listen(page, 'keydown.diagramFocus', ({ key, target }) => {
    if (key !== 'Tab' || target !== page) return;
    for (const stop of page.querySelectorAll<HTMLElement>(tabStops))
      if (!stop.closest(ownFocus)) stop.tabIndex = -1;
  });
  listen(
    page,
    'pointerdown.diagramFocus',
    ({ target }) => {
      if (!(target as Element).closest(ownFocus)) focusDiagram(grix);
    },
    { capture: true, passive: true },
  );
  const notice = ({ type, isTrusted }: Event) => {
    const isPointer = type === 'pointerdown';
    // The keys of scripts lead nobody.
    if (isPointer || isTrusted) page.classList.toggle(byPointer, isPointer);
  };
  listen(document, 'pointerdown.diagramFocus keydown.diagramFocus', notice, { capture: true, passive: true });
}

/** Gives the keys back to the diagram. */
export function focusDiagram({ diagram }: Workspace): void {
  diagram.page.focus({ preventScroll: true });
}

/** Whether the keys are for the diagram: it has the focus, or nothing has. */
export function hasDiagramFocus({ diagram }: Workspace): boolean {
  const focused = document.activeElement;
  if (!focused || focused === document.body) return true;
  return diagram.page.contains(focused) && !focused.matches(welcomeButton);
}
