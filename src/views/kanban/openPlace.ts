export interface StackedCard {
  id: number;
  height: number;
}

export interface Stack {
  /** Upper edge of each card that stays, by id, and of the place that opens. */
  tops: Map<number, number>;
  opened: number;
}

/** Cards below one another, with a place of some height open before one of them; without height there is none. */
export function stackCards(
  cards: readonly StackedCard[],
  top: number,
  gap: number,
  open: { index: number; height: number },
): Stack {
  const tops = new Map<number, number>();
  let [y, opened] = [top, top];
  for (let index = 0; index <= cards.length; index++) {
    if (index === open.index) {
      opened = y;
      if (open.height > 0) y += open.height + gap;
    }
    const card = cards[index];
    if (!card) break;
    tops.set(card.id, y);
    y += card.height + gap;
  }
  return { tops, opened };
}

/** Before which card a dragged one belongs: where its place would be nearest to it. */
export function findOpenIndex(
  cards: readonly StackedCard[],
  top: number,
  gap: number,
  draggedTop: number,
): number {
  let [best, least] = [0, Number.POSITIVE_INFINITY];
  let y = top;
  for (let index = 0; index <= cards.length; index++) {
    const distance = Math.abs(y - draggedTop);
    if (distance < least) [best, least] = [index, distance];
    y += (cards[index]?.height ?? 0) + gap;
  }
  return best;
}
