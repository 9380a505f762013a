import type { Workspace } from '../../workspace';
import type { LaidOutReply } from '../records';
import { Diagram } from './diagram';
import type { DiagramItem } from './diagramItem';

/** The items of a reply with their looks, apart from what is on the screen. */
export function itemsOf(grix: Workspace, reply: LaidOutReply): DiagramItem[] {
  const diagram = new Diagram(grix);
  diagram.updateFromMap(reply);
  for (const item of diagram.items) item.hidden = item.tags.includes(diagram.hiddenTagId);
  return diagram.items;
}
