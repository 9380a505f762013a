/*
 * Paints each visible group as a translucent rounded frame, then writes the labels in a second
 * pass, so that no frame covers a label. The frames are drawn under a vertical scale that is
 * undone before the text, which keeps the letters undistorted. Label positions therefore apply
 * scaleY to y themselves.
 */
import { type Point, toCssRgba } from '../../core';
import { mixColors, textOn } from '../model/cardColors';
import type { DiagramGroup } from '../model/diagramGroup';
import { roundedPolygonPath } from './canvas/canvasPaths';
import type { Frame } from './frame';
import { wrapLabelLines } from './labels/wrapLabel';

/** How much of its colour a frame has inside. */
const fillShare = 0.16;

/** Frames around items that belong together, and their labels. */
export function drawGroups(frame: Frame): void {
  const { diagram, context, progress, zoom, scaleY, lineFactor } = frame;
  const labelled: [DiagramGroup, Point[]][] = [];
  context.save();
  context.scale(1, scaleY);
  for (const group of diagram.groups) {
    const visible = group.visibilityAt(progress);
    // A group that is skipped here gets no label either, as the second pass sees only what was
    // collected in this loop.
    if (visible <= 0) continue;
    const corners = group.interpolateCorners(progress);
    const color = group.getGroupColor();
    roundedPolygonPath(context, corners, 9 * zoom);
    context.fillStyle = toCssRgba(color, fillShare * visible);
    context.fill();
    context.lineWidth = (1 + 1.35 * lineFactor) * zoom;
    context.strokeStyle = toCssRgba(color, 0.5 * visible);
    context.stroke();
    if (group.label) labelled.push([group, corners]);
  }
  context.restore();
  if (!labelled.length) return;
  const size = Math.round(17 * zoom);
  // Contrast is judged against the fill as it looks over the background at full visibility, hence
  // the shared fillShare.
  const textColor = (group: DiagramGroup) =>
    textOn(
      mixColors(diagram.backgroundColor, group.getGroupColor(), fillShare),
      [239, 239, 239],
      [34, 34, 34],
    );
  context.save();
  context.textBaseline = 'alphabetic';
  context.font = `bold ${size}px Verdana, sans-serif`;
  for (const [group, corners] of labelled) {
    context.fillStyle = toCssRgba(textColor(group), group.visibilityAt(progress));
    drawGroupLabel(frame, group, corners, size);
  }
  context.restore();
}

function drawGroupLabel(
  { context, zoom, scaleY }: Frame,
  group: DiagramGroup,
  corners: Point[],
  size: number,
): void {
  const [topLeft, topRight, , bottomLeft] = corners;
  const aligned = group.labelAlignment === 'l';
  const across = Math.abs(topRight.x - topLeft.x);
  // Two text sizes stay free: at zoom 1 a frame 200 across leaves 200 - 34 = 166 for the text.
  const width = (aligned && group.labelWidth > 0 ? group.labelWidth * zoom : across) - 2 * size;
  const lines = wrapLabelLines(context, group.label, width, 3);
  let x = (topLeft.x + topRight.x) / 2;
  let y = Math.min(topLeft.y, topRight.y) * scaleY + 1.96 * size;
  if (aligned) {
    // Centres the block on the left edge: three lines at size 17 are 57.8 high, so the first
    // baseline lies 28.9 - 12.92 = 15.98 above the middle.
    const height = (1.2 * (lines.length - 1) + 1) * size;
    x = topLeft.x + 0.75 * size;
    y = ((topLeft.y + bottomLeft.y) / 2) * scaleY - height / 2 + 0.76 * size;
  }
  context.textAlign = aligned ? 'left' : 'center';
  for (const [i, line] of lines.entries()) context.fillText(line, x, y + 1.2 * size * i);
}
