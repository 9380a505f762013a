import type { Point } from '../../core';
import type { LayoutInput } from './layoutData';
import type { LayoutFrame } from './layoutFrame';

/** A finished piece of a drawing, measured from its upper left corner. */
export interface Block {
  width: number;
  height: number;
  places: [item: number, place: Point][];
  /** Blocks of one row stand in the order of this. */
  wish?: number;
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

/**
 * Blocks side by side in rows of about the same width, as many as keep the whole from getting too wide. What fits
 * into the least width is not broken.
 */
export function breakIntoRows(blocks: Block[], gap: Point, bottom = false, leastWidth = 0): Block[] {
  if (!blocks.length) return [];
  const widthOf = (row: Block[]) => row.reduce((width, block) => width + block.width + gap.x, -gap.x);
  const height = Math.max(...blocks.map((block) => block.height)) + gap.y;
  const total = widthOf(blocks);
  const count = total > leastWidth ? Math.max(1, Math.round(Math.sqrt(total / (breadth * height)))) : 1;
  const rows: Block[][] = [[]];
  for (const block of blocks) {
    const row = rows.at(-1)!;
    const full = widthOf([...row, block]) > (1.05 * total) / count;
    if (row.length && rows.length < count && full) rows.push([block]);
    else row.push(block);
  }
  return rows.map((row) => lineUpInOrder(row, gap, bottom));
}

/**
 * The same for branches with all their items. The number of items decides where rows break, not their texts: so one
 * more seldom moves others to another row.
 */
export function breakBranches(branches: Block[], gap: Point, bottom = false, leastWidth = 0): Block[] {
  if (!branches.length) return [];
  const widths = branches.map(({ places }) => Math.sqrt(places.length));
  const total = widths.reduce((sum, width) => sum + width, 0);
  const items = branches.reduce((sum, { places }) => sum + places.length, 0);
  const fits = total * usualLabel <= leastWidth;
  const count = fits ? 1 : Math.max(1, Math.round(total / Math.sqrt(items)));
  const rows: Block[][] = [[]];
  let before = 0;
  for (const [index, branch] of branches.entries()) {
    // Among equal ones the middle one would stand exactly on the edge.
    const middle = ((before + widths[index] / 2) * count) / total - 0.05;
    before += widths[index];
    if (Math.floor(middle) >= rows.length) rows.push([]);
    rows.at(-1)!.push(branch);
  }
  return rows.map((row) => lineUpInOrder(row, gap, bottom));
}

function lineUpInOrder(row: Block[], gap: Point, bottom: boolean): Block {
  const wish = (block: Block) => block.wish ?? 0;
  return lineUpBlocks(
    row.toSorted((a, b) => wish(a) - wish(b)),
    gap.x,
    bottom,
  );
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
