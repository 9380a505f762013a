import type { ItemProperties, ItemReply } from '../../../protocol';
import {
  type Bookmark,
  canEditProperties,
  dataModified,
  isSmallScreen,
  type Point,
  parseProperties,
  setOrDeleteField,
  showNotice,
  translate,
} from '../../core';
import { whenIdle } from '../../diagram';
import { type ChangeOptions, getUserData } from '../../editing';
import { createEditOverlay } from '../../widgets';
import type { Workspace } from '../../workspace';
import {
  type ChosenFields,
  fieldsForNewDate,
  getItemTimelineSpecs,
  getTimelineFields,
} from './dates/datePairs';
import { readMoment, writeMoment } from './dates/moments';
import type { DropSource, TimelineDropResult } from './dates/movedDates';
import { keepHeight, lastHeight, leastHeight } from './panelHeight';
import type { Timeline } from './timeline';
import { TimelineData } from './timelineData';

/** As saved views and the settings of a knowledge base keep it: open ("1"), start and end field, height. */
type TimelineSettings = NonNullable<Bookmark['tl']>;

const loadTimeline = () => import('./timeline');

/** The timeline under the diagram: it shows what has a date, and writes dates that are dragged. */
export class TimelinePanel {
  readonly #grix: Workspace;
  readonly #data: TimelineData;
  /** Undefined until those of the knowledge base were read. */
  #settings: TimelineSettings | undefined;
  /** Loaded when it is opened first, or after the first diagram. */
  #timeline: Timeline | undefined;
  /** It is open, and out of the way for a while. */
  #isAway = false;
  /** The selected item that was brought into sight. */
  #seen = -1;
  /** The items that are dragged over the page, and where each stands on the line. */
  #dragged: Map<number, DropSource> | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.#data = new TimelineData(grix);
    const { knowledgeBase, loaded, selection } = grix.core.changes;
    knowledgeBase.listen(() => this.#reset());
    loaded.listen(({ first }) => {
      // It is tried again when it is needed.
      if (first) whenIdle(() => loadTimeline().catch(() => {}));
      if (dataModified || this.#data.isOutdated) this.loadTimelineData();
      this.#markItems();
    });
    selection.listen(() => this.#markItems());
  }

  get isOpen(): boolean {
    return this.#settings?.o === '1' && !this.#isAway;
  }

  /** Takes the panel out of the way. Gives the way back; whoever opens or closes it himself meanwhile is right. */
  putAway(): () => void {
    const show = (isAway: boolean) => {
      if (isAway === this.#isAway) return;
      this.#isAway = isAway;
      this.#showPanel();
    };
    show(this.isOpen);
    return () => show(false);
  }

  getTimelineSettings(): TimelineSettings {
    return this.#settings ?? { o: null, f: null, e: null, h: null };
  }

  /** Takes the settings of the knowledge base over, once after it was opened, before its first diagram is drawn. */
  readSettings(): void {
    if (this.#settings) return;
    const { tlo, tlf, tle, tlh } = this.#grix.session.diagramProperties;
    this.applyTimelineSettings({ o: tlo, f: tlf, e: tle, h: tlh || lastHeight() });
  }

  applyTimelineSettings({ o, f, e, h }: TimelineSettings): void {
    const { f: start, e: end } = this.getTimelineSettings();
    this.#settings = { o: o || null, f: f || null, e: e || null, h: h || null };
    this.#showPanel();
    const { f: newStart, e: newEnd } = this.#settings;
    if (newStart !== start || newEnd !== end) this.loadTimelineData();
  }

  /** Opens or closes the panel, and remembers it while the knowledge base is open. */
  showTimeline(on: boolean): void {
    this.#isAway = false;
    this.#settings = { ...this.getTimelineSettings(), o: on ? '1' : null };
    this.#showPanel();
    void this.#grix.diagram.refresh();
  }

  #showPanel(): void {
    const { container, shell } = this.#grix;
    shell.quickAccess.markTimeline(this.isOpen);
    this.#layoutTimelinePanel();
    container.style.height = this.isOpen ? 'calc(100% - var(--timeline-height))' : '';
    if (this.#timeline) this.#fillPanel(this.#timeline);
    else if (this.isOpen) void this.#makeTimeline();
  }

  async #makeTimeline(): Promise<void> {
    const { Timeline } = await loadTimeline().catch((error) => {
      this.showTimeline(false);
      throw error;
    });
    this.#timeline ??= this.#createTimeline(Timeline);
    this.#fillPanel(this.#timeline);
  }

  #fillPanel(timeline: Timeline): void {
    const { element } = timeline;
    const wasOpen = !element.hidden;
    element.hidden = !this.isOpen;
    if (!this.isOpen || wasOpen) return;
    timeline.invalidatecolors();
    this.loadTimelineData();
    this.#markItems();
  }

  /** Divides the height between diagram and timeline; the style sheet keeps to it in every window. */
  #layoutTimelinePanel(): void {
    // Held sideways, a phone has its toolbar over half of that.
    const rest = isSmallScreen ? 1.5 * leastHeight : leastHeight;
    const limits = `max(${leastHeight}px, min(${this.height}px, 100% - ${rest}px))`;
    this.#grix.element.style.setProperty('--timeline-height', limits);
  }

  /** The interface has become light or dark. */
  refreshColors(): void {
    this.#timeline?.invalidatecolors();
  }

  /** The height in pixels that it was given; a low window leaves it less. */
  get height(): number {
    const height = Number.parseInt(String(this.#settings?.h), 10);
    return height >= leastHeight ? height : lastHeight();
  }
  setTimelineHeight(height: number): void {
    const most = Math.max(leastHeight, this.#grix.container.parentElement!.clientHeight - leastHeight);
    const h = keepHeight(Math.round(Math.max(leastHeight, Math.min(most, height))));
    this.#settings = { ...this.getTimelineSettings(), h };
    this.#layoutTimelinePanel();
    void this.#grix.diagram.refresh();
  }

  #createTimeline(Timeline: typeof import('./timeline').Timeline): Timeline {
    const { container, diagram } = this.#grix;
    const element = document.createElement('div');
    element.hidden = true;
    container.after(element);
    const timeline = new Timeline(element, {
      onItemClick: (item) => void diagram.navigateToItem(item),
      onItemDoubleClick: (item) => void diagram.navigateToItem(item, true),
      onClose: () => this.showTimeline(false),
      onHeightChanged: (height) => this.setTimelineHeight(height),
      onItemDrag: (item, dates) => this.setItemDatesFromTimeline(item, dates),
      canEdit: () => diagram.view.editMode,
      getItemColor: ({ category }) => this.#data.colors.get(category),
    });
    element.append(createEditOverlay());
    return timeline;
  }

  #reset(): void {
    this.#settings = undefined;
    this.#isAway = false;
    this.#seen = -1;
    this.#data.forget();
    this.#showPanel();
    this.#timeline?.setdata([]);
    this.#timeline?.setbuckets([]);
    this.#timeline?.setinfotext('');
  }

  get #chosenFields(): ChosenFields {
    const { f, e } = this.getTimelineSettings();
    return { start: f ? String(f) : undefined, end: e ? String(e) : undefined };
  }

  /** The date fields by which items are found for it, and all that it shows of them. */
  get fields(): { sort: string[]; fields: string[] } {
    const { types } = this.#grix.editing.userData.getUserDataSchema();
    return getTimelineFields(types, this.#chosenFields);
  }

  /** Fetches the dates again, while the timeline is open. */
  loadTimelineData(): void {
    if (!this.#timeline || !this.isOpen) return;
    void this.#data.load(this.#timeline, this.#chosenFields).then(() => this.#markItems());
  }
  /** The line with all its entries, as soon as they are there; undefined while the panel is closed. */
  async whenReady(): Promise<Timeline | undefined> {
    if (!this.isOpen) return undefined;
    // Whoever asked for the same code earlier may get it later.
    if (!this.#timeline) await this.#makeTimeline();
    await this.#data.whenLoaded();
    return this.#timeline;
  }

  /** What a click on an entry means that met a cover over the page; undefined where there is none. */
  clickAhead({ pageX, pageY }: MouseEvent, beneath: Element): (() => unknown) | undefined {
    const timeline = this.#timeline;
    if (beneath !== timeline?.drawing.canvas) return undefined;
    const item = timeline.drawing.hit(...timeline.toCanvas(pageX, pageY))?.place.entry.item;
    return item === undefined ? undefined : () => timeline.options.onItemClick(item);
  }

  /** Marks root and selection, and brings what was selected since the last time into sight. */
  #markItems(): void {
    if (!this.#timeline || !this.isOpen) return;
    const { diagram, session } = this.#grix;
    const selected = diagram.selection.primary;
    this.#timeline.setrootitem(session.root);
    this.#timeline.setselecteditem(selected);
    // What is dragged may be meant for the dates that are in sight.
    if (selected === this.#seen || diagram.gestures.isMoving('item')) return;
    // Once it has a date it will be looked for again.
    this.#seen = this.#timeline.scrolltoitem(selected) ? selected : -1;
  }

  /** Stores dates with all else that the item has. Rejects when it could not; the user was told. */
  async setItemDatesFromTimeline(
    id: number,
    dates: TimelineDropResult,
    options?: ChangeOptions,
  ): Promise<void> {
    const { editing } = this.#grix;
    const change = ({ r, o }: ItemReply) => {
      if (!r || !canEditProperties(o)) {
        showNotice(translate(r ? 'settings_unreadable' : 'item_gone'));
        throw new Error('The dates can not be stored.');
      }
      const properties = parseProperties<ItemProperties>(o) ?? {};
      const data = { ...getUserData(properties) };
      const { types } = editing.userData.getUserDataSchema();
      const usual = fieldsForNewDate(data, types, this.#chosenFields)?.start ?? 'start';
      const { start, end, startField = usual, endField } = dates;
      if (start) data[startField] = writeMoment(start);
      if (endField && end !== undefined) setOrDeleteField(data, endField, end && writeMoment(end));
      return { itemproperties: JSON.stringify({ ...properties, ud: data }) };
    };
    await editing.items.changeItem(id, change, translate('change_dates'), options);
  }

  /** Where an item stands on the line now, or would with its first date. */
  #sourceOf(item: number): DropSource {
    const shown = this.#timeline?.finditem(item);
    if (shown) return shown;
    const { diagram, editing } = this.#grix;
    const drawn = diagram.view.drawn?.getItem(item);
    // What it has is read when it is dropped.
    if (!drawn) return {};
    const data = getUserData(drawn.properties);
    const { types } = editing.userData.getUserDataSchema();
    const fields =
      getItemTimelineSpecs(data, types, this.#chosenFields)[0] ??
      fieldsForNewDate(data, types, this.#chosenFields);
    return {
      name: drawn.text,
      start: fields && readMoment(data[fields.start]),
      end: fields?.end ? readMoment(data[fields.end]) : undefined,
      startField: fields?.start,
      endField: fields?.end ?? undefined,
    };
  }

  /**
   * Offers dates to items that are dragged over the page, and shows which one the first of them would get. True: they
   * are over the timeline.
   */
  showDrop(items: readonly number[], pageX: number, pageY: number): boolean {
    const timeline = this.#timeline;
    const [first] = items;
    if (!timeline || !this.isOpen || first === undefined || !this.#grix.diagram.view.editMode) return false;
    if (!this.#dragged) {
      this.#dragged = new Map(items.map((item) => [item, this.#sourceOf(item)]));
      timeline.element.classList.add('tvl-timeline-droptarget');
      timeline.setdrophint(translate('timeline_drop_hint'));
    }
    const isOver = timeline.hitdroparea(pageX, pageY);
    const source = this.#dragged.get(first) ?? {};
    if (isOver) timeline.showdrop(pageX, source.name ?? '', source);
    else timeline.hidedrop();
    return isOver;
  }

  /** Ends a drag over the page. Items dropped on the timeline get their dates there; false: they were not. */
  endDrop(place?: Point): boolean {
    const dragged = this.#dragged;
    const timeline = this.#timeline;
    this.#dragged = undefined;
    if (!dragged || !timeline) return false;
    const isOver = place !== undefined && timeline.hitdroparea(place.x, place.y);
    const dates = [...dragged].map(
      ([item, source]) => [item, timeline.getdrop(place?.x ?? 0, source)] as const,
    );
    timeline.hidedrop();
    timeline.element.classList.remove('tvl-timeline-droptarget');
    timeline.setdrophint();
    if (isOver) this.#seen = this.#grix.diagram.selection.primary;
    // Who could not store them has told the user.
    if (isOver) this.#setDates(dates).catch(() => {});
    return isOver;
  }

  async #setDates(dates: (readonly [item: number, dates: TimelineDropResult])[]): Promise<void> {
    const { diagram, editing } = this.#grix;
    const [first, ...others] = dates;
    if (!others.length) return this.setItemDatesFromTimeline(...first!);
    const work = async () => {
      for (const [item, own] of dates) await this.setItemDatesFromTimeline(item, own, { reload: false });
    };
    await editing.undo.inOneUndoStep(translate('change_dates'), work);
    await diagram.load();
  }
}
