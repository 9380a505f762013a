import { Diagram } from '../model/diagram';
import type { LaidOutReply } from '../records';

/** So many items are enough for the browser to learn the code by, and so many of them are new. */
const most = 120;
const fresh = 0.1;

/**
 * A small part of a diagram on its way from another place. Browsers run code slowly that is new to them or meets values
 * that it hasn't met: what draws a moving diagram is to know them before the first one moves.
 */
export function sampleMove({ view, session }: Diagram, reply: LaidOutReply): Diagram {
  const sample = new Diagram(view, session);
  const part = (count: number, away: number): LaidOutReply => {
    // Their pictures are known already.
    const i = reply.i.slice(0, count).map((record) => ({
      ...record,
      k: '',
      x: record.x + away,
      y: record.y + away,
    }));
    const ids = new Set(i.map((record) => record.i));
    return { ...reply, i, r: reply.r.filter(({ f, t }) => ids.has(f) && ids.has(t)) };
  };
  sample.buildFromMap(part((1 - fresh) * most, 40.5));
  sample.updateFromMap(part(most, 0));
  return sample;
}
