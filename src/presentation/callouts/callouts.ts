/*
 * Keeps the open callouts in one list and brings each to its place on every pass, for as long as
 * the list is not empty. Showing one builds its elements, adds it to the list, runs a pass at once
 * and starts the loop if none is running. A pass first measures all callouts, then places and
 * draws them in turn, so that later ones can make way for earlier ones, and at the end removes
 * those whose time is over. The layer that holds their elements lives from the first build until
 * the last callout is removed.
 */
import type { Grix } from '../../component';
import { isHarmlessAddress, isPageSeen, launchFileOrUrl } from '../../core';
import type { Sight } from '../../diagram';
import { findElements, isVisible } from '../selectors';
import { buildBox } from './calloutBox';
import { CalloutLayer } from './calloutLayer';
import { addLeader, addPin, addRing, addSpot, holeAround, type Mark, moveTo } from './calloutMarks';
import {
  type Callout,
  type CalloutButton,
  type CalloutOptions,
  calloutColor,
  completeOptions,
} from './calloutOptions';
import { CalloutTargets, findAround } from './calloutTargets';
import {
  type Box,
  type Edges,
  hidesLess,
  moveClear,
  placeCalloutBox,
  placeDockedBox,
  placeTail,
  type Size,
  type Target,
} from './placement';

declare global {
  interface Window {
    /** Where an item of the 3D view is seen in the window. */
    __tvlCalloutProject3D?: (item: number) => DOMRect | undefined;
  }
}

/**
 * With the style pins it has a pin and a legend row but no box; with other styles it has a box and
 * no row. What seenFor, isAside, lastPass and drawn hold is carried from one pass to the next.
 */
interface OpenCallout extends Callout {
  box?: HTMLElement;
  tail?: HTMLElement;
  marks: Mark[];
  /** In the legend. */
  row?: HTMLElement;
  /** Was at the last pass. */
  isSeen?: boolean;
  /** Milliseconds for which it was seen, until the last pass. */
  seenFor: number;
  /** It stands at the other edge than usual, where it hides less. */
  isAside?: boolean;
  /**
   * Undefined until the first pass, which therefore adds nothing to seenFor.
   */
  lastPass?: number;
  /** How it was drawn last. */
  drawn?: string;
}

/** What a pass has read of the page for one callout. */
interface Measured {
  callout: OpenCallout;
  size: Size;
  target?: Target;
  avoid: Box[];
  flip: Box[];
  tail: number;
}

/** A target that is farther outside the window has no callout. */
const farthest = 200;
/** Milliseconds between two passes where the browser draws no frames. */
const unseenPause = 40;

const boxesOf = (elements: Element[]): Box[] =>
  elements.filter(isVisible).map((element) => element.getBoundingClientRect());

/**
 * The borders count as inside, so even a box without any area holds a point that lies exactly on
 * it.
 */
const holds = ({ left, top, width, height }: Box, { x, y }: Target): boolean =>
  x >= left && x <= left + width && y >= top && y <= top + height;

const isBesides = ({ callout }: Measured): boolean => Boolean(callout.options.besides);

const pointsAtItem = ({ target }: CalloutOptions): boolean =>
  target?.itemId !== undefined || target?.itemName !== undefined;

