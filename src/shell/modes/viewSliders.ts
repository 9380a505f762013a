import { getSetting, translate } from '../../core';
import { display } from '../../diagram';
import { controlOf, SliderGalleryItem } from '../../widgets';
import type { Workspace } from '../../workspace';
import { factorToSlider } from './zoomSlider';

/** The setting for how fast the present view turns by itself. */
export const rotationSpeed = ({ views }: Workspace) =>
  views.shown.traits.displayMode === display.scene ? 'rotationspeed3d' : 'rotationspeed2d';

/** Brings the sliders of the view gallery to the view's values, or to a zoom on its way; those without a meaning are hidden. */
export function updateViewSliders(grix: Workspace, zoom = grix.diagram.view.zoom): void {
  const { stretch, rotation, perspective } = grix.diagram.view;
  const { columns, displayMode, flat } = grix.views.shown.traits;
  const turns = flat && !grix.diagram.view.hasOnlyCards();
  const show = (id: string, value: number, shown = true) => {
    const slider = controlOf(grix.element.querySelector(`.${id}`), SliderGalleryItem);
    if (!slider) return;
    slider.element.style.display = shown ? '' : 'none';
    slider.setvalue(Math.round(value));
  };
  // Its name shows with the value.
  const width = controlOf(grix.element.querySelector('.id-viewmode-stretch'), SliderGalleryItem);
  width?.settext(translate(columns ? 'column_width' : 'stretch'));
  show('id-viewmode-zoom', factorToSlider(zoom));
  show('id-viewmode-stretch', factorToSlider(stretch));
  show('id-viewmode-rotate', rotation, turns);
  const turnsByItself = turns || displayMode === display.scene;
  show('id-viewmode-rotationspeed', getSetting(rotationSpeed(grix)), turnsByItself);
  const start = grix.element.querySelector<HTMLElement>('.id-start-rotation');
  if (start) start.style.display = turnsByItself ? '' : 'none';
  show('id-viewmode-perspective', perspective, turns);
}
