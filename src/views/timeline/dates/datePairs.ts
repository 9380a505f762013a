import { hasValue, type TimelineSpan, type UserDataType, type UserDataValues } from '../../../editing';

/** The date fields that one chose for the whole timeline; without them every item shows all of its dates. */
export interface ChosenFields {
  start: string | undefined;
  end: string | undefined;
}

const chosenSpan = ({ start, end }: ChosenFields): TimelineSpan[] =>
  start ? [{ start, end: end ?? null, shape: null }] : [];

/** How a type stands on the line; one that says nothing of it does so like items without a type. */
function spansOfType(types: readonly UserDataType[], key: unknown): TimelineSpan[] {
  const listOf = (wanted: unknown) => types.find((type) => type.key === wanted)?.timeline ?? [];
  const own = listOf(key ?? '');
  return own.length ? own : listOf('');
}

/** The pairs of dates that an item has: those of its own type first. */
export function getItemTimelineSpecs(
  data: UserDataValues,
  types: readonly UserDataType[],
  chosen: ChosenFields,
): TimelineSpan[] {
  const all = chosen.start
    ? chosenSpan(chosen)
    : [...spansOfType(types, data.type), ...types.flatMap(({ timeline }) => timeline)];
  const seen = new Set<string>();
  return all.filter(({ start }) => {
    const isNew = !seen.has(start) && hasValue(data[start]);
    if (isNew) seen.add(start);
    return isNew;
  });
}

/** The fields that a first date would go to. */
export const fieldsForNewDate = (
  data: UserDataValues,
  types: readonly UserDataType[],
  chosen: ChosenFields,
): TimelineSpan | undefined => chosenSpan(chosen)[0] ?? spansOfType(types, data.type)[0];

/** What to ask for: fields by which items are found, and all that are shown. */
export function getTimelineFields(types: readonly UserDataType[], chosen: ChosenFields) {
  const spans = chosen.start ? chosenSpan(chosen) : types.flatMap(({ timeline }) => timeline);
  const sort = new Set(spans.map(({ start }) => start));
  const fields = new Set(spans.flatMap(({ start, end }) => (end ? [start, end] : [start])));
  if (!chosen.start) fields.add('type');
  return { sort: [...sort], fields: [...fields] };
}
