import { inPieces } from '../../core';
import type { FlowChart, FlowLink } from './flowChart';
import { type ArrowKind, type FlowNode, type NodeKind, nodeKinds } from './flowNodes';

const sourceColumns = ['', '$itemdescription', '$itemnote'];
const targetColumns = ['$relationname', '$relationdescription', '$relationcategory', ...sourceColumns];
/** Place of the item's name in a group of target columns. */
const named = 3;

/** Formats of the categories that an import creates; those that are there keep theirs. */
export const itemFormats: Partial<Record<NodeKind, object>> = {
  if: { is: 'rhomb' },
  switch: { is: 'rhomb' },
  while: { is: 'hexagon' },
  for: { is: 'hexagon' },
  do: { is: 'para' },
  function: { is: 'circle' },
  return: { is: 'circle' },
  call: { is: 'triangle' },
  functions: { is: 'rect' },
  comment: { ic: [255, 255, 255] },
};
export const arrowFormats: Record<ArrowKind, object> = {
  next: { rc: [255, 147, 38] },
  yes: { rc: [23, 230, 23] },
  case: { rc: [23, 230, 23] },
  no: { rc: [255, 64, 64] },
  loop: { rc: [171, 217, 233] },
  continueloop: { rc: [116, 173, 209] },
  endloop: { rc: [69, 117, 180] },
  callsubroutine: { ls: 1, rc: [255, 147, 38] },
  return: { rc: [115, 115, 115] },
  function: { ls: 1, lw: 0.5, rc: [182, 182, 182] },
};

const itemCells = ({ name, description, note }: FlowNode): string[] => [name, description, note];

function makeRow(from: FlowNode, link?: FlowLink): string[] {
  const row: string[] = new Array(nodeKinds.length * (sourceColumns.length + targetColumns.length)).fill('');
  row.splice(nodeKinds.indexOf(from.kind) * sourceColumns.length, sourceColumns.length, ...itemCells(from));
  if (!link) return row;
  const start =
    nodeKinds.length * sourceColumns.length + nodeKinds.indexOf(link.to.kind) * targetColumns.length;
  row.splice(start, targetColumns.length, link.name, link.description, link.kind, ...itemCells(link.to));
  return row;
}

/**
 * The chart as a table with a header: one row for each arrow, the kinds of its ends as columns. A node without
 * arrows has a row of its own.
 */
export async function makeFlowRows({ nodes, links }: FlowChart): Promise<string[][]> {
  const header = [
    ...nodeKinds.flatMap((kind) => [kind, ...sourceColumns.slice(1)]),
    ...nodeKinds.flatMap((kind) => targetColumns.with(named, kind)),
  ];
  const rows: string[][] = [];
  const joined = new Set<FlowNode>();
  await inPieces(links, (link) => {
    rows.push(makeRow(link.from, link));
    joined.add(link.from).add(link.to);
  });
  const alone = nodes.filter((node) => !joined.has(node)).map((node) => makeRow(node));
  return [header, ...rows, ...alone];
}
