/*
 * Turns presses on the canvas into pans, pinches, drags of entries, clicks and double clicks. A
 * press creates one gesture record and binds listeners on the document, so that moves and the
 * release count outside the canvas too; release and cancel share the clean-up that removes them.
 * The record keeps what was under the pointer at the start, and positions are worked out from
 * that, not from the move before. A dragged entry is changed in place while it moves, with its own
 * dates kept aside to compute from and to return to.
 */
import {
  activeTouches,
  bindMouseOrTouchEvent,
  dropFocus,
  getPageX,
  getPageY,
  type InputEvent,
  isTouchEvent,
  listen,
  unlisten,
} from '../../core';
import { standsStill } from '../../widgets';
import { chooseSnapUnit, lengthOf, type Step } from './dates/calendarSteps';
import type { DatedEntry } from './dates/entries';
import { computeDragResult, type DragMode, type TimelineDropResult } from './dates/movedDates';
import type { Timeline } from './timeline';

/** A press that moves no farther is a click. */
const threshold = { mouse: 3, touch: 8 };
/** How long a finger rests on an entry before it drags it; until then it moves the line. */
const holdTime = 350;
/** A line that is let go glides on for a while, unless the pointer rested before or was slow (pixels per ms). */
const inertia = 180;
const restTime = 60;
const slowest = 0.15;
/**
 * Milliseconds between two taps that make a double tap; a mouse relies on the dblclick event
 * instead.
 */
const doubleTapTime = 400;
/**
 * For this many milliseconds a double click goes to the item of the last click, whatever lies
 * under the pointer by then.
 */
const doubleClickTime = 800;
/** Pixels around an entry that still meet it, for fingers. */
const touchSlip = 8;

interface Gesture {
  mode: 'pan' | 'pinch' | DragMode;
  x: number;
  /** What was under the pointer at the start, and how much was to be seen. */
  time: number;
  span: number;
  touch: boolean;
  /**
   * Stays true once the pointer has passed the threshold or a pinch has begun, so a pan that
   * returns to its start is still no click.
   */
  moved: boolean;
  /** Distance of two fingers at the start. */
  spread: number;
  /** Pixels per millisecond, and when and where that was. */
  velocity: number;
  last: { x: number; time: number };
  entry: DatedEntry | undefined;
  /** The entry's own dates. */
  dates: Pick<DatedEntry, 'start' | 'end'> | undefined;
  /**
   * Step and count of the latest drag, kept for the release. With zero steps no dates are stored.
   */
  step: Step;
  steps: number;
}

/** Two fingers' distance, and the middle between them on the page. */
function fingers(): { distance: number; x: number } {
  // Needs two touches; with fewer, reading pageX would throw. Fingers at (0, 0) and (30, 40) are
  // 50 apart, with their middle at x = 15.
  const [one, other] = activeTouches.ids.map((id) => activeTouches[id]!) as [Pointer, Pointer];
  const distance = Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY);
  return { distance, x: (one.pageX + other.pageX) / 2 };
}
type Pointer = { pageX: number; pageY: number };

/** Moves and sizes the line with mouse and fingers, and drags the entries of the selected item. */
export class TimelineGestures {
  readonly #timeline: Timeline;
  #gesture: Gesture | undefined;
  #holdTimer = 0;
  /**
   * Item -1 stands for a click that met no item.
   */
  #lastClick = { item: -1, time: 0 };

