import type { Grix } from '../../../component';
import { pointDistance } from '../../../core';
import { timeFor } from '../../hand/hand';
import { findElement } from '../../selectors';
import { type Act, isGiven, numberOf } from '../action';
import { itemByName } from '../items';
import { clickItem } from './clicks';

/** Between two notches of the wheel. */
const notchTime = 180;
const notch = 120;
const settleTime = 300;
/** Milliseconds that a gesture takes: so many for a pixel, within these limits. */
const gesture = { perPixel: 4, shortest: 800, longest: 4000 };

const canvasOf = ({ element }: Grix): HTMLElement | undefined => findElement('.canvas6:visible', element);

export const sceneActions: Record<string, Act> = {
  /** Turns the camera around, moves it aside or nearer, or only goes there. */
  async c3d({ g = 'orbit', fx, fy, dx, dy, dur, n }, grix) {
    const { hand, run } = grix.presentation;
    const canvas = grix.views.scene && canvasOf(grix);
    if (!canvas) return false;
    const { left, top, width, height } = canvas.getBoundingClientRect();
    const place = { x: left + numberOf(fx, 0.5) * width, y: top + numberOf(fy, 0.5) * height };
    const isDrag = g === 'orbit' || g === 'pan';
    // Out of an item one would drag a relation.
    await hand.moveTo((isDrag && grix.views.places.findFreePoint({ near: place })) || place);
    if (g === 'zoom') {
      const notches = Math.trunc(numberOf(n, 3));
      for (let count = Math.abs(notches); count > 0; count--) {
        hand.turnWheel(notches > 0 ? -notch : notch, canvas);
        await run.rest(notchTime / run.speed);
      }
      await run.rest(settleTime);
    } else if (isDrag) {
      const { x, y } = hand.place;
      const end = { x: x + numberOf(dx), y: y + numberOf(dy) };
      const way = pointDistance(hand.place, end);
      const { perPixel, shortest, longest } = gesture;
      const usual = Math.max(shortest, Math.min(longest, perPixel * way));
      const pace = timeFor(way) / Math.max(1, isGiven(dur) ? numberOf(dur, usual) : usual);
      await hand.drag(end, { on: canvas, button: g === 'pan' ? 2 : 0, pace });
    }
    return true;
  },

  /** Shows the card of an item; the next click on it leads there. */
  c3ci: (step, grix) =>
    grix.views.scene ? clickItem(grix, itemByName(grix, step.in, step.hi), false, true) : false,
};
