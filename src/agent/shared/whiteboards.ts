import type { Grix } from '../../component';

/** The whiteboard that is open, or to which the user comes back; -1 for none. */
export function getActiveWhiteboardID({ views, session }: Grix): number {
  const { areShown, open } = views.whiteboards;
  if (!areShown) return -1;
  const stored = Number(session.diagramProperties.wb ?? -1);
  return open >= 0 || !Number.isInteger(stored) ? open : Math.max(-1, stored);
}
