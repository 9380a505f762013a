import type { LaidOutReply } from '../records';

/** Relations with the same label that share an end, drawn through one joint. */
export interface LabelJoint {
  /** "f": they share their start item; "t": their end item. */
  side: 'f' | 't';
  /** Places in the reply's list of relations. */
  relations: number[];
}

/**
 * Finds the joints of a concept map and writes their numbers onto the member relations. A relation belongs to
 * one joint at most; a shared start goes before a shared end.
 */
export function groupSameLabelRelations(reply: LaidOutReply): LabelJoint[] {
  const groups = new Map<string, LabelJoint>();
  const keys: { index: number; atStart: LabelJoint; atEnd: LabelJoint }[] = [];
  const groupOf = (side: 'f' | 't', item: number, label: string) => {
    const key = `${side}§${item}§${label}`;
    let group = groups.get(key);
    if (!group) {
      group = { side, relations: [] };
      groups.set(key, group);
    }
    return group;
  };
  for (const [index, relation] of reply.r.entries()) {
    delete relation.joint;
    const label = relation.l.trim().toLowerCase();
    if (!label || relation.properties?.ls === 2) continue;
    const atStart = groupOf('f', relation.f, label);
    const atEnd = groupOf('t', relation.t, label);
    atStart.relations.push(index);
    atEnd.relations.push(index);
    keys.push({ index, atStart, atEnd });
  }
  for (const { index, atStart, atEnd } of keys) {
    const other = atStart.relations.length >= 2 ? atEnd : atStart;
    other.relations = other.relations.filter((member) => member !== index);
  }
  const joints = [...groups.values()].filter((group) => group.relations.length > 1);
  for (const [joint, { relations }] of joints.entries()) {
    for (const index of relations) reply.r[index].joint = joint;
  }
  return joints;
}