  constructor(timeline: Timeline, canvas: HTMLCanvasElement) {
    this.#timeline = timeline;
    bindMouseOrTouchEvent(canvas, 'mousedown.tvltimeline', (event) => this.#press(event));
    bindMouseOrTouchEvent(canvas, 'mousemove.tvltimeline', (event) => {
      if (!isTouchEvent(event)) this.hover(...this.#point(event));
    });
    bindMouseOrTouchEvent(canvas, 'mouseleave.tvltimeline', () => this.leave());
    listen(canvas, 'dblclick.tvltimeline', (event) => {
      this.#doubleClick(...this.#point(event));
      return false;
    });
  }

  #point(event: Event): [x: number, y: number] {
    return this.#timeline.toCanvas(getPageX(event), getPageY(event));
  }

  #press(event: InputEvent): false | undefined {
    if ((event as MouseEvent).button > 0) return undefined;
    // A further finger joins the gesture with its first movement.
    if (this.#gesture) return false;
    const timeline = this.#timeline;
    const { range } = timeline;
    const touch = isTouchEvent(event);
    const [x, y] = this.#point(event);
    // Comes before the record is made: its time and span are read from the range, which must not
    // go on moving by itself.
    timeline.stopanimation();
    const focused = document.activeElement;
    if (focused !== document.body && focused !== timeline.drawing.canvas) dropFocus();
    // A press on a counter ends here, before there is a gesture or a listener on the document.
    if (timeline.drawing.counterAt(x, y)) {
      timeline.showAllLanes();
      return false;
    }
    const gesture: Gesture = {
      mode: 'pan',
      x,
      time: range.timeAt(x),
      span: range.span,
      touch,
      moved: false,
      spread: 0,
      velocity: 0,
      last: { x, time: event.timeStamp },
      entry: undefined,
      dates: undefined,
      step: chooseSnapUnit(range.pixelsPerMs),
      steps: 0,
    };
    this.#gesture = gesture;
    const hit = timeline.drawing.hit(x, y, touch ? touchSlip : 0);
    if (hit && timeline.mayDrag(hit.place.entry)) {
      // Makes a drag of the pan. Start and end are copied because #drag overwrites them on the
      // entry itself.
      const take = () => {
        const { entry } = hit.place;
        Object.assign(gesture, { mode: hit.mode, entry, dates: { start: entry.start, end: entry.end } });
        timeline.lift(entry);
        if (touch) this.#showDates(gesture, x, y);
      };
      // Until the timer fires the gesture remains a pan. A finger that passes the threshold
      // earlier clears the timer, so a swipe that begins on an entry moves the line.
      if (touch) this.#holdTimer = window.setTimeout(take, holdTime);
      else take();
    }
    bindMouseOrTouchEvent(document, 'mousemove.tvltimelineDrag', (moved) => this.#move(moved));
    bindMouseOrTouchEvent(document, 'mouseup.tvltimelineDrag', (released) => this.#release(released));
    listen(document, 'touchcancel.tvltimelineDrag', () => this.cancel());
    listen(document, 'keydown.tvltimelineDrag', ({ key }) => (key === 'Escape' ? this.cancel() : undefined), {
      capture: true,
    });
    return false;
  }

  #move(event: InputEvent): false {
    const gesture = this.#gesture!;
    const { range } = this.#timeline;
    if (activeTouches.ids.length === 2) {
      this.#pinch(gesture);
      return false;
    }
    const [x, y] = this.#point(event);
    // Only the horizontal way counts: 3 pixels with the mouse are still a click, 4 are a move.
    // Once passed, the threshold no longer applies.
    if (!gesture.moved && Math.abs(x - gesture.x) <= threshold[gesture.touch ? 'touch' : 'mouse'])
      return false;
    clearTimeout(this.#holdTimer);
    gesture.moved = true;
    if (gesture.mode === 'pan') {
      this.#timeline.tip.hide();
      this.#noteSpeed(gesture, x, event.timeStamp);
      // Keeps the time that was grabbed under the pointer. With a width of 1000, a span of 100
      // days and x = 250, the left end lies 25 days before that time.
      const from = gesture.time - (x / Math.max(1, range.width)) * gesture.span;
      range.set(from, from + gesture.span);
      this.#timeline.redraw();
    } else {
      // Near the edges the range moves under a resting pointer, so the drag is worked out again
      // for the same x after each shift.
      this.#timeline.edges.follow(x, () => this.#drag(gesture, x, y));
      this.#drag(gesture, x, y);
    }
    return false;
  }

  #noteSpeed(gesture: Gesture, x: number, time: number): void {
    const passed = time - gesture.last.time;
    // Events with the same time stamp would divide by zero.
    if (passed <= 0) return;
    // Half the old speed and half the new: 10 pixels in 10 ms give 0.5 from rest, and the same
    // again gives 0.75.
    gesture.velocity = (gesture.velocity + (x - gesture.last.x) / passed) / 2;
    gesture.last = { x, time };
  }

  /** The line glides on as fast as it was let go. */
  #glide({ velocity, last }: Gesture, time: number): void {
    // Rest is measured from the last noted move: let go 80 ms after it, the line stays where it
    // is, however fast it was before.
    if (time - last.time > restTime || Math.abs(velocity) < slowest || standsStill()) return;
    this.#timeline.pan((-velocity * inertia) / Math.max(1, this.#timeline.range.width), inertia);
  }

  /** Shows the entry with the dates that it would get. */
  #drag(gesture: Gesture, x: number, y: number): void {
    const { range } = this.#timeline;
    const { mode, entry, dates, time } = gesture;
    const step = chooseSnapUnit(range.pixelsPerMs);
    // Rounds to the nearest step: with steps of one day, a pointer 2.6 days away from the start
    // makes 3.
    let steps = Math.round((range.timeAt(x) - time) / lengthOf(step));
    // An end that isn't there yet lies behind the start.
    if (mode === 'end' && !dates!.end) steps = Math.max(1, steps);
    // Stored so that the release computes the same dates that were last shown.
    Object.assign(gesture, { step, steps });
    const { start, end } = this.#result(gesture);
    entry!.start = start ?? dates!.start;
    // Null takes the end away; undefined leaves the entry its own end.
    entry!.end = end === null ? undefined : (end ?? dates!.end);
    this.#showDates(gesture, x, y);
    this.#timeline.redraw();
  }

