import type { Grix } from '../../../component';
import type { Point } from '../../../core';
import { type Act, isGiven, numberOf, type ScreenplayAction } from '../action';
import { itemByName } from '../items';
import { pointOf } from './areas';
import { clickItem, handleOf } from './clicks';

const settleTime = 400;

/** Beside an item, or at a share of the board's width and height. */
function getWhiteboardPoint(grix: Grix, step: ScreenplayAction): Point | undefined {
  const offset = { x: numberOf(step.dx), y: numberOf(step.dy) };
  const name = isGiven(step.to) ? step.to : step.at;
  if (isGiven(name)) {
    const item = itemByName(grix, name);
    const point = item && pointOf(grix, item);
    return point && { x: point.x + offset.x, y: point.y + offset.y };
  }
  const { left, top, width, height } = grix.diagram.page.getBoundingClientRect();
  return {
    x: left + numberOf(step.fx, 0.5) * width + offset.x,
    y: top + numberOf(step.fy, 0.5) * height + offset.y,
  };
}

export const whiteboardActions: Record<string, Act> = {
  /** Makes a card, by a double click. */
  wbdc(step, grix) {
    const point = getWhiteboardPoint(grix, step);
    return point ? grix.presentation.hand.click(point, { type: 'dblclick' }) : false;
  },

  /** Moves a card to a point of the board. */
  async wbm(step, grix) {
    const { hand, run } = grix.presentation;
    const item = itemByName(grix, step.in);
    if (!item || (!handleOf(grix, item.id) && !(await clickItem(grix, item)))) return false;
    await run.rest(settleTime);
    const handle = handleOf(grix, item.id);
    if (!handle || !(await hand.reach(handle))) return false;
    const target = getWhiteboardPoint(grix, step);
    return target !== undefined && hand.drag(target, { on: handle, pace: 1 });
  },
};
