import type { LaidOutReply } from '../../records';
import type { Heading } from '../layoutData';

/** Under whom (by id) an item was drawn, and its number among the children there. */
export interface DrawnParent {
  parent: number;
  sequence: number;
}

/** What a diagram takes up from one that was drawn before, so that users find their way. */
export interface Standpoint {
  /** By item id. */
  parents: Map<number, DrawnParent>;
  /** Ids of the relations that there were then, where that is known. */
  relations?: ReadonlySet<number>;
  /** Its item is named by its id. */
  heading?: Heading;
}

/** The diagram that the user comes from: whoever the new root hung on stays in the direction where it was. */
export function comingFrom(previous: LaidOutReply, root: number): Standpoint {
  const records = new Map(previous.i.map((record) => [record.i, record]));
  const before = records.get(root);
  const parent = records.get(before?.layoutParent ?? -1);
  const [x, y] = [
    (parent?.flatX ?? Number.NaN) - (before?.flatX ?? 0),
    (parent?.flatY ?? Number.NaN) - (before?.flatY ?? 0),
  ];
  const angle = Math.atan2(y, x);
  const heading = parent && Number.isFinite(angle) ? { item: parent.i, angle } : undefined;
  return { parents: parentsIn(previous), heading };
}

export function parentsIn(reply: LaidOutReply): Map<number, DrawnParent> {
  return new Map(
    reply.i.flatMap(({ i, p, sn }) => (reply.i[p] ? [[i, { parent: reply.i[p].i, sequence: sn }]] : [])),
  );
}
