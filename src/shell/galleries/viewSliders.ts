/*
 * Builds the sliders for the view and brings them to its values. `addViewSliders` describes each
 * slider in a table, creates them all in one loop and listens for changes; `updateViewSliders`
 * finds them again by their class and sets value, name and visibility. Values travel both ways
 * through the pair `sliderToFactor` and `factorToSlider`, so a new slider for a factor needs both.
 * The speed of rotation is the exception: it lives in a browser setting and not in the view.
 */
import { getSetting, setSetting, translate } from '../../core';
import { display } from '../../diagram';
import { controlOf, type SideGallery, SliderGalleryItem } from '../../widgets';
import type { Workspace } from '../../workspace';
import { factorToSlider, sliderToFactor } from './zoomSlider';

interface ViewSlider {
  id: string;
  text: string;
  icon: number;
  largest: number;
  usual: number;
  suffix: string;
  /**
   * Runs while the slider is still moving. Without it the diagram changes only when the slider is
   * let go.
   */
  slide?: (value: number) => void;
  /** The slider was let go, or set back to its usual value by a click on its name. */
  apply: (value: number, reset: boolean) => unknown;
}

/** The setting for how fast the present view turns by itself. */
const rotationSpeed = ({ views }: Workspace) =>
  views.shown.traits.displayMode === display.scene ? 'rotationspeed3d' : 'rotationspeed2d';

/** The sliders for size, distance, rotation and tilt. */
export function addViewSliders(grix: Workspace, panel: SideGallery): void {
  const { editing, shell } = grix;
  const percent = { usual: 100, suffix: ' %' };
  // Asks for the setting's name at each call, so the same slider writes to one setting in a scene
  // and to another elsewhere.
  const setSpeed = (value: number) => setSetting(rotationSpeed(grix), value);
  const sliders: ViewSlider[] = [
    {
      ...percent,
      id: 'id-viewmode-zoom',
      text: 'zoom',
      icon: 12,
      largest: 200,
      slide: (value) => editing.zoom.preview(sliderToFactor(value)),
      // After a drag the preview already shows the size, so it is set without a transition. A
      // reset comes from a click with no preview before it and takes 500 milliseconds.
      apply: (value, reset) => editing.zoom.setZoom(sliderToFactor(value), reset ? 500 : 0),
    },
    {
      ...percent,
      id: 'id-viewmode-stretch',
      text: 'stretch',
      icon: 61,
      largest: 250,
      apply: (value) => editing.zoom.setStretch(sliderToFactor(value), 500),
    },
    {
      id: 'id-viewmode-rotate',
      text: 'rotate_diagram',
      icon: 318,
      largest: 360,
      usual: 0,
      suffix: ' °',
      apply: (value) => editing.zoom.turn('rotation', value, 500),
    },
    {
      ...percent,
      id: 'id-viewmode-rotationspeed',
      text: 'rotation_speed',
      icon: 318,
      largest: 200,
      slide: setSpeed,
      apply: setSpeed,
    },
    {
      id: 'id-viewmode-perspective',
      text: 'perspective',
      icon: 320,
      largest: 100,
      usual: 0,
      suffix: ' %',
      apply: (value) => editing.zoom.turn('perspective', value, 500),
    },
  ];
  for (const { id, text, icon, largest, usual, suffix, slide, apply } of sliders) {
    // The other sliders begin at their usual value and get the view's own from
    // `updateViewSliders`.
    const value = id === 'id-viewmode-rotationspeed' ? getSetting(rotationSpeed(grix)) : usual;
    const slider = panel.addslidergalleryitem(
      id,
      translate(text),
      '',
      icon,
      icon,
      0,
      largest,
      5,
      value,
      suffix,
      () => {
        // Shows the usual value and then applies it, with true to tell a reset from a drag.
        slider.setvalue(usual);
        apply(usual, true);
      },
      null,
      (_, now) => slide?.(now),
      (_, now) => apply(now, false),
    );
  }
  // Where the bar at the top has no room for it.
  panel.addEntry({
    id: 'id-start-rotation',
    text: translate('rotate'),
    tooltip: translate('tt_rotate'),
    iconindex: 318,
    synchron: false,
    onClick: () => shell.quickAccess.startRotation(),
  });
  // Cards that a board sorts stand still and upright.
  let isBoard = false;
  // Takes no parameter, so whatever an event hands over cannot end up as the `zoom` of
  // `updateViewSliders`.
  const showValues = () => updateViewSliders(grix);
  const showTurning = () => {
    const { view } = grix.diagram;
    // Changes of the view that leave this as it was end here. Going to a board turns false into
    // true and updates the sliders once; further changes on the board do nothing.
    if (view.hasOnlyCards() === isBoard) return;
    isBoard = view.hasOnlyCards();
    showValues();
  };
  grix.core.changes.outlook.listen(showValues);
  grix.core.changes.view.listen(showTurning);
  grix.core.changes.loaded.listen(showTurning);
}

/** Brings the sliders to the view's values, or to a zoom on its way; those without a meaning are hidden. */
export function updateViewSliders(grix: Workspace, zoom = grix.diagram.view.zoom): void {
  const { stretch, rotation, perspective } = grix.diagram.view;
  const { columns, displayMode, flat } = grix.views.shown.traits;
  // Turning and tilting by hand need a flat view that holds more than cards.
  const turns = flat && !grix.diagram.view.hasOnlyCards();
  const show = (id: string, value: number, shown = true) => {
    const slider = controlOf(grix.element.querySelector(`.${id}`), SliderGalleryItem);
    // A slider that is not in the page is passed over, so this may run before the panel is built.
    if (!slider) return;
    slider.element.style.display = shown ? '' : 'none';
    // Sliders show whole numbers: a rotation of 44.6 is shown as 45, while the view keeps its own
    // value.
    slider.setvalue(Math.round(value));
  };
  // Its name shows with the value.
  const width = controlOf(grix.element.querySelector('.id-viewmode-stretch'), SliderGalleryItem);
  width?.settext(translate(columns ? 'column_width' : 'stretch'));
  show('id-viewmode-zoom', factorToSlider(zoom));
  show('id-viewmode-stretch', factorToSlider(stretch));
  show('id-viewmode-rotate', rotation, turns);
  // A scene can turn by itself though it has no sliders for angle and tilt, so the speed and the
  // start button stay visible there.
  const turnsByItself = turns || displayMode === display.scene;
  // Read anew each time, as a change of display mode may have switched to the other setting.
  show('id-viewmode-rotationspeed', getSetting(rotationSpeed(grix)), turnsByItself);
  const start = grix.element.querySelector<HTMLElement>('.id-start-rotation');
  if (start) start.style.display = turnsByItself ? '' : 'none';
  show('id-viewmode-perspective', perspective, turns);
}
