import { endOfList } from './places';
import type { Store } from './store';

/** The level of a relation that is shown at every level. */
export const everyLevel = 999999999;

const tableMark = 'T:';

interface RelationTexts {
  name?: string | undefined;
  back?: string | undefined;
  descr?: string | undefined;
  props?: string | undefined;
  cat?: number | undefined;
  tags?: string | undefined;
  level?: number | undefined;
}

export function isTableName(name: string): boolean {
  return name.startsWith(tableMark);
}

/** A name as it is shown: without the mark of a table relation. */
export function shownName(name: string): string {
  return isTableName(name) ? name.slice(tableMark.length) : name;
}

function tableColumn(name: string, back: string): number {
  return (isTableName(name) ? 1 : 0) + (isTableName(back) ? 2 : 0);
}

interface RelationEnds {
  f: number;
  t: number;
  /** Places in the lists of the two ends; missing: at the end. */
  fpos?: number | undefined;
  tpos?: number | undefined;
}

export function insertRelation(store: Store, ends: RelationEnds, texts: RelationTexts): number {
  const { name = '', back = '' } = texts;
  return store.insert('relation', {
    f: ends.f,
    fpos: ends.fpos ?? endOfList(store, ends.f),
    t: ends.t,
    tpos: ends.tpos ?? endOfList(store, ends.t),
    name,
    back,
    tab: tableColumn(name, back),
    descr: texts.descr ?? '',
    cat: texts.cat ?? -1,
    tags: texts.tags ?? '[]',
    level: texts.level ?? everyLevel,
    props: texts.props ?? '',
  });
}

export function updateRelation(
  store: Store,
  id: number,
  changes: RelationTexts & Partial<RelationEnds>,
): void {
  const old = store.get<{ name: string; back: string }>('SELECT name, back FROM relation WHERE id=?', id);
  if (!old) return;
  const tab = tableColumn(changes.name ?? old.name, changes.back ?? old.back);
  store.update('relation', id, { ...changes, tab });
}
