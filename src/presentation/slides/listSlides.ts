import type { Diagram } from '../../diagram';

/** One item of a presentation, with what stands around it. */
export interface Slide {
  item: number;
  children: number[];
  context: number[];
}

/** Walks the drawn tree from an item on, each branch to its end. In space siblings belong to an item, too. */
export function listSlides(diagram: Pick<Diagram, 'items'>, root: number, withSiblings: boolean): Slide[] {
  // The list still has them in the order in which they stood before the last change.
  const drawn = diagram.items
    .filter(({ disappearing }) => !disappearing)
    .sort((one, other) => one.sequence - other.sequence);
  const childrenOf = new Map<number, number[]>();
  for (const { id, parentId } of drawn) {
    if (id === parentId) continue;
    const children = childrenOf.get(parentId);
    if (children) children.push(id);
    else childrenOf.set(parentId, [id]);
  }
  const slides: Slide[] = [];
  const seen = new Set<number>();
  const waiting: Pick<Slide, 'item' | 'context'>[] = [{ item: root, context: [] }];
  for (let slide = waiting.pop(); slide; slide = waiting.pop()) {
    const { item } = slide;
    if (seen.has(item)) continue;
    seen.add(item);
    const children = childrenOf.get(item) ?? [];
    slides.push({ ...slide, children });
    const context = withSiblings ? [...children, item] : [item];
    waiting.push(...children.toReversed().map((child) => ({ item: child, context })));
  }
  return slides;
}
