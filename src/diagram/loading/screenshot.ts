/*
 * Turns the shown diagram, or a rectangle of it, into a new canvas. The wanted part is first
 * fitted into the diagram's bounds, then the labels are rendered from copies in a temporary layer.
 * Background, shapes and lines are painted onto the canvas next, and the label picture goes on
 * last, so it covers them. Offset and size are in diagram pixels; the scale only multiplies the
 * pixels of the result.
 */
import type { Grix } from '../../component';
import type { ScreenshotMarks } from '../drawing/frame';

export interface ScreenshotOptions {
  /** The part of the diagram wanted; all of it when left out. */
  left?: number;
  top?: number;
  width?: number;
  height?: number;
  scale?: number;
  marks?: Partial<ScreenshotMarks>;
  /** Returns false to leave a label's copy out. */
  filter?: (label: Element, copy: HTMLElement) => unknown;
}

/**
 * The upper limit is applied last, so it wins should the limits ever cross.
 */
const clamp = (value: number, low: number, high: number): number => Math.min(high, Math.max(low, value));

/** Draws the diagram as a picture of its own: background, shapes and lines, and over them the labels. */
export async function takeScreenshot(
  grix: Grix,
  { scale = 1, marks = {}, filter, ...wish }: ScreenshotOptions = {},
): Promise<HTMLCanvasElement> {
  const { view, drawing } = grix.diagram;
  const { diagram } = view;
  if (!diagram) throw new Error('There is no diagram to take a picture of.');
  const { width: fullWidth, height: fullHeight, layoutWidth, layoutHeight } = diagram;
  // Without a wish the part starts where a centred layout does: 1000 wide with a layout of 600
  // gives 200. The limit of 999 leaves at least one column to draw.
  const left = Math.floor(
    clamp(wish.left ?? Math.max(0, (fullWidth - layoutWidth) / 2), 0, Math.max(0, fullWidth - 1)),
  );
  const top = Math.floor(
    clamp(wish.top ?? Math.max(0, (fullHeight - layoutHeight) / 2), 0, Math.max(0, fullHeight - 1)),
  );
  // Measured from the rounded left edge: with left 200 of 1000, a wish for 900 is cut to 800.
  const width = Math.ceil(clamp(wish.width ?? (layoutWidth || fullWidth), 1, fullWidth - left));
  const height = Math.ceil(clamp(wish.height ?? (layoutHeight || fullHeight), 1, fullHeight - top));

  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(width * scale);
  canvas.height = Math.ceil(height * scale);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser offers no canvas.');
  const offset = { x: left, y: top };
  const labels = await drawLabels(grix, { left, top, width, height, scale, filter });
  await drawing.background.drawPicture(canvas, offset, scale);
  drawing.drawPicture(canvas, {
    offset,
    scale,
    marks: { mutedItems: new Set(), relationLabels: new Map(), ...marks },
  });
  // The label picture is already scaled, so it is placed in plain canvas pixels.
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.drawImage(labels, 0, 0, canvas.width, canvas.height);
  return canvas;
}

interface LabelPicture {
  left: number;
  top: number;
  width: number;
  height: number;
  scale: number;
  filter: ScreenshotOptions['filter'];
}

/** Copies the labels to a layer outside the window and has the browser draw that. */
async function drawLabels(grix: Grix, part: LabelPicture): Promise<HTMLCanvasElement> {
  const { textLayer } = grix.diagram.drawing.elements;
  const layer = document.createElement('div');
  layer.className = 'screenshotlayer tvl-diagram';
  layer.style.cssText = `position:fixed;left:-30000px;top:0;overflow:hidden;width:${part.width}px;height:${part.height}px`;
  // A shallow copy keeps the layer's own classes and inline styles but brings no labels.
  const inner = textLayer.cloneNode(false) as HTMLElement;
  inner.style.cssText += `;position:absolute;left:${-part.left}px;top:${-part.top}px`;
  for (const label of textLayer.querySelectorAll(':scope > .itemtext')) {
    const copy = label.cloneNode(true) as HTMLElement;
    copy.style.visibility = '';
    // Canvases are paired by their order, so this comes before anything is removed from the copy.
    copyCanvases(label, copy);
    for (const button of copy.querySelectorAll('.tvl-iconbtn')) button.remove();
    // Only an exact false drops the label; a filter that returns nothing keeps it.
    if (part.filter?.(label, copy) !== false) inner.append(copy);
  }
  layer.append(inner);
  document.body.prepend(layer);
  try {
    const { snapdom } = await import('@zumer/snapdom');
    return await snapdom.toCanvas(layer, { scale: part.scale, dpr: 1, backgroundColor: 'transparent' });
  } finally {
    layer.remove();
  }
}

/** A copied canvas is empty: its pixels have to follow. */
export function copyCanvases(source: Element, copy: Element): void {
  const copies = copy.querySelectorAll('canvas');
  for (const [index, canvas] of source.querySelectorAll('canvas').entries()) {
    const target = copies[index];
    // Drawing from a canvas without width or height would throw.
    if (!target || canvas.width === 0 || canvas.height === 0) continue;
    target.width = canvas.width;
    target.height = canvas.height;
    target.getContext('2d')?.drawImage(canvas, 0, 0);
  }
}
