import { inPieces, isPageSeen, type Point, pause, type Session, waitForImages } from '../../core';
import type { DiagramView } from '../diagramView';
import { itemSizes, sizeUnits } from '../layouts/preparing/itemSizes';
import { Diagram } from '../model/diagram';
import { DiagramItem } from '../model/diagramItem';
import type { LaidOutReply } from '../records';
import { Background } from './background/background';
import { CanvasLayers } from './canvas/canvasLayers';
import { buildDiagramPage, type DiagramPage } from './canvas/diagramPage';
import { Scaling } from './canvas/scaling';
import { inSightOf } from './course';
import { type ActiveAxis, drawBoard } from './drawBoard';
import { drawGroups } from './drawGroups';
import { drawItemShapes } from './drawItems';
import { type Area, type Frame, isSameArea, type ScreenshotMarks, type Selected } from './frame';
import { labelGap, shapeExtent } from './labelGap';
import { ItemLabels } from './labels/itemLabels';
import { applyLabelChipSwitches } from './labels/labelChips';
import { symbolStripOf } from './labels/symbolStrip';
import { CardPictures } from './paintedCards/cardPictures';
import { FrameColors } from './paintedCards/frameColors';
import { LabelFrames } from './paintedCards/labelFrames';
import { sampleMove } from './rehearsal';
import { drawRelations, findRelationLabelSpots, findSelectedRelation } from './relations/drawRelations';
import { LabelSpots } from './relations/labelSpots';
import { curveOf } from './relations/relationLine';
import { Sectors } from './sectors';
import { SelectionFrames } from './selectionFrames';
import { Spotlight } from './spotlight';

const everywhere: Area = {
  left: Number.NEGATIVE_INFINITY,
  top: Number.NEGATIVE_INFINITY,
  right: Number.POSITIVE_INFINITY,
  bottom: Number.POSITIVE_INFINITY,
};

/** Milliseconds at a time in which a diagram comes to rest. */
const slice = 8;

/** Milliseconds without a scroll after which the page rests. */
const still = 100;

/** The progress of a frame that shows everything in its new place, behind which it comes to rest step by step. */
export const arrived = 999.99;

interface FrameOptions {
  /** For redraws during which toolbars, tooltip and pointer state stay as they are. */
  keepOverlays?: boolean;
}

interface PictureOptions {
  /** Another diagram than the one on the screen. Its items must have labels there. */
  diagram?: Diagram;
  /** Left and top of the picture on the drawing surface. */
  offset: Point;
  scale: number;
  marks?: ScreenshotMarks;
}

/** Puts the diagram on its page: canvases for shapes and lines, elements for labels. */
export class Drawing {
  readonly #view: DiagramView;
  readonly #session: Session;
  readonly #selected: Selected;
  readonly elements: DiagramPage;
  readonly layers: CanvasLayers;
  readonly scaling: Scaling;
  readonly labels: ItemLabels;
  readonly selectionFrames: SelectionFrames;
  readonly background: Background;
  readonly cards: CardPictures;
  readonly spotlight: Spotlight;
  readonly #colors = new FrameColors();
  readonly #measuring = document.createElement('canvas').getContext('2d')!;
  readonly #labelFrames: LabelFrames;
  readonly #spots = new LabelSpots();
  /** Diagram and revision that the labels show. */
  #labelled: { diagram: Diagram; revision: number } | undefined;
  #drawingSoon = 0;
  #waiting = 0;
  /** Counts what was asked for: nothing older is drawn any more. */
  #newest = 0;
  #progress = 1000;
  /** What the last frame that moved has shown. */
  #moved: Area = everywhere;
  /** When it last followed a page that scrolled. */
  #followed = 0;
  /** Draws that frame where the page has scrolled to. */
  #showMoving: () => void = () => {};
  /** What can come into sight before the diagram rests. */
  #passing: (Pick<Frame, 'drawOrder' | 'relations'> & { diagram: Diagram }) | undefined;
  /** What is drawn to get ready for a diagram that moves. */
  #sample: Diagram | undefined;
  /** Column or lane of a board that stands out. */
  activeAxis: ActiveAxis | undefined;
  /** False while another view has the screen. */
  isShown = true;
  /** Called before a frame that may move what the pointer rests on. */
  onBeforeFrame: () => void = () => {};
  /** What was drawn on the layer of marks no longer lies where it belongs. */
  onLayersMove: () => void = () => {};

