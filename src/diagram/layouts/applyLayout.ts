import { type Point, simplifyPolyline } from '../../core';
import type { GroupFrame, LaidOutReply } from '../records';
import type { LayoutInput, LayoutResult } from './layoutData';
import { rotatePoint } from './layoutFrame';

/**
 * Writes places, routes and frames onto the reply's records, turned by the view's rotation, in unscaled layout
 * units: zoom and tilt are the caller's.
 */
export function applyLayout(reply: LaidOutReply, input: LayoutInput, result: LayoutResult): void {
  const turn = (point: Point) => rotatePoint(point, input.settings.rotation);
  for (const [place, { index }] of input.items.entries()) {
    const { x, y, seedX, seedY } = result.items[place];
    Object.assign(reply.i[index], { ...turn({ x, y }), flatX: x, flatY: y, seedX, seedY });
  }
  forgetRoutes(reply);
  for (const [place, { index }] of input.relations.entries()) {
    const { route, joint, fromGroup, toGroup } = result.relations[place];
    const relation = reply.r[index];
    const bends = joint ? [joint] : route && simplifyPolyline([...route]);
    if (bends) relation.path = bends.map(turn);
    if (joint) relation.jointSide = input.joints[relation.joint!].side;
    if (fromGroup !== undefined) relation.fromGroup = fromGroup;
    if (toGroup !== undefined) relation.toGroup = toGroup;
  }
  if (result.groups.length) {
    const corners = (frame: GroupFrame['corners']) => frame.map(turn) as GroupFrame['corners'];
    reply.groups = result.groups.map((group) => ({ ...group, corners: corners(group.corners) }));
  }
}

/** Takes away what another layout left between the items. */
export function forgetRoutes(reply: LaidOutReply): void {
  for (const relation of reply.r) {
    for (const key of ['path', 'jointSide', 'fromGroup', 'toGroup'] as const) delete relation[key];
  }
  delete reply.groups;
}
