import type { Point } from '../../../core';
import type { LayoutInput } from '../layoutData';
import type { LayoutFrame } from '../layoutFrame';

/** A finished piece of a drawing, measured from its upper left corner. */
export interface Block {
  width: number;
  height: number;
  places: [item: number, place: Point][];
}

/** Rows may be this much wider than all of them are high before they break. */
const breadth = 2;

/** Width of a label with its gap, as a measure that no text changes. */
const usualLabel = 100;

/** The label of one item. */
export function labelBlock({ items }: LayoutInput, frame: LayoutFrame, item: number): Block {
  const width = frame.along(items[item]);
  const height = frame.across(items[item]);
  return { width, height, places: [[item, { x: width / 2, y: height / 2 }]] };
}

export const moveBlock = (block: Block, dx: number, dy: number): Block => ({
  ...block,
  places: block.places.map(([item, { x, y }]) => [item, { x: x + dx, y: y + dy }]),
});

/** One piece of several that are in place already. */
export function joinBlocks(blocks: Block[], width: number, height: number): Block {
  return { width, height, places: blocks.flatMap((block) => block.places) };
}

/** Blocks one below the other, their middles in line. */
export function stackBlocks(blocks: Block[], gap: number): Block {
  const width = Math.max(...blocks.map((block) => block.width));
  let y = 0;
  const placed = blocks.map((block) => {
    const top = y;
    y += block.height + gap;
    return moveBlock(block, (width - block.width) / 2, top);
  });
  return joinBlocks(placed, width, y - gap);
}

/** Blocks side by side; `bottom` puts them on one line, otherwise they hang from it. */
export function lineUpBlocks(blocks: Block[], gap: number, bottom = false): Block {
  const height = Math.max(...blocks.map((block) => block.height));
  let x = 0;
  const placed = blocks.map((block) => {
    const left = x;
    x += block.width + gap;
    return moveBlock(block, left, bottom ? height - block.height : 0);
  });
  return joinBlocks(placed, x - gap, height);
}

/** Blocks side by side in rows of about the same width, as many as keep the whole from getting too wide. */
export function breakIntoRows(blocks: Block[], gap: Point, bottom = false): Block[] {
  if (!blocks.length) return [];
  const widthOf = (row: Block[]) => row.reduce((width, block) => width + block.width + gap.x, -gap.x);
  const height = Math.max(...blocks.map((block) => block.height)) + gap.y;
  const total = widthOf(blocks);
  const count = Math.max(1, Math.round(Math.sqrt(total / (breadth * height))));
  const rows: Block[][] = [[]];
  for (const block of blocks) {
    const row = rows.at(-1)!;
    const full = widthOf([...row, block]) > (1.05 * total) / count;
    if (row.length && rows.length < count && full) rows.push([block]);
    else row.push(block);
  }
  return rows.map((row) => lineUpBlocks(row, gap.x, bottom));
}

/**
 * In how many rows branches stand, counted by their items and not by their texts: so one more seldom changes that.
 * What fits into the least width is not broken.
 */
function countRows(branches: Block[], leastWidth: number): number {
  const total = branches.reduce((sum, { places }) => sum + Math.sqrt(places.length), 0);
  const items = branches.reduce((sum, { places }) => sum + places.length, 0);
  return total * usualLabel <= leastWidth ? 1 : Math.max(1, Math.round(total / Math.sqrt(items)));
}

/** Branches with all their items side by side, in rows of about the same breadth. */
export function breakBranches(branches: Block[], gap: Point, bottom = false, leastWidth = 0): Block[] {
  if (!branches.length) return [];
  const widths = branches.map(({ places }) => Math.sqrt(places.length));
  const total = widths.reduce((sum, width) => sum + width, 0);
  const count = countRows(branches, leastWidth);
  const rows: Block[][] = [[]];
  let before = 0;
  for (const [index, branch] of branches.entries()) {
    // Among equal ones the middle one would stand exactly on the edge.
    const middle = ((before + widths[index] / 2) * count) / total - 0.05;
    before += widths[index];
    if (Math.floor(middle) >= rows.length) rows.push([]);
    rows.at(-1)!.push(branch);
  }
  return rows.map((row) => lineUpBlocks(row, gap.x, bottom));
}

/**
 * Branches dealt out to rows, so that each row follows the order of the parents above; who has no branch is passed
 * over, and moves nobody once it has one.
 */
export function dealBranches(branches: (Block | undefined)[], gap: Point, leastWidth: number): Block[] {
  const count = countRows(
    branches.filter((branch) => branch !== undefined),
    leastWidth,
  );
  return Array.from({ length: count }, (_, row) =>
    branches.filter((branch, index): branch is Block => !!branch && index % count === row),
  ).flatMap((row) => (row.length ? [lineUpBlocks(row, gap.x)] : []));
}

/**
 * Labels that go from left to right, and up and down between rows: lines from one find their way between those below,
 * and one more at the end moves no other to another row.
 */
export function staggerLabels(labels: Block[], gap: Point): Block {
  const high = Math.max(...labels.map(({ height }) => height)) + gap.y;
  const wished = Math.round(Math.sqrt((labels.length * usualLabel) / (breadth * high)));
  const count = Math.max(1, Math.min(labels.length, wished));
  const rows = Array.from({ length: count }, (_, row) => labels.filter((_, index) => index % count === row));
  const ends = rows.map(() => -gap.x);
  const lefts: number[] = [];
  let middle = 0;
  for (const [index, { width }] of labels.entries()) {
    const step = index && ((labels[index - 1].width + width) / 2 + gap.x) / count;
    middle = Math.max(middle + step, ends[index % count] + gap.x + width / 2);
    lefts.push(middle - width / 2);
    ends[index % count] = middle + width / 2;
  }
  let y = 0;
  const placed = rows.flatMap((row, place) => {
    const bottom = y + Math.max(...row.map(({ height }) => height));
    y = bottom + gap.y;
    return row.map((label, i) => moveBlock(label, lefts[place + i * count], bottom - label.height));
  });
  return joinBlocks(placed, Math.max(...ends), y - gap.y);
}

/** The same block with room around it. */
export function padBlock(block: Block, padding: number): Block {
  const { width, height } = block;
  return {
    ...moveBlock(block, padding, padding),
    width: width + 2 * padding,
    height: height + 2 * padding,
  };
}
