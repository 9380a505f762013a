import type { Grix } from '../../component';
import { HostError, requestAction, type StoredBookmark } from '../../core';
import type { JsonGraphDiagram, JsonGraphView } from './graph';
import type { GraphRecords } from './graphRecords';
import { copyKeys } from './mergePropertyTexts';

type FindNew = (id: number | string) => number | string;

/** Kanban columns and lanes: a number is a category, everything else a name. */
function mapAxis(text: unknown, find: FindNew): unknown {
  if (typeof text !== 'string') return text;
  try {
    const axis: unknown = JSON.parse(text);
    if (!Array.isArray(axis)) return text;
    return JSON.stringify(axis.map((value) => (typeof value === 'number' ? find(value) : value)));
  } catch {
    return text;
  }
}

const mapKeys = (set: unknown, find: FindNew): unknown =>
  typeof set === 'object' && set
    ? Object.fromEntries(Object.entries(set).map(([id, value]) => [find(id), value]))
    : set;

/**
 * Stores the settings and saved views of a graph over those of the knowledge base. What they name has new ids by
 * then. False when the host refused: the user was told.
 */
export async function storeGraphDiagram(
  grix: Grix,
  diagram: JsonGraphDiagram | undefined,
  { itemIds, relationIds, itemCategories, relationCategories }: GraphRecords,
  undoText: string,
): Promise<boolean> {
  const { core } = grix;
  const finder =
    (ids: Map<string, number>): FindNew =>
    (id) =>
      ids.get(String(id)) ?? id;
  const item = finder(itemIds);
  const category = finder(itemCategories.ids);

  const mapView = ({ f: filter, ...view }: JsonGraphView): StoredBookmark => {
    const mapped = view as StoredBookmark & { wb?: number };
    if (mapped.i !== undefined) {
      mapped.i = (Array.isArray(mapped.i) ? mapped.i.map(item) : item(mapped.i)) as number | number[];
    }
    if (mapped.wb !== undefined) mapped.wb = item(mapped.wb) as number;
    if (mapped.kb) {
      const { cv, lv } = mapped.kb;
      mapped.kb = { ...mapped.kb, cv: mapAxis(cv, category) as string, lv: mapAxis(lv, category) as string };
    }
    if (!filter) return mapped;
    const f = {
      ...filter,
      excludeitems: mapKeys(filter.excludeitems, item),
      excluderelations: mapKeys(filter.excluderelations, finder(relationIds)),
      excludeitemtemplates: mapKeys(filter.excludeitemtemplates, category),
      excluderelationtemplates: mapKeys(filter.excluderelationtemplates, finder(relationCategories.ids)),
    };
    return { ...mapped, f: JSON.stringify(f) };
  };

  const { properties, views } = diagram ?? {};
  if (properties) {
    const { diagramProperties } = core.session;
    copyKeys(properties, diagramProperties);
    for (const axis of ['kbcv', 'kblv']) {
      if (axis in properties) diagramProperties[axis] = mapAxis(properties[axis], category);
    }
    if (properties.wb !== undefined) diagramProperties.wb = Number(item(properties.wb));
  }
  const { bookmarks } = core;
  if (bookmarks && Array.isArray(views?.bookmarks)) bookmarks.bookmarks = views.bookmarks.map(mapView);
  if (bookmarks && typeof views?.initialviewindex === 'number') {
    bookmarks.initialviewindex = views.initialviewindex;
  }

  try {
    if (bookmarks?.readable) {
      const request = { name: 'bookmarks', value: bookmarks.toText() } as const;
      await requestAction({ action: 'setdiagramproperty', ...request, ...core.undoFields(undoText) });
    }
    await core.saveDiagramProperties(undoText);
    return true;
  } catch (error) {
    if (error instanceof HostError && error.kind !== 'left') return false;
    throw error;
  }
}
