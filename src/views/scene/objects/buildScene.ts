import type { Group } from 'three';
import type { Diagram, DiagramItem } from '../../../diagram';
import { attachLabel } from '../labels/itemLabels';
import type { TextOrientation } from '../labels/labelObjects';
import type { LabelPictures, LabelWish } from '../labels/labelPictures';
import { makeItemBody } from './itemBodies';
import { RelationLines } from './relationLines';
import type { ItemBody } from './sceneObjects';
import { SharedParts } from './sharedParts';

interface SceneBuild {
  diagram: Diagram;
  labels: LabelPictures;
  orientation: TextOrientation;
  /** 1 on the screen. */
  resolution: number;
  /** Something new can be seen. */
  onChange(): void;
  /** Whether anybody still waits for the labels. */
  isWanted(): boolean;
}

/** Labels are this much narrower than on the page, but for data, and for names with a large emoji beside them. */
const labelShare = 0.8;

/**
 * Fills a group with the drawn diagram: a body for each item, tubes for its relations, and their labels. Those of the
 * items follow when they are drawn; the promise resolves when all are there.
 */
export function buildScene3D(group: Group, build: SceneBuild): Promise<void> {
  const { diagram, labels, orientation, resolution } = build;
  const parts = new SharedParts();
  const bodies = new Map<number, ItemBody>();
  const wishes: LabelWish[] = [];
  for (const item of diagram.items) {
    item.hidden = item.tags.includes(diagram.hiddenTagId);
    if (item.after.radius <= 0) continue;
    const body = makeItemBody(item, parts, resolution);
    bodies.set(item.id, body);
    group.add(body);
    wishes.push(wishFor(item));
  }
  const lines = new RelationLines(group, bodies, parts, orientation, resolution);
  for (const relation of diagram.relations) lines.add(relation, diagram);
  build.onChange();
  return labels.draw(
    diagram,
    wishes,
    resolution,
    (wish, picture, isFinal) => {
      attachLabel(bodies.get(wish.item.id)!, wish, picture, isFinal, orientation);
      build.onChange();
    },
    build.isWanted,
  );
}

/** The label that an item needs; with its description, if it has one, where labels are expanded. */
export function wishFor(item: DiagramItem, isExpanded = item.diagram.view.expandItems > 0): LabelWish {
  const { descriptionText, descriptionHtml } = item;
  const focused = isExpanded && (!!descriptionText || (descriptionHtml?.length ?? 0) > 64);
  const room = focused ? Math.min(3, Math.max(1, Math.sqrt(descriptionText.length / 300))) : 1;
  const scale = item.getFontScale();
  const needsRoom = item.html !== null || (item.record.tb?.length ?? 0) > 0;
  return {
    item,
    focused,
    textSize: scale * item.after.textSize,
    maxWidth: Math.max(needsRoom ? 1 : 0, labelShare * room) * scale * item.after.labelWidth,
  };
}
