import type { ItemShift, ShiftKey } from '../../../protocol';
import type { Point } from '../../core';
import type { LaidOutItem, LaidOutReply } from '../records';
import type { DiagramView } from '../view';
import { itemSizes, sizeUnits } from './itemSizes';
import { groupSameLabelRelations } from './labelJoints';
import {
  formOf,
  type LayoutInput,
  type LayoutItem,
  type LayoutRelation,
  type LayoutSettings,
} from './layoutData';
import { buildSpanningTree, keepDrawnParents, type TreeNode } from './spanningTree';

interface LayoutSource {
  /** Other settings than those of the view's present layout. */
  settings?: LayoutSettings;
  /** The reply drawn before, when it belongs to the same knowledge base: the tree stays steady. */
  previous?: LaidOutReply;
  /** The item that a running presentation shows: the layout starts from it. */
  focus?: number;
  /** Gives every item without a measured extent its extents, all in one pass. The count is for `itemSizes`. */
  measure(reply: LaidOutReply, largestChildCount: number): void;
}

/** What the view's present layout asks for. */
export function layoutSettings(view: DiagramView): LayoutSettings {
  const kind = view.isFlowchart() ? 'flowchart' : view.skipsForceLayout() ? 'radial' : 'constrained';
  return {
    kind,
    direction: view.isFlowchartTopDown() ? 'TB' : 'LR',
    curved: view.isMindMap() && !view.drawsStraightRelations(),
    routesEdges: view.routesEdges(),
    hierarchical: view.isHierarchical(),
    conceptMap: view.isConceptMap(),
    groups: view.usesGroups(),
    powerEdges: view.usesPowerEdges(),
    columns: view.getColumnMode(),
    stretch: view.stretch,
    rotation: view.rotation,
    scaleY: view.layoutScaleY,
  };
}

/**
 * Builds the tree of a reply, sets radius, text size and label width of its items and measures their labels.
 * Runs on the page; the result is plain data for `computeLayout` or `layoutInWorker`.
 */
export function prepareLayout(reply: LaidOutReply, view: DiagramView, source: LayoutSource): LayoutInput {
  const settings = source.settings ?? layoutSettings(view);
  keepDrawnParents(reply, source.previous);
  const largest = reply.i.reduce((count, item) => Math.max(count, item.c), 0);
  setItemSizes(reply, view, largest);
  source.measure(reply, largest);

  const tree = buildSpanningTree(reply, source.focus);
  for (const node of tree) {
    const item = reply.i[node.index];
    item.layoutParent = node.parent < 0 ? -1 : reply.i[tree[node.parent].index].i;
    item.layoutLevel = node.level;
  }
  const drawn = new Map(source.previous?.i.map((item) => [item.i, item]));
  const isAlike = source.previous?.form === formOf(settings);
  const items = tree.map((node) => {
    const item = layoutItem(reply, node, drawn, settings, view);
    return isAlike ? item : { ...item, stood: undefined };
  });
  const places = new Map(items.map((item, place) => [item.id, place]));
  for (const relation of reply.r) delete relation.joint;
  const joints = settings.conceptMap ? groupSameLabelRelations(reply) : [];
  return { settings, items, relations: layoutRelations(reply, places), joints };
}

function setItemSizes(reply: LaidOutReply, view: DiagramView, largest: number): void {
  for (const item of reply.i) {
    const { radiusFactor, fontFactor } = itemSizes(item, largest, view.childDecrease);
    item.radius = Math.round(sizeUnits.radius * radiusFactor * view.zoom);
    item.textSize = Math.round(sizeUnits.text * fontFactor * view.zoom);
    item.labelWidth = Math.round(sizeUnits.labelWidth * fontFactor * view.zoom);
  }
}

function layoutItem(
  reply: LaidOutReply,
  node: TreeNode,
  drawn: Map<number, LaidOutItem>,
  settings: LayoutSettings,
  view: DiagramView,
): LayoutItem {
  const item = reply.i[node.index];
  const before = drawn.get(item.i);
  const order = before?.layoutOrder;
  const parent = drawn.get(before?.layoutParent ?? -1);
  const way = (axis: 'flatX' | 'flatY') => (before?.[axis] ?? Number.NaN) - (parent?.[axis] ?? Number.NaN);
  if (settings.kind === 'flowchart') item.layoutOrder = order === undefined ? node.index : behindNew(order);
  return {
    id: item.i,
    ...node,
    width: item.extentWidth ?? 0,
    // A tilted view brings points closer together, but not labels.
    height: (item.extentHeight ?? 0) / settings.scaleY,
    depth: (item.extentDepth ?? 0) / settings.scaleY,
    offset: storedOffset(item, settings, view.shiftKey),
    previous:
      before?.seedX === undefined
        ? undefined
        : { x: before.seedX, y: before.seedY ?? 0, parent: before.layoutParent ?? -1 },
    stood: before?.seedX === undefined ? undefined : finitePoint(way('flatX'), way('flatY')),
    order: item.layoutOrder ?? node.index,
  };
}

/** Items that were drawn before keep their order, behind all new ones. */
const drawnBefore = 1_000_000;
const behindNew = (order: number) => (order < drawnBefore ? order + drawnBefore : order);

function storedOffset(item: LaidOutItem, settings: LayoutSettings, shiftKey: ShiftKey): Point | undefined {
  const stored = item.properties?.[shiftKey] as Record<string, ItemShift> | ItemShift | undefined;
  if (!stored) return undefined;
  if (settings.kind === 'flowchart') return finitePoint((stored as ItemShift).x, (stored as ItemShift).y);
  const key = settings.groups ? `${item.layoutParent}:${item.layoutLevel}` : `${item.layoutParent}`;
  const shift = (stored as Record<string, ItemShift>)[key];
  return shift ? finitePoint((shift.ox ?? 0) + shift.x, (shift.oy ?? 0) + shift.y) : undefined;
}

const finitePoint = (x: number, y: number): Point | undefined =>
  Number.isFinite(x) && Number.isFinite(y) ? { x, y } : undefined;

function layoutRelations(reply: LaidOutReply, places: Map<number, number>): LayoutRelation[] {
  return reply.r.flatMap((relation, index) => {
    const from = places.get(relation.f);
    const to = places.get(relation.t);
    if (from === undefined || to === undefined || from === to) return [];
    const nameLength = (relation.l ?? '').length;
    return { index, from, to, nameLength, labelLength: Math.max(nameLength, (relation.s ?? '').length) };
  });
}
