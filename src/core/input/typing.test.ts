/*
 * Plays key presses on a fake clock and checks what waits begun during a short and an overlong run
 * resolve to.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { noticeKey, untilTypingPauses } from './typing';

afterEach(() => vi.useRealTimers());

it('waits until somebody who types makes a pause, but not for ever, and not for a script', async () => {
  vi.useFakeTimers();
  const outcomes: boolean[] = [];
  const wait = () => void untilTypingPauses(5000).then((pauses) => outcomes.push(pauses));
  const press = async (keys: number) => {
    for (let key = 0; key < keys; key++) {
      noticeKey({ isTrusted: true });
      await vi.advanceTimersByTimeAsync(400);
    }
  };
  // Notes its first key synchronously, so `wait` finds typing under way.
  const first = press(5);
  wait();
  await first;
  expect(outcomes).toEqual([]);
  // Last real key at 1600 ms: the wait ends at 2600; counting this one, at 2000, would delay it to
  // 3000.
  noticeKey({ isTrusted: false });
  await vi.advanceTimersByTimeAsync(700);
  expect(outcomes).toEqual([true]);

  const second = press(20);
  wait();
  await second;
  expect(outcomes).toEqual([true, false]);
});
