import type { DiagramProperties } from '../../../protocol';
import type { Grix } from '../../component';
import { HostError, type StoredBookmark, showNotice, tellUntold, translate } from '../../core';
import type { JsonGraphDiagram, JsonGraphView } from './graph';
import type { GraphRecords } from './graphRecords';
import { mergeDefinitions, mergeViews } from './mergeDiagram';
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
 * Files have other ids in each knowledge base: the picture of a background is found by its name, and by its id among those
 * that are named alike. Where there is none the present background stays.
 */
async function findBackgrounds({ knowledge, session }: Grix, settings: DiagramProperties): Promise<void> {
  const isNamed = settings.bpin || settings.bpin3d;
  const files = isNamed ? await knowledge.attachments.records({ previews: false }) : [];
  for (const [style, file, name] of [
    ['bp', 'bpi', 'bpin'],
    ['bp3d', 'bpi3d', 'bpin3d'],
  ] as const) {
    const pictures = files.filter(({ f, n }) => f === 'f' && n === settings[name]).map(({ id }) => id);
    const likely = [settings[file], session.diagramProperties[file]];
    const picture = likely.find((id) => id !== undefined && pictures.includes(id)) ?? pictures[0];
    if (picture !== undefined) {
      settings[file] = picture;
    } else {
      delete settings[file];
      delete settings[name];
      if (settings[style] === 'image-from-repository') delete settings[style];
    }
  }
}

/**
 * Stores the settings of a graph over those of the knowledge base, and its views and data fields beside them; with
 * `replaces` also over those of the same name or key. What they name has new ids by then. Gives how many views there
 * was no room for; undefined when the host refused: the user was told.
 */
export async function storeGraphDiagram(
  grix: Grix,
  diagram: JsonGraphDiagram | undefined,
  { itemIds, relationIds, itemCategories, relationCategories }: GraphRecords,
  { undoText, replaces }: { undoText: string; replaces: boolean },
): Promise<number | undefined> {
  const { settings: stored } = grix.knowledge;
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
    if (!filter || !Object.keys(filter).length) return mapped;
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
  const settings: DiagramProperties = {};
  if (properties) {
    copyKeys(properties, settings);
    for (const axis of ['kbcv', 'kblv']) {
      if (axis in properties) settings[axis] = mapAxis(properties[axis], category);
    }
    const boards = Object.entries(properties.kbe ?? {});
    if (boards.length)
      settings.kbe = Object.fromEntries(
        boards.map(([id, kept]) => [item(id), mapAxis(kept, category) as string]),
      );
    if (properties.wb !== undefined) settings.wb = Number(item(properties.wb));
  }
  const definitions = ['udf', 'udt'].filter((key) => settings[key] !== undefined);
  const mergeInto = (own: DiagramProperties): DiagramProperties =>
    Object.fromEntries(
      definitions.map((key) => [key, mergeDefinitions(own[key], properties?.[key], replaces)]),
    );
  for (const key of definitions) delete settings[key];
  const bookmarks = Array.isArray(views?.bookmarks) ? views.bookmarks.map(mapView) : undefined;
  const initial = Number(views?.initialviewindex ?? -1);
  let leftOut = 0;
  try {
    // Another tab may have stored views and data fields since they were read here.
    if (bookmarks || initial >= 0) {
      const text = await stored.changeBookmarks(undoText, (list) => {
        leftOut = mergeViews(list, bookmarks ?? list.bookmarks, initial, replaces);
      });
      if (text === null) showNotice(translate('settings_unreadable'));
    }
    if (definitions.length) await stored.build(mergeInto, undoText);
    await findBackgrounds(grix, settings);
    await grix.views.storeDiagramProperties(settings, undoText);
    return leftOut;
  } catch (error) {
    if (error instanceof HostError && error.kind !== 'left') {
      tellUntold(error);
      return undefined;
    }
    throw error;
  }
}
