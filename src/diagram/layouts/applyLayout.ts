import { type Point, simplifyPolyline } from '../../core';
import type { GroupFrame, LaidOutReply } from '../records';
import type { LayoutInput, LayoutResult } from './layoutData';
import { rotatePoint } from './layoutFrame';
import { laneOf, moveToLane } from './lines/parallelLines';

/**
 * Writes places, routes and frames onto the reply's records, turned by the view's rotation, in unscaled layout
 * units: zoom and tilt are the caller's. Several relations of the same two items may share one line.
 */
export function applyLayout(
  reply: LaidOutReply,
  input: LayoutInput,
  result: LayoutResult,
  shareLines = false,
): void {
  const { rotation, routesEdges, leadsAcross, kind } = input.settings;
  const turn = (point: Point) => rotatePoint(point, rotation);
  const hasLanes = !shareLines && (routesEdges || kind === 'flowchart');
  for (const [place, { index }] of input.items.entries()) {
    const { x, y } = result.items[place];
    Object.assign(reply.i[index], { ...turn({ x, y }), flatX: x, flatY: y });
  }
  forgetRoutes(reply);
  for (const [place, { index, from, to }] of input.relations.entries()) {
    const { route, joint, fromGroup, toGroup } = result.relations[place];
    const relation = reply.r[index];
    let bends = joint ? [joint] : route && simplifyPolyline([...route]);
    if (leadsAcross && route && !bends?.length) {
      // A straight line, which would bow without a bend.
      const [start, end] = [result.items[from], result.items[to]];
      bends = [{ x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 }];
    }
    const isLed = hasLanes || (!shareLines && leadsAcross && bends !== undefined);
    const lane = isLed && !joint && (fromGroup ?? toGroup) === undefined ? laneOf(relation) : 0;
    if (lane) bends = moveToLane(result.items[from], result.items[to], bends ?? [], lane);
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
