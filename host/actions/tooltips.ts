/*
 * Collects what a tooltip shows for an item or a relation: its texts and the previews of its
 * attached pictures. Both handlers read one row by id and then share picturesOf for the
 * attachments.
 */
import type { TooltipPicture } from '../../protocol';
import { shownName } from '../store/relations';
import type { Store } from '../store/store';
import type { Action } from './action';
import { borderColumn } from './pictures';

/**
 * Items and relations number their ids separately, so an owner id means nothing without
 * isRelation: item 5 and relation 5 can both have links. Records without a preview are left out.
 */
function picturesOf(store: Store, owner: number, isRelation: number): TooltipPicture[] {
  return store.all<TooltipPicture>(
    `SELECT 1 c, ${borderColumn} f, r.id r, r.preview i FROM link l JOIN record r ON r.id=l.record
     WHERE l.isrel=? AND l.owner=? AND r.preview<>'' ORDER BY l.pos, l.id`,
    isRelation,
    owner,
  );
}

const tooltip: Action<'tooltip'> = (store, fields) => {
  const id = fields.int('id');
  const item = store.get<{ n: string; t: string; u: string }>(
    'SELECT name n, descr t, url u FROM item WHERE id=?',
    id,
  );
  // Here r is 1 for a missing element and 0 for a found one, the reverse of getrelation.
  if (!item) return { r: 1, i: id, n: '', t: '', u: '', a: [] };
  return { r: 0, i: id, ...item, a: picturesOf(store, id, 0) };
};

const reltip: Action<'reltip'> = (store, fields) => {
  const id = fields.int('id');
  const relation = store.get<{ nf: string; nt: string; name: string; back: string; t: string }>(
    `SELECT a.name nf, b.name nt, r.name, r.back, r.descr t
     FROM relation r JOIN item a ON a.id=r.f JOIN item b ON b.id=r.t WHERE r.id=?`,
    id,
  );
  if (!relation) return { r: 1, ri: id, nf: '', nt: '', nr: '', t: '', u: '', a: [] };
  const { name, back, ...rest } = relation;
  // With an empty name the label falls back to the name of the way back, then to the arrows, so it
  // is not empty.
  const nr = shownName(name) || shownName(back) || '>>';
  return { r: 0, ri: id, ...rest, nr, u: '', a: picturesOf(store, id, 1) };
};

export const tooltipActions = { tooltip, reltip };
