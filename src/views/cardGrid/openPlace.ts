export interface StackedCard {
  id: number;
  height: number;
}

/** Upper edges of cards below one another, by id. */
export function stackCards(cards: readonly StackedCard[], top: number, gap: number): Map<number, number> {
  let y = top;
  const tops = new Map<number, number>();
  for (const { id, height } of cards) {
    tops.set(id, y);
    y += height + gap;
  }
  return tops;
}

/** Before which card a dragged one belongs: where its place would be nearest to it. */
export function findOpenIndex(
  cards: readonly StackedCard[],
  top: number,
  gap: number,
  draggedTop: number,
): number {
  const edges = [...stackCards([...cards, { id: Number.NaN, height: 0 }], top, gap).values()];
  const distances = edges.map((edge) => Math.abs(edge - draggedTop));
  return distances.indexOf(Math.min(...distances));
}
