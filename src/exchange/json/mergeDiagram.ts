import { type BookmarkList, isRecord, mostBookmarks, type StoredBookmark } from '../../core';

/** The same for views that are the same: an export moves the filter to the end. */
const textOf = ({ f, ...view }: StoredBookmark): string => JSON.stringify({ ...view, f });

/**
 * Puts the views of a graph behind those that are there, but for exact repeats. With `replaces` they take the places
 * of those that have their names. Gives how many there was no room for.
 */
export function mergeViews(
  list: BookmarkList,
  views: readonly StoredBookmark[],
  initial: number,
  replaces: boolean,
): number {
  const stored = [...list.bookmarks];
  const texts = stored.map(textOf);
  const places = views.map((view) => texts.indexOf(textOf(view)));
  const taken = new Set(places);
  let leftOut = 0;
  for (const [index, view] of views.entries()) {
    if (places[index]! >= 0) continue;
    const same = replaces ? stored.findIndex(({ n }, place) => n === view.n && !taken.has(place)) : -1;
    if (same < 0 && list.bookmarks.length >= mostBookmarks) {
      leftOut++;
      continue;
    }
    const place = same < 0 ? list.bookmarks.length : same;
    list.bookmarks[place] = view;
    places[index] = place;
    taken.add(place);
  }
  if (!stored[list.initialviewindex]) list.initialviewindex = places[initial] ?? -1;
  return leftOut;
}

const keyOf = (definition: unknown): unknown => (isRecord(definition) ? definition.key : undefined);

/** The data fields, or their types, of a knowledge base and of a graph. `replaces` says which of the same key stays. */
export function mergeDefinitions(stored: unknown, given: unknown, replaces: boolean): unknown {
  if (!Array.isArray(stored)) return given;
  const merged = [...stored];
  for (const definition of Array.isArray(given) ? given : []) {
    const place = stored.findIndex((own) => keyOf(own) === keyOf(definition));
    if (place < 0) merged.push(definition);
    else if (replaces) merged[place] = definition;
  }
  return merged;
}