  constructor(container: HTMLElement, view: DiagramView, session: Session, selected: Selected) {
    this.#view = view;
    this.#session = session;
    this.#selected = selected;
    this.elements = buildDiagramPage(container);
    this.layers = new CanvasLayers(this.elements);
    this.scaling = new Scaling(view, this);
    this.labels = new ItemLabels(this.elements.textLayer);
    this.labels.onImageLoad = () => this.drawSoon();
    this.labels.onAsk = () => this.layers.moveTexts();
    this.#labelFrames = new LabelFrames(this.elements, this.labels, () => this.layers.tiles.renew());
    this.cards = new CardPictures(this.labels);
    this.selectionFrames = new SelectionFrames(this.elements.textLayer, selected);
    this.background = new Background(view, session, this.elements, this.layers);
    this.spotlight = new Spotlight(view, this);
    this.elements.page.addEventListener('scroll', () => this.#followScroll(), { passive: true });
  }

  /** Fits the canvases to the page, and draws the background when it changed. */
  fitLayers(again = false): void {
    const resized = this.layers.fit(this.background.isStaticBackgroundStyle());
    this.background.refresh(resized, again);
    const { drawn: diagram } = this.#view;
    if (diagram?.revision) this.showNewLabels(diagram);
  }

  /** Draws one frame of a transition; 1000 is the final one. */
  drawFrame(progress: number, options: FrameOptions = {}): void {
    this.#newest++;
    const steps = this.#draw(progress, options);
    while (!steps.next().done);
  }

  /**
   * Brings a diagram that has moved to rest. Its last frame is seen until everything is there, so that the page never
   * stands still.
   */
  async comeToRest(): Promise<void> {
    const own = ++this.#newest;
    const steps = this.#draw(1000, {});
    let end = performance.now() + slice;
    while (!steps.next().done) {
      if (performance.now() < end) continue;
      await pause();
      // Whoever moves the page meanwhile is hardly to be held up.
      if (isPageSeen() && performance.now() < this.#followed + still)
        await new Promise((resolve) => setTimeout(resolve, still));
      if (own !== this.#newest) return;
      end = performance.now() + slice;
    }
  }

  *#draw(progress: number, { keepOverlays = false }: FrameOptions): Generator<void> {
    const view = this.#view;
    const { drawn: diagram } = view;
    if (!diagram || diagram.revision === 0 || !this.isShown) return;
    const wasMoving = this.#progress < 1000;
    if (!keepOverlays) this.onBeforeFrame();
    this.scaling.renew();
    // Between two steps of a rotation nothing comes to rest.
    const rests = progress >= 1000 && !view.rotating;
    if (!wasMoving || rests) this.#colors.forget();
    if (diagram.items.length !== diagram.drawOrder.length) diagram.sortDrawOrder();
    if (wasMoving || progress < 1000 || keepOverlays) this.showNewLabels(diagram);
    else this.#refreshLabels(diagram);

    const frame = this.#frame(diagram, progress);
    diagram.findCurve = (relation) => curveOf(frame, relation);
    const seen = rests ? this.layers.seen : undefined;
    if (rests) {
      frame.lines = new Map();
      yield;
      yield* this.#labelFrames.prepare(frame);
      const sectors = new Sectors(frame);
      yield;
      yield* this.layers.prepare((context, area, ratio) => {
        const part = { ...frame, ...sectors.in(area), context, area, ratio };
        this.#drawOn(part);
        this.#labelFrames.drawShadows(part);
        return this.#labelFrames.drawMissing(part);
      });
      const own = this.#newest;
      this.layers.rest((context, area, part) => {
        if (own === this.#newest) this.#rehearse(diagram, context, area, part);
        return own === this.#newest;
      });
      this.#labelFrames.rest();
    } else {
      this.layers.tiles.stop();
      let sectors: Sectors | undefined;
      const show = () =>
        this.layers.move((context, area) => {
          this.#moved = area;
          const part = { ...frame, ...sectors?.in(area), context, area };
          this.#drawOn(part);
          return this.#labelFrames.move(part);
        });
      if (progress === arrived) frame.lines = new Map();
      show();
      // Someone may zoom on already, about where the new picture lies.
      if (progress === arrived) this.scaling.renew();
      this.#showMoving = () => {
        // Someone moves the page again and again while everything else stays where it is.
        sectors ??= new Sectors(frame);
        show();
      };
    }
    this.#progress = progress;
    // Frames around items and ends of relations are out of sight while these move.
    if (rests) this.selectionFrames.update(diagram, progress, findSelectedRelation(frame));
    this.labels.markSelected(this.#selected.items);
    // The page may have scrolled meanwhile.
    if (seen && !isSameArea(seen, this.layers.seen)) this.#followScroll();
  }

  /** Another view takes the place of the diagram: nothing that stands on it stays. */
  clear(): void {
    this.#newest++;
    this.onBeforeFrame();
    this.scaling.forget();
    this.#labelFrames.clear();
    for (const { id } of [...this.labels.all()]) this.labels.remove(id);
    this.selectionFrames.clear();
    this.spotlight.clear();
  }

  /** Gets ready for a window that will go straight from one place to another, in step with the items. */
  *setOut(start: Point, end: Point): Generator<void> {
    const { drawn: diagram } = this.#view;
    if (!diagram) return;
    const { left, top, right, bottom } = this.layers.seen;
    const course = { start, end, width: right - left, height: bottom - top };
    if (diagram.items.length !== diagram.drawOrder.length) diagram.sortDrawOrder();
    this.showNewLabels(diagram);
    this.#passing = { diagram, ...inSightOf(diagram, course, (item) => this.cardOf(item)) };
    yield;
    yield* this.#labelFrames.getReady(this.#frame(diagram, 0));
  }

  /**
   * Shows a diagram that moves as if the page had scrolled to a place; without one as it has. A pattern behind the
   * diagram has to scroll along.
   */
  lookAt(place?: Point): void {
    if (!place) this.#passing = undefined;
    if (this.background.isStaticBackgroundStyle()) this.layers.lookAt(place);
    else if (place) this.elements.page.scrollTo(place.x, place.y);
  }

  /** Lets what was still moving come to rest where it is. */
  settle(): void {
    if (this.#progress >= arrived) this.drawFrame(1000, { keepOverlays: true });
  }

  /** Draws the final geometry on a canvas of its own. */
  drawPicture(canvas: HTMLCanvasElement, { offset, scale, marks, ...options }: PictureOptions): void {
    const { diagram = this.#view.drawn } = options;
    const context = canvas.getContext('2d');
    if (!diagram || !context || diagram.revision === 0) return;
    context.save();
    context.setTransform(scale, 0, 0, scale, -offset.x * scale, -offset.y * scale);
    const area = {
      left: offset.x,
      top: offset.y,
      right: offset.x + canvas.width / scale,
      bottom: offset.y + canvas.height / scale,
    };
    const frame = { ...this.#frame(diagram, 1000), context, ratio: scale, marks, area };
    this.#drawOn(frame);
    this.#labelFrames.drawShadows(frame);
    context.restore();
  }

  /** Draws nothing but some items and relations on a canvas that lies where they are. */
  drawPart(area: Area, items: readonly DiagramItem[], relations: Frame['relations']): HTMLCanvasElement {
    const canvas = document.createElement('canvas');
    const { ratio } = this.layers;
    const [width, height] = [area.right - area.left, area.bottom - area.top];
    Object.assign(canvas, { width: Math.ceil(width * ratio), height: Math.ceil(height * ratio) });
    Object.assign(canvas.style, {
      left: `${area.left}px`,
      top: `${area.top}px`,
      width: `${canvas.width / ratio}px`,
    });
    const context = canvas.getContext('2d');
    const [first] = items;
    if (!context || !first) return canvas;
    context.setTransform(ratio, 0, 0, ratio, -area.left * ratio, -area.top * ratio);
    const { diagram } = first;
    const drawn = new Set(items);
    const drawOrder = diagram.drawOrder.filter((index) => drawn.has(diagram.items[index]));
    const frame = { ...this.#frame(diagram, 1000), context, area, drawOrder, relations };
    drawRelations(frame);
    drawItemShapes(frame);
    return canvas;
  }

  /** Waits for pictures that are still loading, at most a second, and draws. The newest call wins. */
  async drawFrameWhenImagesLoaded(delay = 0, progress = 1000, options: FrameOptions = {}): Promise<void> {
    const own = ++this.#waiting;
    if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
    const { drawn } = this.#view;
    const loading = waitForImages(drawn?.items.flatMap(({ image }) => image ?? []) ?? []);
    // Without any it is drawn before this returns.
    if (loading) await loading;
    if (own !== this.#waiting) return;
    // The first picture takes the longest.
    const { isEmpty } = this.layers.tiles;
    if (!isEmpty) this.drawFrame(progress, options);
    if (isEmpty || progress === arrived) await this.comeToRest();
  }

  /** Draws again shortly after pictures arrived, once for all of them. */
  drawSoon(): void {
    clearTimeout(this.#drawingSoon);
    this.#drawingSoon = window.setTimeout(() => void this.drawFrameWhenImagesLoaded(), 50);
  }

  /** Measures the names of a knowledge base that is opened in pieces: later all labels are laid out in one pass. */
  learnNames(reply: LaidOutReply): Promise<void> {
    const diagram = this.#measuringDiagram(reply);
    return inPieces(reply.i.keys(), (index) =>
      this.labels.sizes.plain.learn(new DiagramItem(diagram, reply, index, true, { x: 0, y: 0 })),
    );
  }

  /** Measures the labels of all items without an extent in one pass. Extents are those at zoom 1. */
  measureItemExtents(reply: LaidOutReply, largestChildCount: number): void {
    const view = this.#view;
    const diagram = this.#measuringDiagram(reply);
    const missing = reply.i.flatMap((record, index) => (record.extentWidth === undefined ? [index] : []));
    const wishes = missing.map((index) => {
      const item = new DiagramItem(diagram, reply, index, true, { x: 0, y: 0 });
      const { fontFactor } = itemSizes(reply.i[index], largestChildCount, view.shownDecrease);
      const scale = item.getFontScale();
      return {
        item,
        focused: false,
        textSize: scale * Math.round(sizeUnits.text * fontFactor),
        maxWidth: scale * Math.round(sizeUnits.labelWidth * fontFactor),
      };
    });
    const sizes = this.labels.sizes.measure(wishes);
    for (const [i, index] of missing.entries()) {
      const record = reply.i[index];
      const { radiusFactor } = itemSizes(record, largestChildCount, view.shownDecrease);
      const { item } = wishes[i];
      const radius = item.getFontScale() * Math.round(sizeUnits.radius * radiusFactor);
      const shape = shapeExtent(item, radius);
      record.extentWidth = Math.max(sizes[i].width, 2 * shape.x);
      record.extentHeight = sizes[i].height + labelGap(item, radius, 1);
      record.extentDepth = shape.y;
      record.extentSymbols = -(symbolStripOf(wishes[i], 0)?.top ?? 0);
    }
  }

  /** Attachments without the one that the item's label shows as its picture. */
  withoutItemImageAttachment<T extends { i: string }>(id: number, attachments: T[]): T[] {
    const item = this.#view.drawn?.getItem(id);
    if (!item?.image || !item.hasLabelImage()) return attachments;
    const data = item.image.src.slice(item.image.src.indexOf(',') + 1);
    const shown = attachments.findIndex((attachment) => attachment.i === data);
    return shown < 0 ? attachments : attachments.toSpliced(shown, 1);
  }

  /** Shows or hides the chips of all labels by the view's switches, without a redraw. */
  applyLabelChipSwitches(): void {
    applyLabelChipSwitches(this.elements.textLayer, this.#view.labels);
  }

  /** Draws a part of the way of a diagram that moves, to be ready for one that does. */
  #rehearse(diagram: Diagram, context: CanvasRenderingContext2D, area: Area, part: number): void {
    const { reply } = this.#view;
    if (!reply) return;
    this.#sample ??= sampleMove(diagram, reply);
    const moving = { ...this.#frame(this.#sample, 1000 * part), context, area };
    this.#drawOn(moving);
    this.#labelFrames.rehearse(moving);
    if (part === 1) this.#sample = undefined;
  }

  /** Everything on the canvas but the shadows of the labels. */
  #drawOn(frame: Frame): void {
    if (frame.diagram.view.hasOnlyCards()) drawBoard(frame, this.activeAxis);
    else drawGroups(frame);
    const trajectory = frame.diagram.view.isTrajectory();
    if (trajectory) drawItemShapes(frame);
    drawRelations(frame);
    if (!trajectory) drawItemShapes(frame);
  }

  /** A frame that is thought through; to be drawn it needs a context. */
  #frame(diagram: Diagram, progress: number): Frame {
    const { view } = diagram;
    for (const item of diagram.items) item.moveTo(progress);
    const passing = progress < 1000 && this.#passing?.diagram === diagram ? this.#passing : diagram;
    return {
      diagram,
      drawOrder: passing.drawOrder,
      relations: passing.relations,
      context: this.#measuring,
      progress,
      zoom: view.zoom,
      scaleY: view.drawingScaleY,
      lineFactor: diagram.setting('lw', 1),
      ratio: this.layers.ratio,
      area: everywhere,
      lines: undefined,
      marks: undefined,
      selected: this.#selected,
      colors: this.#colors,
      cardOf: (item) => this.cardOf(item),
      spotOf: ({ id }) => this.#spots.at(id, progress),
    };
  }

  /** The label card of an item in the frame drawn last. */
  cardOf(item: DiagramItem): Area | undefined {
    const label = this.labels.get(item.id);
    if (!label) return undefined;
    const { x, y, radius } = item.now;
    const bottom = y - labelGap(item, item.getFontScale() * radius, item.diagram.view.zoom);
    return { left: x - label.width / 2, right: x + label.width / 2, top: bottom - label.height, bottom };
  }

  /** Labels take their new state at once, before anything moves. */
  showNewLabels(diagram: Diagram): void {
    const known = this.#labelled;
    if (known?.diagram === diagram && known.revision === diagram.revision) return;
    this.#refreshLabels(diagram);
    // They are still seen where they were.
    for (const item of diagram.items) item.moveTo(0);
  }

  #refreshLabels(diagram: Diagram): void {
    this.#labelled = { diagram, revision: diagram.revision };
    const isBoard = (id: number) => diagram.view.hasOnlyCards() && id === diagram.rootId;
    for (const item of diagram.items)
      item.hidden = item.tags.includes(diagram.hiddenTagId) && !isBoard(item.id);
    this.labels.refresh(diagram);
    this.applyLabelChipSwitches();
    this.#findSpots(diagram);
  }

  /** Places the labels of relations when what they have to keep clear of has changed. */
  #findSpots(diagram: Diagram): void {
    const { revision, view } = diagram;
    // While the diagram turns they would jump from place to place.
    if (view.rotating) return;
    const seen = [revision, view.labels.categories, this.labels.revision].join();
    this.#spots.update(diagram, seen, () => findRelationLabelSpots(this.#frame(diagram, 1000)));
  }

  #followScroll(): void {
    if (this.#progress === arrived) {
      // A page tells late that it has scrolled to where it is.
      if (isSameArea(this.#moved, this.layers.seen)) return;
      this.#followed = performance.now();
      this.#showMoving();
      return;
    }
    // The frames of a transition follow by themselves.
    if (this.#progress < 1000 || this.#view.rotating) return;
    if (!this.isShown) return;
    this.onLayersMove();
    this.layers.tiles.follow(this.layers.seen);
    this.#labelFrames.follow();
    if (this.layers.isBackgroundLeft()) this.background.followScroll();
  }

  /** A diagram that only lends its categories to items that are measured. */
  #measuringDiagram(reply: LaidOutReply): Diagram {
    const diagram = new Diagram(this.#view, this.#session);
    diagram.loadCategoryTables(reply);
    diagram.rootId = reply.i[0]?.i ?? -1;
    return diagram;
  }
}
