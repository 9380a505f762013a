/*
 * Draws the line and its overview on two canvases and answers what lies at a point. Each draw
 * stores the contents and rebuilds the places and counters, so hit tests speak of the last
 * drawing. Style and lanes outlive a draw: the style until forgetColors, the lanes until their key
 * changes or forgetLanes is called. The size comes from fit, and without one nothing is painted.
 */
import { type DatedEntry, lastTime } from '../dates/entries';
import type { TimeRange } from '../timeRange';
import { readTimelineColors, type TimelineStyle } from './colors';
import { type EntryPlace, hitTimelineItem } from './hitItem';
import { Labels } from './labelWidths';
import { assignTimelineLanes, type Lanes, labelGap, laneHeight, type OverflowGroup } from './lanes';
import { paintEntries } from './paintEntries';
import { type MonthCount, overviewHeight, paintOverview } from './paintOverview';
import { paintScale, scaleHeight } from './paintScale';
import { endBehindNames } from './wholeNames';

/** What is on the line. */
export interface Contents {
  entries: DatedEntry[];
  months: MonthCount[];
  /** From the first to the last date. */
  extent: { from: number; to: number };
  selected: number;
  root: number;
  /** Like those two, it gets a place before all others. */
  preferred: number;
  /** The entry that is being dragged. */
  dragged: DatedEntry | undefined;
  /** Where something would be dropped. */
  dropAt: number | undefined;
  /** Shown in place of entries while there are none. */
  message: string;
}

/** Entries that found no lane, as they were drawn. */
export interface Counter {
  /**
   * The group's x is counted from the start of the first entry, whereas left and right are pixels
   * on the canvas.
   */
  group: OverflowGroup;
  left: number;
  right: number;
  top: number;
}

/** Draws the line. What does not change with every frame is worked out once: widths of names, lanes, colours. */
export class TimelineDrawing {
  readonly canvas = document.createElement('canvas');
  readonly overview = document.createElement('canvas');
  /**
   * Field initialisers run in order: the canvases must stand before their contexts, and this
   * context before the labels that measure with it.
   */
  readonly #context = this.canvas.getContext('2d')!;
  readonly #overviewContext = this.overview.getContext('2d')!;
  readonly #range: TimeRange;
  readonly #labels = new Labels(this.#context);
  #style: TimelineStyle | undefined;
  #height = 0;
  #lanes: Lanes | undefined;
  /** What the lanes were worked out for. */
  #lanesKey = '';
  #places: EntryPlace[] = [];
  #counters: Counter[] = [];

  constructor(range: TimeRange) {
    this.#range = range;
    this.canvas.className = 'tvl-timeline-canvas';
    this.overview.className = 'tvl-timeline-overview';
  }

