import { type Point, tellReason, translate } from '../../core';
import type { Workspace } from '../../workspace';
import type { ScreenshotMarks } from '../drawing/frame';
import type { ItemLabel } from '../drawing/labels/itemLabels';
import { drawableScale } from '../drawing/paintedCards/elementPicture';
import type { Diagram } from '../model/diagram';
import { copyLabel, drawLabelCopies } from './labelCopies';

export interface ScreenshotOptions {
  /** Another diagram of the same items than the one on the screen. */
  diagram?: Diagram;
  /** The part of the diagram wanted; all of it when left out. */
  left?: number;
  top?: number;
  width?: number;
  height?: number;
  scale?: number;
  /** False lets the page go on meanwhile. */
  fast?: boolean;
  marks?: Partial<ScreenshotMarks>;
  /** Returns false to leave a label's copy out. */
  filter?: (label: Element, copy: HTMLElement) => unknown;
  /** Another geometry, of another size, that stands only while the picture is drawn. */
  geometry?: { width: number; height: number; apply(): void; restore(): void };
}

interface Part {
  left: number;
  top: number;
  width: number;
  height: number;
  scale: number;
}

const clamp = (value: number, low: number, high: number): number => Math.min(high, Math.max(low, value));

/**
 * Draws the diagram as a picture of its own: background, shapes and lines, and over them the labels. When that
 * fails the user is told. A picture that would get too large is drawn smaller.
 */
export async function takeScreenshot(
  grix: Workspace,
  options: ScreenshotOptions = {},
): Promise<HTMLCanvasElement> {
  try {
    return await draw(grix, options);
  } catch (error) {
    tellReason(error, translate('no_picture'));
    throw error;
  }
}

async function draw(grix: Workspace, options: ScreenshotOptions): Promise<HTMLCanvasElement> {
  const { drawing, view } = grix.diagram;
  const { diagram = view.drawn } = options;
  const part = partOf(diagram, options);
  const { left, top, width, height, scale } = part;
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(width * scale);
  canvas.height = Math.ceil(height * scale);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser offers no canvas.');
  const offset = { x: left, y: top };
  const labels = await drawLabels(grix, part, options);
  await drawing.background.drawPicture(canvas, offset, scale);
  const marks = {
    mutedItems: new Set<number>(),
    relationLabels: new Map<number, string>(),
    ...options.marks,
  };
  try {
    options.geometry?.apply();
    drawing.drawPicture(canvas, { diagram, offset, scale, marks });
  } finally {
    options.geometry?.restore();
  }
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.drawImage(labels, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** What was asked for, as far as it lies in the diagram. */
function partOf(diagram: Diagram | undefined, { geometry, scale = 1, ...wish }: ScreenshotOptions): Part {
  if (!diagram) throw new Error('There is no diagram to take a picture of.');
  const { width: fullWidth, height: fullHeight } = geometry ?? diagram;
  const { layoutWidth, layoutHeight } = diagram;
  const start = (wished: number | undefined, full: number, laidOut: number) =>
    Math.floor(clamp(wished ?? Math.max(0, (full - laidOut) / 2), 0, Math.max(0, full - 1)));
  const left = start(wish.left, fullWidth, layoutWidth);
  const top = start(wish.top, fullHeight, layoutHeight);
  const width = Math.ceil(clamp(wish.width ?? (layoutWidth || fullWidth), 1, fullWidth - left));
  const height = Math.ceil(clamp(wish.height ?? (layoutHeight || fullHeight), 1, fullHeight - top));
  return { left, top, width, height, scale: drawableScale(width, height, scale > 0 ? scale : 1) };
}

/** The labels that reach into a part of the diagram, each at its place. */
function drawLabels(
  grix: Workspace,
  part: Part,
  { diagram, filter, geometry, fast }: ScreenshotOptions,
): Promise<HTMLCanvasElement> {
  const { left, top, width, height } = part;
  const { drawing, view } = grix.diagram;
  /** How far a card has moved in another diagram. */
  const wayOf = ({ id }: ItemLabel): Point => {
    const [from, to] = [view.drawn?.getItem(id)?.after, diagram?.getItem(id)?.after];
    return from && to ? { x: to.x - from.x, y: to.y - from.y } : { x: 0, y: 0 };
  };
  /** Symbols and pointers reach a little beyond their card. */
  const isOutside = (card: ItemLabel, way: Point) => {
    if (geometry) return false;
    const [x, y] = [card.left + way.x - left, card.top + way.y - top];
    return x > width + 50 || y > height + 50 || x + card.width < -50 || y + card.height < -50;
  };
  const copies: HTMLElement[] = [];
  for (const card of drawing.labels.all()) {
    const way = wayOf(card);
    if (isOutside(card, way)) continue;
    const copy = copyLabel(card);
    if (diagram) copy.style.translate = `${way.x}px ${way.y}px`;
    if (filter?.(card.element, copy) !== false) copies.push(copy);
  }
  return drawLabelCopies(grix, copies, part, fast);
}
