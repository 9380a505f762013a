import type { MapResponse, ProgressRow } from '../../../protocol';
import { htmlToText } from '../../core';
import { cardKey, cardRetrievability, findCardType, makeLearnCard, targetKinds } from '../../learning';

const round = (value: number, digits: number): number => Number(value.toFixed(digits));

/** Describes learning cards to agents, with the names that the loaded diagram gives them. */
export function makeCardDescriber(
  { i: items, r: relations }: Pick<MapResponse, 'i' | 'r'>,
  due: ReadonlySet<ProgressRow>,
  now: number,
) {
  const itemNames = new Map(items.map(({ i, n }) => [i, n]));
  const relationsById = new Map(relations.map((relation) => [relation.r, relation]));
  const nameOf = (id: number) => htmlToText((itemNames.get(id) ?? '').trim());

  const subjectOf = ([kind, id]: ProgressRow): { itemIds: number[]; text: string } => {
    if (kind !== targetKinds.relation) return { itemIds: [id], text: nameOf(id) };
    const relation = relationsById.get(id);
    if (!relation) return { itemIds: [], text: '' };
    const { f, t, l, s } = relation;
    const [from, to] = [f, t].map((end) => nameOf(end) || '?');
    return { itemIds: [f, t], text: `${from} — ${htmlToText(l || s)} → ${to}` };
  };

  return (row: ProgressRow) => {
    const [kind, id, cardType, direction, , stability, , dueTime, , reps, lapses] = row;
    const known = cardRetrievability(makeLearnCard([kind, id, cardType, direction], row), now);
    const { itemIds, text } = subjectOf(row);
    return {
      key: cardKey(row),
      kind: findCardType(cardType) ?? 'other',
      itemIds,
      text,
      due: due.has(row),
      dueAt: dueTime >= 0 ? new Date(dueTime).toISOString() : null,
      recall: known ? round(known.r, 3) : null,
      stability: round(stability, 2),
      reps,
      lapses,
      inDiagram: text !== '',
    };
  };
}
