/*
 * Offers editing and deleting for a single relation, judged by the relation's own rights and not
 * by those of an item.
 */
import { itemRights } from '../../core';
import { type Command, may, mayAny } from './command';

export const editRelation: Command = {
  id: 'id-edit-relation',
  text: 'edit',
  hint: 'edit_relation_btn',
  icon: 33,
  symbol: 'edit',
  // Id 0 is a relation, -1 is none. Any edit bit will do, while deleting needs all of its bits.
  isOffered: (_, { relation, relationRights }) => relation >= 0 && mayAny(relationRights, itemRights.edit),
  run: ({ editing }, { relation }) => editing.relations.showRelationDialog(relation),
};
export const deleteRelation: Command = {
  id: 'id-delete-relation',
  text: 'delete',
  hint: 'delete_relation_btn',
  icon: 69,
  symbol: 'trash',
  isOffered: (_, { relation, relationRights }) => relation >= 0 && may(relationRights, itemRights.delete),
  run: ({ editing }, { relation }) => editing.relations.deleteRelation(relation),
};
