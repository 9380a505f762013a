import { makeDate } from '../../core';

const hour = 3_600_000;
const shortest = hour;
const longest = 4000 * 365.25 * 24 * hour;
/** Later years have more digits than stored dates can; earlier ones are close to what the browser can count. */
const earliest = Number(makeDate(-200_000));
const latest = Number(makeDate(10_000));

export const clampSpan = (span: number): number => Math.min(longest, Math.max(shortest, span || 0));

/** The stretch of time on the screen, and where each moment of it stands. */
export class TimeRange {
  from = 0;
  to = 0;
  /** Pixels. */
  width = 0;

  get span(): number {
    return this.to - this.from;
  }
  get centre(): number {
    return (this.from + this.to) / 2;
  }
  get pixelsPerMs(): number {
    return this.width / Math.max(1, this.span);
  }
  set(from: number, to: number): void {
    const span = clampSpan(to - from);
    this.from = Math.max(earliest, Math.min(latest - span, from || 0));
    this.to = this.from + span;
  }
  xOf(time: number): number {
    return (time - this.from) * this.pixelsPerMs;
  }
  timeAt(x: number): number {
    return this.from + (x / Math.max(1, this.width)) * this.span;
  }
  /** Moves by pixels, towards later times when they are positive. */
  moveBy(pixels: number): void {
    const way = (pixels / Math.max(1, this.width)) * this.span;
    this.set(this.from + way, this.to + way);
  }
  /** The range that another size of the same surroundings would have; what stands at x stays there. */
  zoomed(factor: number, x: number): [from: number, to: number] {
    const span = clampSpan(this.span * factor);
    const from = this.timeAt(x) - span * (this.width > 0 ? x / this.width : 0.5);
    return [from, from + span];
  }
}