/** Notes over the page that point at something and follow it, or stand at its edge. */
export class Callouts {
  readonly targets: CalloutTargets;
  readonly #grix: Grix;
  #open: OpenCallout[] = [];
  #layer: CalloutLayer | undefined;
  #newestId = 0;
  /**
   * Starts again from 0 once no callout is left, while #newestId goes on counting. A number given
   * in the options does not advance it.
   */
  #newestNumber = 0;
  #isFollowing = false;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.targets = new CalloutTargets(grix);
    window.__tvlCalloutProject3D = (item) => grix.views.scene?.look().item(item);
    // Other items have the same ids there.
    grix.core.changes.knowledgeBase.listen(() => {
      for (const callout of [...this.#open]) if (pointsAtItem(callout.options)) this.#remove(callout);
    });
  }

  /** Shows a callout and gives its id. */
  screenplayShowCallout(given: CalloutOptions): string {
    const options = completeOptions(given);
    const id = options.id ? String(options.id) : `callout${++this.#newestId}`;
    // A callout with the same id is replaced. This comes before the number is taken: if the old
    // one was the only one open, its removal resets the count and the new one gets 1 again.
    this.screenplayHideCallout(id);
    const number = options.number ?? ++this.#newestNumber;
    const callout: OpenCallout = {
      id,
      number,
      color: calloutColor(options),
      options,
      marks: [],
      seenFor: 0,
    };
    this.#build(callout);
    this.#open.push(callout);
    // Places it before the browser can paint it. The box must be in the page by now, since its
    // size is read there.
    this.layoutCallouts();
    if (!this.#isFollowing) this.#follow();
    return id;
  }

  /** Whether a callout can be seen: it waits for what it points at, which may never come. */
  isSeen(id: string): boolean {
    return this.#open.some((callout) => callout.id === id && callout.isSeen);
  }

  /** False when there is none with this id. */
  screenplayHideCallout(id: string): boolean {
    // Ids are kept as strings, so the number 7 finds the callout "7".
    const callout = this.#open.find((open) => open.id === String(id));
    if (callout) this.#remove(callout);
    return callout !== undefined;
  }

  screenplayHideAllCallouts(): void {
    // The copy keeps reverse from turning the list itself around. The newest goes first, and
    // onClose is called in that order.
    for (const callout of [...this.#open].reverse()) this.#remove(callout);
    this.#newestNumber = 0;
  }

  /** The open ones, the oldest first. */
  screenplayGetCallouts() {
    return this.#open.map(({ id, number, options: { style, title = '' } }) => ({ id, style, number, title }));
  }

  /** Brings every callout to where its target is now. */
  layoutCallouts(): void {
    if (!this.#layer) return;
    const window = { width: innerWidth, height: innerHeight };
    const now = performance.now();
    // Asked for at most once in a pass, and only if resolving a target needs it.
    let sight: Sight | undefined;
    const look = () => {
      sight ??= this.#grix.views.shown.look();
      return sight;
    };
    // After the first change the browser would have to lay out the page for every further box.
    const all = this.#open
      .map((callout) => this.#measure(callout, look))
      .sort((one, other) => Number(isBesides(other)) - Number(isBesides(one)));
    const bar = this.#grix.element.querySelector('.quickaccesstoolbar');
    const toolbar = bar && isVisible(bar) ? bar.getBoundingClientRect() : undefined;
    const placed: Box[] = [];
    const kept = all.flatMap(({ callout: { options } }) =>
      options.besides ? boxesOf(findElements(options.besides)) : [],
    );
    const holes: Box[] = [];
    for (const { callout, size, target, avoid, flip, tail } of all) {
      const { options } = callout;
      const isDocked = options.anchor === false;
      const isSeen = isDocked || (target !== undefined && isNear(target, window));
      callout.isSeen = isSeen;
      this.#passTime(callout, isSeen, now);
      let box: Box | undefined;
      if (isDocked) box = this.#dock(callout, size, { window, avoid, flip, toolbar }, all);
      else if (isSeen && callout.box) {
        // A callout whose target lies within a kept box may cover that box; otherwise it would be
        // driven away from what it explains.
        const clear = kept.filter((each) => !holds(each, target!));
        const around = { window, placed, avoid: [...avoid, ...clear] };
        // The first step only weighs what is in the way and may still choose a place that overlaps
        // it. The second then moves the box up or down until it is clear, if there is room.
        box = moveClear(placeCalloutBox(options, target!, size, around), clear, window);
      }
      if (box) {
        // Between two pixels letters would blur.
        box = { ...box, left: Math.round(box.left), top: Math.round(box.top) };
        placed.push(box);
        // Callouts with besides were sorted to the front, so their boxes are in this list before
        // the others are placed.
        if (options.besides) kept.push(box);
      }
      if (isSeen && target && options.style === 'spotlight') holes.push(holeAround(target.rect));
      draw(callout, isSeen, box, target, tail, window);
    }
    this.#layer.veil(holes, window);
    // Without a duration, or with 0, a callout stays until something closes it.
    const isOver = ({ seenFor, options: { duration = 0 } }: OpenCallout) =>
      duration > 0 && seenFor >= duration;
    // Has to come last: removing the last callout also drops the layer, which the pass uses up to
    // here.
    for (const callout of this.#open.filter(isOver)) this.#remove(callout);
  }

  /**
   * Without besides the callout keeps to its usual edge. With it, both edges are compared on each
   * pass, and the choice is stored in isAside, so the next pass starts from where the callout
   * stands now.
   */
  #dock(callout: OpenCallout, size: Size, edges: Edges, all: readonly Measured[]): Box {
    const { options } = callout;
    const place = (isAside = false) => placeDockedBox(options, size, { ...edges, isAside });
    if (!options.besides) return place();
    const { goal } = this.#grix.presentation.hand;
    const seen = [...(edges.flip ?? []), ...all.flatMap(({ target }) => (target ? [target.rect] : []))];
    // What the hand does can be seen only once.
    const spot = goal && { left: goal.x, top: goal.y, width: 0, height: 0 };
    // Covered completely, a point counts as 1, like a whole target. Entered twice it counts as 2
    // and outweighs one covered target.
    if (spot) seen.push(spot, spot);
    const { window } = edges;
    // Where both edges are as good, other callouts get the place that they want.
    const others = all.flatMap(({ callout: { options }, target, size }) =>
      target ? [placeCalloutBox(options, target, size, { window })] : [],
    );
    const [here, there] = [place(callout.isAside), place(!callout.isAside)];
    // hidesLess asks for a clear gain, so a tie in both comparisons leaves the callout where it is
    // instead of letting it jump between the edges.
    const isBetter =
      hidesLess(there, here, seen) || (!hidesLess(here, there, seen) && hidesLess(there, here, others));
    if (isBetter) callout.isAside = !callout.isAside;
    return isBetter ? there : here;
  }

  /**
   * Only reads from the page. A callout without a box gets the size 0 by 0, and one without a
   * tail, or with a tail of no width, gets 20 for it.
   */
  #measure(callout: OpenCallout, look: () => Sight): Measured {
    const { box, tail, options } = callout;
    const isDocked = options.anchor === false;
    const target = isDocked ? undefined : this.targets.screenplayResolveCalloutTarget(options, look);
    let avoid: Box[] = [];
    if (options.avoid && isDocked) avoid = boxesOf(findElements(options.avoid));
    else if (options.avoid && target) avoid = this.#getCalloutAvoidRects(options.avoid, target);
    return {
      callout,
      size: { width: box?.offsetWidth ?? 0, height: box?.offsetHeight ?? 0 },
      target,
      avoid,
      flip: isDocked && options.flip ? boxesOf(findElements(options.flip)) : [],
      tail: tail?.offsetWidth || 20,
    };
  }

  #getCalloutAvoidRects(selector: string, target: Target): Box[] {
    const boxes = boxesOf(findAround(this.#grix, selector));
    // A box around the target itself is left out, since places beside the target would mostly
    // overlap it and count as in the way.
    return boxes.filter((box) => box.width > 0 && box.height > 0 && !holds(box, target));
  }

  /** Only the time in which it can be seen counts, and not while the screenplay pauses. */
  #passTime(callout: OpenCallout, isSeen: boolean, now: number): void {
    const { lastPass } = callout;
    if (isSeen && lastPass !== undefined && !this.#grix.presentation.run.isPaused)
      callout.seenFor += now - lastPass;
    // Set even when nothing was added, so that hidden or paused time is not counted in one lump
    // later. Seen at 1000, 1016 and 1032, a callout has a seenFor of 32.
    callout.lastPass = now;
  }

  #build(callout: OpenCallout): void {
    const { options } = callout;
    this.#layer ??= new CalloutLayer((event) => this.#followLink(event));
    const { element, picture, mask } = this.#layer;
    const close = () => this.#remove(callout);
    if (options.style === 'pins') {
      callout.marks.push(addPin(element, callout));
      callout.row = this.#layer.addLegendRow(callout, close, () => this.screenplayHideAllCallouts());
      return;
    }
    const press = (button: CalloutButton) => {
      // Closes unless closes is exactly false, and does so before onClick, so a callout opened
      // there no longer meets this one.
      if (button.closes !== false) close();
      button.onClick?.(callout);
    };
    // A docked callout points at nothing and gets no marks. Of the others, a spotlight gets a
    // spot, a bubble a ring unless that is turned off, and the remaining styles a line.
    if (options.anchor !== false) {
      if (options.style === 'spotlight') callout.marks.push(addSpot(picture, mask, callout));
      else if (options.style !== 'bubble') callout.marks.push(addLeader(picture, callout));
      else if (options.ring !== false) callout.marks.push(addRing(element, callout));
    }
    Object.assign(callout, buildBox(callout, press, close));
    element.append(callout.box!);
  }

  #remove(callout: OpenCallout): void {
    // Makes a second close do nothing, so onClose runs once for each callout.
    if (!this.#open.includes(callout)) return;
    this.#open = this.#open.filter((open) => open !== callout);
    const { box, row, marks } = callout;
    for (const element of [box, row, ...marks.flatMap(({ elements }) => elements)]) element?.remove();
    // Runs when the callout is already out of the list and the page, so it may show another one,
    // even with the same id. The length is checked only afterwards, and the layer then stays for
    // the new one.
    callout.options.onClose?.(callout);
    this.#layer?.dropEmptyLegend();
    if (this.#open.length) return;
    this.#layer?.element.remove();
    this.#layer = undefined;
    this.#newestNumber = 0;
  }

  /** Begins a pass before every frame, until no callout is left. */
  #follow(): void {
    this.#isFollowing = true;
    let frame = 0;
    let timer = 0;
    const plan = () => {
      // Browsers hold back animation frames while a page is hidden, so a timer keeps the passes
      // and the durations going there.
      if (isPageSeen()) frame = requestAnimationFrame(pass);
      else timer = window.setTimeout(pass, unseenPause);
    };
    const pass = () => {
      // A change of visibility can start a pass while a frame or timer is still pending. Without
      // cancelling both, two chains of passes would run side by side.
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      this.layoutCallouts();
      // Decided after the layout, which may have removed the last callout. Until then the flag
      // stays true, so a callout shown by onClose during the pass starts no second loop.
      this.#isFollowing = this.#open.length > 0;
      if (this.#isFollowing) plan();
      else document.removeEventListener('visibilitychange', pass);
    };
    document.addEventListener('visibilitychange', pass);
    plan();
  }

  #followLink(event: MouseEvent): void {
    const address = (event.target as Element).closest('a[href]')?.getAttribute('href');
    if (!address) return;
    // Applies to every link with an address, also to one that is then not opened.
    event.preventDefault();
    const { diagram } = this.#grix;
    const item = /^itemid:\/\/(\d+)$/i.exec(address)?.[1];
    if (item !== undefined) void diagram.navigateToItem(Number(item));
    else if (isHarmlessAddress(address)) launchFileOrUrl(address, /^file:/i.test(address));
  }
}

const isNear = ({ x, y }: Target, { width, height }: Size): boolean =>
  x > -farthest && x < width + farthest && y > -farthest && y < height + farthest;

function draw(
  callout: OpenCallout,
  isSeen: boolean,
  box: Box | undefined,
  target: Target | undefined,
  tail: number,
  window: Size,
): void {
  const { x, y, rect } = target ?? {};
  const values = [isSeen, x, y, rect?.width, rect?.height, window.width, window.height];
  const drawn = [...values, box?.left, box?.top, box?.width, box?.height].join();
  // Nothing has changed since the last drawing, so no style is written and the browser has no new
  // layout to do.
  if (callout.drawn === drawn) return;
  callout.drawn = drawn;
  const elements = callout.marks.flatMap((mark) => mark.elements);
  // Hidden by visibility and not by display, so the box keeps its size and can be measured before
  // it is shown again.
  for (const { style } of callout.box ? [callout.box, ...elements] : elements)
    style.visibility = isSeen ? '' : 'hidden';
  if (!isSeen) return;
  if (box) moveTo(callout.box!, { x: box.left, y: box.top });
  if (!target) return;
  // The marks come after the box has its place, because they are given that place to draw from.
  for (const mark of callout.marks) mark.draw(target, box, window);
  if (callout.tail && box) moveTo(callout.tail, placeTail(box, target, tail));
}
