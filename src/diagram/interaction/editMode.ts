import type { Workspace } from '../../workspace';

/** Lets items be dragged and relations be drawn, or not. */
export function setEditMode(grix: Workspace, on: boolean): void {
  const { container, core, diagram } = grix;
  const { view, drawing } = diagram;
  view.editMode = on;
  container.classList.toggle('tvl-editmode', on);
  if (view.drawn) {
    diagram.hover.clear();
    drawing.drawFrame(1000, { keepOverlays: true });
  }
  core.changes.editMode.announce(on);
}
