import { listen, runInFrames, translate, unlisten } from '../../core';
import { Control, onDrag } from '../../widgets';
import { chooseSnapUnit, chooseTickUnit } from './dates/calendarSteps';
import {
  type DatedEntry,
  findItemByName,
  lastTime,
  readEntries,
  sortByStart,
  type TimelineEntry,
} from './dates/entries';
import { readMoment, showMoment } from './dates/moments';
import { computeTimelineDrop, type DropSource, type TimelineDropResult } from './dates/movedDates';
import { EdgeScrolling } from './edgeScrolling';
import { TimelineGestures } from './gestures';
import { TimelineHeader } from './header';
import { type Contents, type Counter, TimelineDrawing } from './painting/drawing';
import { laneHeight } from './painting/lanes';
import { scaleHeight } from './painting/paintScale';
import { nameRange } from './painting/tickLabels';
import { RangeMotion } from './rangeMotion';
import { clampSpan, TimeRange } from './timeRange';
import { Tip } from './tip';
import './timeline.css';

const day = 86_400_000;
const zoomStep = 1.6;
const wheelStep = 1.2;
/** What a wheel reports for one notch, and the most that one event may count. */
const notch = 100;
const mostNotches = 3;
const clampNotches = (notches: number) => Math.max(-mostNotches, Math.min(mostNotches, notches));
const moveTime = 350;
const mostNames = 10;
const mostOfWindow = 0.7;

interface TimelineOptions {
  onItemClick: (item: number) => void;
  onItemDoubleClick: (item: number) => void;
  onClose: () => void;
  /** The panel is to be so high, in pixels. */
  onHeightChanged: (height: number) => void;
  /** An entry was dragged to other dates. Rejects when they were refused. */
  onItemDrag: (item: number, dates: TimelineDropResult) => Promise<void>;
  canEdit: () => boolean;
  getItemColor: (entry: DatedEntry) => string | undefined;
}

