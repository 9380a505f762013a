import { isPageSeen } from '../../core';
import { wakeLater } from '../connection/wakeLater';

/** Milliseconds in which panels and popovers open and close. */
const longest = 1000;

/** Resolves when nothing is just opening or closing. What moves on for longer is not waited for. */
export async function whenOpened(): Promise<void> {
  if (!isPageSeen()) return;
  const short = document.getAnimations().filter(({ effect, playState }) => {
    return playState === 'running' && Number(effect?.getComputedTiming().endTime) <= longest;
  });
  if (!short.length) return;
  let callOff = () => {};
  const late = new Promise<void>((resolve) => {
    callOff = wakeLater(longest, resolve);
  });
  await Promise.race([late, Promise.allSettled(short.map(({ finished }) => finished))]);
  callOff();
}
