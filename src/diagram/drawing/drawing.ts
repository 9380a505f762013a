import type { Grix } from '../../component';
import type { Point } from '../../core';
import { itemSizes, sizeUnits } from '../layouts/itemSizes';
import { Diagram } from '../model/diagram';
import { DiagramItem } from '../model/diagramItem';
import { interpolate } from '../model/flight';
import { hiddenOpacity } from '../model/itemColor';
import type { LaidOutReply } from '../records';
import { Background } from './background';
import { CanvasLayers, cssSize } from './canvasLayers';
import { buildDiagramPage, type DiagramPage } from './diagramPage';
import { type ActiveAxis, drawGroups } from './drawGroups';
import { drawItemShapes } from './drawItems';
import { drawRelations, findRelationLabelSpots } from './drawRelations';
import {
  type Area,
  type Frame,
  isGone,
  isInArea,
  isMuted,
  isWaiting,
  presenceAt,
  type ScreenshotMarks,
} from './frame';
import { cardRadius, type ItemLabel, ItemLabels } from './itemLabels';
import { applyLabelChipSwitches } from './labelChips';
import { labelGap, shapeExtent } from './labelGap';
import { LabelShadows, shadowModes } from './labelShadow';
import type { LabelSpot } from './relationLabelPlace';
import { SelectionFrames } from './selectionFrames';
import { drawFocusSpotlight } from './spotlight';

/** Labels out of sight that one frame of a transition moves. */
const parkedPerFrame = 200;

const everywhere: Area = {
  left: Number.NEGATIVE_INFINITY,
  top: Number.NEGATIVE_INFINITY,
  right: Number.POSITIVE_INFINITY,
  bottom: Number.POSITIVE_INFINITY,
};

/** Where relation labels stand at their lines, by relation id: before a transition, and after it. */
interface RelationLabelSpots {
  diagram: Diagram | undefined;
  /** What was in their way. */
  seen: string;
  before: Map<number, LabelSpot>;
  after: Map<number, LabelSpot>;
}

export interface FrameOptions {
  /** For redraws during which toolbars, tooltip and pointer state stay as they are. */
  keepOverlays?: boolean;
}

export interface PictureOptions {
  /** Left and top of the picture on the drawing surface. */
  offset: Point;
  scale: number;
  marks: ScreenshotMarks;
}

/** Puts the diagram on its page: canvases for shapes and lines, elements for labels. */
export class Drawing {
  readonly #grix: Grix;
  readonly elements: DiagramPage;
  readonly layers: CanvasLayers;
  readonly labels: ItemLabels;
  readonly selection: SelectionFrames;
  readonly background: Background;
  readonly #shadows = new LabelShadows();
  #spots: RelationLabelSpots = { diagram: undefined, seen: '', before: new Map(), after: new Map() };
  /** Diagram and revision that the labels show. */
  #labelled: { diagram: Diagram; revision: number } | undefined;
  #relayout = 0;
  #waiting = 0;
  #progress = 1000;
  /** Column or lane of a kanban board that stands out. */
  activeAxis: ActiveAxis | undefined;
  /** Called before a frame that may move what the pointer rests on. */
  onBeforeFrame: () => void = () => {};
  /** What was drawn on the layer of marks no longer lies where it belongs. */
  onLayersMove: () => void = () => {};

