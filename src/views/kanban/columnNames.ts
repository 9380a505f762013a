import type { Grix } from '../../component';
import { listen, toCssRgb } from '../../core';
import { coveredHeight, mixColors, textOn } from '../../diagram';
import type { Axes } from './axes';
import './columnNames.css';

/** How much of its colour a name has. */
const share = 0.3;

/** On a long board the names of the columns stay in sight, so that one sees where a card goes. */
export class ColumnNames {
  readonly #grix: Grix;
  readonly #axes: Axes;
  readonly #element = document.createElement('div');
  /** Where on the surface the headers end, and how much of the page is covered. */
  #end = 0;
  #covered = 0;

  constructor(grix: Grix, axes: Axes) {
    this.#grix = grix;
    this.#axes = axes;
    this.#element.className = 'tvl-kanban-columnnames';
    // Readers know the names from the board itself.
    this.#element.ariaHidden = 'true';
    listen(grix.diagram.page, 'scroll.kanbanNames', () => this.#follow());
    grix.core.changes.view.listen(() => this.show());
  }

  /** Brings them up to date with the board; elsewhere there are none. */
  show(): void {
    const { diagram, views } = this.#grix;
    const { drawn, layoutScaleY, zoom } = diagram.view;
    const layout = views.kanban.board?.layout;
    const bands = this.#axes.getBands(false);
    const frames = bands.flatMap((_, index) => this.#axes.findAxisBand({ lanes: false, index }) ?? []);
    if (!drawn || !layout || !frames.length) {
      this.#element.remove();
      return;
    }
    const [{ y: top }, , { y: bottom }] = frames[0].cornersAfter;
    this.#end = top + layout.headerHeight * layoutScaleY * zoom;
    this.#covered = coveredHeight(this.#grix);
    Object.assign(this.#element.style, { top: `${this.#end}px`, height: `${bottom - this.#end}px` });
    const row = document.createElement('div');
    row.style.top = `${this.#covered}px`;
    for (const frame of frames) {
      const [from, , to] = frame.cornersAfter;
      const color = mixColors(drawn.backgroundColor, frame.getGroupColor(), share);
      const name = document.createElement('div');
      name.textContent = bands[frame.valueIndex!].name;
      Object.assign(name.style, {
        left: `${from.x}px`,
        width: `${to.x - from.x}px`,
        color: toCssRgb(textOn(color, [239, 239, 239], [34, 34, 34])),
        background: toCssRgb(color),
      });
      row.append(name);
    }
    this.#element.replaceChildren(row);
    diagram.drawing.elements.textLayer.append(this.#element);
    this.#follow();
  }

  /** They come when the headers have gone. */
  #follow(): void {
    const isNeeded = this.#grix.diagram.page.scrollTop + this.#covered > this.#end;
    this.#element.classList.toggle('tvl-needed', isNeeded);
  }
}
