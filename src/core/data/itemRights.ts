/** Bits of the mask `ar` of items and relations; a missing mask means all rights. */
export const itemRights = {
  newItem: 1,
  newRelation: 2,
  delete: 16,
  edit: 32 | 64,
  format: 128,
  all: 268435455,
} as const;