  constructor(grix: Grix, container: HTMLElement) {
    this.#grix = grix;
    this.elements = buildDiagramPage(container);
    this.layers = new CanvasLayers(this.elements);
    this.labels = new ItemLabels(this.elements.textLayer);
    this.labels.onImageLoad = () => this.scheduleRelayout();
    this.selection = new SelectionFrames(this.elements.textLayer);
    this.background = new Background(grix, this.elements, this.layers);
    this.elements.page.addEventListener('scroll', () => this.#followScroll(), { passive: true });
  }

  /** Fits the canvases to the page, and draws the background when it changed or is to be made anew. */
  fitLayers(redrawBackground = false): void {
    const resized = this.layers.fit(this.background.isStaticBackgroundStyle());
    this.background.refresh(redrawBackground || resized);
    const { drawn: diagram } = this.#grix.diagram.view;
    if (diagram?.revision) this.showNewLabels(diagram);
  }

  /** Draws one frame of a transition; 1000 is the final one. */
  drawFrame(progress: number, { keepOverlays = false }: FrameOptions = {}): void {
    const { view } = this.#grix.diagram;
    const { drawn: diagram } = view;
    if (!diagram || diagram.revision === 0 || !this.#grix.views.shown.traits.flat) return;
    const moving = this.#progress < 1000;
    this.#progress = progress;
    if (!keepOverlays) this.onBeforeFrame();
    const canvas = this.elements.diagram;
    const { x, y } = this.layers.offset;
    const offset = this.layers.place([this.elements.marks, canvas]);
    if (offset.x !== x || offset.y !== y) this.onLayersMove();
    const context = this.layers.contextOf(canvas);
    if (!context) return;
    if (diagram.items.length !== diagram.drawOrder.length) diagram.sortDrawOrder();
    if (moving || progress < 1000 || keepOverlays) this.showNewLabels(diagram);
    else this.#refreshLabels(diagram);

    const final = progress >= 1000;
    const frame = this.#frame(diagram, context, progress, this.layers.ratio);
    frame.area = this.#areaOf(final);
    const { left, top, right, bottom } = frame.area;
    context.save();
    if (!final) {
      // Only what can be seen moves; the final frame fills the rest.
      context.beginPath();
      context.rect(left, top, right - left, bottom - top);
      context.clip();
    }
    context.clearRect(left, top, right - left, bottom - top);
    const selected = this.#drawOn(frame);
    this.#placeLabels(frame);
    context.restore();
    this.selection.update(diagram, progress, selected);
    this.labels.markSelected(this.#grix.diagram.selection.items);
    drawFocusSpotlight(this.#grix, this, progress);
  }

  /** Draws the final geometry on a canvas of its own. */
  drawPicture(canvas: HTMLCanvasElement, { offset, scale, marks }: PictureOptions): void {
    const { drawn: diagram } = this.#grix.diagram.view;
    const context = canvas.getContext('2d');
    if (!diagram || !context || diagram.revision === 0) return;
    context.save();
    context.setTransform(scale, 0, 0, scale, -offset.x * scale, -offset.y * scale);
    const frame = this.#frame(diagram, context, 1000, scale);
    frame.marks = marks;
    frame.area = {
      left: offset.x,
      top: offset.y,
      right: offset.x + canvas.width / scale,
      bottom: offset.y + canvas.height / scale,
    };
    this.#drawOn(frame);
    for (const index of diagram.drawOrder) this.#drawShadow(frame, diagram.items[index]);
    context.restore();
  }

  /** Waits for pictures that are still loading, at most a second, and draws. The newest call wins. */
  async drawFrameWhenImagesLoaded(delay = 0, progress = 1000, options: FrameOptions = {}): Promise<void> {
    const own = ++this.#waiting;
    if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
    const images = (this.#grix.diagram.view.drawn?.items ?? []).flatMap(({ image }) =>
      image && !image.complete ? [image.decode().catch(() => {})] : [],
    );
    if (images.length) {
      const enough = new Promise((resolve) => setTimeout(resolve, 1000));
      await Promise.race([Promise.all(images), enough]);
    }
    if (own === this.#waiting) this.drawFrame(progress, options);
  }

  /** Draws again shortly after pictures arrived, once for all of them. */
  scheduleRelayout(): void {
    clearTimeout(this.#relayout);
    this.#relayout = window.setTimeout(() => void this.drawFrameWhenImagesLoaded(), 50);
  }

  /** Measures the labels of all items without an extent in one pass. Extents are those at zoom 1. */
  measureItemExtents(reply: LaidOutReply, largestChildCount: number): void {
    const { view } = this.#grix.diagram;
    const diagram = this.#measuringDiagram(reply);
    const missing = reply.i.flatMap((record, index) => (record.extentWidth === undefined ? [index] : []));
    const wishes = missing.map((index) => {
      const item = new DiagramItem(diagram, reply, index, true, { x: 0, y: 0 });
      const { fontFactor } = itemSizes(reply.i[index], largestChildCount, view.childDecrease);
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
      const { radiusFactor } = itemSizes(record, largestChildCount, view.childDecrease);
      const { item } = wishes[i];
      const radius = item.getFontScale() * Math.round(sizeUnits.radius * radiusFactor);
      const shape = shapeExtent(item, radius);
      record.extentWidth = Math.max(sizes[i].width, 2 * shape.x);
      record.extentHeight = sizes[i].height + labelGap(item, radius, 1);
      record.extentDepth = shape.y;
    }
  }

  /** Attachments without the one that the item's label shows as its picture. */
  withoutItemImageAttachment<T extends { i: string }>(id: number, attachments: T[]): T[] {
    const item = this.#grix.diagram.view.drawn?.getItem(id);
    if (!item?.image || !item.hasLabelImage()) return attachments;
    const data = item.image.src.slice(item.image.src.indexOf(',') + 1);
    const shown = attachments.findIndex((attachment) => attachment.i === data);
    return shown < 0 ? attachments : attachments.toSpliced(shown, 1);
  }

  /** Shows or hides the chips of all labels by the view's switches, without a redraw. */
  applyLabelChipSwitches(): void {
    applyLabelChipSwitches(this.elements.textLayer, this.#grix.diagram.view.labels);
  }

  drawFocusSpotlight(progress = 1000): void {
    drawFocusSpotlight(this.#grix, this, progress);
  }

  /** Everything on the canvas but the shadows of the labels. */
  #drawOn(frame: Frame) {
    drawGroups(frame, this.activeAxis);
    const trajectory = frame.diagram.view.isTrajectory();
    if (trajectory) drawItemShapes(frame);
    const selected = drawRelations(frame);
    if (!trajectory) drawItemShapes(frame);
    return selected;
  }

  #frame(diagram: Diagram, context: CanvasRenderingContext2D, progress: number, ratio: number): Frame {
    const { view } = diagram;
    return {
      diagram,
      context,
      progress,
      zoom: view.zoom,
      scaleY: view.drawingScaleY,
      lineFactor: diagram.setting('lw', 1),
      ratio,
      area: everywhere,
      marks: undefined,
      cardOf: (item) => this.#cardOf(item, progress),
      spotOf: ({ id }) => {
        const [before, after] = [this.#spots.before.get(id), this.#spots.after.get(id)];
        return before && after
          ? { ...after, share: interpolate(before.share, after.share, progress) }
          : (after ?? before);
      },
    };
  }

  #cardOf(item: DiagramItem, progress: number): Area | undefined {
    const label = this.labels.get(item.id);
    if (!label) return undefined;
    const { x, y, radius } = item.placeAt(progress);
    const bottom = y - labelGap(item, item.getFontScale() * radius, item.diagram.view.zoom);
    return { left: x - label.width / 2, right: x + label.width / 2, top: bottom - label.height, bottom };
  }

  /** Labels take their new state at once, before anything moves. */
  showNewLabels(diagram: Diagram): void {
    const known = this.#labelled;
    if (known?.diagram !== diagram || known.revision !== diagram.revision) this.#refreshLabels(diagram);
  }

  #refreshLabels(diagram: Diagram): void {
    this.#labelled = { diagram, revision: diagram.revision };
    for (const item of diagram.items) item.hidden = item.tags.includes(diagram.hiddenTagId);
    const focus = this.#grix.presentation.getFocus?.() ?? { item: -1, previous: -1 };
    this.labels.refresh(diagram, focus);
    this.applyLabelChipSwitches();
    this.#findSpots(diagram);
  }

  /** Places the labels of relations when what they have to keep clear of has changed. */
  #findSpots(diagram: Diagram): void {
    const { revision, items, view } = diagram;
    const cards = items.map(({ id }) => this.labels.get(id)).map((card) => [card?.width, card?.height]);
    const seen = [revision, view.labels.categories, cards].join();
    const context = this.layers.contextOf(this.elements.diagram);
    // While the diagram turns they would jump from place to place.
    if (!context || view.rotating || (this.#spots.diagram === diagram && this.#spots.seen === seen)) return;
    const after = findRelationLabelSpots(this.#frame(diagram, context, 1000, this.layers.ratio));
    this.#spots = { diagram, seen, before: this.#spots.after, after };
  }

  #placeLabels(frame: Frame): void {
    const { diagram, progress } = frame;
    let parked = 0;
    for (const index of diagram.drawOrder) {
      const item = diagram.items[index];
      const label = this.labels.get(item.id);
      if (!label) continue;
      if (isGone(item, progress)) {
        this.labels.remove(item.id);
        continue;
      }
      if (isWaiting(item, progress)) continue;
      const seen =
        this.#isLabelInSight(frame, item, label, progress) ||
        isInArea(frame.area, { x: label.left, y: label.top }, 2 * label.width, 2 * label.height);
      this.labels.setVisible(label, seen);
      if (!seen && progress < 1000) {
        // Out of sight they go to their last places a few at a time: all at once would hold up the last frame.
        const canPark = parked < parkedPerFrame && !this.#isLabelInSight(frame, item, label, 1000);
        if (canPark && this.#placeLabel(frame, item, label, 1000)) parked++;
        continue;
      }
      this.labels.fade(label, presenceAt(item, progress));
      this.#placeLabel(frame, item, label, progress);
      this.#drawShadow(frame, item);
    }
  }

  #isLabelInSight({ area, zoom }: Frame, item: DiagramItem, label: ItemLabel, progress: number): boolean {
    const { x, y, radius } = item.placeAt(progress);
    const gap = labelGap(item, item.getFontScale() * radius, zoom);
    return isInArea(area, { x, y: y - gap - label.height / 2 }, label.width, label.height);
  }

  /** Tells whether the label was somewhere else. */
  #placeLabel({ zoom, scaleY }: Frame, item: DiagramItem, label: ItemLabel, progress: number): boolean {
    const { x, y, radius } = item.placeAt(progress);
    const size = item.getFontScale() * radius;
    const gap = labelGap(item, size, zoom);
    return this.labels.place(label, x, y, gap, gap - scaleY * shapeExtent(item, size).y + 2);
  }

  #drawShadow(frame: Frame, item: DiagramItem): void {
    const { diagram, context, progress, zoom, ratio } = frame;
    const label = this.labels.get(item.id);
    const mode = diagram.setting('swm', shadowModes.soft);
    if (!label || mode === shadowModes.none || isMuted(frame, item) || isGone(item, progress)) return;
    const centre = item.placeAt(progress);
    if (!isInArea(frame.area, centre, label.width, label.height + 60 * zoom)) return;
    this.#shadows.draw(context, label, centre, {
      mode,
      zoom,
      radius: cardRadius(label.accent, mode, zoom),
      scale: ratio,
      opacity: (item.hidden ? hiddenOpacity : diagram.setting('ia', 1)) * presenceAt(item, progress),
      perspective: diagram.view.perspective,
    });
  }

  /** What is on the canvas, or, while things move, what is visible of it. */
  #areaOf(final: boolean) {
    const { page, diagram } = this.elements;
    const { offset } = this.layers;
    const { width, height } = cssSize(diagram);
    if (final) return { left: offset.x, top: offset.y, right: offset.x + width, bottom: offset.y + height };
    return {
      left: page.scrollLeft,
      top: page.scrollTop,
      right: page.scrollLeft + page.clientWidth,
      bottom: page.scrollTop + page.clientHeight,
    };
  }

  #followScroll(): void {
    // The frames of a transition follow by themselves.
    if (this.#progress < 1000 || !this.layers.isLeft()) return;
    this.drawFrame(1000, { keepOverlays: true });
    this.background.followScroll();
  }

  /** A diagram that only lends its categories to items that are measured. */
  #measuringDiagram(reply: LaidOutReply): Diagram {
    const diagram = new Diagram(this.#grix);
    diagram.loadCategoryTables(reply);
    diagram.rootId = reply.i[0]?.i ?? -1;
    return diagram;
  }
}
