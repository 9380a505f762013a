import type { Store } from '../store/store';

/** Photographs are drawn with a border. */
export const borderColumn = "(r.kind='f' AND (r.mime='image/jpeg' OR r.type IN ('jpg','jpeg')))";

interface Picture {
  /** Base64, "" when the item has only other files or the page holds its picture. */
  preview: string;
  border: number;
}

/** The first picture of every item that has attachments. */
export function picturesOf(store: Store, ids: string, held: Set<number>): Map<number, Picture> {
  const rows = store.all<{ owner: number; record: number; kind: string; border: number }>(
    `SELECT l.owner, r.id record, r.kind, ${borderColumn} border
     FROM json_each(?) j CROSS JOIN link l ON l.isrel=0 AND l.owner=j.value CROSS JOIN record r ON r.id=l.record
     ORDER BY l.owner, l.pos, l.id`,
    ids,
  );
  const pictures = new Map<number, Picture>();
  const wanted = new Map<number, Picture[]>();
  const done = new Set<number>();
  for (const { owner, record, kind, border } of rows) {
    if (done.has(owner)) continue;
    const picture = pictures.get(owner) ?? { preview: '', border: 0 };
    pictures.set(owner, picture);
    if (kind !== 'f') continue;
    done.add(owner);
    picture.border = border;
    if (!held.has(owner)) wanted.set(record, [...(wanted.get(record) ?? []), picture]);
  }
  const previews = store.all<{ id: number; preview: string }>(
    'SELECT id, preview FROM record WHERE id IN (SELECT value FROM json_each(?))',
    JSON.stringify([...wanted.keys()]),
  );
  for (const { id, preview } of previews) for (const picture of wanted.get(id)!) picture.preview = preview;
  return pictures;
}
