import type { ImportedRelationRecord } from './records';

/** One of the relations that join the same items in the same category. */
export interface KnownRelation {
  id: number;
  /** Name and back name. */
  n: string;
  b: string;
  /** This import has named it. */
  isUsed: boolean;
  /** What this import says of it. */
  record?: ImportedRelationRecord;
}

/** The relation that is meant by its names. Two different names never mean the same one; no name means any. */
export function findRelation<Relation extends KnownRelation>(
  relations: readonly Relation[],
  { n, b }: { n?: string | undefined; b?: string | undefined },
): Relation | undefined {
  const agrees = (own: string, wanted: string | undefined) => !own || !wanted || own === wanted;
  const fitting = relations.filter((relation) => agrees(relation.n, n) && agrees(relation.b, b));
  return fitting.find((relation) => n && relation.n === n) ?? fitting[0];
}
