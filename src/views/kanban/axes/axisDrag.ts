/*
 * Follows a press on a bar until its release. `start` measures the bands and makes two hidden
 * elements, `#move` places them for each pointer movement or automatic scroll, and `#end` clears
 * up and has `Axes` move the band, or toggle its selection if it was hardly moved. All of this
 * shares `#drag`, which is undefined while nothing is dragged.
 */
import {
  followDrag,
  type InputEvent,
  type Point,
  startDragAutoScroll,
  stopDragAutoScroll,
  toCssRgba,
  updateDragAutoScroll,
} from '../../../core';
import { pagePoint } from '../../../diagram';
import type { Workspace } from '../../../workspace';
import type { Axes, BandPlace } from './axes';

/** Pixels after which a press is a drag. */
const threshold = 3;

/**
 * Lengths and positions run along the axis: x for columns, y for lanes.
 */
interface Drag {
  place: BandPlace;
  bar: HTMLElement;
  start: number;
  last: Point;
  /** Where the surface was on the page: scrolling counts as movement. */
  offset: number;
  ghost: HTMLElement;
  /** Shows between which bands it would go. */
  gap: HTMLElement;
  /** Middles and edges of all bands of the axis, in their order. */
  spans: { start: number; end: number }[];
  /**
   * Stays true once set, so a band brought back to its start is not taken for a click.
   */
  moved: boolean;
}

/** Drags a column or lane by its bar to another place on its axis. */
export class AxisDrag {
  readonly #grix: Workspace;
  readonly #axes: Axes;
  #drag: Drag | undefined;
  #unfollow = () => {};

  constructor(grix: Workspace, axes: Axes) {
    this.#grix = grix;
    this.#axes = axes;
  }

  start(event: InputEvent, place: BandPlace, bar: HTMLElement): void {
    const band = this.#axes.findAxisBand(place);
    if (this.#drag || !band) return;
    const { diagram } = this.#grix;
    const add = (name: string, [from, , to]: Point[]) => {
      const element = document.createElement('div');
      element.className = name;
      Object.assign(element.style, {
        left: `${from.x}px`,
        top: `${from.y}px`,
        width: `${to.x - from.x}px`,
        height: `${to.y - from.y}px`,
      });
      diagram.drawing.elements.textLayer.append(element);
      return element;
    };
    const side = place.lanes ? 'y' : 'x';
    const bands = this.#axes.getBands(place.lanes);
    // One entry for each band in axis order, so an index into `spans` is also a band index.
    const corners = bands.map((_, index) => this.#axes.findAxisBand({ ...place, index })!.cornersAfter);
    const ghost = add('tvl-kanban-axisghost', band.cornersAfter);
    ghost.hidden = true;
    const color = band.getGroupColor();
    ghost.style.background = toCssRgba(color, 0.28);
    ghost.style.borderColor = toCssRgba(color, 0.9);
    const gap = add('tvl-kanban-axisgap', band.cornersAfter);
    gap.hidden = true;
    const last = pagePoint(event);
    const spans = corners.map(([from, , to]) => ({ start: from[side], end: to[side] }));
    const offset = this.#offset(place);
    // Set before the pointer is followed, because the callbacks below do nothing without it.
    this.#drag = { place, bar, start: last[side], last, offset, ghost, gap, spans, moved: false };
    this.#unfollow = followDrag('kanbanAxis', {
      move: (moved) => {
        this.#move(pagePoint(moved));
        return false;
      },
      // An end without a release event is a cancelled drag: it clears up but neither moves nor
      // picks the band.
      end: (released) => this.#end(released !== undefined),
      isMoving: () => true,
    });
    // The last position is used again, since scrolling changes the way even while the pointer
    // rests.
    startDragAutoScroll(diagram.page, () => this.#drag && this.#move(this.#drag.last), side);
  }

  #offset({ lanes }: BandPlace): number {
    const { left, top } = this.#grix.diagram.surface.getBoundingClientRect();
    // Page coordinates, like the pointer's: scrolling the window lowers `top` as much as it raises
    // `scrollY`, so only a shift of the surface within the page changes the sum.
    return lanes ? top + window.scrollY : left + window.scrollX;
  }

  /** How far it came on the surface. */
  #way({ place, start, last, offset }: Drag): number {
    // If the pointer goes from 200 to 260 while the surface shifts from 100 to 70, the way is 60 +
    // 30 = 90.
    return last[place.lanes ? 'y' : 'x'] - start - (this.#offset(place) - offset);
  }

  #move(at: Point): void {
    const drag = this.#drag;
    if (!drag) return;
    drag.last = at;
    const way = this.#way(drag);
    if (!drag.moved && Math.abs(way) <= threshold) return;
    if (!drag.moved) this.#grix.diagram.gestures.begin('item');
    drag.moved = true;
    const { place, ghost, gap, bar, spans } = drag;
    bar.classList.add('tvl-kanban-axisbar-dragging');
    ghost.hidden = false;
    ghost.style.transform = place.lanes ? `translateY(${way}px)` : `translateX(${way}px)`;
    const to = this.#target(drag);
    gap.hidden = to === place.index;
    // `to` counts without the dragged band, so its new neighbours are found in a list without it.
    const others = spans.toSpliced(place.index, 1);
    const [before, after] = [others[to - 1], others[to]];
    const room = before && after && to !== place.index ? Math.max(0, after.start - before.end) : 0;
    // Between an end at 300 and a start at 312 the edge is 306, and the mark covers 303 to 309.
    // Wider rooms count as 20, and before the first band the edge lies 10 ahead of it.
    const edge = before ? before.end + Math.min(room, 20) / 2 : after ? after.start - 10 : 0;
    gap.style[place.lanes ? 'top' : 'left'] = `${edge - 3}px`;
    gap.style[place.lanes ? 'height' : 'width'] = '6px';
    updateDragAutoScroll(at.x, at.y);
  }

  /** Its place among the others: behind those whose middle lies before its own. */
  #target(drag: Drag): number {
    const { spans, place } = drag;
    const middle = ({ start, end }: { start: number; end: number }) => (start + end) / 2;
    // With bands at 0–100, 110–210 and 220–320, moving the first by 120 puts its middle at 170,
    // past 160 but not 270: the result is 1. `moveBand` expects this count, as it takes the band
    // out before inserting it.
    const own = middle(spans[place.index]) + this.#way(drag);
    return spans.filter((span, index) => index !== place.index && middle(span) < own).length;
  }

  #end(dropped: boolean): void {
    const drag = this.#drag;
    if (!drag) return;
    const to = this.#target(drag);
    // Cleared before the scrolling and following stop, so a late callback finds no drag.
    this.#drag = undefined;
    stopDragAutoScroll();
    this.#unfollow();
    drag.ghost.remove();
    drag.gap.remove();
    drag.bar.classList.remove('tvl-kanban-axisbar-dragging');
    const { place, moved } = drag;
    // The release also clicks on what lies beneath it.
    if (moved) this.#grix.diagram.gestures.end('item');
    if (!dropped) return;
    // Dropped at its old place, the band stays as it is: `moveBand` returns at once for an equal
    // index.
    if (moved) void this.#axes.moveBand(place, to);
    else this.#axes.toggleAxisSelection(place.lanes, place.index);
  }
}