  /**
   * The kept dates override those on the entry, which already show the drag. Computed from the
   * shown ones, one step and then two would add up to three.
   */
  #result({ entry, dates, mode, step, steps }: Gesture): TimelineDropResult {
    return steps ? computeDragResult({ ...entry!, ...dates }, mode as DragMode, step, steps) : {};
  }

  #showDates({ entry }: Gesture, x: number, y: number): void {
    this.#timeline.showEntryTip(entry!, x, y);
  }

  #pinch(gesture: Gesture): void {
    const { range } = this.#timeline;
    const { distance, x } = fingers();
    const [at] = this.#timeline.toCanvas(x, 0);
    if (gesture.mode !== 'pinch') {
      // A second finger gives up a drag that has begun, and the timer of one that has not.
      this.#putBack(gesture);
      clearTimeout(this.#holdTimer);
      const time = range.timeAt(at);
      Object.assign(gesture, { mode: 'pinch', moved: true, spread: distance, span: range.span, time });
    }
    if (gesture.spread <= 0 || distance <= 0) return;
    // The factor is relative to the present span, while the fingers are compared with their start.
    // Moving from 100 to 200 pixels apart asks for half the first span; if the range is already at
    // 0.8 of it, the factor is 0.5 / 0.8 = 0.625.
    const [from, to] = range.zoomed((gesture.span * gesture.spread) / distance / range.span, at);
    // The middle between the fingers may wander. The shift brings the time that was there at the
    // start back under it.
    const slip = gesture.time - (from + (at / Math.max(1, range.width)) * (to - from));
    range.set(from + slip, to + slip);
    this.#timeline.redraw();
  }

  #release(event: InputEvent): false {
    const gesture = this.#gesture!;
    const { range } = this.#timeline;
    const [touch] = activeTouches.ids;
    if (gesture.mode === 'pinch' && touch !== undefined) {
      // The finger that is left goes on moving the line.
      const [x] = this.#timeline.toCanvas(activeTouches[touch]!.pageX, 0);
      const last = { x, time: event.timeStamp };
      Object.assign(gesture, { mode: 'pan', x, time: range.timeAt(x), span: range.span, last, velocity: 0 });
      return false;
    }
    // The shared state is cleared before any callback runs; what follows works on the local
    // record.
    this.#end();
    const { mode, moved, steps, entry, dates } = gesture;
    if (mode === 'pan' && moved) this.#glide(gesture, event.timeStamp);
    if (mode === 'pinch' || (mode === 'pan' && moved)) return false;
    // A drag that comes to zero steps falls through and counts as a click on its entry.
    if (entry && moved && steps) {
      void this.#timeline.keepDates(entry, this.#result(gesture), dates!);
      return false;
    }
    const [x, y] = this.#point(event);
    const item = (entry ?? this.#timeline.drawing.hit(x, y, gesture.touch ? touchSlip : 0)?.place.entry)
      ?.item;
    const now = Date.now();
    const isDouble = gesture.touch && now - this.#lastClick.time < doubleTapTime;
    if (isDouble) {
      this.#doubleClick(x, y);
      return false;
    }
    this.#lastClick = { item: item ?? -1, time: now };
    if (item !== undefined) this.#timeline.options.onItemClick(item);
    return false;
  }

  /**
   * Leaves the dates of the entry as they are, so cancel has to call #putBack as well.
   */
  #end(): void {
    clearTimeout(this.#holdTimer);
    this.#gesture = undefined;
    this.#timeline.lift(undefined);
    this.#timeline.edges.stop();
    this.#timeline.tip.hide();
    unlisten(document, '.tvltimelineDrag');
  }

  #putBack({ entry, dates }: Gesture): void {
    if (entry) Object.assign(entry, dates);
    this.#timeline.lift(undefined);
    this.#timeline.edges.stop();
    this.#timeline.tip.hide();
    this.#timeline.redraw();
  }

  /** Ends a gesture; a dragged entry goes back to its dates. */
  cancel(): false | undefined {
    const gesture = this.#gesture;
    if (!gesture) return undefined;
    this.#end();
    this.#putBack(gesture);
    return false;
  }

  /**
   * Forgets the last click, so that it serves one double click at most. Where neither an item nor
   * a counter is met, the line is zoomed around x.
   */
  #doubleClick(x: number, y: number): void {
    const { item, time } = this.#lastClick;
    this.#lastClick = { item: -1, time: 0 };
    const timeline = this.#timeline;
    const isRecent = item >= 0 && Date.now() - time < doubleClickTime;
    const found = isRecent ? item : timeline.drawing.hit(x, y)?.place.entry.item;
    if (found !== undefined) timeline.options.onItemDoubleClick(found);
    else if (!timeline.drawing.counterAt(x, y)) timeline.zoomAt(0.5, x);
  }

  /** Says what lies at a point, with the cursor and in words. */
  hover(x: number, y: number): void {
    // During a gesture the cursor and the tip belong to it.
    if (this.#gesture) return;
    const timeline = this.#timeline;
    const { canvas } = timeline.drawing;
    const counter = timeline.drawing.counterAt(x, y);
    const hit = counter ? undefined : timeline.drawing.hit(x, y);
    if (counter) timeline.showCounterTip(counter, x, y);
    else if (hit) timeline.showEntryTip(hit.place.entry, x, y);
    else timeline.tip.hide();
    const drags = hit && timeline.mayDrag(hit.place.entry);
    canvas.style.cursor = drags
      ? hit.mode === 'move'
        ? 'move'
        : 'ew-resize'
      : hit || counter
        ? 'pointer'
        : '';
  }

  leave(): void {
    if (!this.#gesture) this.#timeline.tip.hide();
  }
}
