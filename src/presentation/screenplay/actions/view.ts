import type { Grix } from '../../../component';
import { factorToSlider } from '../../../shell';
import type { ScreenArea } from '../../../views';
import { callControl } from '../../../widgets';
import { findElement, isVisible } from '../../selectors';
import { type Act, numberOf } from '../action';
import { shownItems } from '../items';
import { partAround, pointOf, unionRect } from './areas';

const panel = '.id-viewmode-gallery';
const zoomSlider = `${panel} .id-viewmode-zoom .ui-slider`;
/** The slider moves in these steps; a smaller change than two of them is none. */
const step = 5;
const leastChange = 10;
const sliderLength = 200;
/** In a window of this size items can be read at their own size. */
const largeWindow = 620;
const least = 0.6;
const margin = 16;
const settleTime = 800;
const waitTime = 3000;

type Zoomer = () => number | undefined;

/** How large items are at most when one looks at the whole, as a value of the zoom slider. */
export function getDetailZoomLimit(): number {
  const size = Math.min(innerWidth, innerHeight) / largeWindow;
  return Math.min(100, step * Math.round(factorToSlider(Math.max(least, Math.min(1, size))) / step));
}

/** Leads the hand to the slider for the zoom. The value is undefined where the zoom may stay. */
async function screenplayZoomTo(grix: Grix, getValue: Zoomer): Promise<void> {
  const { diagram, element, presentation } = grix;
  const { hand, player, run, sidePanels } = presentation;
  // With the panel open there is less room than there will be.
  const value = getValue();
  if (value === undefined) return;
  const gallery = findElement(panel, element);
  const wasOpen = gallery !== undefined && isVisible(gallery);
  await player.playScreenplay([{ m: 'showSideGallery', p: ['.id-viewmode'], wa: 400 }]);
  run.check();
  const slider = findElement(zoomSlider, element);
  const handle = slider && findElement('.ui-slider-handle', slider);
  if (handle && (await hand.reach(handle))) {
    const present = Number(callControl(slider, 'getvalue') ?? factorToSlider(diagram.view.zoom));
    const { x, y } = hand.place;
    const way = ((value - present) / sliderLength) * slider.getBoundingClientRect().width;
    await hand.drag({ x: x + way, y }, { on: handle, pace: 1 });
    if (wasOpen) sidePanels.slideOutSideGallery(handle);
    await run.rest(settleTime);
    await run.within(waitTime, grix.views.whenStill());
  }
  if (!wasOpen) await player.playScreenplay([{ a: 'csg', sg: panel, mbv: panel }]);
  run.check();
}

/** The value with which an area of the diagram fits into what is free. */
function fitting({ diagram, views }: Grix, getArea: () => ScreenArea | undefined, room: number): Zoomer {
  return () => {
    const area = getArea();
    if (!area) return undefined;
    const { zoom } = diagram.view;
    const free = views.places.getFreeViewportRect(area);
    const across = (free.width - room) / Math.max(1, area.right - area.left);
    const down = (free.height - room) / Math.max(1, area.bottom - area.top);
    const ratio = Math.min(across, down);
    if (ratio > 1 && zoom >= 1) return undefined;
    const wanted = step * Math.floor(factorToSlider(Math.min(1, zoom * ratio)) / step);
    const value = Math.max(0, Math.min(getDetailZoomLimit(), wanted));
    return Math.abs(value - factorToSlider(zoom)) < leastChange ? undefined : value;
  };
}

/** Everything that is drawn: the items, and on a board its columns and lanes. */
function drawnArea(grix: Grix): ScreenArea | undefined {
  const sight = grix.views.shown.look();
  const items = shownItems(grix).map(({ id }) => sight.itemWithShape?.(id) ?? sight.item(id));
  const bands = (grix.diagram.view.drawn?.groups ?? []).map(
    ({ axis, label }) => axis !== undefined && sight.band?.(label, axis === 1),
  );
  return unionRect([...items, ...bands].map((area) => area || undefined));
}

const isDiagramWithItems = (grix: Grix): boolean =>
  grix.views.shown.traits.flat && shownItems(grix).length > 0;

export const viewActions: Record<string, Act> = {
  /** Brings the whole diagram into sight, or its items to a size at which they can be read. */
  async dfit({ detail, room }, grix) {
    const { diagram, presentation, views } = grix;
    if (!isDiagramWithItems(grix)) return false;
    await presentation.run.within(waitTime, views.whenStill());
    if (detail === true) {
      const limit = getDetailZoomLimit();
      const isSo = Math.abs(factorToSlider(diagram.view.zoom) - limit) < leastChange;
      await screenplayZoomTo(grix, () => (isSo ? undefined : limit));
    } else
      await screenplayZoomTo(
        grix,
        fitting(grix, () => drawnArea(grix), numberOf(room, margin)),
      );
    const area = drawnArea(grix);
    if (!area) return false;
    const free = views.places.getFreeViewportRect(area);
    const [width, height] = [free.width - margin, free.height - margin];
    if (area.right - area.left <= width && area.bottom - area.top <= height)
      return views.places.show({ area });
    const root = diagram.view.drawn?.getItem(diagram.view.drawn.rootId);
    const middle = root ? pointOf(grix, root) : { x: area.left, y: area.top };
    return views.places.show({ area: partAround(area, middle, width, height) }, { middle: true });
  },

  /** The same with a kanban board. */
  async kbfit({ room }, grix) {
    const { diagram, views } = grix;
    if (!diagram.view.hasOnlyCards() || !isDiagramWithItems(grix)) return false;
    await screenplayZoomTo(
      grix,
      fitting(grix, () => drawnArea(grix), numberOf(room)),
    );
    const area = drawnArea(grix);
    return area !== undefined && views.places.show({ area });
  },
};