/** Dated entries along a line of time that moves and zooms. It knows nothing of knowledge bases. */
export class Timeline extends Control {
  readonly options: TimelineOptions;
  readonly range = new TimeRange();
  readonly drawing = new TimelineDrawing(this.range);
  readonly edges = new EdgeScrolling(this.range);
  readonly tip = new Tip();
  readonly #motion = new RangeMotion(this.range, () => this.#draw());
  readonly #gestures: TimelineGestures;
  readonly #header: TimelineHeader;
  readonly #size: ResizeObserver;
  readonly #contents: Contents = {
    entries: [],
    months: [],
    extent: { from: 0, to: 0 },
    selected: -1,
    root: -1,
    preferred: -1,
    dragged: undefined,
    dropAt: undefined,
    message: '',
  };
  /** The range that was made for all dates; it still is while nobody has moved it. */
  #fitted = { from: 0, to: 0 };
  #infoText = '';
  #dropHint = '';
  /** Takes back that it will be drawn. */
  #stopDrawing: (() => void) | undefined;
  #afterDrawing: (() => void)[] = [];

  constructor(element: HTMLElement, options: TimelineOptions) {
    super(element, '', 'tvl-timeline');
    this.options = options;
    const { canvas, overview } = this.drawing;
    this.#header = new TimelineHeader({
      zoomIn: () => this.zoomAt(1 / zoomStep),
      zoomOut: () => this.zoomAt(zoomStep),
      goToToday: () => this.#centreOn(Date.now()),
      close: options.onClose,
    });
    element.append(this.#createResizer(), this.#header.element, canvas, overview, this.tip.element);
    canvas.tabIndex = 0;
    canvas.role = 'application';
    canvas.ariaLabel = translate('timeline');
    this.#gestures = new TimelineGestures(this, canvas);
    listen(canvas, 'wheel.tvltimeline', (event) => this.#wheel(event));
    listen(canvas, 'keydown.tvltimeline', (event) => this.#onKey(event));
    const showThere = ({ pageX }: { pageX: number }) => this.#centreByOverview(pageX);
    onDrag(overview, { start: showThere, move: showThere });
    // Drawn at once: the old picture would be stretched for a moment.
    this.#size = new ResizeObserver(() => {
      const { from, to, width } = this.range;
      this.drawing.fit();
      const isFitted = from === this.#fitted.from && to === this.#fitted.to;
      if (isFitted && width !== this.range.width) this.fitrange();
      this.#draw();
    });
    this.#size.observe(canvas);
    this.fitrange();
  }

  /** The upper edge, which gives the panel another height. */
  #createResizer(): HTMLElement {
    const edge = document.createElement('div');
    edge.className = 'tvl-timeline-resizer';
    edge.title = translate('timeline_resize');
    const grip = document.createElement('div');
    grip.className = 'tvl-timeline-resizergrip';
    edge.append(grip);
    let before = 0;
    const mark = (on: boolean) => this.element.classList.toggle('tvl-resizing', on);
    onDrag(edge, {
      start: () => {
        before = this.getheight();
        mark(true);
      },
      move: ({ dy }) => this.#stretch(before - dy),
      end: () => mark(false),
    });
    return edge;
  }

  // What is on the line

  /** Replaces all entries. The range stays when `keepRange` is set and there is one. */
  setdata(entries: readonly TimelineEntry[], keepRange = false): void {
    const hadEntries = this.#contents.entries.length > 0;
    this.#contents.entries = readEntries(entries);
    this.#measureExtent();
    this.#contents.message = translate('timeline_no_dates');
    if (!(keepRange && hadEntries)) this.fitrange();
    this.redraw();
  }

  #measureExtent(): void {
    const { entries } = this.#contents;
    let [from, to] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
    for (const entry of entries) {
      from = Math.min(from, entry.start.time);
      to = Math.max(to, lastTime(entry));
    }
    if (!entries.length) from = to = 0;
    else if (from === to) [from, to] = [from - 15 * day, to + 15 * day];
    this.#contents.extent = { from, to };
    this.drawing.forgetLanes();
  }

  /** Months with the number of their items, for the strip below. */
  setbuckets(months: readonly { b: string; c: number }[]): void {
    this.#contents.months = months.flatMap(({ b, c }) => {
      const month = readMoment(b);
      return month ? [{ time: month.time, count: c }] : [];
    });
    this.redraw();
  }

  setselecteditem(item: number): void {
    this.#mark('selected', item);
  }
  setrootitem(item: number): void {
    this.#mark('root', item);
  }
  /** This item gets room before others, without a mark. */
  setpreferreditem(item: number): void {
    this.#mark('preferred', item);
  }
  #mark(role: 'selected' | 'root' | 'preferred', item: number): void {
    if (this.#contents[role] === item) return;
    this.#contents[role] = item;
    this.redraw();
  }

  setloading(on: boolean): void {
    this.#contents.message = translate(on ? 'timeline_loading' : 'timeline_no_dates');
    this.redraw();
  }
  setinfotext(text: string): void {
    this.#infoText = text;
    this.#header.showInfo(this.#dropHint || text);
  }
  /** Takes the place of the other information while something is dragged. */
  setdrophint(text = ''): void {
    this.#dropHint = text;
    this.#header.showInfo(text || this.#infoText);
  }

  containsitem(item: number): boolean {
    return this.finditem(item) !== undefined;
  }
  /** The first entry of an item. */
  finditem(item: number): DatedEntry | undefined {
    const entry = this.#contents.entries.find((other) => other.item === item);
    return entry && { ...entry };
  }
  finditembyname(text: string, index = 0): number {
    return findItemByName(this.#contents.entries, text, index);
  }
  parsetime(value: unknown): number | undefined {
    return readMoment(value)?.time;
  }

  // What is in sight

  getrange(): { from: number; to: number } {
    const { from, to } = this.range;
    return { from, to };
  }
  setrange(from: number, to: number): void {
    this.stopanimation();
    this.range.set(from, to);
    this.redraw();
  }
  /** All dates with a little room beside them, and with their names; undefined when there are none. */
  getdatarange(): { from: number; to: number } | undefined {
    const { entries, extent } = this.#contents;
    const { from, to } = extent;
    const margin = Math.max(day, 0.02 * (to - from));
    return to > from ? this.drawing.withNames(entries, { from: from - margin, to: to + margin }) : undefined;
  }
  fitrange(): void {
    const now = Date.now();
    const { from, to } = this.getdatarange() ?? { from: now - 180 * day, to: now + 180 * day };
    this.setrange(from, to);
    this.#fitted = this.getrange();
  }
  animaterange(from: number, to: number, duration: number, done?: () => void): void {
    const half = clampSpan(to - from) / 2;
    const centre = (from + to) / 2;
    const time = this.element.checkVisibility() ? duration : 0;
    this.#motion.animate(centre - half, centre + half, time, done && (() => this.whendrawn(done)));
  }
  stopanimation(): void {
    this.#motion.stop();
  }

  /** Brings an item into sight, unless one of its entries is there. False: it has none. */
  scrolltoitem(item: number): boolean {
    const own = this.#contents.entries.filter((entry) => entry.item === item);
    const { from, to } = this.#motion.target;
    const isSeen = own.some((entry) => entry.start.time <= to && lastTime(entry) >= from);
    if (own.length && !isSeen) this.#centreOn(own[0]!.start.time);
    return own.length > 0;
  }
  #centreOn(time: number): void {
    const half = this.range.span / 2;
    this.animaterange(time - half, time + half, moveTime);
  }
  #centreByOverview(pageX: number): void {
    const { from, to } = this.#contents.extent;
    const [x] = this.toCanvas(pageX, 0);
    const time = from + (x / Math.max(1, this.range.width)) * Math.max(1, to - from);
    this.setrange(time - this.range.span / 2, time + this.range.span / 2);
  }

  /** Makes the range larger or smaller; what stands at x, else in the middle, stays there. */
  zoomAt(factor: number, x = this.range.width / 2): void {
    const target = new TimeRange();
    target.width = this.range.width;
    target.set(this.#motion.target.from, this.#motion.target.to);
    this.#motion.glideTo(...target.zoomed(factor, x));
  }
  /** Moves the range by a share of its length. */
  pan(share: number, inertia?: number): void {
    const { from, to } = this.#motion.target;
    const way = share * (to - from);
    this.#motion.glideTo(from + way, to + way, inertia);
  }

  /** Up and down zooms, sideways moves. */
  #wheel(event: WheelEvent): false {
    const { deltaX, deltaY, deltaMode, shiftKey, ctrlKey } = event;
    const lines = deltaMode === WheelEvent.DOM_DELTA_PIXEL ? 1 : notch / 3;
    const isSideways = shiftKey || Math.abs(deltaX) > Math.abs(deltaY);
    this.tip.hide();
    if (isSideways) this.pan(((deltaX || deltaY) * lines) / Math.max(1, this.range.width));
    else {
      // Two fingers that spread on a touchpad come as small steps with Ctrl.
      const notches = clampNotches((deltaY * lines * (ctrlKey ? 6 : 1)) / notch);
      this.zoomAt(wheelStep ** notches, this.toCanvas(event.pageX, 0)[0]);
    }
    return false;
  }

  #onKey({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): false | undefined {
    if (ctrlKey || metaKey || altKey) return undefined;
    const moves: Record<string, () => void> = {
      ArrowLeft: () => this.pan(-0.15),
      ArrowRight: () => this.pan(0.15),
      PageUp: () => this.pan(-0.9),
      PageDown: () => this.pan(0.9),
      '+': () => this.zoomAt(1 / zoomStep),
      '-': () => this.zoomAt(zoomStep),
      Home: () => {
        const all = this.getdatarange();
        if (all) this.animaterange(all.from, all.to, moveTime);
      },
    };
    const move = moves[key];
    if (!move) return undefined;
    this.tip.hide();
    move();
    return false;
  }

  // The panel

  getheight(): number {
    return this.element.offsetHeight;
  }
  /** Asks for another height; the panel gets it as far as there is room. */
  changeheight(height: number): void {
    this.options.onHeightChanged(height);
  }
  /** The same for the user, who still wants to see the diagram. */
  #stretch(height: number): void {
    this.changeheight(Math.min(mostOfWindow * window.innerHeight, height));
  }
  /** Makes the panel so high that every entry in sight has its place, as far as there is room. */
  showAllLanes(): void {
    // It told what had no room.
    this.tip.hide();
    const frame = this.getheight() - this.drawing.canvas.clientHeight;
    this.#stretch(frame + scaleHeight + (this.drawing.lanesNeeded + 1) * laneHeight + 4);
  }

  redraw(): void {
    this.#stopDrawing ??= runInFrames(() => {
      this.#draw();
      return false;
    });
  }
  /** Calls back when everything that was asked for is on the screen. */
  whendrawn(callback: () => void): void {
    this.#afterDrawing.push(callback);
    this.redraw();
  }
  /** The colours of the page have changed. */
  invalidatecolors(): void {
    this.drawing.forgetColors();
    this.redraw();
  }

  #draw(): void {
    this.#stopDrawing?.();
    this.#stopDrawing = undefined;
    const { range } = this;
    this.drawing.draw(this.#contents, this.options.getItemColor);
    this.#header.showSpan(nameRange(range.from, range.to, chooseTickUnit(range.pixelsPerMs)));
    for (const callback of this.#afterDrawing.splice(0)) callback();
  }

  /** A point of the page in pixels of the canvas. */
  toCanvas(pageX: number, pageY: number): [x: number, y: number] {
    const { left, top } = this.drawing.canvas.getBoundingClientRect();
    return [pageX - window.scrollX - left, pageY - window.scrollY - top];
  }

  /** Where an item is on the page; undefined when it was not drawn. */
  getitemrect(item: number) {
    const place = this.drawing.placeOf(item);
    if (!place) return undefined;
    const [originX, originY] = this.toCanvas(0, 0);
    const from = Math.max(0, place.start);
    const to = Math.min(this.range.width, place.end);
    const visible = to > from;
    return {
      visible,
      x: (visible ? (from + to) / 2 : place.start) - originX,
      y: place.top + laneHeight / 2 - originY,
      left: place.start - originX,
      right: place.end - originX,
      top: place.top - originY,
      height: laneHeight,
      labelRight: place.right - originX,
    };
  }
  /** The middle of a counter of entries that found no room. */
  getoverflowrect(index = 0): { x: number; y: number; count: number } | undefined {
    const counter = this.drawing.counters[index];
    if (!counter) return undefined;
    const [originX, originY] = this.toCanvas(0, 0);
    const { left, right, top, group } = counter;
    return {
      x: (left + right) / 2 - originX,
      y: top + laneHeight / 2 - originY,
      count: group.entries.length,
    };
  }

  // Words beside the pointer

  showtooltipat(pageX: number, pageY: number): void {
    this.#gestures.hover(...this.toCanvas(pageX, pageY));
  }
  hidetooltip(): void {
    this.#gestures.leave();
  }
  #showTip(lines: string[], x: number, y: number): void {
    const { canvas } = this.drawing;
    this.tip.show(lines.filter(Boolean).join('\n'), x + canvas.offsetLeft, y + canvas.offsetTop);
  }
  showEntryTip({ name, start, end }: Pick<DatedEntry, 'name' | 'start' | 'end'>, x: number, y: number): void {
    const dates = end ? `${showMoment(start)} – ${showMoment(end)}` : showMoment(start);
    this.#showTip([name, dates], x, y);
  }
  showCounterTip({ group: { entries } }: Counter, x: number, y: number): void {
    const names = entries.slice(0, mostNames).map(({ name }) => name);
    const more = entries.length > mostNames ? `+${entries.length - mostNames}` : '';
    this.#showTip([translate('timeline_hidden'), ...names, more, translate('timeline_hidden_hint')], x, y);
  }

  // Dates that are dragged

  /** The entries of the selected item can be dragged while one edits. */
  mayDrag({ item }: DatedEntry): boolean {
    return item === this.#contents.selected && this.options.canEdit();
  }

  /** Draws an entry over the others while it is dragged. */
  lift(entry: DatedEntry | undefined): void {
    this.#contents.dragged = entry;
    this.redraw();
  }

  /** Keeps the new dates of an entry, or gives it the old ones back when they are refused. */
  async keepDates(
    entry: DatedEntry,
    result: TimelineDropResult,
    before: Pick<DatedEntry, 'start' | 'end'>,
  ): Promise<void> {
    const rearrange = () => {
      sortByStart(this.#contents.entries);
      this.#measureExtent();
      this.redraw();
    };
    rearrange();
    try {
      await this.options.onItemDrag(entry.item, result);
    } catch {
      // The user was told.
      Object.assign(entry, before);
      rearrange();
    }
  }

  /** Whether something dragged over the page would get a date here. */
  hitdroparea(pageX: number, pageY: number): boolean {
    if (!this.element.checkVisibility() || !this.options.canEdit()) return false;
    const { left, top, right, bottom } = this.element.getBoundingClientRect();
    const [x, y] = [pageX - window.scrollX, pageY - window.scrollY];
    return x >= left && x <= right && y >= top && y <= bottom;
  }
  /** The dates that a drop at a place would give. */
  getdrop(pageX: number, source: DropSource): TimelineDropResult {
    const x = Math.max(0, Math.min(this.range.width, this.toCanvas(pageX, 0)[0]));
    return computeTimelineDrop(source, this.range.timeAt(x), chooseSnapUnit(this.range.pixelsPerMs));
  }
  showdrop(pageX: number, name: string, source: DropSource): TimelineDropResult {
    const x = Math.max(0, Math.min(this.range.width, this.toCanvas(pageX, 0)[0]));
    const result = this.getdrop(pageX, source);
    this.#contents.dropAt = x;
    this.showEntryTip({ name, start: result.start!, end: result.end ?? undefined }, x, 0);
    this.edges.follow(x, () => this.showdrop(pageX, name, source));
    this.redraw();
    return result;
  }
  hidedrop(): void {
    if (this.#contents.dropAt === undefined) return;
    this.#contents.dropAt = undefined;
    this.edges.stop();
    this.tip.hide();
    this.redraw();
  }

  destroy(): void {
    this.#gestures.cancel();
    this.stopanimation();
    this.edges.stop();
    this.#size.disconnect();
    unlisten(document, '.tvltimeline');
    this.element.remove();
  }
}
