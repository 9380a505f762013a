import type { LaidOutReply } from '../../records';

/** A point through which relations with the same label run. */
export interface LabelJoint {
  /** The relations share their start ("f") or their end ("t"). */
  side: 'f' | 't';
  /** Places of the relations in the reply. */
  relations: number[];
}

/**
 * Relations of a concept map that share a label and an end run through one joint, where the label stands once.
 * A shared start goes before a shared end. Writes the joint's place onto its relations.
 */
export function groupSameLabelRelations(reply: LaidOutReply): LabelJoint[] {
  const groups = new Map<string, number[]>();
  const keys = new Map<number, { start: string; end: string }>();
  for (const [index, relation] of reply.r.entries()) {
    delete relation.joint;
    const label = (relation.l ?? '').trim().toLowerCase();
    if (!label || relation.properties?.ls === 2) continue;
    const start = `f§${relation.f}§${label}`;
    const end = `t§${relation.t}§${label}`;
    keys.set(index, { start, end });
    for (const key of [start, end]) {
      const members = groups.get(key);
      if (members) members.push(index);
      else groups.set(key, [index]);
    }
  }
  for (const [index, { start, end }] of keys) {
    const left = groups.get(start)!.length > 1 ? end : start;
    groups.set(
      left,
      groups.get(left)!.filter((member) => member !== index),
    );
  }
  const joints: LabelJoint[] = [];
  for (const [key, relations] of groups) {
    if (relations.length < 2) continue;
    for (const index of relations) reply.r[index].joint = joints.length;
    joints.push({ side: key[0] as 'f' | 't', relations });
  }
  return joints;
}
