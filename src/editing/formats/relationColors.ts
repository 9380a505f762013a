import type { Rgb } from '../../core';
import type { DiagramRelation } from '../../diagram';

/** The colours of a relation as they are drawn, each with whether it is automatic. */
export function getRelationColors(relation: DiagramRelation): Record<'line' | 'text', [Rgb, boolean]> {
  const { diagram, fromItem, toItem, fromGroup, toGroup } = relation;
  const [itemIndex, groupIndex] = diagram.setting('irc', 0) ? [toItem, toGroup] : [fromItem, fromGroup];
  const [item, group] = [diagram.items[itemIndex], diagram.groups[groupIndex]];
  return {
    line: relation.getLineColor(item, group, 'icd'),
    text: relation.getTextColor(item, group, 'icd'),
  };
}
