/** A card among the children of its parent, as numbered by the host. */
export interface OrderedCard {
  id: number;
  /** Its parent, -1 for none. */
  parent: number;
  sequence: number;
}

/** Numbers that hosts give the relations of an item, one after the other. */
const step = 10;

export interface NewOrder {
  /** The numbers to send, one after another. Cards that stand right already are left out. */
  changes: { id: number; sequence: number }[];
  /** What numbers the cards have then, by id. */
  sequences: Map<number, number>;
}

/**
 * How moved cards get their places: each comes behind the nearest card above it in its new cell that has the same
 * parent.
 */
export function findSequences(
  order: readonly number[],
  moved: ReadonlySet<number>,
  cards: readonly OrderedCard[],
): NewOrder {
  const known = new Map(cards.map((card) => [card.id, { ...card }]));
  const cell = order.flatMap((id) => known.get(id) ?? []);
  const changes: NewOrder['changes'] = [];
  for (const [place, card] of cell.entries()) {
    if (!moved.has(card.id) || card.parent < 0) continue;
    const isSibling = ({ parent }: OrderedCard) => parent === card.parent;
    const above = cell.slice(0, place).findLast(isSibling);
    const below = cell.slice(place + 1).find((other) => isSibling(other) && !moved.has(other.id));
    const isBehind = !above || above.sequence < card.sequence;
    if (isBehind && (!below || card.sequence < below.sequence)) continue;
    const siblings = [...known.values()]
      .filter((other) => isSibling(other) && other !== card)
      .sort((a, b) => a.sequence - b.sequence);
    const sequence = between(above, siblings[above ? siblings.indexOf(above) + 1 : 0]);
    changes.push({ id: card.id, sequence });
    renumber(card, siblings, sequence);
  }
  return { changes, sequences: new Map([...known].map(([id, card]) => [id, card.sequence])) };
}

function between(above: OrderedCard | undefined, below: OrderedCard | undefined): number {
  if (above && below) return Math.round((above.sequence + below.sequence) / 2);
  if (above) return above.sequence + step / 2;
  return below ? below.sequence - step / 2 : step;
}

/**
 * The host puts a card behind the last one whose number is no higher, and numbers them all anew: what it passed moves up
 * or down by one.
 */
function renumber(card: OrderedCard, siblings: OrderedCard[], wish: number): void {
  const before = card.sequence;
  const target = Math.floor(wish / step) * step;
  const forward = before <= target;
  for (const other of siblings) {
    if (forward && other.sequence > before && other.sequence <= target) other.sequence -= step;
    else if (!forward && other.sequence > target && other.sequence < before) other.sequence += step;
  }
  card.sequence = forward ? target : target + step;
}
