import type { LaidOutReply } from '../../records';
import type { Heading } from '../layoutData';
import type { DrawnPlaces } from './drawnPlaces';

/** What a diagram takes up from one that was drawn before, so that users find their way. */
export interface Standpoint {
  places: DrawnPlaces;
  /** Nobody has seen the diagram around this root yet: the places are those around another one. */
  isNew?: boolean;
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
  return { places: placesIn(previous), isNew: true, heading };
}

function placesIn({ i: items }: LaidOutReply): DrawnPlaces {
  return new Map(
    items.flatMap(({ i, p, sn }) => (items[p] ? [[i, [{ parent: items[p].i, sequence: sn }]]] : [])),
  );
}
