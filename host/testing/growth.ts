/** Long enough to be measured, in ms. */
const measurable = 40;
/** What reads so many characters at once does not grow with their square. Longer texts measure the memory. */
const longest = 250_000;
const step = 4;
/** After so much time, in ms, no single disturbance counts any more. */
const decided = 1000;

/** How long this process has worked, in ms. Browsers tell only how much time has passed. */
export function clock(): number {
  if (typeof process === 'undefined') return performance.now();
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
}

async function timeOf(work: () => unknown, rounds = 1): Promise<number> {
  const start = clock();
  for (; rounds > 0; rounds--) await work();
  return clock() - start;
}

/**
 * How much more time some work takes for each character of a text that is four times as long: about 1 when its time
 * is in line with the length, 4 when it grows with its square. Some work is in line only from a certain length on,
 * such as reading pages, whose elements lie deeper and deeper in each other up to a limit.
 *
 * A busy machine interrupts long work more often than short work. So the long text is measured against as many
 * characters in short ones, in turn, and again while the result is in doubt.
 */
export async function growth(
  work: (text: string) => unknown,
  make: (times: number) => string,
  shortest = 1000,
): Promise<number> {
  let times = Math.ceil(shortest / make(1).length);
  let text = make(times);
  const whole = () => work(text);
  const isShort = async () => (await timeOf(whole)) < measurable;
  // The first round may be slow for other reasons.
  while ((await isShort()) || (await isShort())) {
    if (text.length > longest) return 1;
    times *= step;
    text = make(times);
  }
  const part = make(Math.ceil(times / step));
  let [inParts, atOnce] = [0, 0];
  for (let round = 0; atOnce < decided && (round < 4 || atOnce > 2 * inParts); round++) {
    inParts += await timeOf(() => work(part), step);
    atOnce += await timeOf(whole);
  }
  return atOnce / inParts;
}
