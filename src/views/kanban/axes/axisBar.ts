/*
 * Lays an HTML element over the drawn frame of a band, placed by the frame's corners and the zoom
 * at the time of the call, so it has to be shown anew when these change. `show` replaces the bar
 * before, so there is at most one. While editing, the bar carries tool buttons and a press on it
 * goes to `AxisDrag`; otherwise a press toggles the selection. Changes to the axis go through
 * `Axes` or a dialog.
 */
import { bindMouseOrTouchEvent, listen, makeElement, toCssRgb, translate } from '../../../core';
import { laneNameRoom, mixColors, textOn, wrapLabelLines } from '../../../diagram';
import { iconSvg } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { measureHeader } from '../../cardGrid/headers';
import { showAddAxisDialog } from './addAxisDialog';
import type { Axes, BandPlace } from './axes';
import { AxisDrag } from './axisDrag';
import type { KanbanBand } from './axisValues';
import { showRenameAxisDialog } from './renameAxisDialog';
import './axisBar.css';

const fontSize = 17;
/** How much of its colour the bar has. */
const share = 0.3;

/** The bar over the header of the column or lane that was picked: its name and, while editing, what can be done. */
export class AxisBar {
  readonly #grix: Workspace;
  readonly #axes: Axes;
  readonly #drag: AxisDrag;
  #element: HTMLElement | undefined;

  constructor(grix: Workspace, axes: Axes) {
    this.#grix = grix;
    this.#axes = axes;
    this.#drag = new AxisDrag(grix, axes);
  }

  remove(): void {
    this.#element?.remove();
    this.#element = undefined;
  }

  show(place: BandPlace, band: KanbanBand): void {
    // Comes before the early return below, so an old bar also goes when the new one has no frame
    // to lie on.
    this.remove();
    const { diagram } = this.#grix;
    const { drawn, editMode, zoom } = diagram.view;
    const frame = this.#axes.findAxisBand(place);
    const layout = this.#axes.grid?.layout;
    if (!drawn || !frame || !layout) return;
    const [from, , to] = frame.cornersAfter;
    // The corners are used as they are, but the layout's sizes need the zoom: a `headerHeight` of
    // 40 gives 20 pixels at zoom 0.5.
    const width = place.lanes ? layout.laneHeaderWidth * zoom : to.x - from.x;
    const height = place.lanes ? to.y - from.y : layout.headerHeight * zoom;
    const color = mixColors(drawn.backgroundColor, frame.getGroupColor(), share);
    const bar = document.createElement('div');
    this.#element = bar;
    bar.className = 'tvl-kanban-axisbar';
    bar.classList.toggle('tvl-kanban-axisbar-lane', place.lanes);
    // At zoom 0.5 the 17 pixels would become 8.5, so 9 is used.
    const size = Math.max(9, fontSize * zoom);
    // For a lane, what is left of its height below the room for the name becomes padding. A
    // column, or a lane too low for that, gets none.
    const below = place.lanes ? height - laneNameRoom * size : 0;
    Object.assign(bar.style, {
      left: `${from.x}px`,
      top: `${from.y}px`,
      width: `${width}px`,
      height: `${height}px`,
      fontSize: `${size}px`,
      paddingBottom: below > 0 ? `${below}px` : '',
      color: toCssRgb(textOn(color, [239, 239, 239], [34, 34, 34])),
      background: toCssRgb(color),
    });
    if (editMode) {
      bar.title = translate('kb_axis_move');
      bar.classList.add('tvl-kanban-axisbar-movable');
      bar.append(this.#makeTools(place, band));
    }
    bar.append(makeLabel(band.name, width / zoom));
    // What is pressed here moves neither the page nor a card.
    bindMouseOrTouchEvent(bar, 'mousedown.kanbanAxisBar', (event) => {
      // A press on a tool starts no drag and toggles nothing; the button's own click listener does
      // the work.
      if ((event.target as Element).closest('.tvl-kanban-axisbtn')) {
        event.stopPropagation();
        return undefined;
      }
      // Touch events have no `button`, and `undefined > 0` is false, so they go on like the main
      // mouse button.
      if ((event as MouseEvent).button > 0) return false;
      // The drag also handles a press without movement: it then toggles the selection on release.
      if (editMode) this.#drag.start(event, place, bar);
      else this.#axes.toggleAxisSelection(place.lanes, place.index);
      return false;
    });
    diagram.drawing.elements.textLayer.append(bar);
  }

  #makeTools(place: BandPlace, band: KanbanBand): HTMLElement {
    const strip = document.createElement('div');
    strip.className = 'tvl-kanban-axisband';
    // The grip needs no listener: a press on it reaches the bar, which starts the drag.
    const grip = document.createElement('span');
    grip.className = 'tvl-kanban-axisgrip';
    grip.title = translate('kb_axis_move');
    const tools = document.createElement('div');
    tools.className = 'tvl-kanban-axistools';
    const add = (icon: number, text: string, run: () => unknown) => {
      const button = document.createElement('button');
      Object.assign(button, { type: 'button', className: 'tvl-kanban-axisbtn', title: translate(text) });
      button.ariaLabel = button.title;
      button.innerHTML = iconSvg(icon);
      listen(button, 'click.kanbanAxisBtn', () => {
        void run();
        return false;
      });
      tools.append(button);
    };
    const kind = place.lanes ? 'lane' : 'column';
    // The band without a value has no name of its own to change, but it can be removed or get a
    // neighbour.
    if (!band.none)
      add(icons.rename, `kb_axis_rename_${kind}`, () => showRenameAxisDialog(this.#grix, this.#axes, place));
    add(icons.add, `kb_axis_add_${kind}`, () => showAddAxisDialog(this.#grix, this.#axes, place));
    add(icons.remove, `kb_axis_remove_${kind}`, () => this.#axes.removeBand(place));
    strip.append(grip, tools);
    return strip;
  }
}

const icons = { rename: 74, add: 65, remove: 55 };

function makeLabel(text: string, width: number): HTMLElement {
  const label = document.createElement('div');
  label.className = 'tvl-kanban-axislabel';
  // Only `measureText` is provided, and it passes on to `measureHeader`; the cast hides that the
  // other metrics are absent.
  const canvas = { measureText: (part: string) => ({ width: measureHeader(part) }) as TextMetrics };
  // Works in sizes without zoom, so lines break alike at every zoom. One font size stays free on
  // each side: a width of 200 leaves 200 - 34 = 166 for the text.
  for (const line of wrapLabelLines(canvas, text, width - 2 * fontSize, 3)) {
    const element = makeElement('tvl-kanban-axisline', line);
    label.append(element);
  }
  return label;
}
