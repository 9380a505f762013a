/*
 * Measures header labels on one shared canvas and derives header height and lane header width, in
 * unscaled units. Without a 2D context a label counts as one line of width 0.
 */
import { wrapLabelLines } from '../../diagram';

/** Headers are written in this size at zoom 1. */
const size = 17;
const font = `bold ${size}px Verdana, sans-serif`;
const lineHeight = 1.2;

let context: OffscreenCanvasRenderingContext2D | null | undefined;

function measuring(): OffscreenCanvasRenderingContext2D | null {
  // Undefined means not tried yet; null is a failed try, which isn't repeated.
  if (context === undefined) {
    context = new OffscreenCanvas(1, 1).getContext('2d');
    if (context) context.font = font;
  }
  return context;
}

export const measureHeader = (text: string): number => measuring()?.measureText(text).width ?? 0;

/** High enough for the longest of the labels, in unscaled units. */
export function getHeaderHeight(labels: readonly string[], columnWidth: number): number {
  const canvas = measuring();
  const count = (label: string) =>
    canvas ? wrapLabelLines(canvas, label, columnWidth - 2 * size, 3).length : 1;
  const lines = Math.max(1, ...labels.map(count));
  // One line gives 17 * 3.4, rounded to 58; each further line adds 20.4 before rounding.
  return Math.round(size * (2 * lineHeight + 1 + lineHeight * (lines - 1)));
}

export function getLaneHeaderWidth(labels: readonly string[]): number {
  const widest = Math.max(0, ...labels.map(measureHeader));
  // Text up to 95 wide, or no labels, gives 135; from 240 on it stays 280.
  return Math.max(135, Math.min(280, Math.ceil(widest) + 2 * size + 6));
}
