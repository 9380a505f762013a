import { isText } from './nodes';

function countWhile(most: number, test: (index: number) => boolean): number {
  let count = 0;
  while (count < most && test(count)) count++;
  return count;
}

/** How much of two lists or texts is the same at their start, and how much of the rest at their end. */
export function countSame<T>(
  one: { length: number; at(index: number): T | undefined },
  other: typeof one,
  isSame: (one: T, other: T) => boolean,
): [start: number, end: number] {
  const most = Math.min(one.length, other.length);
  const start = countWhile(most, (i) => isSame(one.at(i)!, other.at(i)!));
  return [start, countWhile(most - start, (i) => isSame(one.at(-1 - i)!, other.at(-1 - i)!))];
}

function updateText(text: Text, { data }: Text): void {
  const [start, end] = countSame(text.data, data, (one, other) => one === other);
  text.replaceData(start, text.length - start - end, data.slice(start, data.length - end));
}

/**
 * Makes the content of one element that of another, which is used up. What is the same in both stays: a caret in it
 * or behind it moves along.
 */
export function updateContent(shown: Node, wanted: Node): void {
  const all = [...shown.childNodes];
  const wantedNodes = [...wanted.childNodes];
  const [start, end] = countSame<Node>(all, wantedNodes, (one, other) => one.isEqualNode(other));
  const old = all.slice(start, all.length - end);
  const fresh = wantedNodes.slice(start, wantedNodes.length - end);
  const next = all[all.length - end] ?? null;
  for (const [i, node] of fresh.entries()) {
    const before = old[i];
    if (!before) shown.insertBefore(node, next);
    else if (isText(before) && isText(node)) updateText(before, node);
    else if (before.cloneNode().isEqualNode(node.cloneNode())) updateContent(before, node);
    else before.replaceWith(node);
  }
  for (const node of old.slice(fresh.length)) node.remove();
}