  /** Takes over the size that the page gives to the canvas, in its own pixels. */
  fit(): void {
    const { canvas, overview } = this;
    // Canvas pixels per page pixel: at a ratio of 1.5, a canvas 300 wide on the page gets 450.
    const ratio = window.devicePixelRatio || 1;
    this.#range.width = canvas.clientWidth;
    this.#height = canvas.clientHeight;
    for (const [each, height] of [
      [canvas, this.#height],
      [overview, overviewHeight],
    ] as const) {
      const size = [Math.round(this.#range.width * ratio), Math.round(height * ratio)] as const;
      // Setting the size of a canvas empties it and resets its context, even if the value is the
      // same, so it is done only on a change.
      if (each.width !== size[0] || each.height !== size[1]) [each.width, each.height] = size;
    }
  }

  forgetColors(): void {
    this.#style = undefined;
  }
  /** To be called when there are other entries, or they have other dates. */
  forgetLanes(): void {
    this.#lanesKey = '';
  }

  /** Lanes that would hold all entries in sight. */
  get lanesNeeded(): number {
    // Assigns the entries of the last draw afresh with 1000 lanes and no preferred ones. Entries
    // out of sight still take part, as they can push others down, but only lanes with something in
    // sight are counted.
    const { entries } = this.#shown;
    const { laneOf } = this.#assign(entries, 1000, () => false);
    const range = this.#range;
    const isInSight = (entry: DatedEntry) => {
      const end = range.xOf(lastTime(entry)) + labelGap + this.#labels.get(entry.name).width;
      return range.xOf(entry.start.time) <= range.width && end >= 0;
    };
    return entries.reduce((most, entry, index) => {
      const lane = laneOf[index]!;
      // Lanes count from zero, so an entry in lane 3 needs 4. A negative lane never raises the
      // result.
      return lane >= most && isInSight(entry) ? lane + 1 : most;
    }, 0);
  }
  /** A range with room behind its last entries, so that their names are whole. */
  withNames(
    entries: readonly DatedEntry[],
    range: { from: number; to: number },
  ): { from: number; to: number } {
    const { width } = this.#range;
    if (width <= 0) return range;
    // The font has to be set before names are measured, and this may run ahead of the first draw.
    this.#readStyle();
    const nameWidth = ({ name }: DatedEntry) => this.#labels.get(name).width;
    return { ...range, to: endBehindNames(entries, range, width, nameWidth) };
  }
  /**
   * Reads the computed style once and keeps it, but hands the font to the labels each time.
   */
  #readStyle(): TimelineStyle {
    this.#style ??= readTimelineColors(this.canvas);
    this.#labels.useFont(this.#style.font);
    return this.#style;
  }

  /**
   * Has just an empty list, so that lanesNeeded works before the first draw.
   */
  #shown: Contents = { entries: [] } as Partial<Contents> as Contents;

  #assign(entries: DatedEntry[], count: number, matters: (entry: DatedEntry) => boolean): Lanes {
    const width = ({ name }: DatedEntry) => this.#labels.get(name).width;
    return assignTimelineLanes(entries, count, this.#range.pixelsPerMs, width, matters);
  }

  draw(contents: Contents, colorOf: (entry: DatedEntry) => string | undefined): void {
    const range = this.#range;
    const { entries, selected, root, preferred } = contents;
    this.#shown = contents;
    this.#places = [];
    this.#counters = [];
    // Places and counters are already emptied here, so a canvas without size meets nothing.
    if (range.width <= 0 || this.#height <= 0) return;
    const style = this.#readStyle();
    const context = this.#begin(this.#context, range.width, this.#height, style);
    const isEmpty = !entries.length;
    this.overview.hidden = isEmpty;
    // While something is held over an empty line, the scale is drawn instead of the message, to
    // show where it would land.
    if (isEmpty && contents.dropAt === undefined) {
      context.fillStyle = style.soft;
      context.textAlign = 'center';
      context.fillText(contents.message, range.width / 2, this.#height / 2);
      return;
    }
    paintScale(context, range, this.#height, style);

    // The lowest row is kept for the counters.
    const count = Math.max(1, Math.floor((this.#height - scaleHeight) / laneHeight) - 1);
    // Panning leaves the key as it is, so lanes are reused; zooming changes pixelsPerMs and
    // assigns them anew. The entries are not part of it, which is why forgetLanes must be called
    // for them.
    const key = [count, range.pixelsPerMs, selected, root, preferred].join();
    if (!this.#lanes || key !== this.#lanesKey) {
      this.#lanesKey = key;
      this.#lanes = this.#assign(entries, count, ({ item }) => [selected, root, preferred].includes(item));
    }
    this.#places = paintEntries(context, entries, this.#lanes, range, this.#labels, style, (entry) => {
      const isSelected = entry.item === selected;
      // The mark of the selected item wins over that of the root, and both win over the entry's
      // own colour.
      const mark = isSelected ? style.selected : entry.item === root ? style.root : undefined;
      return {
        color: mark ?? colorOf(entry) ?? style.bar,
        selected: isSelected,
        lifted: entry === contents.dragged,
      };
    });
    this.#paintCounters(context, style, scaleHeight + count * laneHeight);
    if (contents.dropAt !== undefined) this.#paintDropMark(context, style, contents.dropAt);
    if (!isEmpty) {
      const below = this.#begin(this.#overviewContext, range.width, overviewHeight, style);
      paintOverview(below, contents.months, contents.extent, range, style);
    }
  }

  /**
   * Prepares a context for drawing in page pixels. The ratio is taken from the real canvas width,
   * 450 / 300 = 1.5, and setTransform replaces the old scale instead of multiplying it. Font and
   * alignment are set each time because a resize resets them.
   */
  #begin(context: CanvasRenderingContext2D, width: number, height: number, style: TimelineStyle) {
    const ratio = context.canvas.width / width;
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    context.clearRect(0, 0, width, height);
    context.font = style.font;
    context.textAlign = 'left';
    context.textBaseline = 'middle';
    return context;
  }

  #paintCounters(context: CanvasRenderingContext2D, style: TimelineStyle, top: number): void {
    // On a very low canvas one lane is kept all the same, and then the row of counters may not
    // fit.
    if (!this.#lanes || top + laneHeight / 2 > this.#height) return;
    const first = this.#shown.entries[0]?.start.time ?? 0;
    // Groups are placed relative to the first entry, so they stay right while the line is panned.
    const origin = this.#range.xOf(first);
    context.fillStyle = style.soft;
    for (const group of this.#lanes.groups) {
      const left = origin + group.x;
      if (left > this.#range.width) continue;
      const text = `+${group.entries.length}`;
      // Texts far out on the left are not measured and get the least width.
      const width = left > -60 ? Math.max(18, context.measureText(text).width + 6) : 18;
      if (left > -60) context.fillText(text, left + 2, top + laneHeight / 2);
      // Counters left of the canvas are recorded too; those beyond its right end were skipped
      // above.
      this.#counters.push({ group, left, right: left + width, top });
    }
  }

  #paintDropMark(context: CanvasRenderingContext2D, style: TimelineStyle, x: number): void {
    context.fillStyle = style.selected;
    context.fillRect(Math.round(x), scaleHeight - 4, 1, this.#height);
    context.beginPath();
    // The triangle reaches from x - 5 to x + 6, so its tip at x + 0.5 sits on the middle of the
    // line one pixel wide.
    context.moveTo(x - 5, 10);
    context.lineTo(x + 6, 10);
    context.lineTo(x + 0.5, 19);
    context.fill();
  }

  hit(x: number, y: number, slip = 0) {
    return hitTimelineItem(this.#places, x, y, slip);
  }
  counterAt(x: number, y: number): Counter | undefined {
    return this.#counters.find(
      ({ left, right, top }) => x >= left && x <= right && y >= top && y <= top + laneHeight,
    );
  }
  /**
   * Undefined also for an item that exists but was not drawn, being out of sight or without a
   * lane.
   */
  placeOf(item: number): EntryPlace | undefined {
    return this.#places.find(({ entry }) => entry.item === item);
  }
  /** Those in sight first, from left to right. */
  get counters(): Counter[] {
    return [
      ...this.#counters.filter(({ left }) => left >= 0),
      ...this.#counters.filter(({ left }) => left < 0),
    ];
  }
}
