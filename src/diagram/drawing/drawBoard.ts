import { type Point, type Rgb, toCssRgb, toCssRgba } from '../../core';
import { mixColors, textOn } from '../model/cardColors';
import type { DiagramGroup } from '../model/diagramGroup';
import type { Frame } from './frame';
import { wrapLabelLines } from './labels/wrapLabel';

/** The column (0) or lane (1) that stands out. */
export interface ActiveAxis {
  axis: number;
  valueIndex: number;
}

const fontSize = 17;
/** Unscaled: corners, and the strip of colour at a header's edge. */
const radius = 10;
const strip = 4;
/** Between a header and the cells beside it. */
const seam = 4;
/** The name of a lane stands in the middle of so much of it, in text sizes: that of a long one is seen where it begins. */
export const laneNameRoom = 18;

/** How much of its colour a column has, and one that was picked; headers have a little more. */
const tints = { cell: 0.05, active: 0.16, header: 0.1 };

interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** A board that sorts its cards: quiet panels for its cells, and headers with the names and colours of columns and lanes. */
export function drawBoard(frame: Frame, active: ActiveAxis | undefined): void {
  const { diagram, context, scaleY } = frame;
  const isBand = (axis: number) => (group: DiagramGroup) => group.axis === axis;
  const bands = [...diagram.groups.filter(isBand(0)), ...diagram.groups.filter(isBand(1))];
  const boxes = new Map(bands.map((band) => [band, boxOf(band, frame)]));
  const lanes = bands.filter((band) => band.axis === 1 && band.visibilityAt(frame.progress) > 0);
  const isActive = ({ axis, valueIndex }: DiagramGroup) =>
    !frame.marks && !!active && axis === active.axis && valueIndex === active.valueIndex;
  context.save();
  for (const band of bands) {
    const visible = band.visibilityAt(frame.progress);
    if (visible <= 0) continue;
    context.globalAlpha = visible;
    const box = boxes.get(band)!;
    const tint = (share: number) => toCssRgb(mixColors(diagram.backgroundColor, band.getGroupColor(), share));
    const share = isActive(band) ? tints.active : tints.cell;
    if (band.axis === 1) {
      const header = { ...box, width: (band.labelWidth - seam) * frame.zoom };
      if (isActive(band)) fillPanel(frame, box, tint(share));
      fillPanel(frame, header, tint(isActive(band) ? share : tints.header));
      fillStrip(frame, header, band.getGroupColor(), 'left');
    } else {
      const rows = lanes.map((lane) => boxes.get(lane)!);
      const end = rows.length ? Math.min(...rows.map(({ top }) => top)) : box.top + box.height;
      const header = {
        ...box,
        height: rows.length ? end - box.top - seam * frame.zoom * scaleY : box.height,
      };
      fillPanel(frame, header, tint(rows.length && !isActive(band) ? tints.header : share));
      for (const { top, height } of rows) fillPanel(frame, { ...box, top, height }, tint(share));
      fillStrip(frame, header, band.getGroupColor(), 'top');
    }
  }
  context.globalAlpha = 1;
  context.textBaseline = 'alphabetic';
  const text = textOn(diagram.backgroundColor, [226, 232, 240], [30, 41, 59]);
  for (const band of bands) {
    context.fillStyle = toCssRgba(text, band.visibilityAt(frame.progress));
    context.font = `bold ${Math.round(fontSize * frame.zoom)}px Verdana, sans-serif`;
    drawName(frame, band, boxes.get(band)!);
  }
  drawRanks(frame, toCssRgba(text, 0.85));
  context.restore();
}

function boxOf(band: DiagramGroup, { progress, scaleY }: Frame): Box {
  const [topLeft, , bottomRight] = band.interpolateCorners(progress);
  return {
    left: topLeft.x,
    top: topLeft.y * scaleY,
    width: bottomRight.x - topLeft.x,
    height: (bottomRight.y - topLeft.y) * scaleY,
  };
}

function fillPanel({ context, zoom }: Frame, { left, top, width, height }: Box, color: string): void {
  context.fillStyle = color;
  context.beginPath();
  context.roundRect(left, top, width, Math.max(0, height), radius * zoom);
  context.fill();
}

function fillStrip(frame: Frame, { left, top, width, height }: Box, color: Rgb, side: 'left' | 'top'): void {
  const { context, zoom } = frame;
  context.save();
  context.beginPath();
  context.roundRect(left, top, width, Math.max(0, height), radius * zoom);
  context.clip();
  context.fillStyle = toCssRgb(color);
  if (side === 'top') context.fillRect(left, top, width, strip * zoom);
  else context.fillRect(left, top, strip * zoom, height);
  context.restore();
}

function drawName({ context, zoom }: Frame, band: DiagramGroup, { left, top, width, height }: Box): void {
  const size = Math.round(fontSize * zoom);
  const isLane = band.labelAlignment === 'l';
  const room = (isLane ? band.labelWidth * zoom : width) - 2 * size;
  const lines = wrapLabelLines(context, band.label, room, 3);
  const start: Point = isLane
    ? {
        x: left + 0.85 * size,
        y: top + Math.min(height, laneNameRoom * size) / 2 - 0.6 * lines.length * size + 0.93 * size,
      }
    : { x: left + width / 2, y: top + 1.96 * size };
  context.textAlign = isLane ? 'left' : 'center';
  for (const [index, line] of lines.entries()) context.fillText(line, start.x, start.y + 1.2 * size * index);
}

/** Half of the room that the round button of a link takes, at the middle of a card's left edge. */
const linkRoom = 12;

/** Beside the upper left corner of each card, above the button of its link. */
function drawRanks({ diagram, context, zoom, cardOf }: Frame, color: string): void {
  context.font = `bold ${Math.round(0.7 * fontSize * zoom)}px Verdana, sans-serif`;
  context.textAlign = 'right';
  context.fillStyle = color;
  for (const item of diagram.items) {
    const card = item.record.cardNumber && item.after.radius ? cardOf(item) : undefined;
    if (!card) continue;
    const middle = (card.bottom - card.top) / 2;
    const line = item.link ? Math.min(14 * zoom, middle - linkRoom * zoom) : 14 * zoom;
    context.fillText(`${item.record.cardNumber}.`, card.left - 2 * zoom, card.top + line);
  }
}
