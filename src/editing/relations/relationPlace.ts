import type { Workspace } from '../../workspace';
import { type DialogPlace, leastDialogSize, visibleArea } from '../dialogFrame';

/** Above or below the relation, so that it stays in sight. */
export function placeOfRelation(grix: Workspace, id: number): DialogPlace {
  const { view } = grix.diagram;
  const relation = view.drawn?.getRelation(id);
  const area = visibleArea(grix);
  const anchor = relation?.getLabelAnchor() ?? area;
  const ends = relation?.drawn ? [relation.drawn.start.y, relation.drawn.end.y] : [anchor.y];
  const isLow = anchor.y > area.y;
  return {
    x: anchor.x,
    y: isLow ? Math.min(...ends) - 20 * view.zoom : Math.max(...ends) + 20 * view.zoom,
    horizontal: 'c',
    vertical: isLow ? 'b' : 't',
    ...leastDialogSize,
  };
}
